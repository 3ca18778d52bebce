// The stretch of a chromosome that the CNV viewer shows, and how its positions become pixels.
import { mainChromosome } from '#shared/genome-build';
import type { GenomicRange } from '#shared/genome-records';
import { readRegion } from '#shared/variant-text';
import { clamp } from '../../../frame/format/clamp';

/** The widest view that draws the log2 lines, and the widest for which anything is fetched. */
export const CNV_MAX_LIMIT = 1_000_000;
export const GENES_MAX_LIMIT = 10_000_000;
const DOMAIN_MAX = 250_000_000;
const NARROWEST_VIEW = 50;

/** As the files count: from 0, with the end excluded. */
export interface Interval {
  start: number;
  end: number;
}

export const spanOf = ({ start, end }: Interval) => end - start;

export function touching<Item extends Interval>(items: readonly Item[], { start, end }: Interval): Item[] {
  return items.filter((item) => item.end >= start && item.start <= end);
}

/** Turns positions into the units that are spread evenly over the screen, and back. */
export interface Scale {
  toUnits(position: number): number;
  toPosition(units: number): number;
}

const GENOMIC: Scale = { toUnits: (position) => position, toPosition: (units) => units };

/** One unit for each bucket and none for a gap; beyond the buckets, one for their mean width. */
export function bucketScale(buckets: readonly Interval[]): Scale {
  const [first, last] = [buckets[0], buckets.at(-1)];
  if (!first || !last) return GENOMIC;
  const meanWidth = (last.end - first.start) / buckets.length;
  return {
    toUnits(position) {
      if (position < first.start) return (position - first.start) / meanWidth;
      if (position >= last.end) return buckets.length + (position - last.end) / meanWidth;
      const index = lastStartingBy(buckets, position);
      const bucket = buckets[index] ?? last;
      return index + (position < bucket.end ? (position - bucket.start) / spanOf(bucket) : 1);
    },
    toPosition(units) {
      if (units < 0) return first.start + units * meanWidth;
      const bucket = buckets[Math.floor(units)];
      return bucket ? bucket.start + (units % 1) * spanOf(bucket) : last.end + (units - buckets.length) * meanWidth;
    },
  };
}

function lastStartingBy(buckets: readonly Interval[], position: number): number {
  let [low, high] = [0, buckets.length - 1];
  while (low < high) {
    const middle = Math.ceil((low + high) / 2);
    if ((buckets[middle]?.start ?? Infinity) <= position) low = middle;
    else high = middle - 1;
  }
  return low;
}

/** A view laid over a width in pixels. */
export class CnvAxis {
  readonly view: GenomicRange;
  readonly width: number;
  private readonly scale: Scale;
  private readonly firstUnit: number;
  private readonly unitCount: number;

  constructor(view: GenomicRange, width: number, scale = GENOMIC) {
    this.view = view;
    this.width = width;
    // A view that lies wholly between two buckets has no width in their units.
    this.scale = scale.toUnits(view.end) > scale.toUnits(view.start) ? scale : GENOMIC;
    this.firstUnit = this.scale.toUnits(view.start);
    this.unitCount = this.scale.toUnits(view.end) - this.firstUnit;
  }

  genomicToPixel(position: number): number {
    return ((this.scale.toUnits(position) - this.firstUnit) / this.unitCount) * this.width;
  }

  pixelToGenomic(x: number): number {
    return this.scale.toPosition(this.firstUnit + (x / this.width) * this.unitCount);
  }

  /** What lies under `x` stays there. A factor above 1 shows more. */
  zoomed(factor: number, x: number): GenomicRange {
    const start = Math.max(0, this.pixelToGenomic(x - x * factor));
    const end = Math.min(DOMAIN_MAX, this.pixelToGenomic(x + (this.width - x) * factor));
    return { chr: this.view.chr, start, end: Math.max(end, start + NARROWEST_VIEW) };
  }

  /** The drawing follows the pointer by `dx`, as far as the domain allows. */
  panned(dx: number): GenomicRange {
    const moved = { start: this.pixelToGenomic(-dx), end: this.pixelToGenomic(this.width - dx) };
    const span = spanOf(moved);
    if (span > DOMAIN_MAX) return this.view;
    const start = clamp(moved.start, 0, DOMAIN_MAX - span);
    return { chr: this.view.chr, start, end: start + span };
  }

  ticks(): { x: number; label: string }[] {
    const least = Math.max(1, spanOf(this.view) / 8);
    const power = 10 ** Math.floor(Math.log10(least));
    const step = Math.ceil(least / power) * power;
    const first = Math.ceil(this.view.start / step) * step;
    // Rounded to 10 kb, or to 100 bases below a million, closer ticks would all read alike.
    const label = (at: number) => (step % (at >= 1e6 ? 10_000 : 100) ? at.toLocaleString() : formatCoordinate(at));
    const ticks: { x: number; label: string }[] = [];
    for (let count = 0; count <= 8 && first + count * step <= this.view.end; count++) {
      const position = first + count * step;
      const x = this.genomicToPixel(position);
      if (x > (ticks.at(-1)?.x ?? -Infinity) + 60) ticks.push({ x, label: label(position) });
    }
    return ticks;
  }
}

export function formatCoordinate(bases: number): string {
  if (bases >= 1e6) return `${Number((bases / 1e6).toFixed(2))}M`;
  return bases >= 1e3 ? `${Number((bases / 1e3).toFixed(1))}k` : Math.round(bases).toLocaleString();
}

/** The view of "chr1:100-200" or "chr1:100", also as the header writes it; nothing for any other text. */
export function viewOfLocus(text: string): GenomicRange | undefined {
  const region = readRegion(text);
  // "NKX2-5" is a gene.
  if (!region || !(/^chr/i.test(region.chr) || mainChromosome(region.chr))) return undefined;
  const { chr, start, end } = region;
  return end !== undefined ? viewOf(chr, start, end) : viewOf(chr, start - 200_000, start + 200_000);
}

export function viewOfGene({ chr, start, end }: GenomicRange): GenomicRange {
  const pad = Math.max(5000, 0.2 * (end - start));
  return viewOf(chr, start - pad, end + pad);
}

function viewOf(chr: string, from: number, to: number): GenomicRange {
  const start = Math.max(0, from);
  return { chr: `chr${chr.replace(/^chr/i, '')}`, start, end: Math.max(start + 1000, to) };
}
