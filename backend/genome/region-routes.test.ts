/*
 * Drives the genome endpoints through a running test backend and compares their answers with
 * values worked out by hand or recomputed from the same bases. One backend is shared by most of
 * the tests, so files opened in one stay open for those after it. Tests that need a missing
 * sequence, a case folder or a small size limit start a backend of their own. VCFs are written
 * from short space-separated lines, opened, and awaited until they have settled before a request
 * is made.
 */
import assert from 'node:assert/strict';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { after, test } from 'node:test';
import * as api from '#shared/api/genome';
import { reverseComplement, translate } from '#shared/genetic-code';
import type { TranscriptRegion } from '#shared/region-data';
import { startTestBackend, type TestBackend } from '../backend.fixture.ts';
import { fileIdOf, statusUrlOf } from '../files/imports/file-identity.ts';
import { openImport } from '../files/imports/open-import.fixture.ts';
import { randomBases, seededRandom } from '../files/vcf/random-vcf.fixture.ts';
import { fastaText, putUserFile } from '../genes/browser-data/browser-data.fixture.ts';
import { findTranscript } from '../genes/transcripts.ts';
import { askAs, person } from '../http/door.fixture.ts';
import { openFolder, settledStatus } from '../samples/open.fixture.ts';
import { transcriptRegion } from './transcript-regions.ts';

/**
 * Shared state: the carriers test expects a refusal before it opens its first file, so no earlier
 * test may open an hg38 file with samples or frequencies here.
 */
const backend = await startTestBackend();
after(() => backend.close());

const TP53 = { chr: 'chr17', start: 7_668_000, end: 7_688_000 };

// This needs a backend of its own, because the shared one is given an hg38.fa.
test('without the sequence, transcripts come without residues and the bases are refused in words', async () => {
  await using bare = await startTestBackend();
  const { regions } = await bare.call(api.getOverlappingTranscripts, {
    query: { ...TP53, onlyManeAndCanonical: true },
  });
  const [tp53, ...others] = regions.filter(({ gene }) => gene === 'TP53');
  // A strand of false is the minus strand, so the first coding part is the one with the highest
  // coordinates.
  assert.deepEqual([tp53?.id, tp53?.strand, others], ['NM_000546.6', false, []]);
  // The first coding exon has 74 bases, so the next begins with the last base of a codon.
  assert.deepEqual(tp53?.subregions.filter(({ type }) => type === 'CDS').slice(0, 2), [
    { type: 'CDS', start: 7_676_521, end: 7_676_594, frame: 0, strand: false },
    { type: 'CDS', start: 7_676_382, end: 7_676_403, frame: 1, strand: false },
  ]);
  // Without the filter the same window holds further transcripts of the gene, which shows that the
  // first request did leave some out.
  const all = await bare.call(api.getOverlappingTranscripts, { query: TP53 });
  assert.ok(all.regions.filter(({ gene }) => gene === 'TP53').length > 1);

  const refusal = await bare.attempt(api.getSequence, { query: TP53 });
  assert.equal(refusal.status, 501);
  assert.match(await refusal.text(), /Put the file hg38.fa/);
});

test('a gene without a transcript is named, since its track is empty', async () => {
  // The chromosome is asked for as "M" here and as "MT" in the sequence test, while the FASTA
  // names it "chrM". All three have to lead to the same place.
  const noteOf = async (start: number, end: number) =>
    (await backend.call(api.getOverlappingTranscripts, { query: { chr: 'M', start, end } })).note;
  assert.match((await noteOf(3243, 3243)) ?? '', /^MT-TL1 has none here; /);
  // Five genes lack a transcript here: three are named and the other two are counted.
  assert.match((await noteOf(1, 4000)) ?? '', /^MT-\w+, MT-\w+, MT-\w+ and 2 more have none here; /);
  assert.doesNotMatch((await noteOf(3400, 4200)) ?? '', /none here/);
});

/**
 * The bases may be arbitrary, since the residues are compared with a translation of these same
 * bases.
 */
const CHR16 = randomBases(seededRandom(7), 400_000);
// Ten lower-case bases are enough to test the end of a chromosome, and that answers come in upper
// case.
putUserFile(backend.settings, 'hg38.fa', fastaText({ chr16: CHR16, chrM: 'gatcacaggt' }));

test('the first letter of a sequence is the base at its start', async () => {
  // In order: a plain range, position 0 filled with N, a range cut off at the tenth base, one
  // wholly past the end, and one that ends before it starts. The last gets no N although it starts
  // at 0.
  const cases = [
    [1, 4, 'GATC'],
    [0, 4, 'NGATC'],
    [9, 30, 'GT'],
    [20, 30, ''],
    [0, -5, ''],
  ] as const;
  for (const [start, end, sequence] of cases) {
    assert.deepEqual(await backend.call(api.getSequence, { query: { chr: 'MT', start, end } }), { sequence });
  }
});

