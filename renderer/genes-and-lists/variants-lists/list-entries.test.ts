/*
 * Checks sorting, searching and export names on one small set of entries, whose ids tell which
 * were found and in what order.
 */
import { expect, it } from 'vitest';
import { exportFileName, searchEntries, sortEntries } from './list-entries';

const entry = (id: number, chr: string, pos: number, more = {}) => ({
  id,
  cpraHg38: { chr, pos, ref: 'A', alt: 'C' },
  ...more,
});
/**
 * Frozen, so a sort in place would throw instead of quietly changing the set for the other cases.
 */
const ENTRIES = Object.freeze([
  entry(1, 'chr2', 9, { geneSymbol: 'C9orf72', pmids: [12345, 6] }),
  entry(2, 'chr2', 5, { geneSymbol: 'C9orf72', transcript: 'NM_1', status: 'open' }),
  entry(3, 'chr10', 5, { geneSymbol: 'C9orf72', comment: 'De novo' }),
  entry(4, 'chr2', 5, { geneSymbol: 'C9ORF72', hgvsp: 'p.Arg1His' }),
  entry(5, 'chr1', 1000),
  entry(6, '17', 7000, { comment: 'With chr2:5 G>T' }),
  entry(7, 'chrM', 73),
]);
const idsOf = (entries: { id: number }[]) => entries.map(({ id }) => id);

it('entries sort by gene and chromosome in character codes, and never by position', () => {
  // Entries without a gene come first, with "17" before "chr1". Then "C9ORF72" precedes "C9orf72",
  // and chr10 precedes chr2. Entry 1 stays ahead of 2 despite its higher position.
  expect(idsOf(sortEntries(ENTRIES))).toEqual([6, 5, 7, 4, 3, 1, 2]);
});

// A search for "chr2:5 G>T" skips entries 2 and 4, whose change is A>C, and finds entry 6 by its
// comment.
for (const [text, ids] of [
  [' ', [1, 2, 3, 4, 5, 6, 7]],
  [' chr1-1000-a-c ', [5]],
  ['1:1,000 A>C', [5]],
  ['chr17-7', [6]],
  ['MT-73-A-C', [7]],
  ['chr2:5 G>T', [6]],
  ['345 6', [1]],
  ['NOVO', [3]],
  ['arg1', [4]],
  ['NM_1', []],
  ['open', []],
] as const) {
  it(`the search for "${text}"`, () => expect(idsOf(searchEntries(ENTRIES, text))).toEqual(ids));
}

it('an export is named after its list, in characters that every file system takes', () => {
  expect(exportFileName('Cardio panel (A)', 7)).toBe('Cardio_panel__A_-7.json');
  expect(exportFileName('', 7)).toBe('variants-list-7.json');
});
