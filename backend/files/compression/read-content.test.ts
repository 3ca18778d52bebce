/*
 * Checks that `readPiece` loses and repeats nothing, by cutting the same text, plain and in blocks
 * of several sizes, into pieces of many lengths and joining the results.
 */
import assert from 'node:assert/strict';
import { mkdtempDisposable, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { compressBlocks, END_BLOCK } from './bgzf.ts';
import { readPiece } from './read-content.ts';
import { inspectFile } from './source-file.ts';

const TEXT = 'a\nbb\n\na line that spans several blocks and pieces\nccc\nd\nthe last has no line break';

function inBlocksOf(size: number): Buffer {
  // The `s` flag lets the dot match line breaks too; without it they would be missing from the
  // blocks.
  const parts = TEXT.match(new RegExp(`.{1,${size}}`, 'gs')) ?? [];
  // An end block in the middle is what joining two files leaves.
  const blocks = parts.flatMap((part, index) => [
    compressBlocks(Buffer.from(part)),
    ...(index % 4 === 2 ? [END_BLOCK] : []),
  ]);
  return Buffer.concat([...blocks, END_BLOCK]);
}

test('wherever a file is cut into pieces, every line is read once and whole', async () => {
  await using folder = await mkdtempDisposable(join(tmpdir(), 'mirevo-pieces-'));
  const path = join(folder.path, 'file');
  for (const content of [Buffer.from(TEXT), inBlocksOf(2), inBlocksOf(5), inBlocksOf(30)]) {
    await writeFile(path, content);
    const file = await inspectFile(path);
    // The plain text has 82 bytes and gets the small steps, so that many pieces lie wholly inside
    // one line.
    for (const step of content.length > 200 ? [17, 28, 33, 64, 150] : [1, 2, 3, 5, 7, 40]) {
      const starts = Array.from({ length: Math.ceil(file.size / step) }, (_, index) => index * step);
      const pieces = await Promise.all(
        starts.map((start) => readPiece(file, start, Math.min(start + step, file.size))),
      );
      // A piece in which no line begins comes back empty, and would fail the check for a final
      // line break.
      const texts = pieces.map(String).filter(Boolean);
      assert.equal(texts.join(''), TEXT, `${file.compression}, pieces of ${step}`);
      // The joined text alone would not show a line split between two pieces.
      assert.ok(texts.slice(0, -1).every((text) => text.endsWith('\n')));
    }
  }
});
