/*
 * Opens small VCF files in one backend and asks its routes about ranges. The first four tests
 * annotate a range, which brings together genes, liftover, dosage and the verdict; the last three
 * search the calls of the opened files. They all share what the before hook opens, so a line added
 * to a file there can change the results of several tests.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, before, test } from 'node:test';
import type { RegionVariantRow } from '#shared/api/cnv';
import type { CnvAnnotation, CnvMatchGroup, SampleReference } from '#shared/cnv-record';
import { startTestBackend } from '../backend.fixture.ts';
import { openImport } from '../files/imports/open-import.fixture.ts';

const backend = await startTestBackend();
after(backend.close);

/**
 * Takes "chr:start-end" with or without the "chr" prefix and sends the parts as they are, so that
 * ranges the backend must refuse can be written too.
 */
function address(resource: string, range: string, more = {}): string {
  const [chr = '', start = '', end = ''] = range.split(/[:-]/);
  return `/api-x/${resource}?${new URLSearchParams({ chr, start, end, ...more })}`;
}
const annotate = (range: string, more = {}) => backend.get<CnvAnnotation>(address('cnv/annotate', range, more));
const genesOf = ({ annotations }: CnvAnnotation) =>
  annotations?.overlappedGenes?.map(({ geneSummaryLongCarrier, overlapType, overlappedGenePart }) => [
    geneSummaryLongCarrier?.symbol,
    overlapType,
    overlappedGenePart?.cdsFractionLost,
  ]);

/**
 * Spaces in the table become tabs, so no field may hold one itself. With no samples the FORMAT
 * column goes as well, and the trim keeps a trailing space from turning into an empty column. It
 * waits until the import has settled, as a search before that could miss its calls.
 */
async function open(name: string, build: string, samples: string, lines: string[]): Promise<string> {
  const header = [
    '##fileformat=VCFv4.2',
    `##reference=${build}`,
    '##INFO=<ID=END,Number=1,Type=Integer,Description="">',
    '##INFO=<ID=SVLEN,Number=.,Type=Integer,Description="">',
    '##INFO=<ID=SVTYPE,Number=1,Type=String,Description="">',
    '##INFO=<ID=CHR2,Number=1,Type=String,Description="">',
  ];
  const table = [`#CHROM POS ID REF ALT QUAL FILTER INFO ${samples && `FORMAT ${samples}`}`.trim(), ...lines];
  const path = join(backend.filesDir, name);
  writeFileSync(path, [...header, ...table.map((line) => line.replaceAll(' ', '\t')), ''].join('\n'));
  const opened = await openImport(backend, path);
  await opened.settled();
  return opened.url;
}

// The refused search has to come before the first file is opened, since the same request succeeds
// once there are files to search.
before(async () => {
  // Nothing searched must not read as nothing found.
  await assert.rejects(backend.get(address('variants-in-samples', '2:100-200')), /answered 501/);
  // The calls on 7 give their end in different ways: END=5000, and SVLEN=4000 counted from
  // position 1000, both mean 1001-5000. END=5001 is one base longer and must stay a call of its
  // own. In the TRA line END is a position on chr5, not on chr3.
  await open('family.vcf', 'GRCh38', 'Anna Ben', [
    'chr2 98 . ACGT A . PASS . GT 0/1 0/0',
    'chr2 100 . A C,G . PASS . GT 1/1 0/2',
    'chr2 150 . A C . PASS . GT 0/0 ./.',
    'chr2 200 . A C . PASS . GT 0/1 0/1',
    'chr7 1000 . N <DEL> . PASS END=5000 GT 0/1 0/0',
    'chr7 1000 . N <DEL> . PASS END=5001 GT 0/0 0/1',
    'chr7 1000 . N <DUP:TANDEM> . PASS SVLEN=4000 GT 0/0 1/1',
    'chr8 1000 . N <DEL> . PASS SVLEN=-40000 GT 0/1 0/0',
    'chr9 1000 . N <CN0> . PASS SVTYPE=CNV;SVLEN=4000 GT 0/1 0/0',
    'chr22 23290413 . N N[chr9:130854064[ . PASS SVTYPE=BND GT 0/1 0/0',
    'chr3 1000 . N <TRA> . PASS SVTYPE=TRA;CHR2=chr5;END=90000000 GT 0/1 0/0',
  ]);
  // Closed again, as by leaving its workspace.
  await backend.send('DELETE', await open('other.vcf', 'GRCh38', 'Cleo', ['2 100 . A C . PASS . GT 0|1']));
  // The type comes from <DEL> and not from SVTYPE=CNV, as this call must match Anna's deletion.
  // Without samples it is listed under the file's name.
  await open('sites.vcf', 'GRCh38', '', ['7 1000 . N <DEL> . PASS SVTYPE=CNV;END=5000']);
  // Has the same positions as the hg38 files, so that Dora would turn up in the searches below if
  // builds were mixed.
  await open('older.vcf', 'GRCh37', 'Dora', ['2 100 . A C . PASS . GT 1/1', '7 1000 . N <DEL> . PASS END=5000 GT 0/1']);
});

