/*
 * Looks up genes by symbol and a region by a single position, with nothing mocked, and compares
 * the scores as short texts. Each gene stands for a case of its own, down to one without any
 * score.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { dosageOf, dosageRegionsIn, type Dosage } from './dosage.ts';
import { findGene } from './gene-lookup.ts';

test('a gene and a region have the scores that ClinGen gave, and no others', async () => {
  // An absent score passes through as undefined, so it stays distinct from a score of "no
  // evidence", which becomes a text.
  const texts = ({ haploinsufficiency, triplosensitivity }: Dosage) =>
    [haploinsufficiency, triplosensitivity].map((score) => score && `${score.evidence}, ${score.disease?.name}`);
  const genes = {
    PMP22: [
      'SUFFICIENT_EVIDENCE, hereditary neuropathy with liability to pressure palsies',
      'NO_EVIDENCE_AVAILABLE, undefined',
    ],
    // ClinGen lists it on Y.
    SHOX: ['SUFFICIENT_EVIDENCE, Leri-Weill dyschondrosteosis', 'NO_EVIDENCE_AVAILABLE, undefined'],
    // ClinGen calls it CRIPTO.
    TDGF1: ['LITTLE_EVIDENCE, undefined', 'NO_EVIDENCE_AVAILABLE, undefined'],
    // Not yet evaluated as a gain.
    CFTR: ['AUTOSOMAL_RECESSIVE_PHENOTYPE, cystic fibrosis', undefined],
    ABCA7: [undefined, undefined],
  };
  for (const [symbol, scores] of Object.entries(genes)) {
    assert.deepEqual(texts(await dosageOf(await findGene(symbol))), scores, symbol);
  }

  // Written with a blank in its place.
  const [mecp2] = (await dosageRegionsIn({ chr: 'chrX', start: 154_050_000, end: 154_050_000 })).filter(({ name }) =>
    /MECP2/.test(name),
  );
  // If no region is found, the optional chaining yields "undefined-undefined undefined", so the
  // comparison fails readably instead of throwing a TypeError.
  assert.equal(
    `${mecp2?.start}-${mecp2?.end} ${mecp2?.triplosensitivity?.evidence}`,
    '154008529-154110279 SUFFICIENT_EVIDENCE',
  );
});
