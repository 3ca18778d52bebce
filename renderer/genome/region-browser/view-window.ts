import { chromosomeKey } from '#shared/chromosome-key';
import { mayBeOn } from '#shared/genome-build';
import { readRegion, regionText } from '#shared/variant-text';

/** Positions count from 1, and the end is one past the last base: base p covers [p, p + 1). */
export interface Span {
  start: number;
  end: number;
}

export interface Region extends Span {
  chr: string;
}

/** A window as it lies on the screen. Panning and zooming leave it on fractions of a base. */
export interface View extends Span {
  pixels: number;
  /** Pixels per base. */
  scale: number;
}

export interface Box {
  x: number;
  width: number;
}

const NARROWEST = 10;
const WIDEST = 100_000_000;
const AROUND_ONE_BASE = 40;

export const widthOf = ({ start, end }: Span) => end - start;

export const overlaps = (a: Span, b: Span) => a.end >= b.start && a.start <= b.end;

export function viewOf({ start, end }: Span, pixels: number): View {
  return { start, end, pixels, scale: pixels / (end - start) };
}

export const xOf = (view: View, position: number) => (position - view.start) * view.scale;

export const positionAt = (view: View, x: number) => view.start + x / view.scale;

/** Cut far outside the drawing: a gene is millions of pixels long at the scale of bases, which browsers draw badly. */
export function boxOf(view: View, { start, end }: Span): Box {
  const cut = (position: number) => Math.min(Math.max(xOf(view, position), -4 * view.pixels), 5 * view.pixels);
  const x = cut(start);
  return { x, width: cut(end) - x };
}

/** A single position becomes a window around it. */
export function withWidth({ start, end }: Span): Span {
  return end > start ? { start, end } : { start: start - AROUND_ONE_BASE, end: start + AROUND_ONE_BASE };
}

export function moved({ start, end }: Span, bases: number): Span {
  return { start: start + bases, end: end + bases };
}

/**
 * `anchor` is the share of the window left of the position that stays in its place. A step beyond the limits is refused,
 * but a window that was opened beyond them may come back.
 */
export function zoomed(span: Span, factor: number, anchor = 0.5): Span {
  const width = widthOf(span) / factor;
  if (factor > 1 ? width < NARROWEST : width > WIDEST) return span;
  const start = span.start + anchor * (widthOf(span) - width);
  return { start, end: start + width };
}

/** The region that the form's text names, or what is wrong with the text. */
export function readTypedWindow(text: string): Region | string {
  const { chr = '', start = 0, end = 0 } = readRegion(text) ?? {};
  if (!mayBeOn('hg38', chr) || text !== regionText({ chr, start, end }))
    return 'Invalid format. Use: chr:start-end (e.g., chr1:1000-2000)';
  return start < end ? { chr: chromosomeKey(chr), start, end } : 'Start position must be less than end position';
}

const DIGITS = new Intl.NumberFormat();

export const grouped = (position: number) => DIGITS.format(Math.round(position) || 0);

/** Both ends included, as geneticists write ranges. */
export const rangeText = ({ start, end }: Span, dash = '-') => `${grouped(start)}${dash}${grouped(end - 1)}`;

export function axisTicks(view: View): { pos: number; x: number; label: string }[] {
  if (!(view.scale > 0 && Number.isFinite(view.scale))) return [];
  const step = tickStep(view.scale);
  const ticks = [];
  for (let pos = Math.max(0, Math.floor(view.start / step) * step); pos <= view.end; pos += step) {
    ticks.push({ pos, x: xOf(view, pos + 0.5), label: grouped(pos) });
  }
  return ticks;
}

/** The first of 1, 2, 5, 10, 20 and so on that leaves room for a label. */
export function tickStep(scale: number, room = 100): number {
  for (let power = 1; ; power *= 10) {
    const step = [power, 2 * power, 5 * power].find((bases) => bases * scale > room);
    if (step) return step;
  }
}
