/*
 * Asks a test backend for classifications and decision paths of real variants and checks that the
 * two agree. The first test goes through a table of variants, the second looks for the figures in
 * one path, and the third sends faulty queries to each endpoint.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { getClassification, getDecisionPath, getDecisionPathText, getDecisionTree } from '#shared/api/acmg';
import { startTestBackend } from '../backend.fixture.ts';

/**
 * Shared by all tests here, which only read, and closed after the last.
 */
const backend = await startTestBackend();
after(() => backend.close());

const R175H = { chr: 'chr17', pos: 7675088, ref: 'C', alt: 'T' };

test('only what the data show is met, and the summary and the path say why', async () => {
  // Each row has the query, the criteria met, their points, the start of the label and the gene.
  // PP5 alone gives 1 point, so of the 5 in the fourth row PVS1_STRONG brings 4. The last place
  // lies in no gene.
  for (const [query, met, points, label, geneName] of [
    [R175H, ['PP5'], 1, 'ACMG/AMP 2015, 1 of 28', 'TP53'],
    [{ ...R175H, alt: 'N' }, [], 0, 'ACMG/AMP 2015, 0 of 28', 'TP53'],
    [{ ...R175H, tree: 'oncogenicity', version: '2022' }, [], 0, 'ClinGen/CGC/VICC 2022, 0 of 19', 'TP53'],
    [{ chr: '13', pos: 20189547, ref: 'C', alt: '' }, ['PVS1_STRONG', 'PP5'], 5, 'ACMG/AMP 2015, 2 of 28', 'GJB2'],
    [{ ...R175H, chr: '1', pos: 5 }, [], 0, 'ACMG/AMP 2015, 0 of 28', undefined],
  ] as const) {
    const answer = await backend.call(getClassification, { query });
    assert.deepEqual(
      [answer.classification, answer.points, answer.classificationLabel, answer.transcriptDetails.geneName],
      [met, points, `${label} criteria evaluated`, geneName],
    );
    assert.equal(answer.details.filter(({ type }) => type !== 'NOT_EVALUATED').length, met.length);
    assert.match(answer.summary, met.length > 0 ? /ClinVar \d+: Pathogenic, .* not weighed\.$/ : /^No criterion/);
    const path = await (await backend.call(getDecisionPathText, { query })).text();
    // Takes the word before each " is met", so "is not met" does not count. Without a match
    // `match` gives null, hence the empty list.
    assert.deepEqual(path.match(/\w+(?= is met)/g) ?? [], met);
  }
});

test('the path to a broken gene has its figures', async () => {
  // ACT becomes A, so two bases are lost. Two is no multiple of three, which makes it a
  // frameshift.
  const query = { chr: '17', pos: 43124027, ref: 'ACT', alt: 'A' };
  const path = await (await backend.call(getDecisionPathText, { query })).text();
  for (const figure of [
    'NM_007294.4 (BRCA1): a frameshift from c.68 on.',
    /The place is coding in \d+ of the \d+ NM_ transcripts of BRCA1\./,
    'ClinGen: the loss of one copy of BRCA1 causes disease.',
    '5,400 bases are misread before the last junction of two exons, which is more than 50.',
  ]) {
    assert.ok(typeof figure === 'string' ? path.includes(figure) : figure.test(path), `${path} lacks ${figure}`);
  }
});

test('what is no variant or no tree is refused before it reaches a diagram', async () => {
  // "constructor" is a name that every plain object inherits, so a careless lookup would find
  // something. "oncogenicity" is refused here for want of its version: with 2022 it is accepted
  // above.
  const trees = [{ tree: 'constructor' }, { tree: 'oncogenicity' }, { version: '2019"]' }];
  for (const fault of [...trees, { chr: '23' }, { pos: 1.5 }, { pos: 0 }, { alt: 'T"]' }, { ref: '', alt: '' }]) {
    for (const endpoint of [getClassification, getDecisionPath, getDecisionPathText]) {
      const { status } = await backend.attempt(endpoint, { query: { ...R175H, ...fault } });
      assert.equal(status, 400, JSON.stringify(fault));
    }
  }
  // The tree's endpoint is tried only with the faults in tree or version, as the others concern
  // the variant.
  for (const query of trees) assert.equal((await backend.attempt(getDecisionTree, { query })).status, 400);
});
