// All chromosomes laid end to end, and a view of a stretch of them.
import { clamp } from '../../../frame/format/clamp';
import { HG38_CHROMOSOME_LENGTHS } from '../../ideogram/cytobands';

/**
 * In bases from the start of the first chromosome, counted from 0. The end itself is not part of
 * the span.
 */
export interface GenomeSpan {
  start: number;
  end: number;
}

export interface LaidOutChromosome extends GenomeSpan {
  shortName: string;
  isEven: boolean;
}

/**
 * In bases. Zooming in stops here.
 */
const NARROWEST_VIEW = 10_000;
const PIXELS_PER_TICK = 120;
const PIXELS_PER_CHARACTER = 6;
const LABEL_GAP = 25;

/**
 * Filled once on loading, in the order of the length table. Each chromosome starts where the one
 * before ends, which the search in linearToChr relies on.
 */
const CHROMOSOMES: LaidOutChromosome[] = [];
for (const [name, length] of HG38_CHROMOSOME_LENGTHS) {
  if (name === 'chrM') continue;
  const start = CHROMOSOMES.at(-1)?.end ?? 0;
  CHROMOSOMES.push({ shortName: name.slice(3), start, end: start + length, isEven: CHROMOSOMES.length % 2 === 0 });
}

export const GENOME_LENGTH = CHROMOSOMES.at(-1)?.end ?? 0;

/**
 * Overlap is strict, so a span that only touches the view's edge is left out. Those kept are
 * returned whole, not cut to the view.
 */
export function inView<Span extends GenomeSpan>(spans: readonly Span[], view: GenomeSpan): Span[] {
  return spans.filter(({ start, end }) => end > view.start && start < view.end);
}

export function chromosomesIn(view: GenomeSpan): LaidOutChromosome[] {
  return inView(CHROMOSOMES, view);
}

/**
 * Moves a view that would leave the genome back inside without changing its width. The width must
 * not exceed the genome, or the upper limit falls below 0.
 */
function viewAt(wantedStart: number, width: number): GenomeSpan {
  const start = clamp(wantedStart, 0, GENOME_LENGTH - width);
  return { start, end: start + width };
}

export function panned({ start, end }: GenomeSpan, fraction: number): GenomeSpan {
  return viewAt(start + fraction * (end - start), end - start);
}

/** The position at `anchor`, a fraction of the view, stays where it is. */
export function zoomed({ start, end }: GenomeSpan, factor: number, anchor: number): GenomeSpan {
  // A factor above 1 narrows the view. From 100,000 to 200,000, factor 2 at anchor 0.25 gives
  // 112,500 to 162,500, and position 125,000 stays a quarter of the way in.
  const width = clamp((end - start) / factor, NARROWEST_VIEW, GENOME_LENGTH);
  return viewAt(start + anchor * (end - start - width), width);
}

/**
 * Places within a chromosome count from 1, hence the added one. A position beyond the genome's end
 * still belongs to the last chromosome.
 */
function linearToChr(position: number): { name: string; position: number } {
  const { shortName = '1', start = 0 } = CHROMOSOMES.findLast((one) => one.start <= position) ?? {};
  return { name: shortName, position: Math.floor(position - start + 1) };
}

function spanText(span: GenomeSpan, acrossChromosomes: (place: ReturnType<typeof linearToChr>) => string): string {
  const [from, to] = [linearToChr(span.start), linearToChr(span.end)];
  return from.name === to.name
    ? `${from.name}:${from.position.toLocaleString()} - ${to.position.toLocaleString()}`
    : `${acrossChromosomes(from)} - ${acrossChromosomes(to)}`;
}

export function regionLabel(view: GenomeSpan): string {
  return spanText(view, ({ name }) => name);
}

export function rangeText(range: GenomeSpan): string {
  return spanText(range, ({ name, position }) => `${name}:${position}`);
}

function formatLabel(bases: number): string {
  if (bases >= 1e6) return `${(bases / 1e6).toLocaleString()} Mb`;
  return bases >= 1e3 ? `${(bases / 1e3).toLocaleString()} kb` : bases.toLocaleString();
}

/** Counted from each chromosome's own start. A label that would crowd the one before is left out with its tick. */
export function axisTicks(view: GenomeSpan, pixels: number): { x: number; label: string }[] {
  const width = view.end - view.start;
  const rawStep = width / (pixels / PIXELS_PER_TICK || 1);
  const magnitude = 10 ** Math.floor(Math.log10(rawStep || 1));
  // Rounds the step down to 1, 2 or 5 times a power of ten: 3.2 million bases become 2 million.
  const step = magnitude * ([5, 2].find((times) => rawStep / magnitude >= times) ?? 1);

  const ticks = [];
  // Kept across chromosomes, so that a chromosome's 0 cannot run into the last label of its
  // neighbour.
  let lastEdge = -Infinity;
  for (const { start, end } of chromosomesIn(view)) {
    // The first multiple of the step at or after the view's left edge, or 0 where the chromosome
    // starts inside the view.
    const first = Math.ceil(Math.max(0, view.start - start) / step) * step;
    for (let bases = first; start + bases < Math.min(end, view.end); bases += step) {
      const x = ((start + bases - view.start) / width) * pixels;
      const label = formatLabel(bases);
      const halfWidth = (label.length * PIXELS_PER_CHARACTER) / 2;
      if (x - halfWidth <= lastEdge + LABEL_GAP) continue;
      ticks.push({ x, label });
      lastEdge = x + halfWidth;
    }
  }
  return ticks;
}
