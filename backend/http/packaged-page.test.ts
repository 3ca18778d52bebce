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
  writeFileSync(join(home.path, 'secret.js'), 'secret');
  writeFileSync(join(folder, 'index.csr.html'), 'entry');
  writeFileSync(join(folder, 'a b.js'), 'script');
  const serve = async (path: string) =>
    (await servePackagedPage(folder, `mirevo://localhost${path}`, 'http://127.0.0.1:1/cloud')).text();

  assert.equal(await serve('/a%20b.js?v=1'), 'script');
  for (const path of ['/', '/workspace/7/vcf/a.vcf', '/search/100%', '/%00', '/..%2Fsecret.js', '/..%5Csecret.js']) {
    assert.equal(await serve(path), 'entry', path);
  }
});
