/*
 * Checks whose calls a filter is taken to ask for, and the notice shown when the same keys belong
 * to somebody else in another file. The two column sets differ just in the person behind `fmt_GT`
 * and `fmt_DP`; `fmt_GT_Mother` has its person in the key and so carries none.
 */
import { expect, it } from 'vitest';
import { where } from '../query.fixture';
import { askedPerson, otherPersonText } from './asked-person';

/** As a VCF's columns are, with this person first. */
const columnsOf = (person: string) => [
  { name: 'pos' },
  { name: 'fmt_GT', person },
  { name: 'fmt_DP', person },
  { name: 'fmt_GT_Mother' },
];
const saved = (text: string, person = 'Child') => ({
  namespace: 'ana',
  name: 'recessive',
  fullName: 'ana/recessive',
  conditions: where(text),
  person,
});

it('keeps whose calls a filter asked for, until somebody else changes what it asks', () => {
  const [child, father] = [columnsOf('Child'), columnsOf('Father')];
  const filter = saved("fmt_GT = '1/1'");
  // The condition is found inside a nested group and in other capitals.
  expect(askedPerson(where("pos > 5 AND (pos < 9 OR FMT_GT = '1/1')"), child)).toBe('Child');
  expect(askedPerson(where("fmt_GT_Mother = '0/1'"), child)).toBeUndefined();
  // The spread makes a new object, so it is the content that has to match, not the identity.
  expect(askedPerson({ ...filter.conditions }, father, filter)).toBe('Child');
  expect(askedPerson(where("fmt_GT = '0/1'"), father, filter)).toBe('Father');
  // With no columns to tell, the saved person remains.
  expect(askedPerson(where("fmt_GT = '0/1'"), [], filter)).toBe('Child');
});

// `fmt_GT` stands twice in the second filter but is named once, and two different keys turn the
// sentence to the plural.
it.each([
  ["fmt_GT = '1/1' AND fmt_GT_Mother = '0/1'", 'Father', "fmt_GT was Child's. Here it is Father's."],
  [
    "fmt_GT = '1/1' AND fmt_DP > 9 AND fmt_GT = '0/1'",
    'Father',
    "fmt_GT, fmt_DP were Child's. Here they are Father's.",
  ],
  ["fmt_GT = '1/1'", 'Child', ''],
  ["fmt_GT_Mother = '1/1' AND pos > 5", 'Father', ''],
])('says of "%s" in a file of %s whose calls it finds', (text, first, notice) => {
  const filter = saved(text);
  expect(otherPersonText(filter, columnsOf(first), filter.conditions)).toBe(notice);
  // Once the loaded conditions are gone from the current query, there is nothing left to warn
  // about.
  expect(otherPersonText(filter, columnsOf(first), where('pos > 5'))).toBe('');
  expect(otherPersonText({ ...filter, person: undefined }, columnsOf(first), filter.conditions)).toBe('');
});
