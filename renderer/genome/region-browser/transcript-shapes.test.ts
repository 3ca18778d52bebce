/*
 * Checks how transcripts become cells, boxes and rows, using one small made-up transcript on
 * either strand.
 */
import { expect, it } from 'vitest';
import type { TranscriptRegion } from '#shared/region-data';
import { residueCells } from './residue-cells';
import { packTranscripts, transcriptShapes } from './transcript-shapes';
import { viewOf } from './view-window';

/** A non-coding exon, then ATG AA|A TAA with an intron inside the second codon. Mirrored for the minus strand. */
function transcript(strand: boolean, hasResidues = true): TranscriptRegion {
  // Mirroring about 100 swaps the ends and keeps the length: 25–30 becomes 70–75.
  const span = (start: number, end: number) => (strand ? { start, end } : { start: 100 - end, end: 100 - start });
  const residues = (aminoacids: string) => (hasResidues ? { aminoacids } : {});
  return {
    id: 'T',
    gene: 'G',
    strand,
    ...span(10, 50),
    subregions: [
      { type: 'exon', ...span(10, 15) },
      { type: 'exon', ...span(20, 30) },
      { type: 'exon', ...span(40, 50) },
      { type: 'CDS', ...span(25, 30), frame: 0, ...residues('-MK') },
      { type: 'CDS', ...span(40, 44), frame: 1, ...residues('K*') },
    ],
  };
}

// On the plus strand the first part numbers M 1 and K 2, whose codon 28–31 is cut at 30. The
// second part has frame 1, so its K starts at 40 + 1 - 3 = 38, is cut to 40–41 and keeps number 2.
it.each([
  [true, ['M1 25-28 in 2', 'K2 28-30 in 2', 'K2 40-41 in 3', '*3 41-44 in 3']],
  [false, ['M1 72-75 in 2', 'K2 70-72 in 2', 'K2 59-60 in 3', '*3 56-59 in 3']],
])('gives a residue that an intron splits one number (plus strand: %s)', (strand, cells) => {
  const text = residueCells(transcript(strand)).map(
    (at) => `${at.acid}${at.aapos} ${at.start}-${at.end} in ${at.exon}`,
  );
  expect(text).toEqual(cells);
});

// 300 is the first width without residues, as the limit itself is excluded. At a million bases on
// 800 pixels an exon of 10 bases is 0.008 pixels wide.
it.each([
  ['residues', 100, true, { exons: 3, codingParts: 0, residues: 4 }],
  ['boxes where the residues are not known', 100, false, { exons: 3, codingParts: 2, residues: 0 }],
  ['boxes in a wider window', 300, true, { exons: 3, codingParts: 2, residues: 0 }],
  ['no box under a pixel', 1e6, true, { exons: 0, codingParts: 0, residues: 0 }],
])('draws %s', (_, end, hasResidues, counts) => {
  const { exons, codingParts, residues } = transcriptShapes(
    transcript(true, hasResidues),
    viewOf({ start: 0, end }, 800),
  );
  expect({ exons: exons.length, codingParts: codingParts.length, residues: residues.length }).toEqual(counts);
});

it('puts the transcript that stands for its gene on top of the others', () => {
  // The main transcript comes second in the input, so its place in row 0 cannot come from the
  // order given.
  const transcripts = [10, 20].map((start) => ({ ...transcript(true), start, isMain: start === 20 }));
  const packed = packTranscripts(transcripts, viewOf({ start: 0, end: 60 }, 800), true);
  expect(packed.map(({ region, row }) => [region.start, row])).toEqual([
    [20, 0],
    [10, 1],
  ]);
});

it('keeps neighbours in one row only while their labels fit', () => {
  // At one pixel per base the label 'G' needs 15 bases, less than the minimum room of 40, and fits
  // before 110. With the ID it has 20 characters and needs 7.5 × 21 = 157.5, which runs into the
  // neighbour.
  const neighbours = [10, 110].map((start) => ({ ...transcript(true), id: 'MICOS10-NBL1-201', start, end: start + 5 }));
  const rows = (showIds: boolean) =>
    packTranscripts(neighbours, viewOf({ start: 0, end: 800 }, 800), showIds).map(({ row }) => row);
  expect([rows(false), rows(true)]).toEqual([
    [0, 0],
    [0, 1],
  ]);
});
