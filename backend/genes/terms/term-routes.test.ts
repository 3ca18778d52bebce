/*
 * Asks the term routes for suggestions, genes, ancestors and other names, through one backend that
 * the tests share. The order of the tests matters: the earlier ones read the built-in ontology,
 * until one of them puts a small ontology and its genes into the backend's settings. Whatever runs
 * after that sees the small files, so a test that needs the built-in terms has to stand before it.
 * The expected ids, counts and ranks come from the data itself, and may have to change along with
 * it.
 */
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
import type { TermSuggestion } from '#shared/phenotype-terms';
import { startTestBackend } from '../../backend.fixture.ts';
import { putHpoGenes, putOntology } from './hpo-files.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

/**
 * The flag takes out diseases without genes, unless the text is such a disease's whole name.
 * Findings without genes stay, which the first test relies on.
 */
const suggest = (q: string) => backend.call(suggestTerms, { query: { q, excludeEmptyResults: true } });
const idsFor = async (q: string) => (await suggest(q)).map(({ id }) => id);
/**
 * A short text such as "in" also begins genes and diseases, so only the HPO ids are compared.
 */
const phenotypesFor = async (q: string) => (await idsFor(q)).filter((id) => id.startsWith('HP:'));
const seizure = { params: { termId: 'HP:0001250' } };

test('the built-in ontology has a term with its parents and genes', async () => {
  // The ontology is the first of the sources, and the release in its note is the one that the
  // facts below were taken from.
  assert.match((await backend.call(listTermSources))[0]?.note ?? '', /release 2025-01-16/);
  const { parentIds, synonyms } = await backend.call(getHpoTerm, { params: { number: 1250 } });
  // Parents come as bare numbers: 12638 stands for HP:0012638.
  assert.deepEqual([parentIds, synonyms?.includes('Epilepsy')], [[12638], true]);
  const genes = await backend.call(getHpoGenes, seizure);
  assert.equal(genes.find(({ geneSymbol }) => geneSymbol === 'SCN1A')?.hgncId, 10585);
  // Found although no gene is known for it.
  assert.deepEqual((await idsFor('moderate hearing'))[0], 'HP:0012713');
});

test('a phenotype that is a disease itself has the genes of the diseases of that name, and is counted with them', async () => {
  const cases: [name: string, gene: string, isThere: boolean][] = [
    ['Congenital adrenal hyperplasia', 'CYP21A2', true],
    ['Abnormality of the adrenal glands', 'CYP21A2', true],
    ['Limb-girdle muscular dystrophy', 'CAPN3', true],
    ['Nonketotic hyperglycinemia', 'GLDC', true],
    // Its disease bears another of its names.
    ['Polycystic kidney dysplasia', 'PKD1', true],
    // Of "Hypogonadotropic hypogonadism 8 with or without anosmia", and of "Non-small cell lung carcinoma".
    ['Anosmia', 'KISS1R', false],
    ['Small cell lung carcinoma', 'NRAS', false],
  ];
  for (const [name, gene, isThere] of cases) {
    // Diseases and findings can share a name, so the type is compared as well.
    const term = (await suggest(name)).find((one) => one.type === 'HPO' && one.name === name);
    const genes = await backend.call(getHpoGenes, { params: { termId: term?.id ?? '' } });
    // The name is on both sides only to show which case failed. The last value holds two separate
    // ways of counting together: a suggestion has its number from countOf, while the route lists
    // what the same phenotype genes give through their method of.
    assert.deepEqual(
      [name, genes.some(({ geneSymbol }) => geneSymbol === gene), genes.length],
      [name, isThere, term?.geneCount],
    );
  }
  // A term that exists but has no genes answers with an empty list. Only an unknown code is an
  // error.
  assert.deepEqual(await backend.call(getHpoGenes, { params: { termId: 'HP:0012828' } }), []);
});

test('a disease has the genes of its numbered kinds, and is counted with them', async () => {
  // The first suggestion has to be the disease, not a finding, because its id goes straight to the
  // route for diseases.
  const term = (await suggest('Parkinson disease'))[0];
  const genes = await backend.call(getMondoGenes, { params: { termId: term?.id ?? '' } });
  assert.ok(genes.some(({ geneSymbol }) => geneSymbol === 'LRRK2'));
  assert.equal(genes.length, term?.geneCount);
});