/** The residue over every coding base from the 5' end, as a viewer places the letters. */
function residueOfEachBase({ subregions }: TranscriptRegion): string {
  const parts = subregions.filter(({ type }) => type === 'CDS');
  // Each residue is written three times, then cut to the bases of the part. With frame 1 the cut
  // begins at index 2, which keeps one letter of the codon that the intron splits. With frame 0 it
  // begins at index 3 and so drops the "-" that was put in front.
  const spread = parts.map(({ start, end, frame = 0, aminoacids = '' }) =>
    aminoacids.replace(/./g, '$&$&$&').slice(3 - frame, 3 - frame + end - start + 1),
  );
  return spread.join('');
}

test('residues stand over their codons, on both strands and across introns', async () => {
  const { regions } = await backend.call(api.getOverlappingTranscripts, {
    query: { chr: '16', start: 1, end: 250_000 },
  });
  // Guards the test itself: the window must hold genes of both strands, or one direction would go
  // unchecked.
  assert.equal(new Set(regions.map(({ strand }) => strand)).size, 2);
  // A transcript that runs past the made sequence has no bases to compare with.
  for (const region of regions.filter(({ end }) => end <= CHR16.length)) {
    // Subregions come from the 5' end, which is descending on the minus strand. The bases are
    // joined in ascending order first and turned round as a whole below.
    const parts = region.subregions.filter(({ type }) => type === 'CDS').toSorted((a, b) => a.start - b.start);
    // Positions count from 1 and include the end, hence `start - 1` and a bare `end`.
    const bases = parts.map(({ start, end }) => CHR16.slice(start - 1, end)).join('');
    const protein = translate(region.strand ? bases : reverseComplement(bases), 'standard');
    // Equal strings also prove that no part gets a letter too many or too few.
    assert.equal(residueOfEachBase(region), protein.replace(/./g, '$&$&$&'), region.id);
  }
});

test('no residue is drawn where the genome has other bases than the transcript', async () => {
  // Which letters the protein has does not matter, only which parts receive some. A part for which
  // `isCounted` is false gets undefined, whatever protein is passed in.
  const { subregions } = transcriptRegion(await findTranscript('NM_020469.3'), 'M'.repeat(400));
  const parts = subregions.filter(({ type }) => type === 'CDS');
  assert.deepEqual(
    parts.map(({ aminoacids }) => !!aminoacids),
    [true, true, true, true, true, false, false],
  );
});

test('a protein feature covers three bases for each residue, within the coding parts', async () => {
  for (const [transcript, place] of [
    ['NM_000546.6', TP53],
    ['NM_000492.4', { chr: '7', start: 117_559_590, end: 117_559_590 }],
  ] as const) {
    // The domains and the coding parts come from two endpoints, so this also checks that both
    // count the bases alike.
    const { domains = [] } = await backend.call(api.getTranscriptDetails, { query: { transcript } });
    const { regions } = await backend.call(api.getOverlappingTranscripts, { query: place });
    const region = regions.find(({ id }) => id === transcript);
    const basesOf = (start: number, end: number) => Array.from({ length: end - start + 1 }, (_, at) => start + at);
    // Sorts single positions from the 5' end: ascending on the plus strand, descending on the
    // minus strand.
    const from5 = (bases: number[]) => bases.toSorted((a, b) => (region?.strand ? a - b : b - a));
    const coding = from5(
      region?.subregions.flatMap((one) => (one.type === 'CDS' ? basesOf(one.start, one.end) : [])) ?? [],
    );
    // At least one feature must be split by an intron, or the harder case would not be tested.
    assert.ok(domains.some(({ ntStart }) => ntStart.length > 1));
    for (const { description, ntStart, ntEnd } of domains) {
      // The residues are read back from the end of the description. "residues 10-20" must cover
      // `coding.slice(27, 60)`, which is 33 bases for 11 residues.
      const [first = 0, last = 0] = /(\d+)-(\d+)$/.exec(description)?.slice(1).map(Number) ?? [];
      const covered = from5(ntStart.flatMap((start, at) => basesOf(start, ntEnd[at] ?? 0)));
      assert.deepEqual(covered, coding.slice(3 * (first - 1), 3 * last), description);
    }
  }
  // Another transcript of the same gene has no features of its own. The note names the one that
  // has them, so that the empty track is not misread.
  assert.deepEqual(await backend.call(api.getTranscriptDetails, { query: { transcript: 'NM_001126118.2' } }), {
    domains: [],
    note: 'known only for NM_000546.6',
  });
});

