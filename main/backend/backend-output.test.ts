/*
 * Feeds text to the output capture one byte at a time, the hardest way to cut it, and compares the
 * recorded lines with the log file. That splits multi-byte letters, line endings and the token
 * alike.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { test } from 'node:test';
import { temporaryHome } from '../temporary-home.fixture.ts';
import { captureBackendOutput } from './backend-output.ts';

async function captureByteByByte(text: string, logPath: string): Promise<string[]> {
  const stream = Readable.from([...Buffer.from(text)].map((byte) => Buffer.of(byte)));
  const lines: string[] = [];
  captureBackendOutput(stream, logPath, 'secret', (line) => lines.push(line));
  // The capture added its end listener earlier, so an unfinished last line has been passed on by
  // now.
  await once(stream, 'end');
  return lines.filter(Boolean);
}

test('output cut anywhere gives whole letters and lines, and never the token', async (t) => {
  const logPath = join(temporaryHome(t), 'out.log');
  const lines = await captureByteByByte('Müller 🧬\r\n\ntwo\r\r\nlast secret', logPath);

  // Just one carriage return is taken off a line, while the file keeps every line ending.
  assert.deepEqual(lines, ['Müller 🧬', 'two\r', 'last [desktop-token-redacted]']);
  assert.equal(readFileSync(logPath, 'utf8'), 'Müller 🧬\r\n\ntwo\r\r\nlast [desktop-token-redacted]');
});

test('a log file that cannot be written is reported once, and the lines still arrive', async (t) => {
  const complaints = t.mock.method(console, 'error', () => undefined);
  // A path below /dev/null cannot be created. Three writes fail, the empty first one and one per
  // line, yet one complaint is made.
  assert.deepEqual(await captureByteByByte('one\ntwo\n', '/dev/null/out.log'), ['one', 'two']);
  assert.equal(complaints.mock.callCount(), 1);
});
