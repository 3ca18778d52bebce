// Where each base and residue of a transcript lies in the protein viewer, in each of its three views.
import type { ProteinViewerData } from '#shared/transcript-structure';

/** The coding sequence alone, the exons with the ends of their introns, or all that is transcribed. */
export type ProteinView = 'cds' | 'exons' | 'transcript';

/** In pixels from the left end of the whole content. */
export interface VisualSegment {
  x: number;
  width: number;
}

/** A stretch of the transcript that a view shows in one piece. Offsets count bases along the view's axis. */
interface Stretch {
  transcriptStart: number;
  transcriptEnd: number;
  visualStart: number;
}

export interface ExonSegment extends Stretch {
  exonId: string;
  exonIndex: number;
  visualEnd: number;
  leftFlank: number;
  rightFlank: number;
}

export interface CodingPart extends Stretch {
  exonId: string;
  exonIndex: number;
}

const BREAK_GAP_SIZE = 10;

export class ProteinLayout {
  readonly data: ProteinViewerData;
  readonly viewMode: ProteinView;
  readonly pixelsPerBase: number;
  readonly exonsVisualMap: { segments: readonly ExonSegment[]; totalLength: number; breakGapSize: number };
  /** In transcript order, without the exons that are not translated. */
  readonly codingParts: readonly CodingPart[];
  /** The offset at which the coding part of each exon begins, by the exon's id. */
  readonly cdsVisualMap: { offsets: ReadonlyMap<string, number>; totalLength: number };
  /** The position of each coding base, which counts from 1; 0 for one that no exon holds. */
  readonly cdsToTranscriptMap: Int32Array;
  readonly totalVisualLength: number;

  /** Disjoint and ascending. */
  private readonly stretches: readonly Stretch[];

  constructor(data: ProteinViewerData, viewMode: ProteinView, pixelsPerBase: number, intronFlankSize = 20) {
    this.data = data;
    this.viewMode = viewMode;
    this.pixelsPerBase = pixelsPerBase;
    this.exonsVisualMap = exonsWithFlanks(data, intronFlankSize);
    this.codingParts = codingPartsOf(data);
    this.cdsVisualMap = {
      offsets: new Map(this.codingParts.map(({ exonId, visualStart }) => [exonId, visualStart])),
      totalLength: this.codingParts.reduce((sum, part) => sum + lengthOf(part), 0),
    };
    this.cdsToTranscriptMap = codingPositions(data);
    this.totalVisualLength = {
      cds: data.aaLength * 3,
      exons: this.exonsVisualMap.totalLength,
      transcript: data.ntLength,
    }[viewMode];
    this.stretches = {
      cds: this.codingParts,
      exons: withoutRepeats(this.exonsVisualMap.segments),
      transcript: [{ transcriptStart: 0, transcriptEnd: Infinity, visualStart: 0 }],
    }[viewMode];
  }

  /** -1 for a base that the view leaves out. */
  getVisualOffset(position: number): number {
    const stretch = this.stretches[this.firstReaching(position)];
    if (!stretch || position < stretch.transcriptStart) return -1;
    return stretch.visualStart + position - stretch.transcriptStart;
  }

  /** Both ends are included. Bases that the view leaves out between them cut the range into several segments. */
  getVisualSegments(first: number, last: number): VisualSegment[] {
    const segments: VisualSegment[] = [];
    for (let index = this.firstReaching(first); ; index++) {
      const stretch = this.stretches[index];
      if (!stretch || stretch.transcriptStart > last) return segments;
      const start = Math.max(first, stretch.transcriptStart);
      const end = Math.min(last, stretch.transcriptEnd);
      segments.push(this.segment(stretch.visualStart + start - stretch.transcriptStart, end - start + 1));
    }
  }

  /** A codon that an intron splits gives two segments, except among the coding bases alone. */
  getVisualSegmentsAA(first: number, last: number): VisualSegment[] {
    if (this.viewMode === 'cds') return [this.segment((first - 1) * 3, (last - first + 1) * 3)];
    const { exons, utr5Length } = this.data;
    const [from, to] = [(first - 1) * 3 + 1 + utr5Length, last * 3 + utr5Length];
    let before = 0;
    return exons.flatMap(({ ntStart, ntEnd }) => {
      const start = Math.max(from, before + 1);
      const end = Math.min(to, before + ntEnd - ntStart + 1);
      const offset = start > end ? -1 : this.getVisualOffset(ntStart + start - before - 1);
      before += ntEnd - ntStart + 1;
      return offset < 0 ? [] : this.segment(offset, end - start + 1);
    });
  }

