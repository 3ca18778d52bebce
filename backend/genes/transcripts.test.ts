import assert from 'node:assert/strict';
import { test } from 'node:test';
import { findGene } from './gene-lookup.ts';
import { proteinFeaturesOf } from './protein-features.ts';
import { codingLength, placeInTranscript } from './transcript-model.ts';
import { findTranscript, transcriptsIn, transcriptsOf } from './transcripts.ts';

test('canonical transcripts lie at their true places', async () => {
  const facts = {
    TP53: 'TP53-201 17:7668421-7687490, 11 exons, 394 codons',
    PTPN11: 'PTPN11-201 12:112418947-112509918, 16 exons, 594 codons',
    DMD: 'DMD-203 X:31119222-33211549, 79 exons, 3686 codons',
    INS: 'INS-202 11:2159779-2161209, 3 exons, 111 codons',
    SACS: undefined,
    TNNI3: undefined,
  };
  for (const [symbol, fact] of Object.entries(facts)) {
    const [first] = await transcriptsOf(await findGene(symbol));
    const size = first && `${first.exons.length} exons, ${codingLength(first) / 3} codons`;
    assert.equal(first && `${first.name} ${first.chr}:${first.start}-${first.end}, ${size}`, fact);
  }
});

test('a position has its region, on either strand', async () => {
  const cases = [
    ['TP53-201', 7687491, undefined],
    ['TP53-201', 7687490, { region: '5-utr', exon: 1 }],
    ['TP53-201', 7676595, { region: '5-utr', exon: 2 }],
    ['TP53-201', 7676594, { region: 'coding', exon: 2, codingPosition: 1 }],
    ['TP53-201', 7675088, { region: 'coding', exon: 5, codingPosition: 524 }],
    ['TP53-201', 7675053, { region: 'coding', exon: 5, codingPosition: 559 }],
    ['TP53-201', 7675051, { region: 'splice-donor', intron: 5 }],
    ['TP53-201', 7675050, { region: 'intron', intron: 5 }],
    ['TP53-201', 7674974, { region: 'intron', intron: 5 }],
    ['TP53-201', 7674973, { region: 'splice-acceptor', intron: 5 }],
    ['TP53-201', 7668421, { region: '3-utr', exon: 11 }],
    ['TP53-201', 7668420, undefined],
    ['PTPN11-201', 112477719, { region: 'coding', exon: 8, codingPosition: 922 }],
    ['PTPN11-201', 112477731, { region: 'splice-donor', intron: 8 }],
  ] as const;
  for (const [name, position, place] of cases) {
    assert.deepEqual(placeInTranscript(await findTranscript(name), position), place, `${name} ${position}`);
  }
});

test('a transcript is found by its name or its place, and none stands in for another', async () => {
  assert.equal((await findTranscript('c9orf72-202')).name, 'C9orf72-202');
  const names = async (chr: string, at: number) =>
    (await transcriptsIn({ chr, start: at, end: at })).map(({ name }) => name);
  assert.deepEqual(await names('chrMT', 3500), ['MT-ND1-201']);
  assert.ok((await names('17', 7668421)).includes('TP53-201'));
  assert.ok(!(await names('17', 7668420)).includes('TP53-201'));
  await assert.rejects(findTranscript('TP53-299'), { status: 404 });
  for (const id of ['NM_000546.6', 'ENST00000269305']) {
    await assert.rejects(findTranscript(id), { status: 404, message: /ids are not part of/ });
  }
});

test('protein features end on their last residue, and only the canonical transcript has any', async () => {
  const features = (await proteinFeaturesOf('ACE2-201')).filter(({ kind }) => kind !== 'domain');
  assert.deepEqual(
    features.map(({ name, start, end }) => `${name} ${start}-${end}`),
    ['Signal peptide 1-17', 'Extracellular 18-740', 'Helical 741-761', 'Cytoplasmic 762-805'],
  );
  assert.deepEqual(await proteinFeaturesOf('ACE2-208'), []);
});
