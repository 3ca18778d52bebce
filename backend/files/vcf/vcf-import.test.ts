/*
 * Imports small and random VCF files through a running backend and compares the rows, columns,
 * statistics and raw lines that it serves with expected values. For the random file these come
 * from bcftools, for the others they are written out by hand. The tests share one backend and one
 * folder, so each uses file names of its own. Nearly all go through `open`, which writes the file
 * if it gets a text, waits for the import and demands that it succeeded. In the short record lines
 * of `vcfText` spaces stand for tabs.
 */
import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { gzipSync } from 'node:zlib';
import type { VcfHeader, VcfRawBody, VcfStats } from '#shared/local-import';
import type { ColumnTemplate, TableRecord } from '#shared/table-database';
import { startTestBackend } from '../../backend.fixture.ts';
import { ROW_GROUP_ROWS } from '../../tables/load-rows.ts';
import { openImport } from '../imports/open-import.fixture.ts';
import { fromSpreadsheet, judge, vcfText } from './judges.fixture.ts';
import { writeRandomVcf } from './random-vcf.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

const inFiles = (name: string) => join(backend.filesDir, name);

/**
 * Without `text` the file must already be in the folder. The status message is passed to the
 * assertion, so a failed import shows its reason.
 */
async function open(name: string, text?: string) {
  if (text) writeFileSync(inFiles(name), text);
  const file = await openImport(backend, inFiles(name));
  const status = await file.settled();
  assert.equal(status.state, 'READY', status.message);
  return { ...file, warnings: status.warnings, stats: () => backend.get<VcfStats>(`${file.url}/stats`) };
}

/**
 * One list for each row, with the values in the order of `keys`, so that they can be compared by
 * position.
 */
const cells = (rows: TableRecord[], ...keys: string[]) => rows.map((row) => keys.map((key) => row[key]));

