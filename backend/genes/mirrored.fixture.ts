import type { Span } from './span-index.ts';
import type { TranscriptModel } from './transcript-model.ts';

/** 20 bases of 5' UTR; 180, 99, 100 and 224 coding ones, the stop codon's among them; then a 3' UTR. */
export const FORWARD: TranscriptModel = {
  strand: '+',
  exons: [
    { start: 1001, end: 1200 },
    { start: 2001, end: 2099 },
    { start: 3001, end: 3100 },
    { start: 4001, end: 4400 },
  ],
  coding: { start: 1021, end: 4224 },
};

const LENGTH = 100_000;
export const mirroredBase = (position: number) => LENGTH - position;
export const mirroredSpan = ({ start, end }: Span): Span => ({ start: mirroredBase(end), end: mirroredBase(start) });

/** The same transcript on the other strand of a chromosome that is read from its other end. */
export function mirroredModel({ strand, exons, coding }: TranscriptModel): TranscriptModel {
  return {
    strand: strand === '+' ? '-' : '+',
    exons: exons.map(mirroredSpan).toReversed(),
    coding: coding && mirroredSpan(coding),
  };
}
