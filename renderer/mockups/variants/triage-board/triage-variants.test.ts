/*
 * Runs the real triage board over the built-in variants, to pin its sorting, grouping and tab
 * counts.
 */
import { expect, it } from 'vitest';
import { triageBoard } from '../../../workspace/overview/triage-board';
import { builtInVariants, toTriageFacts } from './triage-variants';

const entries = builtInVariants().map(toTriageFacts);

it.each([
  ['TIER', '*MSH2 *TTN *BRCA1 CFTR DMD'],
  ['PRIORITY', 'BRCA1 CFTR DMD MSH2 TTN'],
  ['GENE', 'BRCA1 CFTR DMD MSH2 TTN'],
] as const)('by %s the board shows %s, where a star opens a group', (sortBy, expected) => {
  const board = triageBoard(
    () => entries,
    ({ variant }) => variant.priorityScore,
  );
  board.sortBy.set(sortBy);
  expect(
    board
      .rows()
      .map(({ entry, opensGroup }) => (opensGroup ? '*' : '') + entry.gene)
      .join(' '),
  ).toBe(expected);
  // Everything, unassigned, then tiers 1 to 4: MSH2 is in tier 3 and TTN in tier 4.
  expect(board.filterTabs().map(({ count }) => count)).toEqual([5, 3, 0, 0, 1, 1]);
});

it('orders one tier by priority before the gene', () => {
  const board = triageBoard(
    () => entries,
    ({ gene }) => (gene === 'DMD' ? 2 : 1),
  );
  board.activeFilter.set('UNASSIGNED');
  // DMD leads with its score of 2; the others tie at 1 and fall back to the gene.
  expect(board.rows().map(({ entry }) => entry.gene)).toEqual(['DMD', 'BRCA1', 'CFTR']);
});
