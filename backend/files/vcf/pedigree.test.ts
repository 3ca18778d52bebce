/*
 * Runs `pedigreeChild` on headers made of short PEDIGREE lines and the same four samples, covering
 * both ways to name a child, placeholders for unknown parents, siblings, and a child without a
 * sample column.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { pedigreeChild } from './pedigree.ts';
import { parseHeader } from './vcf-header.ts';

/**
 * In the fourth case `MUM` is both a child and a parent, which leaves `KID`.
 */
const CASES: [pedigree: string[], child: string | undefined][] = [
  [[], undefined],
  [['Child=KID,Mother=MUM,Father=DAD'], 'KID'],
  [['ID=MUM,Father=0,Mother=.', 'ID=KID,Father=DAD,Mother=MUM'], 'KID'],
  [['ID=MUM,Mother=GRAN', 'ID=KID,Mother=MUM'], 'KID'],
  [['ID=KID,Mother=MUM', 'ID=SIS,Mother=MUM'], undefined],
  [['ID=KID,Original=MUM'], undefined],
  [['ID=ABSENT,Father=DAD,Mother=MUM'], undefined],
];

for (const [pedigree, child] of CASES) {
  test(`the child of [${pedigree.join('; ')}] is ${child ?? 'unknown'}`, () => {
    const names = '#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT MUM DAD KID SIS'.replaceAll(' ', '\t');
    assert.equal(pedigreeChild(parseHeader([...pedigree.map((line) => `##PEDIGREE=<${line}>`), names])), child);
  });
}
