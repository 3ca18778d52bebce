/*
 * Opens generated variant files and compares their quality reports with figures from bcftools or
 * with calls counted by hand. `reportOf` is the usual path: open, wait until the import has
 * settled, then ask for the first report of its sample. The tests share one backend and its files
 * directory, so each writes under names of its own. Later ones also cover large files, caches,
 * restarts and deleted files.
 */
import assert from 'node:assert/strict';
import { globSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { listJobs, submitJob } from '#shared/api/jobs';
import { getQcReports } from '#shared/api/samples';
import type { QcReport } from '#shared/qc-report';
import { startTestBackend } from '../../backend.fixture.ts';
import { openImport } from '../../files/imports/open-import.fixture.ts';
import { MAY_BE_CUT } from '../../files/imports/record-format.ts';
import { judge, vcfText } from '../../files/vcf/judges.fixture.ts';
import { randomVcf, writeRandomVcf } from '../../files/vcf/random-vcf.fixture.ts';
import { openFolder } from '../open.fixture.ts';

const backend = await startTestBackend({ tierBytes: { MEDIUM: 3e6, LARGE: 1e9, HUGE: 2e9 } });
after(() => backend.close());

const qcOf = (id: string) => backend.call(getQcReports, { params: { id } });
/**
 * Undefined if the report or the rule is missing, so a test can also assert that a rule is absent.
 */
const ruleOf = (report: QcReport | undefined, id: string) => report?.rules?.find(({ ruleTypeId }) => ruleTypeId === id);

/**
 * Returns the full path. A name such as `case/a.vcf` needs its folder to exist already.
 */
function write(name: string, text: string): string {
  writeFileSync(join(backend.filesDir, name), text);
  return join(backend.filesDir, name);
}

/**
 * Waiting comes before asking, since figures can be provisional while an import is unfinished.
 */
async function reportOf(path: string) {
  const file = await openImport(backend, path);
  await file.settled();
  return (await qcOf(file.samplePublicId)).reports?.[0];
}

// Beyond eight, samples have no columns of their own.
for (const sampleCount of [3, 12]) {
  test(`the figures of ${sampleCount} samples are those of bcftools`, async () => {
    const samples = Array.from({ length: sampleCount }, (_, index) => `S${index}`);
    const path = writeRandomVcf(join(backend.filesDir, `${sampleCount}.vcf.gz`), { records: 1500, samples });
    const report = await reportOf(path);
    assert.partialDeepStrictEqual(report, { title: `${sampleCount}.vcf.gz`, status: 'INFO' });
    assert.equal(ruleOf(report, 'complete')?.passed, true);

    const stats = judge('bcftools', 'stats', path).map((line) => line.split('\t'));
    // The label is in the third column and the figure in the fourth, as in `SN`, `0`, `number of
    // indels:`, `3`. A label that is not found becomes NaN and fails the comparison.
    const stated = (what: string) => Number(stats.find((line) => line[2] === `number of ${what}:`)?.[3]);
    // The ratio is worked out from the two counts, because the one that bcftools prints is
    // rounded.
    const [, , transitions, transversions] = stats.find(([kind]) => kind === 'TSTV') ?? [];
    assert.deepEqual(
      ['records', 'snvs', 'indels', 'multiallelic', 'ti-tv'].map((id) => ruleOf(report, id)?.value),
      [...['records', 'SNPs', 'indels', 'multiallelic sites'].map(stated), Number(transitions) / Number(transversions)],
    );

    // Cuts the first three characters, so `chr7` becomes `7`. The map keeps the order of first
    // appearance, which the chart's labels must share.
    const chromosomes = Map.groupBy(judge('bcftools', 'query', '-f', '%CHROM\n', path), (name) => name.slice(3));
    assert.partialDeepStrictEqual(ruleOf(report, 'chromosomes')?.chart, {
      labels: [...chromosomes.keys()],
      datasets: [{ data: [...chromosomes.values()].map(({ length }) => length) }],
    });

    // Gives one line for each sample of each record, such as `S0 0/1 12`.
    const lines = judge('bcftools', 'query', '-f', '[%SAMPLE %GT %DP\n]', path).map((line) => line.split(' '));
    const counted = samples.map((sample) => {
      const own = lines.filter(([name]) => name === sample);
      // A call becomes the set of its alleles: `0/1` has two and is heterozygous, `1|1` has one
      // and is homozygous. `0/0` is called but counted as neither, and a call with any `.` is
      // missing.
      const called = own.map(([, call = '']) => new Set(call.split(/[/|]/))).filter((alleles) => !alleles.has('.'));
      // A depth of `.` turns into NaN and is dropped, so it does not lower the mean.
      const depths = own.map(([, , depth]) => Number(depth)).filter(Number.isFinite);
      return {
        sample,
        heterozygous: called.filter(({ size }) => size > 1).length,
        homozygous: called.filter((alleles) => alleles.size === 1 && !alleles.has('0')).length,
        missing: own.length - called.length,
        meanDepth: (depths.reduce((sum, depth) => sum + depth) / depths.length).toFixed(1),
      };
    });
    assert.deepEqual(ruleOf(report, 'samples')?.table?.data, counted);
  });
}

test('a delins is no indel, and a padded one is', async () => {
  // Each entry is REF and ALT. Three count: `GCAT GAT` loses a C, `AC TAC` gains a T in front, and
  // `ac ACAC` gains two bases once case is ignored. The first three change the length but also
  // replace bases, and `<DEL>` spells out none.
  const changes = ['GCA TT', 'A TG', 'GCAT GTT', 'GCAT GAT', 'AC TAC', 'ac ACAC', 'A <DEL>'];
  const path = write(
    'indels.vcf',
    vcfText(
      [],
      [],
      changes.map((change) => `1 1 . ${change} . . .`),
    ),
  );
  // Makes sure that bcftools agrees with the expected 3 before the report is held to it.
  assert.ok(judge('bcftools', 'stats', path).includes('SN\t0\tnumber of indels:\t3'));
  assert.equal(ruleOf(await reportOf(path), 'indels')?.value, 3);
});

test('haploid, half and absent calls, and a depth of 0, count as what they are', async () => {
  // Each entry is FORMAT, then the calls of A and B. A has the haploid `1` and `2|2` as
  // homozygous, `1/2` as heterozygous, and no GT in the third record. Its depths 0, 9 and 3
  // average 4.0, so the 0 counts. B misses `./1` and the third record, its `0` is reference,
  // `0/0/1` is heterozygous, and without any depth it has no mean.
  const calls = ['GT:DP 1:0 ./1', 'GT:DP 1/2:9 0', 'DP 3 .', 'GT 2|2 0/0/1'];
  const lines = calls.map((call, index) => `1 ${index + 1} . A C,T . . . ${call}`);
  const text = vcfText(['FORMAT GT 1 String', 'FORMAT DP 1 Integer'], ['A', 'B'], lines);
  assert.deepEqual(ruleOf(await reportOf(write('calls.vcf', text)), 'samples')?.table?.data, [
    { sample: 'A', heterozygous: 1, homozygous: 2, missing: 1, meanDepth: '4.0' },
    { sample: 'B', heterozygous: 1, homozygous: 0, missing: 2 },
  ]);
});

test('a file that is cut short fails, and says where', async () => {
  const whole = randomVcf({ records: 1500 });
  // Without its final line break the last line may still be whole, so this is a warning and not an
  // error.
  assert.partialDeepStrictEqual(await reportOf(write('no-last-break.vcf', whole.trimEnd())), {
    status: 'WARNING',
    rules: [{ ruleTypeId: 'complete', passed: false, message: MAY_BE_CUT }],
  });

  // Ends the text just before the last record's FORMAT column, which leaves that line with too few
  // columns.
  const text = whole.slice(0, whole.lastIndexOf('\tGT'));
  const report = await reportOf(write('cut.vcf', text));
  assert.equal(report?.status, 'ERROR');
  assert.partialDeepStrictEqual(ruleOf(report, 'complete'), { passed: false, severity: 'ERROR' });
  // The cut line is the last, so the number of lines is its number. The message groups thousands,
  // hence `toLocaleString`.
  const lastLine = text.split('\n').length.toLocaleString('en');
  assert.match(ruleOf(report, 'complete')?.message ?? '', new RegExp(`^Line ${lastLine} breaks off`));
  assert.equal(ruleOf(report, 'records')?.message, 'Of the first records only.');
});

test('a large file neither passes nor fails until it is loaded', async () => {
  const file = await openImport(backend, writeRandomVcf(join(backend.filesDir, 'large.vcf'), { records: 40_000 }));
  const before = await qcOf(file.samplePublicId);
  assert.partialDeepStrictEqual(before, { provisional: true, reports: [{ status: 'WARNING' }] });
  // Before loading, the rule is absent altogether rather than failed.
  assert.equal(ruleOf(before.reports?.[0], 'complete'), undefined);

  await file.run('materialize');
  const { provisional, reports } = await qcOf(file.samplePublicId);
  assert.deepEqual(
    [provisional, reports?.[0]?.status, ruleOf(reports?.[0], 'records')?.value],
    [false, 'INFO', 40_000],
  );
});

test("an earlier version's cache is counted again, and keeps its annotation", async () => {
  const text = vcfText([], ['A'], ['17 7675088 . C T . . . GT 1/1']);
  const path = write('earlier.vcf', text.replace('<ID=1>', '<ID=1,length=248956422>'));
  const { samplePublicId, sourceId } = await openImport(backend, path);
  await backend.call(submitJob, { body: { job: { type: 'ANNOTATE', samplePublicId } } });
  while ((await backend.call(listJobs, { query: { samplePublicId } })).content[0]?.status !== 'SUCCEEDED')
    await setTimeout(20);
  await backend.restart();
  // The cache folder's name starts with the first 24 characters of the source id, and the wildcard
  // covers the rest.
  const [markerPath = ''] = globSync(
    join(backend.settings.cacheDir, 'imports', `${sourceId.slice(0, 24)}-*`, '*.json'),
  );
  const { rows, warnings, layers } = JSON.parse(readFileSync(markerPath, 'utf8'));
  // Keeps the annotation's `layers` but replaces the counts by a single entry and drops all other
  // fields, so the figures have to be counted anew.
  writeFileSync(markerPath, JSON.stringify({ rows, warnings, layers, counts: [['records', 1]] }));

  let answer = await qcOf(samplePublicId);
  // The answer stays provisional until the new count is done.
  while (answer.provisional) answer = await qcOf(samplePublicId);
  assert.partialDeepStrictEqual(ruleOf(answer.reports?.[0], 'samples')?.table?.data, [{ homozygous: 1 }]);
  // The gene symbol is not in the VCF text, so finding it shows that the annotation survived the
  // recount.
  assert.partialDeepStrictEqual(await (await openImport(backend, path)).rows(), [{ gene_symbol: 'TP53' }]);
});

test('a folder has a report for each variant file, also for one that is gone', async () => {
  mkdirSync(join(backend.filesDir, 'case'));
  write('case/a.vcf', randomVcf());
  const gone = write('case/b.vcf', randomVcf());
  const bed = write('case/target.bed', '1\t1\t5\n');
  const { samplePublicId } = await openFolder(backend, join(backend.filesDir, 'case'));
  await backend.restart();
  // Deleted only after the restart, so the sample still lists a file that can no longer be read.
  rmSync(gone);
  const { reports = [] } = await qcOf(samplePublicId);
  // Three files give two reports, as the BED file holds no variants. Only the missing file may be
  // an error.
  assert.deepEqual(
    reports.map(({ title, status }) => [title, status === 'ERROR']),
    [
      ['a.vcf', false],
      ['b.vcf', true],
    ],
  );

  // A sample without any variant file answers with an empty list and one warning instead of
  // failing.
  const without = await qcOf((await openImport(backend, bed)).samplePublicId);
  assert.deepEqual([without.reports, without.warnings?.length], [[], 1]);
});