test('a CNV names its coding genes, and the share of their coding bases', async () => {
  // Exon 45 of DMD has 176 of the 11,058 coding bases.
  assert.deepEqual(genesOf(await annotate('chrX:31968000-31969000')), [['DMD', 'INTERNAL', 176 / 11_058]]);
  // The record of DMD reaches 128,000 bases beyond this transcript, that of MSH2 180,000.
  const ofGene = async (symbol: string, range: string) =>
    genesOf(await annotate(range))
      ?.find(([name]) => name === symbol)
      ?.slice(1);
  // FULL is measured against the transcript, since this range does not cover the whole record.
  assert.deepEqual(await ofGene('DMD', 'X:31118222-33212549'), ['FULL', 1]);
  // The range touches the record beyond the transcript, so the gene is listed, with no overlap and
  // no coding base lost.
  assert.deepEqual(await ofGene('DMD', 'X:33220000-33230000'), ['NONE', 0]);
  assert.equal((await ofGene('MSH2', '2:47443190-47488223'))?.[0], 'PARTIAL');
  assert.deepEqual(genesOf(await annotate('17:7660000-7687600')), [
    ['TP53', 'FULL', 1],
    ['WRAP53', 'NONE', 0],
  ]);
  const [tp53] = (await annotate('17:7660000-7687600')).annotations?.overlappedGenes ?? [];
  assert.equal(tp53?.geneSummaryLongCarrier?.lof_pLI, 0.532);
  // The SHOX record on Y takes its type and dosage from the copy on X, while the overlap is
  // measured on Y.
  assert.deepEqual(genesOf(await annotate('Y:600000-700000')), [['SHOX', 'FULL', 1]]);
});

test('a CNV of hg19 is annotated at its place in hg38', async () => {
  const lifted = await annotate('17:7573000-7579000', { genome: 'hg19', svtype: 'DEL' });
  // Both ends move by 96,682 bases, so the length stays the same. The query below keeps the hg19
  // numbers that were asked for.
  assert.deepEqual(lifted.cnvChange, { chr: '17', start: 7_669_682, end: 7_675_682, svType: 'DEL' });
  assert.deepEqual([lifted.userQuery, lifted.liftedFrom], ['DEL chr17:7573000-7579000', 'hg19']);
  assert.equal(genesOf(lifted)?.[0]?.[0], 'TP53');
});