  /** The bases between two pixels of the content. The ranges include both their ends. */
  getShownRanges(fromX: number, toX: number): { first: number; last: number }[] {
    const [from, to] = [Math.floor(fromX / this.pixelsPerBase), Math.floor(toX / this.pixelsPerBase)];
    return this.stretches.flatMap(({ transcriptStart, transcriptEnd, visualStart }) => {
      const toPosition = transcriptStart - visualStart;
      const first = Math.max(transcriptStart, from + toPosition, 1);
      const last = Math.min(transcriptEnd, to + toPosition, this.data.ntLength);
      return first > last ? [] : { first, last };
    });
  }

  private firstReaching(position: number): number {
    let [from, to] = [0, this.stretches.length];
    while (from < to) {
      const middle = (from + to) >> 1;
      if ((this.stretches[middle]?.transcriptEnd ?? 0) < position) from = middle + 1;
      else to = middle;
    }
    return from;
  }

  private segment(offset: number, bases: number): VisualSegment {
    return { x: offset * this.pixelsPerBase, width: bases * this.pixelsPerBase };
  }
}

const lengthOf = ({ transcriptStart, transcriptEnd }: Stretch) => transcriptEnd - transcriptStart + 1;

function exonsWithFlanks({ exons, ntLength }: ProteinViewerData, flankSize: number) {
  let totalLength = 0;
  const segments = exons.map(({ id, ntStart, ntEnd }, exonIndex): ExonSegment => {
    const basesBefore = ntStart - (exons[exonIndex - 1]?.ntEnd ?? 0) - 1;
    const basesAfter = (exons[exonIndex + 1]?.ntStart ?? ntLength + 1) - ntEnd - 1;
    const [leftFlank, rightFlank] = [Math.min(flankSize, basesBefore), Math.min(flankSize, basesAfter)];
    const [transcriptStart, transcriptEnd] = [ntStart - leftFlank, ntEnd + rightFlank];
    const visualStart = exonIndex && totalLength + BREAK_GAP_SIZE;
    totalLength = visualStart + transcriptEnd - transcriptStart + 1;
    const place = { transcriptStart, transcriptEnd, visualStart, visualEnd: totalLength - 1 };
    return { exonId: id, exonIndex, ...place, leftFlank, rightFlank };
  });
  return { segments, totalLength, breakGapSize: BREAK_GAP_SIZE };
}

/** A short intron lies in the flanks of both its exons. Its bases are shown beside the first. */
function withoutRepeats(segments: readonly ExonSegment[]): Stretch[] {
  return segments.map(({ transcriptStart, transcriptEnd, visualStart }, index) => {
    const repeated = Math.max(0, (segments[index - 1]?.transcriptEnd ?? 0) - transcriptStart + 1);
    return { transcriptStart: transcriptStart + repeated, transcriptEnd, visualStart: visualStart + repeated };
  });
}

function codingPartsOf({ exons, cdsStartNt, cdsEndNt }: ProteinViewerData): CodingPart[] {
  let visualStart = 0;
  return exons.flatMap(({ id, ntStart, ntEnd }, exonIndex) => {
    const [transcriptStart, transcriptEnd] = [Math.max(ntStart, cdsStartNt), Math.min(ntEnd, cdsEndNt)];
    if (transcriptStart > transcriptEnd) return [];
    const part = { exonId: id, exonIndex, transcriptStart, transcriptEnd, visualStart };
    visualStart += lengthOf(part);
    return part;
  });
}

function codingPositions({ exons, utr5Length, aaLength }: ProteinViewerData): Int32Array {
  const positions = new Int32Array(aaLength * 3 + 1);
  let coding = -utr5Length;
  for (const { ntStart, ntEnd } of exons) {
    for (let position = ntStart; position <= ntEnd; position++) {
      coding++;
      if (coding > 0 && coding < positions.length) positions[coding] = position;
    }
  }
  return positions;
}
