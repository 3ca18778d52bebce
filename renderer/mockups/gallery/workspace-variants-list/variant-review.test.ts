/*
 * Drives a review object through sequences of steps and compares the rows that remain, the tier
 * counts and the filter summary. Further tests cover the history of a locked workspace, the
 * interplay of menu and card, and two of the fact helpers. The expectations rest on the demo
 * variants, so changing those records changes the results here.
 */
import { expect, it } from 'vitest';
import { clinvarShares, shortZygosity } from './variant-facts';
import { VariantReview } from './variant-review';

/**
 * Searches all variants, not the filtered ones, so a hidden row is found too. An unknown gene
 * fails with its name instead of passing undefined on.
 */
const row = (review: VariantReview, gene: string) => {
  const found = review.variants().find((variant) => variant.gene === gene);
  if (!found) throw new Error(`There is no ${gene}.`);
  return found;
};

type Step = (review: VariantReview) => void;
const showRemoved: Step = (review) => review.showRemoved.set(true);
const search =
  (text: string): Step =>
  (review) =>
    review.searchQuery.set(text);
const tier =
  (label: string): Step =>
  (review) =>
    review.toggleTierFilter(label);
const finalize: Step = (review) => review.changeStatus('FINAL');

// A case lists its steps, the genes left, the counts per tier and the summary. The counts follow
// the active rows and not the filters: MTHFR is removed, so including removed rows leaves them as
// they are. Searching ignores case but keeps blanks, and doesn't show in the summary.
it.each<[string, Step[], string, string, string]>([
  ['at first', [], 'BRCA1 PMP22', '1 1 0 0 0', 'Showing active variants'],
  ['with removed ones', [showRemoved], 'BRCA1 PMP22 MTHFR', '1 1 0 0 0', 'Filters: Removed included'],
  ['of interest', [(list) => list.showInterestOnly.set(true)], 'BRCA1', '1 1 0 0 0', 'Filters: Interest Only'],
  ['without a tier', [tier('Unassigned')], '', '1 1 0 0 0', 'Filters: Tiers: Unassigned'],
  [
    'removed and without a tier',
    [tier('Unassigned'), showRemoved],
    'MTHFR',
    '1 1 0 0 0',
    'Filters: Removed included • Tiers: Unassigned',
  ],
  ['of two tiers', [tier('Tier 2'), tier('Tier 1')], 'BRCA1 PMP22', '1 1 0 0 0', 'Filters: Tiers: Tier 2, Tier 1'],
  [
    'of a tier taken back',
    [tier('Tier 1'), tier('Tier 2'), tier('Tier 1')],
    'PMP22',
    '1 1 0 0 0',
    'Filters: Tiers: Tier 2',
  ],
  ['found by position', [search('CHR17')], 'BRCA1 PMP22', '1 1 0 0 0', 'Showing active variants'],
  ['found by protein change', [search('cys61')], 'BRCA1', '1 1 0 0 0', 'Showing active variants'],
  ['not found for a blank', [search('brca ')], '', '1 1 0 0 0', 'Showing active variants'],
  [
    'after a removal',
    [(list) => list.toggleRemoved(row(list, 'PMP22'))],
    'BRCA1',
    '1 0 0 0 0',
    'Showing active variants',
  ],
  [
    'after another tier',
    [(list) => list.setTier(row(list, 'BRCA1'), 'Tier 3')],
    'BRCA1 PMP22',
    '0 1 1 0 0',
    'Showing active variants',
  ],
  [
    'after changes to a locked workspace',
    [finalize, (list) => list.toggleRemoved(row(list, 'PMP22')), (list) => list.setTier(row(list, 'BRCA1'), 'Tier 3')],
    'BRCA1 PMP22',
    '1 1 0 0 0',
    'Showing active variants',
  ],
])('the variants %s', (_, steps, genes, counts, summary) => {
  // A fresh review for each case keeps the steps of one from reaching the next.
  const review = new VariantReview();
  for (const step of steps) step(review);
  expect(
    review
      .filteredVariants()
      .map(({ gene }) => gene)
      .join(' '),
  ).toBe(genes);
  // A Map hands out its values as an iterator, which has to be spread into an array before
  // joining.
  expect([...review.tierCounts().values()].join(' ')).toBe(counts);
  expect(review.filterSummary()).toBe(summary);
});

it('only archives a locked workspace, and says who did', () => {
  const review = new VariantReview();
  finalize(review);
  // Leaves no entry in the history, because the workspace is already final by then.
  review.changeStatus('REVIEW');
  review.changeStatus('ARCHIVED');
  expect(review.workspace().history.map(({ status, user }) => `${status} ${user}`)).toEqual([
    'DRAFT Dr. Ines Calder',
    'FINAL Me',
    'ARCHIVED Me',
  ]);
});

it('closes an open menu before the card reacts to a click', () => {
  const review = new VariantReview();
  review.toggleExpand('var-1');
  review.toggleMenu('var-1');
  // With the menu open, this click closes the menu and leaves var-1 expanded; without it, the card
  // would fold.
  review.toggleExpand('var-1');
  expect([review.expandedId(), review.activeMenuId()]).toEqual(['var-1', undefined]);
  review.toggleMenu('var-1');
  // On another card the same click does both: the menu closes and var-2 takes over as the expanded
  // one.
  review.toggleExpand('var-2');
  expect([review.expandedId(), review.activeMenuId()]).toEqual(['var-2', undefined]);
});

// 12 of 14 reports make 85.7 percent. In the last case the total of 0 is replaced by 1, which
// gives zeros instead of NaN.
it.each([
  [{ p_reports: 12, lp_reports: 2, us_reports: 0 }, [85.7, 14.3, 0]],
  [{ p_reports: 0, lp_reports: 0, us_reports: 12, b_reports: 45 }, [0, 0, 100]],
  [{ p_reports: 0, lp_reports: 0, us_reports: 0, b_reports: 3 }, [0, 0, 0]],
])('the shares of %o are %o', (reports, shares) => {
  // Rounds to one decimal, 85.714 to 85.7, so that the comparison doesn't hang on floating point
  // digits.
  expect(clinvarShares(reports).map(({ percent }) => Math.round(percent * 10) / 10)).toEqual(shares);
});

it.each([
  ['Hemizygous', 'Hemi'],
  ['mosaic', 'mosaic'],
])('%s is shortened to %s', (zygosity, short) => {
  expect(shortZygosity(zygosity)).toBe(short);
});
