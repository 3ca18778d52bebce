/*
 * Checks where an indel is read when its repeat runs from an intron into the next exon, and that
 * other variants come back as written.
 */
import { expect, it } from 'vitest';
import { gene, type Piece } from '../gene.fixture';
import { placedInExon } from './placed-in-exon';

/** Its second exon begins with the base that ends the intron: GTTTAG GGG. The first one ends before one of its own. */
const PIECES: readonly Piece[] = [
  ['utr5', 'GGCC'],
  ['exon', 'ATGAAACG'],
  ['intron', 'GTTTAG'],
  ['exon', 'GGGTTCTAA'],
  ['utr3', 'GCATGATTCC'],
];

// The first base is at 1000, so the intron ends with the G at 1017 and the run of G goes on to
// 1020. Deleting one G is therefore read at 1020, and inserting one goes before 1021. The T at
// 1013 moves no further than 1015, still in the intron, and so keeps its written place.
it.each([
  ['a deletion at the end of an intron', true, '7-1017-G-', '7-1020-G-'],
  ['a duplication there', true, '7-1017--G', '7-1021--G'],
  ['the same on the minus strand, written at the right end', false, '7-1019-C-', '7-1016-C-'],
  ['an insertion there', false, '7-1020--C', '7-1016--C'],
  ['one that ends its repeat in the intron', true, '7-1013-T-', '7-1013-T-'],
  ['one at the end of an exon', true, '7-1011-G-', '7-1011-G-'],
  ['one that takes more than the repeat', true, '7-1016-AG-', '7-1016-AG-'],
  ['a substitution', true, '7-1017-G-A', '7-1017-G-A'],
  ['one outside the transcript', true, '7-900-G-', '7-900-G-'],
])('reads %s where the transcript has it last (plus strand: %s)', (_, forward, written, placed) => {
  expect(placedInExon(gene(PIECES, forward), written)).toBe(placed);
});
