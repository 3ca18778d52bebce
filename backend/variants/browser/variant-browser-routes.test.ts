/*
 * Starts one backend, writes small files into its folder and sends requests to the browse and
 * export routes, comparing the answers with bcftools or with values set down here. All tests share
 * that backend, so they use different file and folder names, and a file written by one stays for
 * those after it. Most go through sampleOf, which writes a sample's folder, opens it and returns
 * the parameters for a request. The loop at the end runs a table of files and the answer each must
 * get, most of them refusals.
 */
import assert from 'node:assert/strict';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { readSheet } from 'read-excel-file/node';
import type { AnnotationJob } from '#shared/annotation';
import { browseVariants, exportBrowsedVariants, resultFileName } from '#shared/api/variant-browser';
import { allOf, type StructuredQuery } from '#shared/query-model';
import { startTestBackend } from '../../backend.fixture.ts';
import { writeParquet } from '../../files/parquet/parquet.fixture.ts';
import { judge, vcfText } from '../../files/vcf/judges.fixture.ts';
import { writeRandomVcf } from '../../files/vcf/random-vcf.fixture.ts';
import { openFile, openFolder } from '../../samples/open.fixture.ts';

/**
 * Sets the MEDIUM tier low, so that a file of about a megabyte is enough to get one that is not
 * loaded whole.
 */
const LARGE_BYTES = 500_000;
const backend = await startTestBackend({ tierBytes: { MEDIUM: LARGE_BYTES, LARGE: Infinity, HUGE: Infinity } });
after(() => backend.close());

/**
 * A string pattern replaces just the first line break, so the extra header line lands second,
 * right after the line that opens the file, and the records stay untouched.
 */
const vcf = (meta: string, samples: string[], lines: string[]) =>
  vcfText(['FORMAT DP 1 Integer Depth'], samples, lines).replace('\n', `\n${meta}\n`);
/**
 * One variant and no samples. The reference line is all that tells the build, and the position is
 * the same whichever build is named.
 */
const onBuild = (build: string) => vcf(`##reference=${build}`, [], ['17 7675088 . C T . . .']);

/**
 * The filename returned is that of a result file, whether or not one was written. Without one, the
 * route has to find a VCF in the folder itself. Callers that want a certain file spread their own
 * filename over it.
 */
async function sampleOf(name: string, files: Record<string, string>) {
  const folder = join(backend.filesDir, name);
  // The folder may be there already: the result file test puts its Parquet file in before calling
  // this.
  mkdirSync(folder, { recursive: true });
  for (const [file, text] of Object.entries(files)) writeFileSync(join(folder, file), text);
  return { sampleId: (await openFolder(backend, folder)).samplePublicId, filename: resultFileName(name) };
}

/**
 * Asks every 20 ms until the job is no longer running. Any end but READY fails here, rather than
 * later as a puzzling difference in the rows.
 */
async function annotate(importId: string, source: { sourceId: string; columns: string[] }): Promise<void> {
  const base = '/api-x/v1/desktop/annotations';
  let job = await backend.post<AnnotationJob>(`${base}/imports/${importId}/annotate`, { sources: [source] });
  while (job.state === 'RUNNING')
    job = await setTimeout(20).then(() => backend.get(`${base}/jobs/${job.jobId}/status`));
  assert.equal(job.state, 'READY');
}

test('a filter, sorted and paged to the end, gives the rows of bcftools, and its export all of them', async () => {
  // The space and the # in the name have to survive the way through a URL. Without multi-allelic
  // records, each line that bcftools prints stands for one row of the table.
  const path = writeRandomVcf(join(backend.filesDir, 'a #1.vcf'), { records: 400, multiAllelic: 0, csq: true });
  const params = { sampleId: (await openFile(backend, path)).samplePublicId, filename: 'a #1.vcf' };
  const body: StructuredQuery = {
    conditions: allOf([
      { column: 'gt', operator: 'EQUAL', value: 'REF/ALT' },
      { column: 'depth', operator: 'GREATER_THAN', value: 20 },
    ]),
    orderByColumns: [{ name: 'pos', ascending: false }],
  };
  // The same filter in the terms of bcftools. It prints in file order, hence the descending sort
  // to match orderByColumns.
  const expected = judge('bcftools', 'query', '-i', 'GT="het" & FMT/DP>20', '-f', '%POS\n', path)
    .map(Number)
    .sort((a, b) => b - a);
  // With 50 rows or fewer, two pages of 25 would do, and paging would hardly be tried.
  assert.ok(expected.length > 50);

  const positions = [];
  // Goes one page past the last row. With 60 rows the offsets are 0, 25, 50 and 75: the last page
  // must be empty and still report 60 as the total.
  for (let offset = 0; offset < expected.length + 25; offset += 25) {
    const page = await backend.call(browseVariants, { params, query: { pageSize: 25 }, body: { ...body, offset } });
    assert.deepEqual([page.offset, page.totalSize], [offset, expected.length]);
    positions.push(...page.records.map((row) => row['pos']));
  }
  // A row repeated or skipped between two pages would show here, though every page by itself had
  // the right total.
  assert.deepEqual(positions, expected);

  // Offset 25 and page size 5 are sent on purpose: the export must ignore both and hold every
  // filtered row in the same order.
  const file = await backend.call(exportBrowsedVariants, { params, body: { ...body, offset: 25, pageSize: 5 } });
  const [headings = [], ...rows] = await readSheet(Buffer.from(await file.arrayBuffer()));
  for (const name of ['chr', 'ref', 'alt', 'qual', 'filter', 'gene', 'hgvs_c', 'hgvs_p']) {
    assert.ok(headings.includes(name), name);
  }
  assert.deepEqual(
    rows.map((row) => row[headings.indexOf('pos')]),
    expected,
  );
});

