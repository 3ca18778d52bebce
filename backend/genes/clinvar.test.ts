/*
 * Checks the ClinVar lookups by gene, disease and variant against the real table, so the expected
 * values hold for the data as it is now and may need renewing with it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { classOfFive, clinvarOfGene, findInClinvar, genesOfDisease, pathogenicVariants } from './clinvar.ts';
import { diseases } from './diseases.ts';

test('a variant has one gene, and a disease the genes of its variants', async () => {
  assert.equal((await diseases()).get('MONDO:0005835')?.name, 'Lynch syndrome');
  assert.deepEqual(await genesOfDisease('MONDO:0005835'), ['MLH1', 'MSH2', 'MSH6', 'PMS2']);
  // FBXO11 spans all of MSH6.
  assert.ok((await clinvarOfGene('FBXO11')).length < (await clinvarOfGene('MSH6')).length / 20);
});

test('an entry is found in every spelling, and a frequency that is not known is left out', async () => {
  // All three take one C out of the same run: with the base before it, with an empty alternative
  // after the trailing space, and with more of the run written out.
  for (const spelling of ['13 20189546 AC A', 'chr13 20189547 C ', '13 20189546 ACCC ACC']) {
    const [chr = '', pos, ref = '', alt = ''] = spelling.split(' ');
    const { known: entry } = await findInClinvar({ chr, pos: Number(pos), ref, alt }, undefined);
    assert.deepEqual([entry?.rsId, entry?.geneSymbol, entry?.exacFrequency], ['rs80338939', 'GJB2', undefined]);
  }
  // Two bases deleted instead of one is another change. The strict comparison also wants the
  // `possible` key to be present, which shows that the search without a sequence was made.
  assert.deepEqual(await findInClinvar({ chr: '13', pos: 20189546, ref: 'ACC', alt: 'A' }, undefined), {
    possible: undefined,
  });
  assert.equal((await pathogenicVariants()).filter(({ exacFrequency }) => exacFrequency !== undefined).length, 9894);
});

test('of five classes, a variant between two gets the weaker', async () => {
  const between = (await pathogenicVariants()).find(({ classification }) => classification.includes('/'));
  // Were there no such entry, `between` would be undefined and the comparison would fail, not pass
  // unnoticed.
  assert.equal(between && classOfFive(between), 'Likely pathogenic');
});
