import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { getClassification, getDecisionPath, getDecisionPathText, getDecisionTree } from '#shared/api/acmg';
import { startTestBackend } from '../backend.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

const R175H = { chr: 'chr17', pos: 7675088, ref: 'C', alt: 'T' };

test('PP5 is met by exactly a variant of the ClinVar list, and nothing else is claimed', async () => {
  for (const [query, met, label, geneName] of [
    [R175H, ['PP5'], 'ACMG/AMP 2019, 1 of 28', 'TP53'],
    [{ ...R175H, alt: 'N' }, [], 'ACMG/AMP 2019, 0 of 28', 'TP53'],
    [{ ...R175H, tree: 'oncogenicity', version: '2022' }, [], 'ClinGen/CGC/VICC 2022, 0 of 19', 'TP53'],
    [{ chr: '13', pos: 20189547, ref: 'C', alt: '' }, ['PP5'], 'ACMG/AMP 2019, 1 of 28', 'GJB2'],
    [{ ...R175H, chr: '1', pos: 5 }, [], 'ACMG/AMP 2019, 0 of 28', undefined],
  ] as const) {
    const answer = await backend.call(getClassification, { query });
    assert.deepEqual(
      [answer.classification, answer.points, answer.classificationLabel, answer.transcriptDetails.geneName],
      [met, met.length, `${label} criteria evaluated`, geneName],
    );
    assert.deepEqual(
      answer.details.filter(({ type }) => type !== 'NOT_EVALUATED').map(({ rule }) => rule),
      met,
    );
    assert.match(answer.summary, met.length > 0 ? /^ClinVar \d+: Pathogenic, / : /^No criterion/);
    const path = await (await backend.call(getDecisionPathText, { query })).text();
    assert.equal(path.includes('PP5 is met'), met.length > 0);
  }
});

test('what is no variant or no tree is refused before it reaches a diagram', async () => {
  const trees = [{ tree: 'constructor' }, { tree: 'oncogenicity' }, { version: '2019"]' }];
  for (const fault of [...trees, { chr: '23' }, { pos: 1.5 }, { pos: 0 }, { alt: 'T"]' }, { ref: '', alt: '' }]) {
    for (const endpoint of [getClassification, getDecisionPath, getDecisionPathText]) {
      const { status } = await backend.attempt(endpoint, { query: { ...R175H, ...fault } });
      assert.equal(status, 400, JSON.stringify(fault));
    }
  }
  for (const query of trees) assert.equal((await backend.attempt(getDecisionTree, { query })).status, 400);
});