// The father stands first and has 0/1 with depth 9 in every record, so taking the first sample for
// the patient would show at once. The child's five calls are phased, homozygous, reference, half
// missing and haploid.
test("a family's gt and depth are the child's, and a call is found in figures too", async () => {
  const calls = ['1|0', '1/1', '0/0', './1', '1'];
  const lines = calls.map((call, index) => `1 ${index + 1} . A C . . . GT:DP 0/1:9 ${call}:30`);
  const params = await sampleOf('family', {
    'family.vcf': vcf('##PEDIGREE=<ID=kid,Father=dad>', ['dad', 'kid'], lines),
  });
  const { records, fields = [], calls: whose } = await backend.call(browseVariants, { params, body: {} });
  assert.deepEqual(whose, { sample: 'kid', isPedigreeChild: true, otherGenotypes: ['fmt_GT_dad'] });
  assert.deepEqual(
    fields.flatMap(({ name, person }) => (person ? `${name} ${person}` : [])),
    ['gt kid', 'depth kid'],
  );
  // Just complete diploid calls with an alternate allele are put into words. 0/0, ./1 and the
  // haploid 1 stay as the file has them.
  assert.deepEqual(
    records.map((row) => [row['gt'], row['depth'], row['fmt_GT_dad']]),
    ['REF/ALT', 'ALT/ALT', '0/0', './1', '1'].map((gt) => [gt, 30, '0/1']),
  );
  // Asked in figures, 0/1 must find the phased 1|0, which is shown as REF/ALT, and the
  // half-missing ./1, but not the haploid 1.
  const conditions = { column: 'gt', operator: 'EQUAL', value: '0/1' } as const;
  const found = await backend.call(browseVariants, { params, body: { conditions } });
  assert.deepEqual(
    found.records.map((row) => row['gt']),
    ['REF/ALT', './1'],
  );
});

test('without a pedigree the first sample is not passed off as the patient', async () => {
  const params = await sampleOf('pair', {
    'pair.vcf': vcf('##reference=GRCh38', ['aunt', 'kid'], ['1 1 . A C . . . GT 0/0 1/1']),
  });
  // The other sample's column understands words as well: ALT/ALT finds the kid's 1/1.
  const conditions = { column: 'fmt_GT_kid', operator: 'EQUAL', value: 'ALT/ALT' } as const;
  const { calls, totalSize } = await backend.call(browseVariants, { params, body: { conditions } });
  assert.equal(totalSize, 1);
  assert.deepEqual(calls, { sample: 'aunt', isPedigreeChild: false, otherGenotypes: ['fmt_GT_kid'] });
});

test('the gene that an annotation added is the gene', async () => {
  const path = join(backend.filesDir, 'plain.vcf');
  writeFileSync(path, onBuild('GRCh38'));
  const { sourceId, samplePublicId } = await openFile(backend, path);
  const params = { sampleId: samplePublicId, filename: resultFileName('plain') };
  // Browsed once before the annotation, so that a table kept from this first view would lack the
  // gene below and fail the test.
  await backend.call(browseVariants, { params, body: {} });

  await annotate(sourceId, { sourceId: 'genes', columns: ['gene_symbol'] });

  const conditions = { column: 'gene', operator: 'EQUAL', value: 'TP53' } as const;
  const { records } = await backend.call(browseVariants, { params, body: { conditions } });
  assert.deepEqual(records[0]?.['gene'], 'TP53');
});

