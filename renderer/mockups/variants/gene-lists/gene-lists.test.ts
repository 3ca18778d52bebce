/*
 * Checks the built-in gene lists and the two functions that change them. The tests share one set
 * of lists, generated for a fixed time. They can do so because adding a gene or storing a list
 * returns a new array and leaves the old one as it was.
 */
import { expect, it } from 'vitest';
import { generateMockData, withGene, withList } from './gene-lists';

const now = new Date('2026-03-20T10:00:00Z');
const [acmg, cardio, background] = generateMockData(now);
if (!acmg || !cardio || !background) throw new Error('A built-in list is missing.');

it.each([
  [cardio, 30, 15, 50],
  [background, 500, 250, 834],
])('the generated genes of list %# have their comments and authors', (list, short, long, automatic) => {
  const lengths = list.entries.map(({ comment }) => comment?.length);
  // Of 150 genes, 30 have an index divisible by 5 and get the short comment. 19 are divisible by
  // 8, but 4 of these also by 5, which leaves 15 long ones.
  expect([
    lengths.filter((length) => length && length < 100).length,
    lengths.filter((at) => at === 165).length,
  ]).toEqual([short, long]);
  expect(list.entries.filter(({ addedBy }) => addedBy === 'System Automation')).toHaveLength(automatic);
});

it('dates no gene later than now', () => {
  const dates = background.entries.map(({ createdDate }) => createdDate);
  // The second gene comes 2.4 hours after the start, 15 days before now. The last would lie far in
  // the future and is held at now.
  expect([dates[1], dates.at(-1)]).toEqual(['2026-03-05T12:24:00.000Z', now.toISOString()]);
});

it('adds a gene in capitals at the top, once', () => {
  const typed = { symbol: ' palb2 ', hgncId: ' hgnc:26144 ', comment: '  ' };
  const draft = withGene(acmg.entries, typed);
  if (typeof draft === 'string') throw new Error(draft);
  expect([draft.length, draft[0]]).toMatchObject([
    6,
    { symbol: 'PALB2', hgncId: 'HGNC:26144', comment: undefined, addedBy: 'Maren Holt' },
  ]);
  // The same input is refused although it is typed in small letters with spaces, as the ID is
  // normalised before it is compared.
  expect(withGene(draft, typed)).toBe('Gene with HGNC ID HGNC:26144 is already in the list.');
});

it('keeps a saved list in its place, puts a new one first, and refuses a second of the same name', () => {
  const lists = [acmg, cardio, background];
  const idsAfter = (saved: typeof acmg) => {
    const stored = withList(lists, saved);
    return typeof stored === 'string' ? stored : stored.map(({ id }) => id);
  };
  expect(idsAfter({ ...cardio, comment: '' })).toEqual([acmg.id, cardio.id, background.id]);
  expect(idsAfter({ ...acmg, id: 'new', name: 'other' })).toEqual(['new', acmg.id, cardio.id, background.id]);
  expect(idsAfter({ ...acmg, id: 'new' })).toBe('A list with namespace "acmg" and name "sfv32" already exists.');
});
