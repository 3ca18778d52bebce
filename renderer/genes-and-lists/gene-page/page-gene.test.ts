/*
 * Runs the whole gene page against a test API and reads the result from the rendered text. A test
 * opens the page, answers the gene search through show, and answers the ClinVar request itself
 * where it needs variants. That order matters, since the ClinVar request carries the transcript
 * found in the gene's record. The tests cover overtaken and failed requests, data that is absent,
 * filters, folding and the format of numbers.
 */
import { DeferBlockBehavior, DeferBlockState, TestBed } from '@angular/core/testing';
import { Title } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { expect, test } from 'vitest';
import type { GeneRecord } from '#shared/gene-page';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { all, answer, answeredRequest, first, press, rendered, textOf } from '../../screen.fixture';
import { PageGeneComponent } from './page-gene';

const SEARCH = ['GET', '/api-x/gene'] as const;
const CLINVAR = ['POST', '/api-x/clinvar/by-transcript'] as const;

/**
 * Returns set, which changes an input of the page, and show, which answers the pending search. The
 * gene argument is merged over a record with the symbol GJB2, and rest is placed beside the gene
 * in the answer.
 */
function openPage(query = 'GJB2') {
  TestBed.configureTestingModule({
    providers: [provideTestApi(), provideRouter([])],
    deferBlockBehavior: DeferBlockBehavior.Manual,
  });
  const fixture = TestBed.createComponent(PageGeneComponent);
  const set = (name: string, value: string) => fixture.componentRef.setInput(name, value);
  set('query', query);
  async function show(gene: Partial<GeneRecord>, rest = {}) {
    await answer(...SEARCH, { gene: { symbol: 'GJB2', ...gene }, ...rest });
    // Deferred blocks do not render by themselves in manual mode. They are collected after the
    // answer, when the gene's part of the page can exist.
    for (const block of await fixture.getDeferBlocks()) await block.render(DeferBlockState.Complete);
  }
  return { set, show };
}

const variant = (pos: number, clinicalSignificanceGuessed: string, annotation: string, alleleFrequency?: number) => {
  return {
    chr: '13',
    pos,
    ref: 'A',
    alt: 'C',
    variationId: pos,
    clinicalSignificanceGuessed,
    annotation,
    alleleFrequency,
  };
};
const listed = () => textOf('[role=cell] [data-mark=locus]');
/**
 * Finds a row by the exact text of its first cell and returns the texts of the others. A title
 * that is not found gives an empty list, not an error.
 */
const cellsOf = (title: string) =>
  [...(all('tr').find((row) => row.firstElementChild?.textContent.trim() === title)?.children ?? [])]
    .slice(1)
    .map((cell) => cell.textContent.trim());

test('the gene that was asked for last wins, and another genome asks again', async () => {
  const { set, show } = openPage('TP53');
  await rendered();
  const [slow] = takeRequests('/gene');
  set('query', 'GJB2');
  await show({ maneSelectRefSeqId: 'NM_1' }, { title: 'GJB2 gene' });
  // The optional access also fails the test if no request for TP53 was ever sent.
  expect(slow?.cancelled).toBe(true);
  expect([textOf('h1'), TestBed.inject(Title).getTitle()]).toEqual([['GJB2'], 'GJB2 gene']);
  await answer(...CLINVAR, [variant(1, 'P', 'missense')]);

  set('genome', 'hg19');
  expect(textOf('[role=status]')).toEqual(['Loading...']);
  await show({ maneSelectRefSeqId: 'NM_1' });
  // The variant loaded for the first genome must be gone before the new list is answered.
  expect(listed()).toEqual([]);
  expect((await answeredRequest(...CLINVAR, [])).params.toString()).toBe('transcript=NM_1&genome=hg19');
});

// Status 0 stands for a request that got no answer, so the server's own message cannot be part of
// that text.
test.each([
  [404, /404 ?Error Not found ?Your query "p38" is not recognized.*Its own words/],
  [418, /Some error: 418 ?Its own words/],
  [0, /No answer ?The server did not answer. Please try again./],
])('a failure with status %i replaces the gene, and stays until a search succeeds', async (status, text) => {
  const { set, show } = openPage();
  await show({});
  set('query', 'p38');
  await answer(...SEARCH, { message: 'Its own words' }, status);
  set('query', 'GJB2');
  // This is read after the next search has begun but before it is answered, so the error must
  // outlast the change of query.
  expect(textOf('app-error-page')[0]).toMatch(text);
  await show({});
  expect(textOf('h1')).toEqual(['GJB2']);
});

