/*
 * Sends requests by their written paths instead of the shared route definitions, so a changed path
 * or form of answer shows up here. One backend serves all the tests, and the answers are compared
 * with fixed values.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { startTestBackend } from '../backend.fixture.ts';
import type { Conversion } from './convert-notation.ts';
import type { Gene } from './reference-data.ts';

const backend = await startTestBackend();
after(() => backend.close());

test('a gene gives its place in hg38, or the reason why it has none', async () => {
  const places = {
    brca1: '17:43044295-43170245',
    C9ORF72: '9:27535640-27573866',
    'MT-ND1': 'MT:3307-4262',
    SHOX: 'X:624344-659411',
    PINX1: '8:10725399-10839884',
  };
  for (const [symbol, place] of Object.entries(places)) {
    const { gene } = await backend.get<{ gene: Gene }>(`/api-x/v1/genes/${symbol}`);
    assert.equal(`${gene.chr}:${gene.start}-${gene.end}`, place);
  }
  assert.equal((await backend.send('GET', '/api-x/v1/genes/BRCA7')).status, 404);
  assert.equal((await backend.send('GET', '/api-x/v1/genes/U6')).status, 409);
});

test('suggestions begin with the exact symbol', async () => {
  const suggested = await backend.get<Gene[]>('/api-x/v1/genes/autocomplete?query=kit&maxResults=2');
  assert.deepEqual(suggested, [
    { symbol: 'KIT', name: 'KIT proto-oncogene, receptor tyrosine kinase' },
    { symbol: 'KITLG', name: 'KIT ligand' },
  ]);
});

test('notations are converted in order, and never by a guess', async () => {
  // The answers are matched to the cases by position, which works because object keys keep their
  // order of writing. A key that is a plain whole number would move to the front. An empty list
  // means that the notation must be refused.
  const cases: Record<string, string[]> = {
    rs28934578: ['17-7675088-C-A', '17-7675088-C-T'],
    'NC_000017.11:g.7675088C>T': ['17-7675088-C-T'],
    'NC_000023.11:g.100a>g': ['X-100-A-G'],
    'chr7:g.100A>G': ['7-100-A-G'],
    'm.3243A>G': ['MT-3243-A-G'],
    'NC_000017.10:g.7578406C>T': [],
    'NM_000059.4:c.68A>G': [],
    'g.100A>G': [],
    rs1: [],
  };
  const answers = await backend.post<Conversion[]>('/api-public/v1/convert', Object.keys(cases));
  // Joins the fields in the order in which the answer has them, so chromosome, position, reference
  // and alternative must come in that order.
  const converted = answers.map(({ variants }) => variants.map((variant) => Object.values(variant).join('-')));
  assert.deepEqual(converted, Object.values(cases));
  // An answer has either variants or an error, never both and never neither.
  for (const { variants, error } of answers) assert.equal(error === undefined, variants.length > 0);
});