test('a letter finds its phenotype in its own words, and only other spellings of a name pass for it', async () => {
  const cases: [string, string, TermSuggestion['fullMatch']][] = [
    ['haematuria', 'Hematuria', 'name'],
    ['tracheo-oesophageal fistula', 'Tracheoesophageal fistula', 'name'],
    ['generalised hypotonia', 'Generalized hypotonia', 'name'],
    ['behavioural abnormalities', 'Atypical behavior', 'synonym'],
    ['right to left shunt', 'Right-to-left shunt', 'name'],
    ['raised CK', 'Elevated circulating creatine kinase concentration', 'related'],
    // One infection is not the same as several.
    ['urinary tract infection', 'Recurrent urinary tract infections', 'related'],
    ['floppy infant', 'Infantile muscular hypotonia', undefined],
    ['atrophy of the cerebellum', 'Cerebellar atrophy', undefined],
    ['MVP', 'Mitral valve prolapse', 'related'],
    ['low vitamin D', 'Decreased circulating vitamin D concentration', undefined],
  ];
  for (const [text, name, fullMatch] of cases) {
    const found = (await suggest(text)).slice(0, 3).find((term) => term.name === name);
    // The type is what proves a find where fullMatch is undefined: a term missing from the first
    // three would have an undefined fullMatch too, but no type.
    assert.deepEqual([text, found?.fullMatch, found?.type], [text, fullMatch, 'HPO']);
  }
});

test('a finding goes before the disease of its name when it has many times the genes', async () => {
  // Each string is a name, a space and the fullMatch, so "Epilepsy " with its blank at the end is
  // a disease that lost its full match to the finding. That takes ten times the genes: against a
  // disease with 20, a finding needs at least 200. It also has to bear the text as a synonym;
  // "Prolonged QT interval" is merely related, and stays second.
  const cases: [string, string[]][] = [
    ['Epilepsy', ['Seizure related', 'Epilepsy ']],
    ['Muscular atrophy', ['Skeletal muscle atrophy synonym', 'Muscular atrophy ']],
    ['Long QT syndrome', ['Long QT syndrome name', 'Prolonged QT interval related']],
  ];
  for (const [text, expected] of cases) {
    const found = (await suggest(text)).slice(0, 2).map(({ name, fullMatch = '' }) => `${name} ${fullMatch}`);
    assert.deepEqual(found, expected);
  }
});

test('a list to choose from has what is nearest where nothing has all words, and no other answer has', async () => {
  // "adult onset foot drop" loses the name of a modifier and is searched as "foot drop". Of
  // "severe qwertz" only "qwertz" is left, which finds nothing, and a single word cannot be
  // shortened further.
  const cases = {
    'bilateral epicanthus': 'Epicanthus',
    'left renal agenesis': 'Renal agenesis',
    'slight trigonocephaly': 'Trigonocephaly',
    'persistent nystagmus': 'Nystagmus',
    'adult onset foot drop': 'Foot dorsiflexor weakness',
    'severe qwertz': undefined,
  };
  for (const [q, name] of Object.entries(cases)) {
    const [nearest] = await backend.call(suggestTerms, { query: { q, excludeEmptyResults: true, orNearest: true } });
    // The term fits the shortened words, not what was typed, so it must not claim a full match.
    // The plain search has to be empty, since the nearest terms are looked up only then.
    assert.deepEqual([nearest?.name, nearest?.fullMatch, await suggest(q)], [name, undefined, []]);
  }
});

test('nobody is described with what only says something of a finding', async () => {
  // Such terms may still be listed, but not as a full match, which would pass for what the text
  // says.
  for (const text of ['Severe', 'Frequent', 'Infantile onset', 'All']) {
    assert.deepEqual(
      (await suggest(text)).filter(({ type, fullMatch }) => type === 'HPO' && fullMatch),
      [],
      text,
    );
  }
  // A pasted code may deny the finding beside it.
  assert.deepEqual(
    (await suggest('HP:0040285')).map(({ name, isModifier }) => [name, isModifier]),
    [['Excluded', true]],
  );
  assert.equal((await suggest('stillbirth'))[0]?.name, 'Stillbirth');
  // Below the root, HP:0000118 with the abnormalities is offered, and HP:0012823 with the clinical
  // modifiers is not.
  const below = await backend.call(getHpoChildren, { params: { number: 1 } });
  assert.deepEqual([below.some(({ id }) => id === 118), below.some(({ id }) => id === 12823)], [true, false]);
});

test('what is not installed is refused, never answered with nothing, and the rest is still found', async () => {
  // The prefix of a code is read in either case, so this does reach the panels and is not searched
  // as a name.
  assert.equal((await backend.attempt(suggestTerms, { query: { q: 'panel:285' } })).status, 501);
  assert.deepEqual(await idsFor('hgnc:4284'), ['HGNC:4284']);
  assert.deepEqual(await idsFor('MONDO:0009861'), ['MONDO:0009861']);
  for (const [q, name] of [
    ['gjb2', 'GJB2'],
    ['MLL', 'KMT2A'],
    ['ACKR5', 'GPR182'],
    ['PHENYLKETONURIA', 'phenylketonuria'],
  ] as const) {
    // Case is ignored because the test is about which entry comes first, not about how its name is
    // written.
    assert.equal((await suggest(q))[0]?.name.toLowerCase(), name.toLowerCase());
  }
});

