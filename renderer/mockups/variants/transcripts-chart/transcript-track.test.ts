/*
 * Checks the geometry of the tracks against the sample transcripts and one small made-up case. The
 * sample locus spans 15,000 positions on a track of 1,000 units, so 15 positions make one unit.
 */
import { expect, it } from 'vitest';
import { CHART_TRANSCRIPTS } from './chart-transcripts';
import { locusOf, trackOf } from './transcript-track';

const tracks = new Map(
  CHART_TRANSCRIPTS.map((transcript) => [transcript.name, trackOf(transcript, locusOf(CHART_TRANSCRIPTS))]),
);
/**
 * The guard passes undefined through, which stands for a missing coding part.
 */
const rounded = (values: (number | undefined)[]) => values.map((value) => value && Math.round(value * 100) / 100);

it.each([
  ['an exon before the coding part', 'NM_007294.4', 1, [0, 13.33, undefined, undefined]],
  ['a wholly coding exon', 'NM_007294.4', 2, [66.67, 13.33, 66.67, 13.33]],
  ['an exon that the coding part leaves', 'NM_007294.4', 6, [920, 80, 920, 13.33]],
  ['an exon that meets the coding part in one base', 'ENST00000352993.7', 4, [933.33, 33.33, undefined, undefined]],
])('draws %s', (_, name, number, expected) => {
  // Exon numbers start at 1. Exon 6 starts 13,800 positions in, at 920, and its 200 coding
  // positions are 13.33 wide.
  const box = tracks.get(name)?.exons[number - 1];
  expect(rounded([box?.x, box?.width, box?.cdsOverlay?.x, box?.cdsOverlay?.width])).toEqual(expected);
});

it('puts introns between the exons, and none where exons touch', () => {
  const [first] = tracks.get('NM_007294.4')?.introns ?? [];
  expect(first?.data).toMatchObject({ number: 1, start: 43_000_201, end: 43_000_999 });
  expect(rounded([first?.x1, first?.x2])).toEqual([13.33, 66.67]);

  const exon = (number: number, start: number, end: number) => ({ id: `${number}`, number, start, end });
  const [transcript] = CHART_TRANSCRIPTS;
  // Counted from the left, whatever the order of the exons. The tiny one is drawn wider than it is.
  const exons = [exon(1, 8000, 10_000), exon(2, 101, 200), exon(3, 0, 100), exon(4, 5000, 5001)];
  // From the left the exons are 3, 2, 4, 1. Between 3 and 2 the gap would run from 101 to 100, so
  // it is dropped, yet its number 1 is used up. Exon 4 would be 0.1 wide and is widened to 1,
  // which moves the next intron's x1 from 500.1 to 501.
  const track = transcript && trackOf({ ...transcript, exons }, { min: 0, max: 10_000 });
  expect(track?.introns.map(({ data, x1, x2 }) => [data.number, data.start, data.end, x1, x2])).toEqual([
    [2, 201, 4999, 20, 500],
    [3, 5002, 7999, 501, 800],
  ]);
});
