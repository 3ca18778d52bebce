import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import {
  findOtherGeneNames,
  findPhenotypes,
  getGeneGenes,
  getHpoAncestors,
  getHpoChildren,
  getHpoGenes,
  getHpoTerm,
  getMondoGenes,
  listTermSources,
  searchHpo,
  suggestTerms,
} from '#shared/api/terms';
import { startTestBackend } from '../../backend.fixture.ts';
import { putHpoGenes, putOntology } from './hpo-files.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

const suggest = (q: string) => backend.call(suggestTerms, { query: { q, excludeEmptyResults: true } });
const idsFor = async (q: string) => (await suggest(q)).map(({ id }) => id);
const phenotypesFor = async (q: string) => (await idsFor(q)).filter((id) => id.startsWith('HP:'));
const seizure = { params: { termId: 'HP:0001250' } };

test('what is not installed is refused, never answered with nothing, and the rest is still found', async () => {
  for (const q of ['HP:0001250', 'panel:285'])
    assert.equal((await backend.attempt(suggestTerms, { query: { q } })).status, 501);
  assert.equal((await backend.attempt(searchHpo, { query: { q: 'seizure' } })).status, 501);
  assert.equal((await backend.attempt(getHpoGenes, seizure)).status, 501);
  assert.match((await backend.call(listTermSources)).find(({ isInstalled }) => !isInstalled)?.note ?? '', /hp\.obo/);

  assert.deepEqual(await idsFor('hgnc:4284'), ['HGNC:4284']);
  assert.deepEqual(await idsFor('SOD2'), []);
  assert.deepEqual(await idsFor('MONDO:0009861'), ['MONDO:0009861']);
  for (const [q, name] of [
    ['gjb2', 'GJB2'],
    ['MLL', 'KMT2A'],
    ['PHENYLKETONURIA', 'phenylketonuria'],
  ] as const) {
    assert.equal((await suggest(q))[0]?.name.toLowerCase(), name.toLowerCase());
  }
});

test('a disease and a gene bring their genes with HGNC numbers', async () => {
  const genes = await backend.call(getMondoGenes, { params: { termId: 'MONDO:0009861' } });
  assert.equal(genes.find(({ geneSymbol }) => geneSymbol === 'PAH')?.hgncId, 8582);
  const [gjb2, ...others] = await backend.call(getGeneGenes, { params: { number: 4284 } });
  assert.deepEqual([gjb2?.geneSymbol, gjb2?.chromosome, gjb2?.confidence, others], ['GJB2', '13', 'none', []]);
  assert.equal((await backend.attempt(getMondoGenes, { params: { termId: 'MONDO:0' } })).status, 404);
});

test("a gene's other names are those that cannot find another gene", async () => {
  const cases = [
    [[{ symbol: 'MMUT' }], 'MUT', [{ name: 'MUT', symbol: 'MMUT' }]],
    [[{ symbol: 'MT-TL1' }], 'TRNL1', [{ name: 'TRNL1', symbol: 'MT-TL1' }]],
    [[{ symbol: 'NHERF1' }], 'SLC9A3R1', [{ name: 'SLC9A3R1', symbol: 'NHERF1' }]],
    [[{ symbol: 'MUT' }], 'MMUT', [{ name: 'MMUT', symbol: 'MUT' }]],
    [[{ symbol: 'RENAMED1', hgncId: 7526 }], 'MUT', [{ name: 'MUT', symbol: 'RENAMED1' }]],
    [[{ symbol: 'KMT2D' }], 'MLL2', [{ name: 'MLL2', symbol: 'KMT2D', onlyOn: '12' }]],
    [[{ symbol: 'GARS1' }], 'SMAD1', [{ name: 'SMAD1', symbol: 'GARS1', onlyOn: '7' }]],
    [[{ symbol: 'HFE' }], 'HLA-H', []],
    [[{ symbol: 'MLL2' }], 'KMT2D', []],
  ] as const;
  for (const [genes, name, expected] of cases) {
    const names = await backend.call(findOtherGeneNames, { body: [...genes] });
    assert.deepEqual(
      names.filter((other) => other.name === name),
      expected,
    );
  }
});

test('the ontology is searched by all words, synonyms and old codes, and walked both ways', async () => {
  putOntology(backend.settings);
  assert.deepEqual(await phenotypesFor('seizure'), ['HP:0001250', 'HP:0007359']);
  assert.deepEqual(await phenotypesFor('mild  intellectual'), ['HP:0001256']);
  assert.deepEqual(await phenotypesFor('fits'), ['HP:0001250']);
  assert.deepEqual(await idsFor('HP:0002279'), ['HP:0001250']);
  assert.equal((await idsFor('intellectual disability'))[0], 'HP:0001249');

  const { results } = await backend.call(searchHpo, { query: { q: '7359' } });
  assert.deepEqual(
    results.map(({ term }) => term.parentIds),
    [[1250, 707]],
  );
  const ancestors = await backend.call(getHpoAncestors, { params: { number: 7359 } });
  assert.deepEqual(
    ancestors.map(({ id }) => id),
    [1250, 707, 1],
  );
  const children = await backend.call(getHpoChildren, { params: { number: 1250 } });
  assert.deepEqual(children, [await backend.call(getHpoTerm, { params: { number: 7359 } })]);

  assert.deepEqual(await backend.call(findPhenotypes, { query: { q: 'SEIZ' } }), [
    { id: 'HP:0001250', name: 'Seizure', definition: 'A passing disturbance.' },
    { id: 'HP:0007359', name: 'Focal seizure', definition: '' },
  ]);
  assert.deepEqual(await backend.call(findPhenotypes, { query: { q: '' } }), []);
});

test('with the genes of the terms, those without any are found by their code or whole name only', async () => {
  putOntology(backend.settings);
  putHpoGenes(backend.settings);
  assert.deepEqual(await phenotypesFor('intellectual disability'), ['HP:0001249']);
  assert.deepEqual(await idsFor('HP:0001256'), ['HP:0001256']);
  assert.deepEqual(await phenotypesFor('Intellectual disability, mild'), ['HP:0001256']);
  const genes = await backend.call(getHpoGenes, seizure);
  assert.deepEqual(
    genes.map(({ geneSymbol, hgncId }) => [geneSymbol, hgncId]),
    [
      ['SCN1A', 10585],
      ['NEWGENE1', undefined],
    ],
  );
});
