/*
 * Turns genomic positions into boxes and lines on a track of fixed width. locusOf finds the range
 * that a set of transcripts covers, and trackOf places one transcript in it, so tracks line up
 * when they are given the same locus. Introns are not in the data: they are derived from the gaps
 * between the exons.
 */
import type { ChartExon, ChartTranscript } from './chart-transcripts';

/** The drawing space of a track, which is stretched to the width of its row. */
const TRACK_WIDTH = 1000;
/**
 * Without a least width, short exons in a long locus would be too thin to see.
 */
const LEAST_EXON = 1;
const LEAST_CODING_PART = 0.5;

export interface ExonBox {
  data: ChartExon;
  x: number;
  width: number;
  cdsOverlay?: { x: number; width: number };
}

export interface IntronSegment {
  data: ChartExon;
  x1: number;
  x2: number;
  width: number;
}

export interface TranscriptTrack {
  original: ChartTranscript;
  exons: ExonBox[];
  introns: IntronSegment[];
}

export interface Locus {
  min: number;
  max: number;
}

/**
 * Needs at least one transcript, as the least and greatest of nothing are infinite.
 */
export function locusOf(transcripts: readonly ChartTranscript[]): Locus {
  return {
    min: Math.min(...transcripts.map(({ start }) => start)),
    max: Math.max(...transcripts.map(({ end }) => end)),
  };
}

/**
 * The locus must have a max above its min, because both positions and widths are divided by the
 * difference.
 */
export function trackOf(original: ChartTranscript, { min, max }: Locus): TranscriptTrack {
  const span = (start: number, end: number, leastWidth: number) => ({
    x: ((start - min) / (max - min)) * TRACK_WIDTH,
    width: Math.max(((end - start) / (max - min)) * TRACK_WIDTH, leastWidth),
  });

  const exons = original.exons.map((data) => {
    const start = Math.max(data.start, original.cds.start);
    const end = Math.min(data.end, original.cds.end);
    // Clipping an exon outside the coding part makes start pass end, and touching in one position
    // makes them equal. Neither gets an overlay.
    const cdsOverlay = start < end ? span(start, end, LEAST_CODING_PART) : undefined;
    return { data, ...span(data.start, data.end, LEAST_EXON), cdsOverlay };
  });

  // A sorted copy, so the returned exons keep the order of the transcript.
  const fromLeft = exons.toSorted((a, b) => a.data.start - b.data.start);
  const introns = fromLeft.slice(1).flatMap((right, index) => {
    const left = fromLeft[index];
    if (!left) return [];
    const number = index + 1;
    const data = {
      id: `${original.id}_intron_${number}`,
      number,
      start: left.data.end + 1,
      end: right.data.start - 1,
    };
    // Starts at the drawn edge of the left exon, which its least width may have pushed outwards.
    const [x1, x2] = [left.x + left.width, right.x];
    return data.start <= data.end ? [{ data, x1, x2, width: x2 - x1 }] : [];
  });
  return { original, exons, introns };
}