test('a disease and a gene bring their genes with HGNC numbers', async () => {
  const genes = await backend.call(getMondoGenes, { params: { termId: 'MONDO:0009861' } });
  assert.equal(genes.find(({ geneSymbol }) => geneSymbol === 'PAH')?.hgncId, 8582);
  const [gjb2, ...others] = await backend.call(getGeneGenes, { params: { number: 4284 } });
  // A gene asked for by its number brings exactly one row, its own.
  assert.deepEqual([gjb2?.geneSymbol, gjb2?.chromosome, gjb2?.confidence, others], ['GJB2', '13', 'none', []]);
  assert.equal((await backend.attempt(getMondoGenes, { params: { termId: 'MONDO:0' } })).status, 404);
});

test("a gene's other names are those that cannot find another gene", async () => {
  // Each case has the genes sent, the one name looked at, and the entries expected for it.
  // RENAMED1 is found by its number alone, and the answer keeps the symbol that was sent. With
  // onlyOn, the name counts on that chromosome only, as another gene has it elsewhere. HLA-H is
  // left out entirely: its namesake lies on the same chromosome as HFE, so the chromosome could
  // not tell them apart.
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
    // Newer than our symbols.
    [[{ symbol: 'VMA22' }], 'CCDC115', [{ name: 'CCDC115', symbol: 'VMA22' }]],
    [[{ symbol: 'ACKR5' }], 'GPR182', [{ name: 'GPR182', symbol: 'ACKR5' }]],
    // An alias that is another gene's new symbol.
    [[{ symbol: 'CCRL2' }], 'ACKR5', [{ name: 'ACKR5', symbol: 'CCRL2', onlyOn: '3' }]],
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
  // The running backend takes up these files without a restart, and keeps them for the last test.
  putOntology(backend.settings);
  putHpoGenes(backend.settings);
  // JavaScript hands out the key 1250 first, as a string, which does no harm since no case builds
  // on another. A code counts only if it is the whole text or stands in a form that the search
  // knows: with "denied" behind it, it finds nothing.
  for (const [text, expected] of Object.entries({
    // By name, by synonym, at a word's beginning, inside words; each by number of genes.
    seizure: ['HP:0001250', 'HP:0007359'],
    fits: ['HP:0001250', 'HP:0007359'],
    id: ['HP:0001249'],
    in: ['HP:0001249', 'HP:0010576', 'HP:0001256'],
    cranial: ['HP:0010576'],
    'mild  intellectual': ['HP:0001256'],
    'school perf': ['HP:0001249'],
    'Café au lait': ['HP:0000957'],
    'HP:0002279': ['HP:0001250'],
    HP0001250: ['HP:0001250'],
    1250: ['HP:0001250'],
    'Seizure (HP:0001250)': ['HP:0001250'],
    'HP:0001250 denied': [],
  }))
    assert.deepEqual(await phenotypesFor(text), expected, text);
  assert.equal((await idsFor('intellectual disability'))[0], 'HP:0001249');

  // Terms without a full match drop out here, so "FITS" gives one entry although the same word
  // finds two terms above.
  const fullMatches = async (q: string) => (await suggest(q)).flatMap(({ fullMatch }) => fullMatch ?? []);
  assert.deepEqual(await fullMatches('Poor school performance'), ['related']);
  assert.deepEqual(await fullMatches('FITS'), ['synonym']);
  assert.deepEqual(await fullMatches('1250'), []);

  // The code is refused with advice, where an empty list would look like a mistyped number.
  const obsolete = await backend.attempt(suggestTerms, { query: { q: 'HP:0002344' } });
  assert.equal(obsolete.status, 422);
  assert.match(await obsolete.text(), /obsolete\. Consider Abnormality of the nervous system \(HP:0000707\)/);

  const { results } = await backend.call(searchHpo, { query: { q: '7359' } });
  assert.deepEqual(
    results.map(({ term }) => term.parentIds),
    [[1250, 707]],
  );
  // The term has two parents, one of them also above the other, yet each ancestor is listed once.
  const ancestors = await backend.call(getHpoAncestors, { params: { number: 7359 } });
  assert.deepEqual(
    ancestors.map(({ id }) => id),
    [1250, 707, 1],
  );
  const children = await backend.call(getHpoChildren, { params: { number: 1250 } });
  // Children have the same form as a term asked for by itself, since both go through numbered.
  assert.deepEqual(children, [await backend.call(getHpoTerm, { params: { number: 7359 } })]);

  assert.deepEqual(await backend.call(findPhenotypes, { query: { q: 'SEIZ' } }), [
    { id: 'HP:0001250', name: 'Seizure', definition: 'A passing disturbance.' },
    { id: 'HP:0007359', name: 'Focal seizure', definition: '' },
  ]);
  assert.deepEqual(await backend.call(findPhenotypes, { query: { q: '' } }), []);
});

test('a term has the genes of those below it, and keeps a symbol that is not known', async () => {
  // This reads the files put in place by the test before. NEWGENE1 is not in the reference data,
  // so it comes with its symbol and no number.
  const genes = await backend.call(getHpoGenes, seizure);
  assert.deepEqual(
    genes.map(({ geneSymbol, hgncId }) => [geneSymbol, hgncId]),
    [
      ['SCN1A', 10585],
      ['NEWGENE1', undefined],
    ],
  );
});