test('what is known of a range decides its verdict', async () => {
  // In these rows 1 point gives Pathogenic, 0.9 Likely_pathogenic, 0 Uncertain_significance and -1
  // Benign. The two KANSL1 rows differ in their start: 46094557 lies inside the place in
  // SEEMING_LOSSES, so the code is named but not counted, while 46040000 lies more than
  // SHIFTED_BASES before it and counts.
  const cases = [
    [
      'the duplication of Charcot-Marie-Tooth 1A, from an array',
      'DUP',
      '17:14111772-15442066',
      'hg19',
      'Pathogenic GAIN_2A',
    ],
    ['the deletion of DiGeorge syndrome', 'DEL', '22:18924718-21111383', 'hg38', 'Pathogenic LOSS_2A'],
    ['a deletion of SHOX on Y', 'DEL', 'Y:600000-700000', 'hg38', 'Pathogenic LOSS_2A'],
    ['exon 45 of DMD', 'DEL', 'X:31968000-31969000', 'hg38', 'Likely_pathogenic LOSS_2E_1'],
    ['the usual deletion of distal 22q11.2', 'DEL', '22:21454661-22617194', 'hg38', 'Pathogenic LOSS_2A'],
    ['a duplication of all of PMP22', 'DUP', '17:14509995-15266598', 'hg38', 'Pathogenic GAIN_2A'],
    ['a part of a region on 10q22.3', 'DEL', '10:79923087-83804187', 'hg38', 'Uncertain_significance LOSS_2B'],
    ['the polymorphism of KANSL1', 'DEL', '17:46094557-46273000', 'hg38', 'Uncertain_significance LOSS_2C_1'],
    ['a loss of KANSL1 beyond it', 'DEL', '17:46040000-46273000', 'hg38', 'Likely_pathogenic LOSS_2C_1'],
    ['the loss of the defensins', 'DEL', '8:7022782-7895064', 'hg38', 'Uncertain_significance LOSS_2G'],
    ['15q11.2, which lies the other way round', 'DEL', '15:22832519-23085096', 'hg19', 'Pathogenic LOSS_2A'],
    ['a deletion of healthy people', 'DEL', '16:14688342-14711143', 'hg38', 'Benign LOSS_2F'],
    ['the same on Y, where X has it', 'DEL', 'Y:57195154-57206355', 'hg38', 'Benign LOSS_2F'],
    ['a deletion in some of the mitochondria', 'DEL', 'MT:8470-13446', 'hg38', 'undefined undefined'],
    ['neither a loss nor a gain', undefined, '22:18924718-21111383', 'hg38', 'undefined undefined'],
  ] as const;
  for (const [why, svtype, range, genome, expected] of cases) {
    // The type is left out where there is none, because URLSearchParams would send undefined as
    // the word "undefined".
    const { acmg } = await annotate(range, { genome, ...(svtype && { svtype }) });
    // Picks the criterion of section 2 from those of the other sections. Where there is none, the
    // text compared below holds the word "undefined".
    const ofDosage = acmg?.criteriaData?.find(({ criterium }) => criterium?.includes('_2'));
    assert.equal(`${acmg?.pathogenicityLevel} ${ofDosage?.criterium}`, expected, why);
  }

  const { acmg, annotations } = await annotate('17:14194598-15519638', { svtype: 'DUP' });
  const pmp22 = annotations?.overlappedGenes?.find(({ hgncId }) => hgncId === 9118)?.geneSummaryLongCarrier;
  // PMP22's own score for a gain is held back because a region over it has sufficient evidence for
  // one. Its score for a loss stays, as shownDosage drops none but harmless scores.
  assert.deepEqual([pmp22?.clingenHi, pmp22?.clingenTs], ['SUFFICIENT_EVIDENCE', undefined]);
  const [region] = annotations?.clingenRegionCurations ?? [];
  assert.deepEqual([region?.id, region?.overlapType, region?.coveredFraction], [undefined, 'FULL', 1]);
  const { annotations: ofPart } = await annotate('17:14509995-15266598', { svtype: 'DUP' });
  // This range gives GAIN_2A in the table above and yet covers the region in part, since
  // takesRegion can be met from half of the region upwards.
  assert.equal(ofPart?.clingenRegionCurations?.[0]?.overlapType, 'PARTIAL');
  assert.match(acmg?.criteriaData?.[1]?.report ?? '', /February 2024: 17p12 recurrent \(HNPP\/CMT1A\) region/);
  const { acmg: ofPalb2 } = await annotate('16:23629204-23630469', { svtype: 'DEL' });
  assert.match(ofPalb2?.report ?? '', /By ClinVar's variants, the loss of these genes causes disease: PALB2\./);
  const { acmg: ofCftr } = await annotate('7:117480000-117670000', { svtype: 'DEL' });
  assert.match(ofCftr?.report ?? '', /score of 30: CFTR\. The loss of both copies causes disease\./);
});

test('a range that is nowhere is refused with the reason', async () => {
  // A range that lifts in part is refused too, with the part that can be placed: 146000000 without
  // its first 8,360 bases starts at 146008360.
  for (const [range, genome, reason] of [
    ['INV:7-200', 'hg38', /not one of the chromosomes/],
    ['7:100-0', 'hg38', /before the start/],
    ['21:90000000-90000100', 'hg38', /beyond the end/],
    ['1:146000000-147400000', 'hg19', /without its first 8,360 bp.*"placedPart":"chr1:146008360-147400000"/],
    ['17:34800000-36200000', 'hg19', /without its first 15,551 bp and its last 589 bp/],
    ['15:22765628-23085096', 'hg19', /without its first 66,891 bp/],
    ['1:145415400-145415500', 'hg19', /no known place in hg38/],
  ] as const) {
    // The status and the reason must stand in one message, in this order and on one line, as the
    // dot does not match a line break.
    await assert.rejects(annotate(range, { genome }), new RegExp(`answered 400: .*${reason.source}`));
  }
});

test('calls match by start, end and type, in hg38 files alone', async () => {
  // Groups are sorted, so their order is not tested, but the order of the samples within a group
  // is.
  const calls = async (resource: string, range: string, more = {}) =>
    (await backend.get<CnvMatchGroup[]>(address(resource, range, more)))
      .map(({ id, cnvs = [] }) => `${id} ${cnvs.map(({ sample }) => sample?.name).join()}`)
      .sort();
  // Its first lost base is the one behind the file's position.
  for (const range of ['7:1001-5000', '7:1000-5000'])
    assert.deepEqual(await calls('cnv/find', range, { svtype: 'DEL' }), ['DEL chr7:1001-5000 Anna,sites']);
  assert.deepEqual(await calls('cnv/find', 'chr7:1001-5000', { svtype: 'DUP' }), ['DUP chr7:1001-5000 Ben']);
  assert.deepEqual(await calls('cnv/find', '2:100-100'), []);
  // Anna's deletion ends at 5000 and Ben's at 5001, so a range from 5001 shares one base with
  // Ben's alone.
  assert.deepEqual(await calls('cnv/overlapping', '7:5001-6000', { svtype: 'DEL' }), ['DEL chr7:1001-5001 Ben']);
  // The negative SVLEN counts by its size: 1000 + 40,000 gives the end at 41000.
  assert.deepEqual(await calls('cnv/overlapping', '8:30000-30010'), ['DEL chr8:1001-41000 Anna']);
  assert.deepEqual(await calls('cnv/find', '9:1001-5000'), ['CNV chr9:1001-5000 Anna']);
});

test('a region lists what is carried in it, without its end, also from a file that is closed', async () => {
  const names = (samples: SampleReference[]) => samples.map(({ name }) => name).join();
  const rows = await backend.get<RegionVariantRow[]>(address('variants-in-samples', '2:100-200'));
  // The deletion at 98 is listed because its REF of four bases reaches 101. The line with two ALT
  // alleles becomes two rows, each with its own carriers: Ben's 0/2 counts for G and not for C.
  // Position 150 has no carrier, and 200 is the end, which is left out.
  assert.deepEqual(
    rows.map(({ pos, alt, myHomSamples, myHetSamples }) => [pos, alt, names(myHomSamples), names(myHetSamples)]),
    [
      [98, 'A', '', 'Anna'],
      [100, 'C', 'Anna', 'Cleo'],
      [100, 'G', '', 'Ben'],
    ],
  );
  const structural = await backend.get<RegionVariantRow[]>(address('variants-in-samples', '7:4000-4001'));
  assert.deepEqual(
    structural.map(({ alt, end }) => `${alt} ${end}`),
    ['<DEL> 5000', '<DEL> 5001', '<DUP:TANDEM> 5000'],
  );
  // Anna and Cleo are each the first sample of their file, so an id made from the place in the
  // file alone would be the same for both.
  assert.notEqual(rows[1]?.myHomSamples[0]?.id, rows[1]?.myHetSamples[0]?.id);
});

test('a translocation is found at either end, and nowhere between', async () => {
  // Each value lists the row and then the call, both at the position in the file, whichever end
  // the range meets. The last range would find the TRA call if its END of 90,000,000 were taken
  // for a position on chr3.
  const cases = {
    // ABL1 and BCR.
    '9:130713016-130887675': '22:23290413 BND chr22:23290413-23290413',
    '22:23180365-23318037': '22:23290413 BND chr22:23290413-23290413',
    '5:89999990-90000010': '3:1000 TRA chr3:1000-1000',
    '3:990-1010': '3:1000 TRA chr3:1000-1000',
    '3:50000000-50000100': '',
  };
  for (const [range, expected] of Object.entries(cases)) {
    const rows = await backend.get<RegionVariantRow[]>(address('variants-in-samples', range));
    const calls = await backend.get<CnvMatchGroup[]>(address('cnv/overlapping', range));
    const found = [...rows.map(({ chr, pos }) => `${chr}:${pos}`), ...calls.map(({ id }) => id)];
    assert.equal(found.join(' '), expected, range);
  }
});
