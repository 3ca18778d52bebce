/*
 * Runs the gene look-ups against one backend started for the whole file, mostly through the shared
 * route definitions. `backend.call` yields the answer itself, while `backend.attempt` is used
 * where a refusal is expected and its status is read. The expected symbols, numbers and places are
 * those of the installed gene tables, so a change of that data can change them too.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import {
  autocompleteGenes,
  autocompleteHgncGenes,
  getGene,
  getGeneByHgncId,
  getGeneBySymbol,
  listGenesByPrefix,
} from '#shared/api/genes';
import { startTestBackend } from '../backend.fixture.ts';
import { findGene } from './gene-lookup.ts';

const backend = await startTestBackend();
after(() => backend.close());

test('a gene gives its place in hg38, or the reason why it has none', async () => {
  // The keys take different ways through `recordsNamed`: symbols in any case, an Ensembl id, an
  // HGNC number and other names. SHOX also depends on `findGene` dropping the Y record, since
  // records on two chromosomes would end in a 409.
  const places = {
    brca1: 'BRCA1 1100 17:43044295-43170245',
    C9ORF72: 'C9orf72 28337 9:27535640-27573866',
    'MT-ND1': 'MT-ND1 7455 M:3307-4262',
    SHOX: 'SHOX 10853 X:624344-659411',
    PINX1: 'PINX1 30046 8:10725399-10839884',
    'HGNC:4284': 'GJB2 4284 13:20187463-20192938',
    ensg00000141510: 'TP53 11998 17:7661779-7687538',
    LFS1: 'TP53 11998 17:7661779-7687538',
    // Its pseudogene GBAP1 was called so too.
    GBA: 'GBA1 4177 1:155234452-155244699',
    // Newer than our symbols, and one of them is an old name of CCRL2.
    VMA22: 'CCDC115 28178 2:130337933-130342699',
    ACKR5: 'GPR182 13708 12:56994492-56998447',
    // Also an alias of IL6.
    HGF: 'HGF 4893 7:81699010-81770438',
  };
  for (const [key, place] of Object.entries(places)) {
    const { gene } = await backend.call(getGene, { params: { key } });
    assert.equal(`${gene?.symbol} ${gene?.hgncId} ${gene?.chr}:${gene?.start}-${gene?.end}`, place);
  }
  // Several genes are called p38.
  for (const [key, status] of Object.entries({ BRCA7: 404, p38: 404, DEC1: 404, 'HGNC:': 404, U6: 409 })) {
    // A name that no gene has and a name that several share both give 404. U6 gives 409 because
    // its records share a symbol but cannot be joined into one span.
    assert.equal((await backend.attempt(getGene, { params: { key } })).status, status, key);
  }
});

test("a gene has an outside id only where it is clear which one is the gene's own", async () => {
  const ids = async (symbol: string) => {
    const { ncbiId, omimId, uniprotId } = await findGene(symbol);
    return [ncbiId, omimId, uniprotId];
  };
  assert.deepEqual(await ids('A1BG'), [1, 138670, 'P04217']);
  // An empty number column must come out as undefined. `Number('')` would make it 0, which the
  // strict comparison refuses.
  assert.deepEqual(await ids('TP53'), [7157, undefined, 'P04637']);
});

test('suggestions begin with the exact symbol', async () => {
  // KIT is as long as the query, so it counts as exact and goes first; the limit of 2 is applied
  // only after that.
  assert.deepEqual(await backend.call(autocompleteGenes, { query: { query: 'kit', maxResults: 2 } }), [
    { symbol: 'KIT', name: 'KIT proto-oncogene, receptor tyrosine kinase', hgncId: 6342 },
    { symbol: 'KITLG', name: 'KIT ligand', hgncId: 6343 },
  ]);
  assert.deepEqual(await backend.call(autocompleteGenes, { query: { query: ' ' } }), []);
});

test('a gene is suggested by its other names, which never hide the gene of that symbol', async () => {
  // HGF is also an alias of IL6, but an exact symbol stops the search by other names, so the
  // second place goes to HGFAC by its beginning.
  for (const [query, ...symbols] of [
    ['bbs6', 'MKKS'],
    ['MLL2', 'KMT2D', 'KMT2B'],
    ['AFG2B', 'SPATA5L1'],
    ['HGF', 'HGF', 'HGFAC'],
  ] as const) {
    const genes = await backend.call(autocompleteGenes, { query: { query, maxResults: 2 } });
    assert.deepEqual(
      genes.map(({ symbol }) => symbol),
      symbols,
    );
  }
});

test('symbols are listed by their beginning, with numbers in their order', async () => {
  const symbols = await backend.call(listGenesByPrefix, { query: { q: 'abca' } });
  // In plain text order ABCA10 would come right after ABCA1.
  assert.deepEqual(symbols.slice(0, 3), ['ABCA1', 'ABCA2', 'ABCA3']);
});

test('the public look-ups know a gene by its HGNC number', async () => {
  const gjb2 = { symbol: 'GJB2', name: 'gap junction protein beta 2', hgncId: 4284 };
  assert.deepEqual(await backend.call(getGeneBySymbol, { params: { symbol: 'gjb2' } }), gjb2);
  assert.deepEqual(await backend.call(getGeneByHgncId, { params: { hgncId: 4284 } }), gjb2);
  assert.deepEqual(await backend.call(autocompleteHgncGenes, { query: { query: 'GJB2', maxResults: 1 } }), [gjb2]);
  // The route makes this "HGNC:GJB2", and no gene has that as its number.
  assert.equal((await backend.attempt(getGeneByHgncId, { params: { hgncId: 'GJB2' } })).status, 404);
  // Not 409 as for `getGene`: `findHgncGene` ignores places, and refuses U6 for want of an HGNC
  // number.
  assert.equal((await backend.attempt(getGeneBySymbol, { params: { symbol: 'U6' } })).status, 404);
});