test("ClinVar's marks and cards agree, and say that they are only a part of it", async () => {
  const { regions, note } = await backend.call(api.getPathogenicRegions, { query: TP53 });
  // Several changes can begin at one base, so this gives a list.
  const at = (pos: number) => regions.filter(({ start }) => start === pos);
  assert.match(note ?? '', /only pathogenic/);
  // p.Arg175His, and p.Arg213Ter.
  assert.ok(at(7_675_088).some((one) => one.impact === 'MODERATE' && one.significanceLevel === 'Pathogenic'));
  assert.ok(at(7_674_894).some(({ impact }) => impact === 'HIGH'));

  const query = { chr: '17', pos: 7_675_088 };
  const { vcvs } = await backend.call(api.getClinvarPositionSummary, { query });
  // The card of a position must list as many entries as the track has marks there.
  assert.equal(vcvs.length, at(query.pos).length);
  const entry = vcvs.find(({ ref, alt }) => ref === 'C' && alt === 'T');
  assert.deepEqual([entry?.variationId, entry?.effects?.[0]?.annotation], ['12374', 'missense_variant']);
  // The same number is another base on hg19, so the request is refused and not answered from hg38.
  const inHg19 = await backend.attempt(api.getClinvarPositionSummary, { query: { ...query, genome: 'hg19' } });
  assert.equal(inHg19.status, 501);
});

/**
 * The order of the names after "Format:" is the order of the "|" fields in the CSQ values below.
 */
const CSQ = `##INFO=<ID=CSQ,Number=.,Type=String,Description="Format: Allele|Consequence|IMPACT|SYMBOL|Feature|HGVSp|gnomAD_AF">`;

/** A line is "chr pos ref alt filter info" and the genotypes. */
async function writeVcf(at: TestBackend, name: string, header: string, samples: string[], lines: string[]) {
  const path = join(at.filesDir, name);
  const records = lines.map((line) => {
    // The split is at single spaces, so no field may contain one. ID and QUAL are always "." and
    // FORMAT is always GT.
    const [chr, pos, ref, alt, filter, info, ...calls] = line.split(' ');
    return [chr, pos, '.', ref, alt, '.', filter, info, 'GT', ...calls].join('\t');
  });
  const columns = ['#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\tFORMAT', ...samples].join('\t');
  // The empty last item ends the file with a line break.
  await writeFile(path, ['##fileformat=VCFv4.2', header, columns, ...records, ''].join('\n'));
  return path;
}

/**
 * Resolves once the file has settled. A request made earlier could find it not yet read.
 */
async function openVcf(...file: Parameters<typeof writeVcf>) {
  await (await openImport(file[0], await writeVcf(...file))).settled();
}

/**
 * Both ends belong to the window: the lines at 100 and 200 count, the one at 99 does not.
 */
const WINDOW = { chr: '1', start: 100, end: 200 };

