/*
 * Marks the part of each name that tells it from its neighbours with brackets, down to an empty
 * part when one name is the beginning of another.
 */
import { expect, it } from 'vitest';
import { nameAmong } from './name-among';

it.each([
  ['Anna', 'Anna'],
  ['NA12878-exome NA12891-exome NA12892-exome', 'NA128[78]-exome NA128[91]-exome NA128[92]-exome'],
  ['fam_mother_S1 fam_father_S1', 'fam_[mo]ther_S1 fam_[fa]ther_S1'],
  ['S1 S11', 'S1[] S1[1]'],
  ['Mum Child', '[Mum] [Child]'],
])('finds in %s what tells each from the others', (text, expected) => {
  const names = text.split(' ');
  const marked = names.map((name) => {
    const { own, shared } = nameAmong(name, names);
    // A lone name has nothing to be told from and stays without brackets.
    return names.length === 1 ? own : `${shared[0]}[${own}]${shared[1]}`;
  });
  expect(marked.join(' ')).toBe(expected);
});
