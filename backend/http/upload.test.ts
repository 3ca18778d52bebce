/*
 * Sends multipart forms over HTTP to two routes whose answers tell what reached the handler, and
 * looks into the upload folder to see that nothing stays there. The good forms go through the
 * typed client. The faulty ones are written by hand, byte for byte, since the client would not
 * produce them. The tests share one client and one folder, so a file that one test leaves behind
 * makes a later one fail.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdtemp, readdir, readFile, rm, stat } from 'node:fs/promises';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { json } from 'node:stream/consumers';
import { pipeline } from 'node:stream/promises';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import * as v from 'valibot';
import { answers, endpoint, upload } from '#shared/api/endpoint';
import { askAs, person } from './door.fixture.ts';
import { MEGABYTE } from './http-error.ts';
import { route } from './route.ts';

/**
 * The low limit lets a test exceed it with a small body, and the required `copies` lets a form
 * fail although its file is fine.
 */
const small = endpoint('POST', '/small', {
  body: upload('file', v.object({ copies: v.number() })),
  maxBodyMegabytes: 1,
  answer: answers<object>(),
});
const large = endpoint('POST', '/large', { body: upload('file'), maxBodyMegabytes: 600, answer: answers<number>() });

const routes = [
  route(small, 'signed-in', async ({ body: { file, copies } }) => {
    // The file is removed once the handler has ended, so its content has to be read here and not
    // in the test.
    return { name: file.name, size: file.size, start: (await readFile(file.path, 'utf8')).slice(0, 4), copies };
  }),
  route(large, 'signed-in', async ({ body }) => (await stat(body.file.path)).size),
];
const folder = await mkdtemp(join(tmpdir(), 'mirevo-upload-'));
const client = await askAs(person(2), routes, folder);
// Done by hand, because `await using` at the top level would close the client when the module has
// run through, not when the tests have.
after(() => Promise.all([client[Symbol.asyncDispose](), rm(folder, { recursive: true })]));

const FORM = { 'Content-Type': 'multipart/form-data; boundary=edge' };
const partHead = (name: string) => `--edge\r\nContent-Disposition: form-data; name="${name}"; filename="a.vcf"\r\n\r\n`;
/**
 * The leading line break belongs to the boundary, not to the file, so a file's size is just what
 * stands between head and end.
 */
const END = '\r\n--edge--\r\n';

// First, because the peak that it reads is that of the whole process.
test('500 MB raise the memory by less than 100 MB', async () => {
  const piece = Buffer.alloc(MEGABYTE, 'chr1\t100\t.\tA\tC\n');
  const before = process.memoryUsage.rss();
  const sending = request(client.url('/large'), { method: 'POST', headers: FORM });
  // The same buffer goes out 500 times, so the sending side adds no 500 MB of its own to the
  // measurement.
  const form = [partHead('file'), ...Array.from({ length: 500 }, () => piece), END];
  const [[response]] = await Promise.all([once(sending, 'response'), pipeline(form, sending)]);

  assert.equal(await json(response), 500 * MEGABYTE);
  // `maxRSS` is in kilobytes and `rss()` in bytes, hence the factor.
  const risenMegabytes = (process.resourceUsage().maxRSS * 1024 - before) / MEGABYTE;
  assert.ok(risenMegabytes < 100, `Memory rose by ${risenMegabytes} MB.`);
});

test('a file arrives with its name and the fields beside it, and is gone afterwards', async () => {
  // This is exactly the limit, which still passes because `openForm` cuts only at one byte more.
  // The folder in the name must not survive, and its letters must.
  const file = new File(['chr1'.padEnd(MEGABYTE)], '../Żółć 患者.bed');
  const answer = await client.call(small, { body: { file, copies: 2 } });
  assert.deepEqual(answer, { name: 'Żółć 患者.bed', size: MEGABYTE, start: 'chr1', copies: 2 });
  assert.deepEqual(await readdir(folder), []);
});

test('a faulty upload is refused in words and leaves nothing behind', async () => {
  // A form that breaks off must be reported as unreadable even if it also had a wrong part name,
  // because the catch in `receiveUpload` replaces the earlier refusal.
  const cases = [
    [FORM, partHead('file') + 'x'.repeat(MEGABYTE + 1) + END, 413, 'The request is larger than 1 MB.'],
    [FORM, `${partHead('file')}x${END}`, 400, '"copies" is missing.'],
    [FORM, `${partHead('file')}x\r\n${partHead('file')}y${END}`, 400, 'The upload takes one file, as "file".'],
    [FORM, `${partHead('file')}broken off`, 400, 'The upload could not be read.'],
    [FORM, `${partHead('other')}broken off`, 400, 'The upload could not be read.'],
    [FORM, `--edge\r\nno header\r\n\r\nx\r\n--edge\r\nnor here\r\n\r\nx${END}`, 400, 'The upload could not be read.'],
    [
      FORM,
      `--edge\r\nno header\r\n\r\nx\r\n${partHead('file')}${'x'.repeat(500_000)}${END}`,
      400,
      'The upload could not be read.',
    ],
    [FORM, '--edge--\r\n', 400, '"file" must be a file.'],
    [{}, '{}', 400, 'The request body must be an upload.'],
  ] as const;
  for (const [headers, body, ...expected] of cases) {
    const refusal = await fetch(client.url('/small'), { method: 'POST', headers, body });
    assert.deepEqual([refusal.status, (await refusal.json()).message], expected);
    assert.deepEqual(await readdir(folder), []);
  }
});

test('an upload whose sender goes away is removed', { timeout: 20_000 }, async () => {
  // Destroying the request raises an error on it, which would end the process if nobody listened.
  const sending = request(client.url('/large'), { method: 'POST', headers: FORM }).on('error', () => {});
  sending.write(partHead('file') + 'x'.repeat(1000));
  // Without this wait the sender could leave before the file exists, and the last loop would pass
  // without having tested a removal.
  while ((await readdir(folder)).length === 0) await setTimeout(5);
  sending.destroy();
  while ((await readdir(folder)).length > 0) await setTimeout(5);
});

test("a disk that takes nothing is the backend's failure, not the sender's", async (context) => {
  context.mock.method(console, 'error', () => {});
  // Nothing can be created beneath a device file, so opening the target fails with a system error.
  // `receiveUpload` throws that one ahead of the 400 that it has noted for the broken form.
  await using broken = await askAs(person(2), routes, '/dev/null/uploads');
  const refusal = await broken.attempt(large, { body: { file: new File([new Uint8Array(8 * MEGABYTE)], 'a') } });
  assert.equal(refusal.status, 500);
});