test('what is not installed or not loaded never reads as none', async () => {
  const clinvarGeneSummary = { scope: 'Only harmful ones.', missense: { p: 2, lp: 0 } };
  await openPage().show({ hgncId: 4284, maneSelectRefSeqId: 'GJB2', clinvarGeneSummary });
  // Only missense is counted, with 2 and 0. Because the summary has a scope, the classes without
  // any count show a dash and not 0.
  expect(cellsOf('Total')).toEqual(['2', '0', '—', '—', '—']);

  await answer(...CLINVAR, {}, 500);
  expect(textOf('app-load-state')[0]).toContain('The ClinVar variants could not be loaded.');
  press('Try again');
  await answer(...CLINVAR, [variant(1, 'P', 'missense')]);
  const [text] = textOf('app-page');
  // The pattern fixes the order of the notices too, and wants the scope's text twice. The variant
  // has no frequency, hence the last notice.
  expect(text).toMatch(
    /GenCC data is not part of this installation.*Only harmful ones.*Only harmful ones.*No allele frequencies are installed/,
  );
  expect(text).not.toMatch(/all are included|Only rare variants/);
});

test('a count and a bar each set their own filters of the list', async () => {
  await openPage().show({ maneSelectRefSeqId: 'NM_1' });
  const rows = [variant(1, 'LP', 'missense', 0.5), variant(2, 'US', 'missense', 0), variant(3, 'P', 'splice', 0)];
  await answer(...CLINVAR, rows);
  // The second row of five classes: missense, likely pathogenic.
  press('show in table', 6);
  // Buttons are counted from 0, so 6 is the second class of the second row. The buttons exist
  // although this gene has no counts.
  expect(listed()).toEqual(['13-1-A-C']);
  press('VUS, < 0.00001: 1');
  // The bar replaces the class chosen before, or variant 1 would still be listed. Variant 3 has
  // the same frequency of 0 but another class, so the bar sets both.
  expect(listed()).toEqual(['13-2-A-C']);
});

// A query that equals the symbol in any case, or is an HGNC number, adds nothing. Another name is
// added as it was typed, and only once if it is also among the other symbols.
test.each([
  ['MKKS', [], 'a shuttling protein'],
  ['mkks', [], 'a shuttling protein'],
  ['HGNC:7108', [], 'a shuttling protein'],
  ['bbs6', [], 'a shuttling protein, also called bbs6'],
  ['newer1', ['NEWER1'], 'a shuttling protein, also called newer1'],
  ['MKKS', ['NEWER1'], 'a shuttling protein, also called NEWER1'],
])('a gene asked for as %s, which others call %j, says so', async (userQuery, otherSymbols, subtitle) => {
  await openPage(userQuery).show({ symbol: 'MKKS', name: 'a shuttling protein', otherSymbols }, { userQuery });
  expect(textOf('h1 + p')).toEqual([subtitle]);
});

test('transcripts are folded to four, and again when the source changes', async () => {
  const ids = ['NM_1', 'ENST1', 'ENST2', 'ENST3', 'ENST4', 'ENST5'];
  await openPage().show({}, { transcripts: ids.map((id) => ({ id })) });
  const shown = () => textOf('app-gene-transcripts td:first-child');
  press('Show all (6)');
  expect(shown()).toEqual(ids);
  press('Ensembl');
  // Five transcripts match but four are shown, which proves that the change of source folded the
  // list again.
  expect(shown()).toEqual(ids.slice(1, 5));
  press('RefSeq');
  expect(shown()).toEqual(['NM_1']);
});

test("each population has its own frequency, and dbNSFP's parts need a value", async () => {
  await openPage().show({
    geneGnomadData: { classic_caf_afr: 0.5, classic_caf_amr: 0.00000012, p_afr: 0 },
    geneDbnsfpData: { pRec: 0, ghis: 0.5 },
  });
  // A frequency of 0 is printed, whereas one that is absent leaves its cell empty. Very small
  // values switch to exponents.
  expect(cellsOf('African & African-American')).toEqual(['0.500', '0.00']);
  expect(cellsOf('Latino/Admixed American')).toEqual(['1.20e-7', '']);
  // Only ghis has a value above 0, so the part that pRec belongs to gets no heading.
  expect(textOf('app-gene-dbnsfp h3')).toEqual(['Haploinsufficiency Scores']);
  expect(first('app-gene-dbnsfp').textContent).toContain('0.500');
});