test('carriers and frequencies come from the hg38 files of the asker', async () => {
  // With no file open the track is refused, since an empty one would claim that nothing is known
  // there.
  assert.equal((await backend.attempt(api.getKnownRegions, { query: WINDOW })).status, 501);
  const missense = 'CSQ=G|missense_variant|MODERATE|ABC|T1|P1:p.Arg12Trp|0.002';
  // The lines cover the edges of the window, one change on both a PASS and a LowQual line, two
  // alleles on one line, "*", half-missing and single-copy genotypes, and another chromosome.
  await openVcf(
    backend,
    'trio.vcf',
    `##reference=GRCh38\n${CSQ}`,
    ['child', 'mother', 'father'],
    [
      'chr1 99 A C PASS . 1/1 1/1 1/1',
      `chr1 100 A G PASS ${missense} 0/1 1|1 ./.`,
      `chr1 100 A G LowQual ${missense} 0/1 0/0 0/0`,
      'chr1 150 CAA C,CA . . 1/2 0/0 2/2',
      'chr1 160 T C,* PASS . 0/0 0/2 0/0',
      'chr1 200 T C PASS CSQ=C|intron_variant|MODIFIER|ABC|T1|| ./1 1 0/0',
      'chr2 100 A G PASS . 1/1 1/1 1/1',
    ],
  );
  const cohort = Array.from({ length: 10 }, (_, index) => `s${index}`);
  // This file writes "1" where the other writes "chr1", and "CA C" where the other has "CAA C,CA".
  // The same changes must still be recognised in both.
  await openVcf(backend, 'cohort.vcf', '##reference=GRCh38', cohort, [
    `1 100 A G LowQual . ${'0/0 '.repeat(7)}0/1 0/1 1/1`,
    `1 150 CA C PASS . 0/1${' 0/0'.repeat(9)}`,
  ]);
  // A homozygous carrier on GRCh37. Were this file counted, A>G at 100 would have six carriers.
  await openVcf(backend, 'old.vcf', '##reference=GRCh37', ['other'], ['1 100 A G PASS . 1/1']);

  const { variants } = await backend.call(api.getSeenVariants, { query: WINDOW });
  // A>G has five: child, mother, s7, s8 and s9. CAA>CA loses the A that both alleles end with and
  // becomes CA>C, carried by child, father and s0. T>C at 160 is missing because nobody carries
  // it, and "*" is no change of its own.
  assert.deepEqual(
    variants.map(({ start, end, ref, alt, allHQandLQ }) => `${start}-${end} ${ref}>${alt} ${allHQandLQ.size}`),
    ['100-100 A>G 5', '150-152 CAA>C 1', '150-151 CA>C 3', '200-200 T>C 2'],
  );

  const query = { chr: 'chr1', pos: 100 };
  const described = {
    chr: '1',
    pos: 100,
    posEnd: 100,
    ref: 'A',
    alt: 'G',
    effect: 'missense_variant',
    geneSymbol: 'ABC',
    transcript: 'T1',
    aaRef: 'Arg',
    aaPos: 12,
    aaAlt: 'Trp',
  };
  const ofReference = { hetPopPass: 0, homPopPass: 0, hetPopFilt: 0, homPopFilt: 0 };
  // The child has the change on a PASS and on a LowQual line but is counted once, under PASS. The
  // two filtered heterozygotes are therefore s7 and s8, and the homozygote is s9.
  assert.deepEqual((await backend.call(api.getSamplesPositionSummary, { query })).entries, [
    { ...described, ...ofReference, hetOthPass: 1, homOthPass: 1, hetOthFilt: 2, homOthFilt: 1 },
  ]);
  // One region, although two lines of the file have this change. The intron variant at 200 has an
  // empty frequency field and does not appear.
  assert.deepEqual(await backend.call(api.getKnownRegions, { query: WINDOW }), {
    regions: [{ start: 100, ref: 'A', alt: 'G', frequency: 0.002, source: 'gnomAD AF', impact: 'MODERATE' }],
    note: 'from your annotated files',
  });
  assert.deepEqual((await backend.call(api.getFrequencyPositionSummary, { query })).entries, [
    { ...described, source: 'gnomAD AF', alleleFrequency: 0.002 },
  ]);

  // Another account can read none of these files, so it is refused as if none were open.
  await using stranger = await askAs(person(2, 'account', 'confirmed'), backend.routes());
  assert.equal((await stranger.attempt(api.getSeenVariants, { query: WINDOW })).status, 501);
  assert.equal((await stranger.attempt(api.getSamplesPositionSummary, { query })).status, 501);
  assert.equal((await stranger.attempt(api.getFrequencyPositionSummary, { query })).status, 501);
});

test('a name counts once in the files of one case, and again in another case', async () => {
  await using own = await startTestBackend();
  // The file's name also goes into INFO, so the files differ in content while sample and variant
  // stay the same.
  const file = (name: string) => writeVcf(own, name, '##reference=GRCh38', ['one'], [`1 100 A G PASS ${name} 0/1`]);
  const carriers = async () => (await own.call(api.getSeenVariants, { query: WINDOW })).variants[0]?.allHQandLQ.size;
  await mkdir(join(own.filesDir, 'case'));
  const paths = [await file('case/a.vcf'), await file('case/b.vcf')];
  await openFolder(own, join(own.filesDir, 'case'));
  // Opening the folder does not prove that its files are read, so each is awaited before carriers
  // are counted.
  for (const path of paths) await settledStatus(own, statusUrlOf('vcf', fileIdOf(path, ['one'])));
  assert.equal(await carriers(), 1);
  // Opened by itself and not with the folder, this file is outside the case, so its "one" counts
  // as a second person.
  await (await openImport(own, await file('other.vcf'))).settled();
  assert.equal(await carriers(), 2);
});

test('a file that is not fully loaded is left out, and the answer says so', async () => {
  // The header of the large file alone exceeds these 1000 bytes, so the file stays partly loaded.
  await using strict = await startTestBackend({ tierBytes: { ...backend.settings.tierBytes, MEDIUM: 1000 } });
  await openVcf(
    strict,
    'large.vcf',
    `##reference=GRCh38\n##note=${'x'.repeat(1000)}`,
    ['one'],
    ['1 100 A G PASS . 1/1'],
  );
  // The variant lies in the window, but with no complete file the request is refused.
  assert.equal((await strict.attempt(api.getSeenVariants, { query: WINDOW })).status, 501);
  // A complete file makes an answer possible. Its variant at 900 is outside the window, so the
  // empty list needs the note about the other file.
  await openVcf(strict, 'small.vcf', '##reference=GRCh38', ['two'], ['1 900 A G PASS . 1/1']);
  assert.deepEqual(await strict.call(api.getSeenVariants, { query: WINDOW }), {
    variants: [],
    note: 'from your open hg38 files, without 1 that is not fully loaded',
  });
});