test('every column and the statistics are what bcftools reads, from plain text, BGZF, gzip and BCF', async (t) => {
  // The seed changes from run to run and is printed, so that a failing file can be made again.
  const seed = Date.now() % 100_000;
  t.diagnostic(`seed ${seed}`);
  const source = writeRandomVcf(inFiles('all.vcf'), {
    records: ROW_GROUP_ROWS + 1000,
    seed,
    samples: ['CHILD', 'MOTHER'],
    infoColumns: 3,
  });
  judge('bgzip', '-k', source);
  judge('bcftools', 'view', '-Ob', '-o', inFiles('all.bcf'), source);
  // The names say nothing true.
  writeFileSync(inFiles('gzip.vcf'), gzipSync(readFileSync(source)));

  // Splits each line into one for each alternate allele, as the table's rows are.
  judge('bcftools', 'norm', '-m-', '-o', inFiles('split.vcf'), source);
  const info = ['DP', 'AF', 'AC', 'MQ', 'DB', 'NOTE', 'X1', 'X2', 'X3'];
  const fields = `%CHROM %POS %ID %REF %ALT %QUAL %FILTER ${info.map((key) => `%INFO/${key}`).join(' ')}[ %GT %DP %GQ]`;
  // The table keeps AD as the whole list of its line, while the split file has it cut to one
  // allele. So AD comes from the unsplit file and is repeated for each allele: "G,T 0,5,6 9,8,0"
  // gives "0,5,6 9,8,0" twice.
  const wholeLists = judge('bcftools', 'query', '-f', '%ALT[ %AD]\n', source).flatMap((line) => {
    const [alts = '', ...depths] = line.split(' ');
    return alts.split(',').map(() => depths.join(' '));
  });
  // The split leaves 1/2 as 1/0 for its first allele, where the table has 0/1. The row number at
  // the end counts from 1.
  const expected = judge('bcftools', 'query', '-f', `${fields}\n`, inFiles('split.vcf')).map(
    (line, index) => `${line.replaceAll(' 1/0', ' 0/1')} ${wholeLists[index]} ${index + 1}`,
  );
  // Must keep the order of `fields`, followed by the AD lists and the row number, because the
  // lines are compared as joined text.
  const keys = [
    'chrom pos id ref alt qual filter',
    ...info.map((key) => `info_${key}`),
    'fmt_GT fmt_DP fmt_GQ fmt_GT_MOTHER fmt_DP_MOTHER fmt_GQ_MOTHER fmt_AD fmt_AD_MOTHER _row_number',
  ].flatMap((names) => names.split(' '));

  const figures = judge('bcftools', 'stats', source).map((line) => line.split('\t'));
  // A summary line has its name in the third field and its figure in the fourth.
  const figure = (name: string) => Number(figures.find((line) => line[2] === `number of ${name}:`)?.[3]);
  const [transitions, transversions] = figures.find(([kind]) => kind === 'TSTV')?.slice(2) ?? [];
  let firstStats: VcfStats | undefined;

  for (const name of ['all.vcf', 'all.vcf.gz', 'gzip.vcf', 'all.bcf']) {
    const file = await open(name);
    const rows = await file.rows();
    // The multi-allelic calls have no counterpart in the expected lines, so here only the presence
    // of that column is checked.
    assert.deepEqual(Object.keys(rows[0] ?? {}).toSorted(), [...keys, 'multiallelic_calls'].toSorted());
    // Written as bcftools prints them: 1 for a flag that is set, a dot for one that is not and for
    // a missing value.
    const lines = cells(rows, ...keys).map((row) =>
      row.map((cell) => (cell === true ? 1 : cell === false ? '.' : (cell ?? '.'))).join(' '),
    );
    // The loop below runs over the rows read, so without this check missing rows at the end would
    // go unnoticed.
    assert.equal(lines.length, expected.length);
    for (const [index, line] of lines.entries()) assert.equal(line, expected[index]);
    assert.deepEqual(file.warnings, []);

    const stats = await file.stats();
    assert.deepEqual(
      [stats.partial, stats.totalVariants, stats.snpCount, stats.indelCount, stats.multiallelicSites, stats.tiTvRatio],
      [
        false,
        ...['records', 'SNPs', 'indels', 'multiallelic sites'].map(figure),
        Number(transitions) / Number(transversions),
      ],
    );
    // The first of the four files sets the measure, and the other three must give exactly the same
    // statistics.
    assert.deepEqual(stats, (firstStats ??= stats));
  }
});

test('statistics count records by chromosome, quality, depth and sample', async () => {
  const file = await open(
    'stats.vcf',
    vcfText(
      ['INFO DP 1 Integer', 'FORMAT DP 1 Integer'],
      ['A', 'B'],
      [
        'X 1 . A G,T 9.9 . DP=10 GT:DP 1/2:500 0/1:500',
        'X 2 . C T 1e3 . . GT:DP 1/1:9 ./.',
        '1 3 . C <DEL> . . . GT 0/1 0/1',
      ],
    ),
  );
  const { chromosomes, qualDistribution, dpDistribution, sampleTiTv, indelCount } = await file.stats();
  const filled = (buckets: typeof dpDistribution) => buckets.filter(({ count }) => count > 0).map(({ label }) => label);
  // Two for X although its first line makes two rows: lines are counted, not alleles.
  assert.deepEqual(chromosomes, [
    { name: 'X', count: 2 },
    { name: '1', count: 1 },
  ]);
  // Quality 9.9 and 1e3 fill the outer buckets. Depth 10 belongs to "10–20", so a bucket includes
  // its lower end. The second line has no DP in INFO and counts with the 9 of its sample, while
  // the 500s of the first line are not used. The symbolic deletion is no indel.
  assert.deepEqual(
    [filled(qualDistribution), filled(dpDistribution), indelCount],
    [['0–10', '1000+'], ['0–10', '10–20'], 0],
  );
  // A carries A>G, A>T and C>T, two transitions to one transversion; its 1/1 counts once, or the
  // ratio would be 3. B has one transition and no transversion to divide by, hence null.
  assert.deepEqual(sampleTiTv, [
    { sample: 'A', tiTvRatio: 2 },
    { sample: 'B', tiTvRatio: null },
  ]);
});

