/*
 * Builds small page folders on disk and asks `servePackagedPage` for paths in them. The first test
 * tells files from routes by the text that comes back, the second tells lasting files from
 * changing ones by `Cache-Control`.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempDisposableSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { servePackagedPage } from './packaged-page.ts';

test("files of the page's folder are served, and every other path is a route", async () => {
  using home = mkdtempDisposableSync(join(tmpdir(), 'mirevo-page-'));
  const folder = join(home.path, 'renderer');
  mkdirSync(folder);
  // Lies beside the served folder, so a path that climbed out would return its text.
  writeFileSync(join(home.path, 'secret.js'), 'secret');
  writeFileSync(join(folder, 'index.csr.html'), 'entry');
  writeFileSync(join(folder, 'a b.js'), 'script');
  const serve = async (path: string) =>
    (await servePackagedPage(folder, `mirevo://localhost${path}`, 'http://127.0.0.1:1/cloud')).text();

  assert.equal(await serve('/a%20b.js?v=1'), 'script');
  // Each ends in the fallback: `/` is a directory, `100%` cannot be decoded, `%00` is refused by
  // the file system, and `/..%2Fsecret.js` becomes `/secret.js` inside the folder, where there is
  // none.
  for (const path of ['/', '/workspace/7/vcf/a.vcf', '/search/100%', '/%00', '/..%2Fsecret.js', '/..%5Csecret.js']) {
    assert.equal(await serve(path), 'entry', path);
  }
});

test("browsers keep the build's own files, and ask for every other file again", async () => {
  using folder = mkdtempDisposableSync(join(tmpdir(), 'mirevo-page-'));
  mkdirSync(join(folder.path, 'media'));
  const kept = ['main-C3URBRUT.js', 'chunk-_7hyM8r-.js', 'styles-BVWSQ5Z4.css', 'media/inter-6JQDYOT4.woff2'];
  const others = ['index.html', 'icon.svg', 'icon-noborder.png', 'report-frame.html'];
  for (const name of [...kept, ...others]) writeFileSync(join(folder.path, name), 'x');
  // A script of an earlier version is answered with the page.
  for (const name of [...kept, ...others, 'chunk-OLDER123.js']) {
    const { headers } = await servePackagedPage(folder.path, `http://localhost/${name}`, 'http://127.0.0.1:1/cloud');
    // The missing chunk has a lasting name, but the header follows the file really sent, the entry
    // page, and so is not `immutable`.
    assert.equal(headers.get('Cache-Control')?.includes('immutable'), kept.includes(name), name);
  }
});