test('what a file tells of ClinVar, gnomAD and predictors has the names that the panel and the filters know', async () => {
  // Significance and SpliceAI have two columns each in CSQ, to show which one wins. CLIN_SIG comes
  // first in the file, yet clinVar_CLNSIG is the one preferred.
  const csq =
    'INFO CSQ . String Format: Allele|Consequence|Existing_variation|SIFT|CLIN_SIG|clinVar_CLNSIG|gnomAD_AF|SpliceAI_DS_AG|SpliceAI_DS_DL';
  // The first record has both significances and an rs number behind another identifier. The second
  // has just CLIN_SIG, with a dot for its frequency. Neither fills the INFO column gnomAD_AF, so
  // 0.01 has to come from CSQ.
  const text = vcfText(
    [csq, 'INFO CLNREVSTAT . String', 'INFO gnomAD_AF . String'],
    [],
    [
      '17 7675088 . C T . . CSQ=T|x|COSV1&rs28934578|deleterious(0)|benign|Likely_pathogenic|0.01|0.2|0.9;CLNREVSTAT=single',
      '17 7675089 . C T . . CSQ=T|x|COSV1||benign||.||',
    ],
  ).replace('\n', '\n##reference=GRCh38\n');
  const path = join(backend.filesDir, 'facts.vcf');
  writeFileSync(path, text);
  const { sourceId, samplePublicId } = await openFile(backend, path);
  const params = { sampleId: samplePublicId, filename: 'facts.vcf' };
  const rows = async () => {
    const { records } = await backend.call(browseVariants, { params, body: {} });
    return records.map((row) =>
      ['CLNSIG', 'CLNREVSTAT', 'CLNDN'].map((key) => row[`${key}_clinvar`]).concat([row['AF_gnomad'], row['RS_dbsnp']]),
    );
  };
  // The disease is undefined, not null: no column tells it yet, so the fact has no column either.
  const [before] = await rows();
  assert.deepEqual(before, ['Likely_pathogenic', 'single', undefined, 0.01, 28934578]);

  await annotate(sourceId, { sourceId: 'clinvar', columns: ['clinvar_classification', 'clinvar_disease'] });
  const [known, unknown] = await rows();
  // The splice takes the disease out of the first row, which leaves four values for the comparison
  // below. The second row keeps its five, with null for the disease now that the column exists.
  assert.match(String(known?.splice(2, 1)), /Li-Fraumeni/);
  assert.deepEqual(
    [known, unknown],
    [
      ['Likely_pathogenic', 'single', 0.01, 28934578],
      ['benign', null, null, null, null],
    ],
  );

  const found = async (column: string, value: string | number) => {
    const conditions = { column, operator: 'EQUAL', value } as const;
    return (await backend.call(browseVariants, { params, body: { conditions } })).totalSize;
  };
  // The significance is found with a space where the file has an underscore, the rs number as a
  // number, and SpliceAI by 0.9, the greater of 0.2 and 0.9.
  assert.deepEqual(
    [
      await found('CLNSIG_clinvar', 'Likely pathogenic'),
      await found('RS_dbsnp', 28934578),
      await found('SIFT_pred_dbnsfp', 'deleterious(0)'),
      await found('max_spliceai', 0.9),
    ],
    [1, 1, 1, 1],
  );
});

test('the result file answers before a VCF, with the types of its columns', async () => {
  mkdirSync(join(backend.filesDir, 'S1'));
  const select = `SELECT '1' AS CHROM, 5 AS pos, 0.5 AS vaf, true AS seen, ['a'] AS acmg_effects`;
  // None of vaf, seen and acmg_effects is in the VCF written next, so the list of fields proves
  // which file answered. CHROM must come back as chr.
  await writeParquet(join(backend.filesDir, 'S1', resultFileName('S1')), select);
  const params = await sampleOf('S1', { 'S1.vcf': onBuild('GRCh38') });
  const { fields = [] } = await backend.call(browseVariants, { params, body: {} });
  assert.deepEqual(
    fields.map(({ name, type, multiValued }) => `${name} ${type}${multiValued ? '[]' : ''}`),
    ['chr String', 'pos Integer', 'vaf Float', 'seen Boolean', 'acmg_effects String[]'],
  );
});

const HG19 = { 'old.vcf': onBuild('GRCh37') };
const HG38 = { 'new.vcf': onBuild('GRCh38') };
/**
 * Each repeated line has 23 bytes, and 50,000 of them make 1,150,000, more than twice LARGE_BYTES.
 */
const LARGE = { 'large.vcf': onBuild('GRCh38') + '17\t7675089\t.\tC\tT\t.\t.\t.\n'.repeat(LARGE_BYTES / 10) };
/**
 * Title, files, the filename asked for, status and a pattern for the answer. Without a filename
 * the one from sampleOf stands. The file ../plain.vcf does exist by now, written by an earlier
 * test outside this sample's folder, so its 404 shows that a path does not lead out of the sample.
 */
const FILES: [string, Record<string, string>, string | undefined, number, RegExp][] = [
  ['the only hg38 file beside another build', { ...HG19, ...HG38 }, undefined, 200, /7675088/],
  ['another build alone', HG19, undefined, 404, /no variant file on hg38/],
  ['another build by its name', { ...HG19, ...HG38 }, 'old.vcf', 404, /not a variant file on hg38/],
  ['two files on hg38', { ...HG38, 'other.vcf': onBuild('GRCh38') }, undefined, 404, /several/],
  ['a name that the sample lacks', HG38, '../plain.vcf', 404, /not found/],
  ['a file of which only the first rows are loaded', LARGE, undefined, 409, /not loaded whole/],
];

for (const [name, files, filename, status, text] of FILES) {
  test(`${name}: ${status}`, async () => {
    const params = { ...(await sampleOf(name, files)), ...(filename && { filename }) };
    const response = await backend.attempt(browseVariants, { params, body: {} });
    // The text is checked before the status, so that a failure shows what the backend said.
    assert.match(await response.text(), text);
    assert.equal(response.status, status);
  });
}