test('a split row has the genotype of its own allele, with the phase kept', async () => {
  const genotypes = ['1/2', '2/1', '0/2', '1/1', '1|2', '1/.', '2'];
  const lines = genotypes.map((genotype) => `1 1 . A G,T . . . GT:DP ${genotype}`);
  const rows = await (await open('genotypes.vcf', vcfText(['FORMAT DP 1 Integer'], ['A'], lines))).rows();
  const ofAllele = (allele: string) => rows.filter(({ alt }) => alt === allele).map((row) => row['fmt_GT']);
  // For G the other alternate allele becomes 0, and an unphased pair is put in order, so 1/2 gives
  // 0/1. The phased 1|2 keeps its sides and gives 1|0. A missing allele stays missing, and a
  // haploid call stays haploid.
  assert.deepEqual(ofAllele('G'), ['0/1', '0/1', '0/0', '1/1', '1|0', '1/.', '0']);
  assert.deepEqual(ofAllele('T'), ['0/1', '0/1', '0/1', '0/0', '0|1', '0/.', '1']);
});

test('only a split row keeps the calls as they are written, with the alleles of its line', async () => {
  const lines = ['1 1 . A G,T . . . GT:DP 2/1:9 2|2', '1 2 . A G . . . GT 0/1 1/1', '1 3 . A C,* . . . DP 9 9'];
  const rows = await (await open('written.vcf', vcfText(['FORMAT DP 1 Integer'], ['A', 'B'], lines))).rows();
  // The list starts with the alleles of the line, "*" among them, followed by one item for each
  // sample. Without GT in FORMAT nothing stands after the equals sign.
  const [called, uncalled] = [
    ['G,T', 'A=2/1', 'B=2|2'],
    ['C,*', 'A=', 'B='],
  ];
  assert.deepEqual(
    rows.map((row) => row['multiallelic_calls']),
    [called, called, null, uncalled, uncalled],
  );
});

