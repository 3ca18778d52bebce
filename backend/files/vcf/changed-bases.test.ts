/*
 * Checks a table of alleles and annotation names: each pair is turned into two changes, which are
 * compared by the number of bases and then, where the row says so, by the bases themselves.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { changeOfAllele, changeOfName, changesAlike, changesAsMany } from './changed-bases.ts';

test("an annotation's name tells whether it is about a row's change", () => {
  // An `isAsMany` of undefined means that the name can't settle it. "CAA" to "C" loses two bases,
  // and "c.99-2_99-1del" spans -1 - (-2) + 1 = 2, so the counts agree.
  const rows: [ref: string, alt: string, name: string, isAsMany: boolean | undefined, isAlike?: boolean][] = [
    ['G', 'A', 'NM_1.2:c.5945G>A', true, true],
    ['G', 'A', 'c.5945C>T', true, true],
    ['G', 'A', 'c.5945G>T', true, false],
    ['G', 'GA', 'c.5945G>A', false],
    ['CAA', 'C', 'c.99-2_99-1del', true, true],
    ['CAA', 'C', 'c.-1_1del', true, true],
    ['CAA', 'C', 'c.100_102delinsT', false],
    ['CATA', 'CA', 'c.100_101delAT', true, true],
    ['C', 'CTG', 'c.*5_*6dup', true, true],
    ['C', 'CTG', 'c.5_6insGA', true, false],
    // What follows the coding sequence isn't counted on, and neither is an intron within the range.
    ['CAA', 'C', 'c.100_*2del', undefined],
    [`C${'A'.repeat(500)}`, 'C', 'c.100_201del', undefined],
    ['CAA', 'C', 'c.100=', undefined],
  ];
  for (const [ref, alt, name, isAsMany, isAlike] of rows) {
    const own = changeOfAllele(ref, alt);
    const told = changeOfName(name);
    assert.ok(own);
    assert.equal(changesAsMany(own, told), isAsMany, name);
    if (told && isAlike !== undefined) assert.equal(changesAlike(own, told), isAlike, name);
  }
});
