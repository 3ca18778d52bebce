/*
 * Checks how a `PanelDraft` keeps its selection right while the genes of its terms arrive late,
 * out of order or not at all. The fetch is replaced by promises that each test settles by hand, so
 * the order of the answers is under its control. The tests then compare the selection, the genes
 * shown and the terms that were asked for.
 */
import { expect, it } from 'vitest';
import type { PhenotypeTerm, TermGeneMapping } from '#shared/phenotype-terms';
import { settle } from '../../frame/api/api.fixture';
import { panelSelection } from './connected-genes';
import { PanelDraft } from './panel-draft';

const term = (id: string): PhenotypeTerm => ({ id, type: 'HPO', name: id, description: '', geneCount: 0 });
const [A, B] = [term('a'), term('b')];
/**
 * `NEW1` is left out on purpose: it stands for a gene without a number.
 */
const NUMBERS: Record<string, number> = { TP53: 11998, GJB2: 4284, PAH: 8582 };

/**
 * `asked` records each fetch in order, and `answer` takes a position in it, not a term. An `Error`
 * rejects the request.
 */
function setUp() {
  const asked: (PromiseWithResolvers<TermGeneMapping[]> & { id: string })[] = [];
  const draft = new PanelDraft(({ id }) => {
    const request = { id, ...Promise.withResolvers<TermGeneMapping[]>() };
    asked.push(request);
    return request.promise;
  });
  const mapping = (geneSymbol: string): TermGeneMapping => ({
    termId: '',
    geneSymbol,
    hgncId: NUMBERS[geneSymbol],
    geneName: '',
    confidence: 'none',
    chromosome: '',
  });
  return {
    draft,
    asked,
    answer: (index: number, symbols: string[] | Error) => {
      if (symbols instanceof Error) asked[index]?.reject(symbols);
      else asked[index]?.resolve(symbols.map(mapping));
      // Lets the draft work through the answer before the test reads it.
      return settle();
    },
    selection: () => panelSelection([...draft.selectedGeneSymbols()], draft.geneMappingsCache()),
  };
}

it('selects genes as they arrive, and keeps them with their numbers when their term is removed', async () => {
  const { draft, asked, answer, selection } = setUp();
  draft.setTerms([A]);
  draft.setTerms([A, B]);
  // The second request is answered first, so `b` brings its genes while `a` is still open.
  await answer(1, ['TP53', 'NEW1', 'GJB2']);
  draft.toggleGeneSelection('TP53');
  // `TP53` was switched off, but a term that arrives later selects it again. It therefore stands
  // last in the selection below.
  await answer(0, ['PAH', 'TP53']);
  const rows = draft
    .connectedGenes()
    .map(({ symbol, sources }) => `${symbol} ${sources.map((one) => one.term.id).join()}`);
  expect(rows).toEqual(['GJB2 b', 'NEW1 b', 'PAH a', 'TP53 a,b']);

  draft.setTerms([A]);
  // `b` is gone, yet its genes stay selected and `GJB2` keeps 4284. Four symbols give three
  // numbers because `NEW1` has none.
  expect(selection()).toEqual({ geneSymbols: ['NEW1', 'GJB2', 'PAH', 'TP53'], hgncIds: [4284, 8582, 11998] });
  draft.selectAllConnectedGenes();
  draft.setTerms([A, B]);
  // Selecting all narrowed the choice to the genes of `a`. Choosing `b` again uses what was
  // loaded, so there is no third request and its genes are not selected anew.
  expect([selection().geneSymbols, asked.length]).toEqual([['PAH', 'TP53'], 2]);
});

it('shows the genes of a long list in parts, and is settled with all of them', async () => {
  const { draft, answer } = setUp();
  const terms = Array.from({ length: 30 }, (_, index) => term(`${index}`));
  draft.setTerms(terms);
  const shown: number[] = [];
  for (const index of terms.slice(0, 5).keys()) {
    await answer(index, [`GENE${index}`]);
    shown.push(draft.connectedGenes().length);
  }
  // With 30 terms on their way, nothing shows until the third answer. The fourth and fifth are
  // held back in turn.
  expect(shown).toEqual([0, 0, 3, 3, 3]);
  // Dropping the 25 unanswered terms leaves nothing to wait for, so the two held back must now
  // appear.
  draft.setTerms(terms.slice(0, 5));
  expect([await draft.settled(), draft.connectedGenes().length]).toEqual([true, 5]);
});

it('is not settled by a term that fails meanwhile, names it, and asks again when it is chosen again', async () => {
  const { draft, asked, answer } = setUp();
  draft.setTerms([A]);
  const waiting = draft.settled();
  await answer(0, new Error('Not installed.'));
  expect([await waiting, draft.failedTerms()]).toEqual([false, [{ term: A, reason: 'Not installed.' }]]);
  // The failure counts only for a wait during which it happened. With nothing on its way, a new
  // call gives true.
  expect(await draft.settled()).toBe(true);

  // Step by step: `a` stays chosen and is not asked again, then it is dropped, then it is chosen
  // anew and asked a second time, which also clears its failure.
  for (const terms of [[A, B], [B], [B, A]]) draft.setTerms(terms);
  expect([asked.map(({ id }) => id), draft.failedTerms()]).toEqual([['a', 'b', 'a'], []]);
  // The selection is read right when `settled` resolves, which shows that the genes are already in
  // it by then.
  const symbols = draft.settled().then(() => [...draft.selectedGeneSymbols()]);
  await answer(1, ['PAH']);
  await answer(2, ['GJB2']);
  expect(await symbols).toEqual(['PAH', 'GJB2']);
});