test('a VCF that went through a spreadsheet reads as it did before, with one warning', async () => {
  const text = vcfText(
    [
      'INFO AF A Float',
      'INFO NOTE . String',
      'INFO CSQ . String Format: Allele|Consequence|SYMBOL',
      'FORMAT AD R Integer',
    ],
    ['A', 'B'],
    [
      '1 1 rs1 A G,T . . AF=0.1,0.2;CSQ=G|stop_gained|G1,T|missense_variant|G2 GT:AD 1/2:0,5,6 0/1:9,8,0',
      '1 2 . A G . . AF=0.5 GT:AD 1|1:0,9 1/1:1,8',
      '1 3 . A G . . NOTE="so",called GT:AD 0/1:4,4 ./.:.',
    ],
  ).replace('#CHROM', `${'##contig=<ID=decoy,length=1>\n'.repeat(1200)}#CHROM`);
  const expected = await open('before.vcf', text);
  const rows = await expected.rows();
  // The later files are only compared with this one, so it is checked by itself first. The first
  // line makes two rows, which puts the second line at index 2.
  assert.deepEqual(cells(rows, 'fmt_GT', 'info_AF')[2], ['1|1', 0.5]);
  // The "\r\n" endings are added to both variants, so they must not end up in the last cell of a
  // line.
  for (const quotesAll of [false, true]) {
    const file = await open(`quoted-${quotesAll}.vcf`, fromSpreadsheet(text, quotesAll).replaceAll('\n', '\r\n'));
    assert.deepEqual(await file.rows(), rows);
    assert.deepEqual(await file.columns(), await expected.columns());
    assert.deepEqual(await file.stats(), await expected.stats());
    assert.match(String(file.warnings), /^Cells stand in quotation marks[^"]*$/);
  }
});

test('each row has a transcript of its own allele', async () => {
  const csq = 'INFO CSQ . String Format: Allele|Consequence|SYMBOL|HGVSp|Existing_variation|AF|gnomADe_AF';
  const ann = "INFO ANN . String Functional annotations: 'Allele | Annotation | Gene_Name | Feature_ID'";
  // The second line names its alleles in two ways: CSQ without the shared first base, so C is "-"
  // and CAA is "AA", and ANN in full. In the fifth line "AA" could be the full AA or the shortened
  // AAA, and only the full reading gives both rows an entry.
  const file = await open(
    'csq.vcf',
    vcfText(
      [csq, ann, 'INFO AF A Float'],
      [],
      [
        '1 1 . A G,T,C . . CSQ=G|a&b|G1|p.L1%3D|COSV1&rs7|0.5|0.1&0.3,G|c|G2,T|d|G3%2C4;ANN=T|x|G3|NM_1',
        '1 2 . CA C,CAA,* . . CSQ=AA|insertion,-|deletion;ANN=CAA|x|G|NM_3,C|x|G|NM_2',
        '1 3 . A T . . CSQ=G|of_the_allele_split_off,T|own',
        '1 4 . A <DEL> . . CSQ=deletion|lost',
        '1 5 . A AA,AAA,<NON_REF> . . CSQ=AA|one_more,AAA|two_more',
        '1 6 . AT AG,* . . CSQ=G|trimmed_for_the_star',
        // Split after they were annotated.
        '1 7 . A * . . CSQ=G|of_another_allele',
        '1 7 . A T . . CSQ=G|of_another_allele',
        '1 8 . C CA . . CSQ=-|of_another_allele,AA|own_but_no_longer_told_apart',
      ],
    ),
  );
  const rows = await file.rows();
  // "G3%2C4" is decoded to "G3,4" in its cell. The last four empty rows are the "*" of the sixth
  // line and the three lines whose entries cannot be matched to their allele.
  assert.deepEqual(cells(rows, 'csq_Consequence', 'csq_SYMBOL', 'ann_Feature_ID'), [
    [['a', 'b'], 'G1', null],
    [['d'], 'G3,4', 'NM_1'],
    [null, null, null],
    [['deletion'], null, 'NM_2'],
    [['insertion'], null, 'NM_3'],
    [null, null, null],
    [['own'], null, null],
    [['lost'], null, null],
    [['one_more'], null, null],
    [['two_more'], null, null],
    [null, null, null],
    [['trimmed_for_the_star'], null, null],
    ...Array.from({ length: 4 }, () => [null, null, null]),
  ]);
  assert.deepEqual(cells(rows, 'csq_HGVSp', 'csq_rs', 'csq_gnomADe_AF')[0], ['p.L1=', 'rs7', 0.3]);
  // The raw column keeps every entry and stays encoded, as a decoded "%2C" would look like a
  // separator between entries.
  assert.match(String(rows[0]?.['info_CSQ']), /G\|c\|G2\|*,T\|d\|G3%2C4\|*$/);

  const { columns } = await file.columns();
  const holders = (role: string) => columns.filter((column) => column.role === role).map(({ name }) => name);
  // One holder for each role, although INFO AF and both annotation fields offer candidates. As the
  // ID column has only dots, it is a plain record id, and the rs number comes from CSQ.
  assert.deepEqual(['ALLELE_FREQUENCY', 'GENE_SYMBOL', 'TRANSCRIPT_ID', 'DBSNP_ID', 'RECORD_ID'].map(holders), [
    ['csq_gnomADe_AF'],
    ['gene'],
    ['transcript'],
    ['csq_rs'],
    ['id'],
  ]);
});

test('roles go to the first sample only, and every template that a column names exists', async () => {
  writeRandomVcf(inFiles('trio.vcf'), { samples: ['CHILD', 'MOTHER', 'FATHER'], csq: true });
  const file = await open('trio.vcf');
  const { columns } = await file.columns();
  // When a role occurs twice the later column wins here, so a GENOTYPE on the mother's column
  // would replace `fmt_GT` and fail the test.
  const roles = Object.fromEntries(columns.flatMap(({ role, name }) => (role ? [[role, name]] : [])));
  assert.partialDeepStrictEqual(roles, { DBSNP_ID: 'id', GENOTYPE: 'fmt_GT', READ_DEPTH: 'fmt_DP' });

  const keys = [...new Set(columns.map(({ template = 'TEXT' }) => template))];
  const templates = await backend.get<ColumnTemplate[]>(`/api-x/v1/table/column-templates/by-keys?keys=${keys.join()}`);
  // A key that the backend does not know would be absent from its answer and make the lists
  // differ.
  assert.deepEqual(templates.map(({ key }) => key).toSorted(), keys.toSorted());
  assert.partialDeepStrictEqual(await file.status(), { genomeBuild: 'hg38', genomeBuildAssumed: false });
});

test('a cohort has columns for its first sample and one list for the others', async () => {
  const samples = Array.from({ length: 2500 }, (_, index) => `S${index}`);
  const file = await open('cohort.vcf', vcfText([], samples, [`1 1 . A G,T . . . GT ${'0/1 '.repeat(2499)}2|2`]));
  const [, row] = await file.rows();
  // Seven fixed columns, the first sample's genotype, the other samples, the multi-allelic calls
  // and the row number make 11.
  assert.equal(Object.keys(row ?? {}).length, 11);
  const others = [row?.['other_samples']].flat();
  // This is the row of T, the second allele: 0/1 has no copy of it and becomes 0/0, while 2|2
  // becomes 1|1.
  assert.deepEqual([row?.['fmt_GT'], others.length, others[0], others.at(-1)], ['0/0', 2499, 'S1=0/0', 'S2499=1|1']);
  assert.deepEqual((await file.stats()).sampleTiTv, []);
});

test('a BCF gives back the lines that it was made from', async () => {
  const declarations = [
    'INFO L . Integer',
    'INFO F . Float',
    'INFO S 1 String',
    'INFO DB 0 Flag',
    'FORMAT GT 1 String',
    'FORMAT P . Float',
    'FORMAT T 1 String',
  ];
  // Chosen for what BCF stores in a special way: integers of different widths, gaps within lists,
  // 32-bit floats that must come back as 0.1 and 1e-7, a text too long for the short length field,
  // and samples whose values differ in number and are padded.
  const lines = [
    '1 1 rs1;x A G,<*> 0.1 PASS L=1,.,-300,70000;F=1e-7,.,123456.7;S=a_text_longer_than_fifteen_ü;DB GT:P:T 0|2:1.5,2:long 1:.:x',
    '1 2 . A . . . . GT ./. 0/0/0',
  ];
  writeFileSync(inFiles('odd.vcf'), vcfText(declarations, ['A', 'B'], lines));
  judge('bcftools', 'view', '-Ou', '-o', inFiles('odd.bcf'), inFiles('odd.vcf'));
  const body = await backend.get<VcfRawBody>(`${(await open('odd.bcf')).url}/body-preview`);
  assert.deepEqual(
    body.lines,
    lines.map((line) => line.replaceAll(' ', '\t')),
  );
});

test('a shortened header still names the samples, and raw lines say when there are more', async () => {
  // About 445 kB of contigs, so the column line lies beyond the first 64 kB and the header reader
  // has to extend its read twice.
  const contigs = Array.from({ length: 12_000 }, (_, index) => `##contig=<ID=c${index},length=249250621>\n`).join('');
  const text = vcfText([], ['A'], ['1 1 . A G,T . . . GT 1/2', '1 2 . A G . . . GT 0/1']).replace(
    '#CHROM',
    `${contigs}#CHROM`,
  );
  const file = await open('long-header.vcf', text);
  const { lines, truncated } = await backend.get<VcfHeader>(`${file.url}/header`);
  assert.deepEqual([lines.length, truncated, lines.at(-1)?.endsWith('FORMAT\tA')], [10_000, true, true]);
  assert.equal((await file.status()).genomeBuild, 'hg19');

  const raw = (limit: number) => backend.get<VcfRawBody>(`${file.url}/body-preview?limit=${limit}`);
  assert.partialDeepStrictEqual(await raw(1), { lines: ['1\t1\t.\tA\tG,T\t.\t.\t.\tGT\t1/2'], truncated: true });
  // A limit equal to the number of lines leaves nothing out, so it must not count as truncated.
  assert.equal((await raw(2)).truncated, false);
});
