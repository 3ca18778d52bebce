/*
 * Writes small VCF files whose header names no genome and opens them in a test backend, to check
 * how the build is settled: by the reference alleles, by the user's choice, or as an assumed hg38.
 * The records come from one list of known places, loaded once and shared by the tests. Each test
 * starts a backend of its own and waits for the import to settle before it relies on the build.
 * The last test is one long sequence, where each step builds on the genome chosen before it.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { annotateImport } from '#shared/api/annotations';
import { chooseGenome } from '#shared/api/imports';
import { addVariant, getWorkspace, getWorkspaceHistory, moveToFinal } from '#shared/api/workspaces';
import type { GenomeBuild } from '#shared/local-import';
import { startTestBackend, type TestBackend } from '../../backend.fixture.ts';
import { knownBases, type KnownBase } from '../../genes/known-bases.ts';
import { openImport } from './open-import.fixture.ts';

const HEADER = '##fileformat=VCFv4.2\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n';

const known: KnownBase[] = [];
// A place without an hg19 position is dropped, because the same places must serve for files on
// either build. At most ten are taken from each batch.
for await (const bases of knownBases()) known.push(...bases.filter(({ hg19 }) => hg19).slice(0, 10));

async function openUnnamed(backend: TestBackend, records: number, build: GenomeBuild, wrongEvery = Infinity) {
  const lines = known.slice(0, records).map((place, index) => {
    // Every wrongEvery-th record gets a false reference base: with 20, the records at index 19 and
    // 39. The default Infinity spoils none, since the remainder is then index + 1, which is never
    // 0.
    const base = (index + 1) % wrongEvery === 0 ? (place.base === 'A' ? 'C' : 'A') : place.base;
    return `chr${place.chr}\t${place[build]}\t.\t${base}\t${base === 'T' ? 'G' : 'T'}\t.\t.\t.\n`;
  });
  // The arguments make up the name, so a later step can open the same file again by its path.
  const path = join(backend.filesDir, `${build}-${records}-${wrongEvery}.vcf`);
  writeFileSync(path, HEADER + lines.join(''));
  return openImport(backend, path);
}

test('a file that names no genome shows it by its reference alleles, if it has enough of them', async () => {
  await using backend = await startTestBackend();
  // The cases sit on both sides of two limits. Two wrong bases in 40 still show the build, while
  // four in 40 leave it assumed; 20 matching records are enough, and 19 are not.
  const cases = [
    [20, 'hg19', Infinity, 'hg19 ALLELES'],
    [20, 'hg38', Infinity, 'hg38 ALLELES'],
    [40, 'hg19', 20, 'hg19 ALLELES'],
    [40, 'hg19', 10, 'hg38 assumed'],
    [19, 'hg19', Infinity, 'hg38 assumed'],
  ] as const;
  for (const [records, build, wrongEvery, expected] of cases) {
    const file = await openUnnamed(backend, records, build, wrongEvery);
    const { genomeBuild, genomeBuildAssumed, genomeBuildSource } = await file.settled();
    assert.equal(`${genomeBuild} ${genomeBuildAssumed ? 'assumed' : genomeBuildSource}`, expected);
    if (expected.endsWith('ALLELES')) {
      const choice = backend.call(chooseGenome, { params: { id: file.importId }, body: { genomeBuild: 'hg38' } });
      await assert.rejects(choice, /409/);
    }
  }
});

test('a filter on what no annotation has told yet says how the file comes by it', async () => {
  await using backend = await startTestBackend();
  // Only genes on hg38 can come from "Annotate". Twenty matching records let the alleles tell the
  // build, so the hg19 file gets the other advice without any choice by a user.
  for (const [build, column, expected] of [
    ['hg38', 'gene', /names no genes\. \\"Annotate\\" adds them/],
    ['hg38', 'impact', /names no impacts\. Annotate it first, for example with VEP/],
    ['hg19', 'gene', /names no genes\. Annotate it first, for example with VEP/],
  ] as const) {
    const file = await openUnnamed(backend, 20, build);
    await file.settled();
    await assert.rejects(file.search({ conditions: { column, operator: 'EQUAL', value: 'HIGH' } }), expected);
  }
});

test('what the user says of a file counts everywhere, and for that version of it', async () => {
  await using backend = await startTestBackend();
  // Three records are too few for the alleles to tell, so the build stays assumed and the user may
  // choose it.
  const file = await openUnnamed(backend, 3, 'hg19');
  await file.settled();
  const { importId: id, sourceId, workspaceId } = file;
  const sources = [{ sourceId: 'genes', columns: ['gene_symbol'] }];
  const annotate = (importId: string) => backend.call(annotateImport, { params: { id: importId }, body: { sources } });
  await assert.rejects(annotate(id), /409.*does not say which genome/);

  const choose = (genomeBuild: GenomeBuild) => backend.call(chooseGenome, { params: { id }, body: { genomeBuild } });
  assert.partialDeepStrictEqual(await choose('hg38'), { genomeBuildAssumed: false, genomeBuildSource: 'USER' });
  await annotate(id);
  const hasGenes = async () => 'gene_symbol' in ((await file.rows())[0] ?? {});
  // The call can answer before the new column is in the rows, so the first row is polled every 20
  // ms.
  while (!(await hasGenes())) await setTimeout(20);
  const variant = {
    id: 'v',
    variantRef: { type: 'NUCLEAR_SNV', sourceId, variantId: '{}' } as const,
    variantSnapshot: { genome: 'hg38', gene: { symbol: 'WRONG' }, hgvsC: 'c.1A>G' } as const,
  };
  const params = { workspaceId };
  await backend.call(addVariant, { params, body: { variant } });

  const corrected = await choose('hg19');
  assert.match(corrected.warnings?.join() ?? '', /annotations that had been added are gone/);
  assert.equal(await hasGenes(), false);
  const snapshotOf = async () => (await backend.call(getWorkspace, { params })).variants?.[0]?.variantSnapshot;
  const annotations = { gene: { symbol: 'WRONG' } };
  // The gene was looked up on hg38, so it moves under hg38Facts, while hgvsC stays in its place.
  assert.deepEqual(await snapshotOf(), { genome: 'hg19', hgvsC: 'c.1A>G', hg38Facts: annotations });
  const history = await backend.call(getWorkspaceHistory, { params });
  assert.match(history.at(-1)?.description ?? '', /is on hg19/);

  // A window that has not heard of it yet adds a row as it knows it.
  const late = { ...variant, id: 'late', variantRef: { ...variant.variantRef, variantId: '{"pos":"2"}' } };
  // The late row still says hg38, yet it must be stored just like the first one, which has already
  // been moved to hg19.
  const { variants = [] } = await backend.call(addVariant, { params, body: { variant: late } });
  assert.deepEqual(variants.at(-1)?.variantSnapshot, variants[0]?.variantSnapshot);

  await choose('hg38');
  // Setting the annotations apart loses nothing: choosing hg38 again puts the gene back at the top
  // level.
  assert.deepEqual(await snapshotOf(), { genome: 'hg38', hgvsC: 'c.1A>G', ...annotations }, 'after a slip');
  await choose('hg19');

  await backend.call(moveToFinal, { params, body: {} });
  await backend.restart();
  // This is the file from the start of the test, with its size and time unchanged, so the stored
  // choice still applies after the restart.
  const again = await openImport(backend, join(backend.filesDir, 'hg19-3-Infinity.vcf'));
  assert.partialDeepStrictEqual(await again.settled(), { genomeBuild: 'hg19', genomeBuildAssumed: false });
  const back = { params: { id: again.importId }, body: { genomeBuild: 'hg38' } } as const;
  await backend.call(chooseGenome, back);
  // The choice of hg38 is accepted for the file, but the finalized workspace keeps hg19.
  assert.equal((await snapshotOf())?.genome, 'hg19', 'a signed notebook stays as it was signed');

  await backend.ask('DELETE', again.url);
  const rewritten = await openUnnamed(backend, 4, 'hg19');
  assert.equal((await rewritten.settled()).genomeBuildAssumed, true);
});
