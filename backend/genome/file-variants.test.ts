/*
 * Imports a small VCF into a real table engine in a temporary folder, then asks for one region
 * twice, with and without the variants that merely reach into it. The records are placed so that
 * an error of one base at either edge changes the answer.
 */
import assert from 'node:assert/strict';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { inspectFile } from '../files/compression/source-file.ts';
import { FileImport } from '../files/imports/file-import.ts';
import { DEFAULT_TIER_BYTES } from '../files/imports/import-status.ts';
import { openRecords } from '../files/imports/open-records.ts';
import { TableEngine } from '../tables/table-engine.ts';
import { variantsInRegion } from './file-variants.ts';

/**
 * Against the region 50000 to 50010, the second and third records end at 49999, one base short,
 * and the fourth covers 49998 to 50000, just touching it. The last begins one base too late.
 */
const VCF = `##fileformat=VCFv4.2
##reference=GRCh38
#CHROM POS ID REF ALT QUAL FILTER INFO
chr1 100 . N <DEL> . . END=60000
chr1 200 . N <DEL> . . END=49999
chr1 49997 . ACG A . . .
chr1 49998 . CGT C . . .
chr1 50010 . A G . . .
chr1 50011 . A G . . .
`.replaceAll(' ', '\t');

test('what begins before a region and reaches into it is found only on request', async (context) => {
  const folder = await mkdtemp(join(tmpdir(), 'mirevo-region-'));
  const path = join(folder, 'deletions.vcf');
  await writeFile(path, VCF);
  const opened = await openRecords(await inspectFile(path), (job, input) => job.run(input));
  assert.ok(opened);
  const engine = await TableEngine.start(join(folder, 'tables'));
  const file = await FileImport.start(engine, 'file', opened, folder, DEFAULT_TIER_BYTES);
  // Registered before the wait and the assertions, so a failure there still cleans up. The folder
  // goes last because the engine keeps its tables inside it.
  context.after(async () => {
    await file.end();
    await engine.stop();
    await rm(folder, { recursive: true });
  });
  await file.idle();

  const range = { chr: '1', start: 50_000, end: 50_010 };
  const found = async (overlapping: boolean) =>
    (await variantsInRegion([file], range, { overlapping })).map(({ pos, end }) => `${pos}-${end}`);
  assert.deepEqual(await found(false), ['50010-50010']);
  assert.deepEqual(await found(true), ['100-60000', '49998-50000', '50010-50010']);
});
