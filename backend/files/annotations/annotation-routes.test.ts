/*
 * Starts test backends, writes small VCF files and checks what annotating adds to their rows.
 * `openVcf` writes and opens a file, waits until its import settles and returns helpers bound to
 * it; a test then calls `annotate`, which posts the sources and polls the job, and reads the cells
 * back with `rows`. Expected results are mostly objects whose keys are the records themselves, in
 * the order in which the rows come back. One backend is shared and closed at the end, while the
 * tests that add a sequence or lose the cache start their own.
 */
import assert from 'node:assert/strict';
import { appendFileSync, globSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import type { AnnotationCatalogEntry, AnnotationJob, AnnotationSourceSelection } from '#shared/annotation';
import { startTestBackend, type TestBackend } from '../../backend.fixture.ts';
import { DATABASE_FILE } from '../../database/database.ts';
import { basesAt, fastaText, putUserFile } from '../../genes/browser-data/browser-data.fixture.ts';
import { openFile, settledStatus, tableOf } from '../../samples/open.fixture.ts';

const BASE = '/api-x/v1/desktop/annotations';

const backend = await startTestBackend();
after(() => backend.close());

/**
 * A record is `chrom pos ref alt` and perhaps an INFO, parted by single spaces, so no field may
 * contain one. `build` takes the place of the header line that tells the genome build, and may
 * itself hold two lines.
 */
async function openVcf(backend: TestBackend, records: string[], build = '##reference=GRCh38') {
  const path = join(backend.filesDir, `${crypto.randomUUID()}.vcf`);
  const lines = records.map((record) => {
    const [chrom, pos, ref, alt, info = '.'] = record.split(' ');
    return [chrom, pos, '.', ref, alt, '.', '.', info].join('\t');
  });
  const header = [
    '##fileformat=VCFv4.2',
    build,
    '##INFO=<ID=END,Number=1,Type=Integer,Description="End">',
    '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO',
  ];
  writeFileSync(path, `${[...header, ...lines].join('\n')}\n`);
  const { sourceId, statusUrl, fileLocation } = await openFile(backend, path);
  // A partly loaded file is refused with 409, so the import has to settle before `annotate` is
  // called.
  await settledStatus(backend, statusUrl);
  const url = `${BASE}/imports/${sourceId}`;

  async function annotate(...sources: AnnotationSourceSelection[]): Promise<void> {
    // The first answer may already be final, as the route waits up to a second before it replies.
    // If not, the job is asked for again after 20 ms.
    let job = await backend.post<AnnotationJob>(`${url}/annotate`, { sources });
    while (job.state === 'RUNNING')
      job = await setTimeout(20).then(() => backend.get(`${BASE}/jobs/${job.jobId}/status`));
    assert.equal(job.state, 'READY', job.message);
  }
  return { path, url, annotate, ...tableOf(backend, fileLocation) };
}

test('a row gets the ClinVar record of its own allele, however that is written', async () => {
  const [sickleCell, f508del, r175h, r175l, melas] = ['15333', '7105', '12374', '182963', '9589'];
  const brca1Duplication = '17677';
  // One value for each ALT, as each has a row of its own: `T,*,A` needs three. CTC>CAC at 5227001
  // changes only its middle base, T at 5227002 to A, and so equals the first key, while GAC and
  // CAG change a second base too. Likewise ATCTTT becomes ATT whether TCTT>T is applied at
  // 117559591 or CTTT>T at 117559592, but CTTT>C leaves ATC.
  const expected = {
    'chr11 5227002 T A': [sickleCell],
    '11 5227002 t a': [sickleCell],
    'chr12 5227002 T A': [null],
    'chr11 5227002 G A': [null],
    'chr17 7675088 C T,*,A': [r175h, null, r175l],
    'chr7 117559590 ATCTTT ATT,ATCTTTT': [f508del, null],
    'chr11 5227001 CTC CAC,GAC,CAG': [sickleCell, null, null],
    'chrM 3243 A G': [melas],
    'MT 3243 A G': [melas],
    'NC_012920.1 3243 A G': [melas],
    'NC_000017.11 7675088 C T': [r175h],
    'chr7 117559591 TCTT T': [f508del],
    'chr7 117559592 CTTT T': [f508del],
    'chr7 117559592 CTTT C': [null],
    'chr17 43057063 G GG': [brca1Duplication],
    'chr17 43057063 A AG': [null],
  };
  const vcf = await openVcf(backend, Object.keys(expected));
  await vcf.annotate({ sourceId: 'clinvar', columns: ['clinvar_id'] });
  assert.deepEqual((await vcf.rows({ columns: ['clinvar_id'] })).flat(), Object.values(expected).flat());
});

test('an indel that is not left-aligned matches with the sequence, and without it is only named', async () => {
  // Its sequence must not reach the others.
  await using backend = await startTestBackend();
  // Each pair is the ID that is found with the sequence and the text that is offered without it;
  // where the text is null, both runs give the same. In a run of As, taking one away at 12420 or
  // 12424 gives what CA>C gives at 12417, but taking two away (`AAA A`) or adding two Cs (`C CCC`)
  // is another change than the record's.
  const rows = {
    'chrM 12420 AA A': ['693440', 'M-12417-CA-C'],
    'chrM 12424 AA A': ['693440', 'M-12417-CA-C'],
    'chrM 9207 TAT T': ['9646', 'M-9203-CAT-C'],
    'chrM 7468 C CC': ['42226', 'M-7465-A-AC'],
    'chrM 7468 C CCC': [null, null],
    'chrM 12420 AAA A': [null, null],
    // Its own alleles show that it can't begin earlier.
    'chrM 12420 GA G': [null, null],
    'chrM 12417 CA C': ['693440', null],
  };
  const vcf = await openVcf(backend, Object.keys(rows));
  const columns = ['clinvar_id', 'clinvar_possible'];
  await vcf.annotate({ sourceId: 'clinvar', columns });
  // Without the sequence a row has an ID or a possible match, not both.
  assert.deepEqual(
    await vcf.rows({ columns }),
    Object.values(rows).map(([id, possible]) => (possible ? [null, possible] : [id, null])),
  );

  // The stretches around the three records: C and eight As from 12417, A and five Cs from 7465,
  // and CATATATG from 9203, which becomes CATATG both by TAT>T at 9207 and by CAT>C at 9203.
  const chrM = basesAt({ 7465: 'ACCCCCG', 9203: 'CATATATG', 12_417: 'CAAAAAAAAG' });
  putUserFile(backend.settings, 'hg38.fa', fastaText({ chrM }));
  // The layer in place was joined without the sequence, so the file has to be annotated again.
  await vcf.annotate({ sourceId: 'clinvar', columns });
  assert.deepEqual(
    await vcf.rows({ columns }),
    Object.values(rows).map(([id]) => [id, null]),
  );
});

test('a row shows the gene that it changes, and has all others that it touches or whose promoter it may be in', async () => {
  // The symbols in the order of the list, the first being the one that the cell shows. 43044194 is
  // just outside BRCA1 and 43044195 just inside; AAA>A at 43044193 removes both and so touches the
  // gene. The breakend gets EML4 from its own place and ALK from the place that it is joined to.
  const expected = {
    'chr17 43044194 A G': null,
    'chr17 43044195 A G': 'BRCA1',
    'chr17 43044295 A G': 'BRCA1',
    'chr17 43044193 AAA A': 'BRCA1',
    // The best known variant in front of TERT, and one of HNF1A's that lies in its antisense gene.
    'chr5 1295113 G A': 'TERT',
    'chr12 120978486 A C': 'HNF1A HNF1A-AS1',
    'chr17 7687500 A G': 'TP53 WRAP53',
    // In an intron of CDKL5, and of CLASP1.
    'chrX 18644531 G C': 'RS1 CDKL5',
    'chr2 121530930 G A': 'RNU4ATAC CLASP1 CLASP1-AS1',
    // HPO doesn't know it yet.
    'chr11 62841806 C T': 'RNU2-2P WDR74',
    'chrX 31119222 N <DEL> END=31500000': 'DMD RNU6-894P',
    'chr8 10800000 A G': 'PINX1',
    'chr2 42295516 N N]chr2:29223528]': 'EML4 ALK',
    'chrUn 5 A G': null,
  };
  const vcf = await openVcf(backend, Object.keys(expected));
  await vcf.annotate({ sourceId: 'genes', columns: ['gene_symbol'] });
  // Asking for `gene_symbol` brings two values, the cell's and the list of all entries.
  assert.deepEqual(
    await vcf.rows({ columns: ['gene_symbol'] }),
    Object.values(expected).map((genes) => [genes?.split(' ')[0] ?? null, genes?.split(' ') ?? null]),
  );
  // The cell of this row shows EML4, so it is found only if the filter reads the whole list.
  const conditions = { column: 'gene', operator: 'EQUAL', value: 'ALK' } as const;
  assert.deepEqual(await vcf.rows({ conditions, columns: ['pos'] }), [[42_295_516]]);
});

test('layers can be filtered, outlive a restart, and are replaced source by source', async () => {
  const vcf = await openVcf(backend, ['chr1 5 A G', 'chr11 5227002 T A']);
  const keys = async () => (await vcf.config()).columns.map(({ name }) => name).join(' ');
  const catalog = await backend.get<AnnotationCatalogEntry[]>(`${BASE}/catalog`);
  const everything = catalog.map(({ sourceId, columns }) => ({ sourceId, columns: columns.map(({ name }) => name) }));
  await vcf.annotate(...everything);

  await backend.restart();
  assert.deepEqual(await backend.get(`${vcf.url}/layers`), [{ sourceId: 'clinvar' }, { sourceId: 'genes' }]);
  // The `{6}` stands for the ClinVar columns after the classification, of which there are seven in
  // all. Gene symbol and classification come right after the alleles, ahead of the other added
  // columns.
  assert.match(await keys(), /^chrom pos ref alt gene_symbol clinvar_classification (clinvar_\w+ ){6}gene_id id qual/);
  assert.equal((await vcf.config()).viewPresets[0]?.columnSettings[4]?.columnId, 'gene_symbol');
  const conditions = { column: 'gene', operator: 'EQUAL', value: 'HBB' } as const;
  assert.deepEqual(await vcf.rows({ conditions, columns: ['pos', 'clinvar_classification'] }), [
    [5227002, 'Pathogenic'],
  ]);

  // Annotating from ClinVar again with one column drops the other six, but leaves the gene columns
  // as they were.
  await vcf.annotate({ sourceId: 'clinvar', columns: ['clinvar_dbsnp'] });
  assert.match(await keys(), / alt gene_symbol gene_id clinvar_dbsnp id /);
});

test('where the cache with the annotations is gone, the file says so and why until they are added again', async () => {
  await using backend = await startTestBackend();
  const { dataDir, cacheDir } = backend.settings;
  const vcf = await openVcf(backend, ['chr11 5227002 T A']);
  const annotate = () => vcf.annotate({ sourceId: 'clinvar', columns: ['clinvar_id'] });
  // Opens the same path anew, as the warnings come with the status of an opened file. No warnings
  // give an empty string.
  const warnings = async (at = backend) => {
    const { statusUrl } = await openFile(at, vcf.path);
    return (await settledStatus(at, statusUrl)).warnings?.join() ?? '';
  };
  await annotate();
  assert.equal(await warnings(), '');

  // It shares the data folder but not the cache, so it knows of the annotations without having
  // them.
  await using portal = await startTestBackend({ dataDir });
  assert.match(await warnings(portal), /apart for the desktop and each portal/);

  // As an earlier version left it, which kept no record.
  const [folder = ''] = globSync(join(cacheDir, 'imports/*-*'));
  // Only what follows the last hyphen of the folder's name is changed, so the layers are still on
  // disk, but under a name that no longer fits.
  renameSync(folder, folder.replace(/-[^-]*$/, '-0123456789abcdef'));
  using records = new DatabaseSync(join(dataDir, DATABASE_FILE));
  records.exec('DELETE FROM annotated_files');
  // The second round shows that the warning is not used up by the first start that finds the old
  // folder.
  for (const time of ['first', 'second']) {
    await backend.restart();
    assert.match(await warnings(), /not here: Mirevo was updated\. Add them again\.$/, time);
  }
  await annotate();
  assert.equal(await warnings(), '');

  await backend.ask('DELETE', '/api-x/v1/desktop/cache');
  assert.match(await warnings(), /cleared or damaged/);
  // The added record makes the file differ from the annotated one, and that reason then takes the
  // place of the cleared cache.
  appendFileSync(vcf.path, 'chr11\t5227003\t.\tC\tT\t.\t.\t.\n');
  assert.match(await warnings(), /The file has changed/);
});

test('another build and unknown choices are refused', async () => {
  // In the second header the length of contig 11 outweighs the file name `hg38.fa`. The third has
  // a length of neither build, so the refusal can only say what the file is not.
  const builds = {
    '##reference=GRCh37': /409.*This file is hg19/,
    '##reference=hg38.fa\n##contig=<ID=11,length=135006516>': /409.*This file is hg19/,
    '##contig=<ID=chr11,length=135127769>': /409.*This file is not hg38/,
  };
  for (const [header, refusal] of Object.entries(builds)) {
    const vcf = await openVcf(backend, ['chr11 5227002 T A'], header);
    await assert.rejects(vcf.annotate({ sourceId: 'genes', columns: ['gene_symbol'] }), refusal);
  }
  const hg38 = await openVcf(backend, ['chr11 5227002 T A']);
  // One known name of two is not enough: the whole request is refused rather than cut down to
  // `gene_symbol`.
  await assert.rejects(hg38.annotate({ sourceId: 'genes', columns: ['gene_symbol', '1; DROP'] }), /400/);
  await assert.rejects(hg38.annotate({ sourceId: 'other', columns: ['gene_symbol'] }), /404/);
});
