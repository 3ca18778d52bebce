/*
 * Checks how transcripts are chosen, named, placed on a chromosome and numbered, against fixed
 * facts of real genes. The tests go through the same lookups that callers use, so the installed
 * reference tables must be there, and other releases of them can change the expected ids and
 * counts. Most tests first get a transcript by name or by gene, then hand it to the pure functions
 * that turn a genomic position into a coding one or back. No test depends on another or changes
 * the data.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { findGene } from './gene-lookup.ts';
import { proteinFeaturesOf } from './protein-features.ts';
import { codingLength, genomicPosition, placeInTranscript } from './transcript-model.ts';
import { findTranscript, firstTranscriptOf, mainTranscriptsIn, transcriptNamed, transcriptsIn } from './transcripts.ts';

test('a gene shows MANE Select first, at its true place', async () => {
  const facts = {
    TP53: 'NM_000546.6 17:7668421-7687490, 11 exons, 394 codons',
    PTPN11: 'NM_002834.5 12:112418947-112509918, 16 exons, 594 codons',
    DMD: 'NM_004006.3 X:31119222-33211549, 79 exons, 3686 codons',
    INS: 'NM_000207.3 11:2159779-2161209, 3 exons, 111 codons',
    TNNI3: 'NM_000363.5 19:55151767-55157732, 8 exons, 211 codons',
    // One of three records with this symbol.
    MKKS: 'NM_170784.3 20:10401009-10434222, 6 exons, 571 codons',
    // MANE has none of these.
    MUC1: 'NM_001204286.1 1:155185824-155192915, 8 exons, 485 codons',
  };
  for (const [symbol, fact] of Object.entries(facts)) {
    // Takes the first table line of the gene, so this also checks that the table lists the
    // preferred transcript ahead of its siblings.
    const first = await firstTranscriptOf(await findGene(symbol));
    // The codons include the stop: TP53's 394 are 393 residues and one stop. Without a transcript
    // this stays undefined, and the comparison below fails instead of a property access.
    const size = first && `${first.exons.length} exons, ${codingLength(first) / 3} codons`;
    assert.equal(first && `${first.name} ${first.chr}:${first.start}-${first.end}, ${size}`, fact);
  }
});

// TP53 lies on the minus strand, so coding positions rise as genomic ones fall: from 7675088 to
// 7675053 is 35 down, from 524 to 559 is 35 up. PTPN11, on the plus strand, has its splice donor
// above the exon. The undefined cases lie one base outside either end.
test('a position has its region, on either strand', async () => {
  const cases = [
    ['NM_000546.6', 7687491, undefined],
    ['NM_000546.6', 7687490, { region: '5-utr', exon: 1 }],
    ['NM_000546.6', 7676595, { region: '5-utr', exon: 2 }],
    ['NM_000546.6', 7676594, { region: 'coding', exon: 2, codingPosition: 1 }],
    ['NM_000546.6', 7675088, { region: 'coding', exon: 5, codingPosition: 524 }],
    ['NM_000546.6', 7675053, { region: 'coding', exon: 5, codingPosition: 559 }],
    ['NM_000546.6', 7675051, { region: 'splice-donor', intron: 5 }],
    ['NM_000546.6', 7675050, { region: 'intron', intron: 5 }],
    ['NM_000546.6', 7674974, { region: 'intron', intron: 5 }],
    ['NM_000546.6', 7674973, { region: 'splice-acceptor', intron: 5 }],
    ['NM_000546.6', 7668421, { region: '3-utr', exon: 11 }],
    ['NM_000546.6', 7668420, undefined],
    ['NM_002834.5', 112477719, { region: 'coding', exon: 8, codingPosition: 922 }],
    ['NM_002834.5', 112477731, { region: 'splice-donor', intron: 8 }],
  ] as const;
  for (const [name, position, place] of cases) {
    // Strict equality also tells an absent key from an undefined one, so a place in a UTR must
    // carry no `codingPosition` at all.
    assert.deepEqual(placeInTranscript(await findTranscript(name), position), place, `${name} ${position}`);
  }
});

test('a transcript is found by each of its ids, and by what it was called before', async () => {
  for (const [id, name, match] of [
    ['nm_000546.6', 'NM_000546.6', 'exact'],
    ['NM_000546', 'NM_000546.6', 'exact'],
    ['NM_000546.5', 'NM_000546.6', 'other-version'],
    ['NP_000537.3', 'NM_000546.6', 'exact'],
    ['ENST00000269305', 'NM_000546.6', 'exact'],
    ['ENSP00000269305.9', 'NM_000546.6', 'other-version'],
    ['TP53-207', 'NM_000546.6', 'stand-in'],
  ] as const) {
    const found = await transcriptNamed(id);
    assert.deepEqual([found?.transcript.name, found?.match], [name, match], id);
  }
  // On Y it has the same id.
  assert.equal((await findTranscript('NM_000451.4')).chr, 'X');
  for (const id of ['NM_1.1', 'ENST1', 'NOSUCH-201', 'TP53']) {
    await assert.rejects(findTranscript(id), { status: 404 }, id);
  }
});

test('a place has the transcripts that reach it, also far beyond their gene', async () => {
  // Asks for a single base, as both ends of a range are inclusive.
  const names = async (chr: string, at: number, search = transcriptsIn) =>
    (await search({ chr, start: at, end: at })).map(({ name }) => name);
  assert.deepEqual(await names('chrMT', 3500), ['YP_003024026.1']);
  assert.ok((await names('17', 7668421)).includes('NM_000546.6'));
  // 7668421 is the transcript's lowest base, so one less must miss it.
  assert.ok(!(await names('17', 7668420)).includes('NM_000546.6'));
  // Of SCN5A both of MANE's; of BRCA1 one of several hundred.
  assert.deepEqual(await names('3', 38_600_000, mainTranscriptsIn), ['NM_000335.5', 'NM_001099404.2']);
  assert.deepEqual(await names('17', 43_100_000, mainTranscriptsIn), ['NM_007294.4']);
});

test('a gap in the alignment is no intron, and what lies beyond it is counted only where its size is known', async () => {
  const abo = await findTranscript('NM_020469.3');
  assert.equal(abo.exons.length, 7);
  // From the first position to the last the genome takes 38 steps but the count 39, so the
  // transcript has a base that the genome lacks. The place between them stays in exon 6, without a
  // number.
  for (const [position, codingPosition] of [
    [133_257_524, 258],
    [133_257_522, undefined],
    [133_257_486, 297],
  ] as const) {
    assert.deepEqual(placeInTranscript(abo, position), { region: 'coding', exon: 6, codingPosition });
    if (codingPosition) assert.equal(genomicPosition(abo, codingPosition), position);
  }
  assert.equal(genomicPosition(abo, 261), undefined);
  assert.equal(genomicPosition(await findTranscript('NM_002111.8'), 9000), undefined);
});

test("protein features end on their last residue, and only a gene's first transcript has any", async () => {
  // The four kept features join without gap or overlap, which shows that both ends count: 17 is
  // followed by 18, 740 by 741.
  const features = (await proteinFeaturesOf('NM_001371415.1')).filter(({ kind }) => kind !== 'domain');
  assert.deepEqual(
    features.map(({ name, start, end }) => `${name} ${start}-${end}`),
    ['Signal peptide 1-17', 'Extracellular 18-740', 'Helical 741-761', 'Cytoplasmic 762-805'],
  );
  assert.deepEqual(await proteinFeaturesOf('NM_021804.3'), []);
});
