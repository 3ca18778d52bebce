// What the tracks of the protein viewer draw. The marks' x counts from the left end of the drawn window.
import type { ProteinViewerData } from '#shared/transcript-structure';
import { clamp } from '../../frame/format/clamp';
import { fittingText } from '../../genome/region-browser/feature-boxes';
import { packInOrder } from '../../genome/region-browser/pack-features';
import { tickStep } from '../../genome/region-browser/view-window';
import type { ProteinLayout, VisualSegment } from '../protein-layout';

export type Domain = ProteinViewerData['domains'][number];
export type FrequencyInterval = ProteinViewerData['frequencies'][number];
export type PathogenicityEvent = ProteinViewerData['pathogenicity'][number];

/** The part of the content that is on the screen, and some beyond it. In pixels of the content. */
export interface DrawnWindow {
  start: number;
  end: number;
}

/**
 * An expression value of 60 rises 80 - 25 = 55 pixels from the bottom. Higher values run on into
 * the headroom.
 */
const EXPRESSION_HEIGHT = 80;
const EXPRESSION_FULL_SCALE = 60;
const EXPRESSION_HEADROOM = 25;
const FREQUENCY_HEIGHT = 100;
/** More events than these of one category at one base become one circle with their number. */
const MOST_CIRCLES = 3;
const CIRCLE_GAP = 8;
/**
 * In pixels: the room that a tick's label needs.
 */
const TICK_ROOM = 60;
const NARROWEST_NAMED = 30;

export const LANE_HEIGHT = 35;

/**
 * Worked out while the module loads. frequencyY can be called before its declaration, but it reads
 * FREQUENCY_HEIGHT, so that constant has to stand above this one.
 */
export const FREQUENCY_AXIS = ['1', '0.1', '0.01', '0.001', '0.0001', '0.00001'].map((label) => ({
  label,
  y: frequencyY(Number(label)),
}));

/** The part of a segment that lies in the window. */
export function cut({ start, end }: DrawnWindow, { x, width }: VisualSegment): VisualSegment[] {
  // For a window from 100 to 300, a segment at 250 that is 100 wide becomes one at 150 that is 50
  // wide. A segment outside gives an empty list, which flatMap drops; one that merely touches the
  // edge stays, with width 0.
  const [left, right] = [Math.max(x, start), Math.min(x + width, end)];
  return left > right ? [] : [{ x: left - start, width: right - left }];
}

/**
 * Counts residues in the coding view and drawn bases in the others. `unit` is the width of one of
 * these in pixels, so the rest of the function works for both.
 */
export function axisTicks({ data, viewMode, pixelsPerBase, totalVisualLength }: ProteinLayout, window: DrawnWindow) {
  const isCoding = viewMode === 'cds';
  const unit = isCoding ? 3 * pixelsPerBase : pixelsPerBase;
  const step = Math.max(isCoding ? 100 : 1000, tickStep(unit, TICK_ROOM));
  const last = isCoding ? data.aaLength : totalVisualLength;
  const ticks: { x: number; label: string; anchor: 'start' | 'middle' | 'end' }[] = [];
  // Starts at the last multiple of the step at or before the window, so a label that reaches in
  // from the left is still drawn. With a step of 1000, one pixel per base and a window from 2500,
  // the first tick is 2000. The coding view has no residue 0 and starts no earlier than one step.
  for (let at = Math.max(isCoding ? step : 0, Math.floor(window.start / unit / step) * step); at <= last; at += step) {
    // Residues count from 1, so residue 100 begins after 99 whole codons.
    const x = (isCoding ? at - 1 : at) * unit;
    if (x > window.end) break;
    // A centred label would run over the right end of the axis here, so it ends at its tick
    // instead.
    const isNearEnd = (last - at) * unit < TICK_ROOM / 2;
    const anchor = at === 0 ? 'start' : isNearEnd ? 'end' : 'middle';
    ticks.push({ x: x - window.start, label: `${at} ${isCoding ? 'AA' : 'BP'}`, anchor });
  }
  return ticks;
}

/** Whole exons in the view of the whole transcript, and their coding parts in the others. */
function shownExons({ data, viewMode, codingParts }: ProteinLayout) {
  return viewMode === 'transcript'
    ? data.exons.map(({ ntStart, ntEnd }) => ({ first: ntStart, last: ntEnd }))
    : codingParts.map(({ transcriptStart, transcriptEnd }) => ({ first: transcriptStart, last: transcriptEnd }));
}

export function exonBars(layout: ProteinLayout, window: DrawnWindow): VisualSegment[] {
  // One stretch of bases can be drawn as several segments, so the result may hold more bars than
  // there are exons.
  return shownExons(layout).flatMap(({ first, last }) =>
    layout.getVisualSegments(first, last).flatMap((segment) => cut(window, segment)),
  );
}

export function regionsOfInterest(layout: ProteinLayout, window: DrawnWindow) {
  // A region outside the window stays in the list with no segments.
  return layout.data.regionsOfInterest.map(({ name, color, start, end }) => ({
    name,
    color,
    segments: layout.getVisualSegmentsAA(start, end).flatMap((segment) => cut(window, segment)),
  }));
}

export function exonBoundaries(layout: ProteinLayout, window: DrawnWindow): number[] {
  if (layout.viewMode === 'exons') return [];
  // Takes the bars uncut. Cutting them to the window first would make the window's own edges look
  // like boundaries of an exon.
  const ends = exonBars(layout, { start: 0, end: Infinity }).flatMap(({ x, width }) => [x, x + width]);
  // Among coding parts, one ends where the next begins.
  return [
    ...new Set(ends.filter((x) => window.start <= x && x <= window.end).map((x) => Math.round(x - window.start))),
  ];
}

/** Where the view leaves out the middle of an intron. */
export function exonBreaks({ viewMode, exonsVisualMap, pixelsPerBase }: ProteinLayout, window: DrawnWindow): number[] {
  if (viewMode !== 'exons') return [];
  // Nothing is left out after the last segment. `visualEnd` is the last base drawn, so the break
  // begins one base further on.
  return exonsVisualMap.segments
    .slice(0, -1)
    .map(({ visualEnd }) => (visualEnd + 1) * pixelsPerBase)
    .filter((x) => window.start <= x && x <= window.end)
    .map((x) => x - window.start);
}

/** The first and the last base that the window shows. */
function basesIn(layout: ProteinLayout, window: DrawnWindow): { first: number; last: number } {
  const ranges = layout.getShownRanges(window.start, window.end);
  // With nothing shown this gives 1 to 0, an empty range: loops over it do not run, and
  // comparisons with it find nothing.
  return { first: ranges[0]?.first ?? 1, last: ranges.at(-1)?.last ?? 0 };
}

function residuesIn(layout: ProteinLayout, window: DrawnWindow): { first: number; last: number } {
  const { first, last } = basesIn(layout, window);
  // Counts the coding bases at or before a position. The clamp makes a part that lies wholly
  // before it count in full, and one after it count 0.
  const codingBasesUpTo = (position: number) =>
    layout.codingParts.reduce((sum, { transcriptStart, transcriptEnd }) => {
      return sum + clamp(position - transcriptStart + 1, 0, transcriptEnd - transcriptStart + 1);
    }, 0);
  // Includes residues that are shown in part. If the first base shown is the fifth coding base,
  // four come before it, and floor(4 / 3) + 1 = 2 is the residue it belongs to. The upper end
  // stops at aaLength because a stop codon has no residue.
  return {
    first: Math.floor(codingBasesUpTo(first - 1) / 3) + 1,
    last: Math.min(Math.ceil(codingBasesUpTo(last) / 3), layout.data.aaLength),
  };
}

export function residueBlocks(layout: ProteinLayout, window: DrawnWindow) {
  const blocks: (VisualSegment & { key: string; letter: string })[] = [];
  const { first, last } = residuesIn(layout, window);
  for (let residue = first; residue <= last; residue++) {
    const letter = layout.data.aminoAcidSequence[residue - 1] ?? '?';
    // A codon split by an intron can give more than one segment. The index in the key tells these
    // apart, and it is taken before the cut, so a block keeps its key while the window moves.
    layout.getVisualSegmentsAA(residue, residue).forEach((segment, index) => {
      for (const shown of cut(window, segment)) blocks.push({ ...shown, letter, key: `aa-${residue}-${index}` });
    });
  }
  return blocks;
}

/** Each stands on the middle base of its codon. */
export function residueLetters(layout: ProteinLayout, window: DrawnWindow) {
  const letters: { residue: number; letter: string; x: number }[] = [];
  const { first, last } = residuesIn(layout, window);
  for (let residue = first; residue <= last; residue++) {
    // The map is read by coding positions that count from 1: residue 2 has bases 4 to 6, and 2 * 3
    // - 1 = 5 is the middle one.
    const position = layout.cdsToTranscriptMap[residue * 3 - 1];
    const offset = position ? layout.getVisualOffset(position) : -1;
    if (offset < 0) continue;
    const x = (offset + 0.5) * layout.pixelsPerBase - window.start;
    letters.push({ residue, x, letter: layout.data.aminoAcidSequence[residue - 1] ?? '?' });
  }
  return letters;
}

/** By their places along the view's axis, which count from 1 here. */
export function bases(layout: ProteinLayout, window: DrawnWindow) {
  if (!layout.data.transcriptSequence) return [];
  // Transcript positions count from 1 and the string from 0, hence the - 1 when a letter is read.
  return layout.getShownRanges(window.start, window.end).flatMap(({ first, last }) =>
    Array.from({ length: last - first + 1 }, (_, index) => ({
      pos: layout.getVisualOffset(first + index) + 1,
      text: layout.data.transcriptSequence[first + index - 1] ?? '?',
    })),
  );
}

/** 1 lies at the top; 0.00001 and less at the bottom. */
function frequencyY(frequency: number): number {
  // A frequency of 0 has a logarithm of -Infinity, which the clamp turns into -5.
  const power = clamp(Math.log10(frequency), -5, 0);
  // Leaves 10 pixels free above and below. For 0.01 the power is -2, so y is 80 * (1 - 3 / 5) + 10
  // = 42.
  return (FREQUENCY_HEIGHT - 20) * (1 - (power + 5) / 5) + 10;
}

export function frequencyBars(layout: ProteinLayout, window: DrawnWindow) {
  const { first, last } = basesIn(layout, window);
  return layout.data.frequencies.flatMap((interval) => {
    // A quick test before the segments are worked out. An interval can pass it and still have
    // nothing to draw, when it lies in bases that the view leaves out between the first and the
    // last.
    if (interval.ntEnd < first || interval.ntStart > last) return [];
    const segments = layout.getVisualSegments(interval.ntStart, interval.ntEnd).flatMap((one) => cut(window, one));
    return segments.length > 0 ? { interval, segments, y: frequencyY(interval.frequency) } : [];
  });
}

export const CATEGORIES = [
  { name: 'P', fullName: 'Pathogenic', y: 20, color: 'var(--color-pathogenic)' },
  { name: 'LP', fullName: 'Likely Pathogenic', y: 40, color: 'var(--color-likely-pathogenic)' },
  { name: 'VUS', fullName: 'VUS', y: 60, color: 'var(--color-uncertain)' },
  { name: 'LB', fullName: 'Likely Benign', y: 80, color: 'var(--color-likely-benign)' },
  { name: 'B', fullName: 'Benign', y: 100, color: 'var(--color-benign)' },
] as const;

export function categoryOf(event?: PathogenicityEvent) {
  // An unknown category, or no event, gets an empty name and colour and a height of its own.
  return CATEGORIES.find(({ name }) => name === event?.category) ?? { fullName: '', y: 70, color: '' };
}

/** The events at one base, those of each category together. */
export function pathogenicityMarks(layout: ProteinLayout, window: DrawnWindow) {
  const { first, last } = basesIn(layout, window);
  // The filter makes a new array, so sorting in place leaves the layout's data as it was.
  const events = layout.data.pathogenicity
    .filter(({ ntPos }) => first <= ntPos && ntPos <= last && layout.getVisualOffset(ntPos) >= 0)
    .sort((a, b) => a.ntPos - b.ntPos);
  // The map keeps the order of insertion, so the groups follow their positions along the
  // transcript.
  const groups = Map.groupBy(events, ({ ntPos, category }) => `${ntPos} ${category}`);
  return [...groups].map(([key, group]) => {
    const isCounted = group.length > MOST_CIRCLES;
    return {
      key,
      events: group,
      x: layout.getVisualOffset(group[0]?.ntPos ?? 0) * layout.pixelsPerBase - window.start,
      category: categoryOf(group[0]),
      isCounted,
      circles: isCounted ? [0] : group.map((_, index) => (index - (group.length - 1) / 2) * CIRCLE_GAP),
    };
  });
}

export function conservationCells(layout: ProteinLayout, window: DrawnWindow) {
  const { first, last } = residuesIn(layout, window);
  return layout.data.conservation
    .filter(({ position }) => first <= position && position <= last)
    .map((entry) => ({
      entry,
      segments: layout.getVisualSegmentsAA(entry.position, entry.position).flatMap((one) => cut(window, one)),
    }));
}

/** One area for each exon that has two values or more. */
export function expressionAreas(layout: ProteinLayout, window: DrawnWindow): string[] {
  const { data, codingParts, cdsToTranscriptMap, pixelsPerBase } = layout;
  if (data.graphData.length === 0) return [];
  return codingParts.flatMap(({ transcriptStart, transcriptEnd, visualStart }) => {
    // An exon that shows at all gets its whole area, since cutting the outline at the window would
    // change its shape.
    const isShown = layout.getVisualSegments(transcriptStart, transcriptEnd).some((one) => cut(window, one).length > 0);
    if (!isShown) return [];
    // A codon split between two exons counts towards the one with its third base, so its value is
    // used once. A part with coding bases 5 to 11 has visualStart 4 and takes residues ceil(5 / 3)
    // = 2 to floor(11 / 3) = 3.
    const first = Math.ceil((visualStart + 1) / 3);
    const last = Math.floor((visualStart + transcriptEnd - transcriptStart + 1) / 3);
    const points = data.graphData.flatMap(({ position, value }) => {
      if (position < first || position > last) return [];
      // Takes the codon's middle base, or its first where the map has no position or 0 for the
      // middle one.
      const base = cdsToTranscriptMap[3 * position - 1] || cdsToTranscriptMap[3 * position - 2];
      const offset = base ? layout.getVisualOffset(base) : -1;
      if (offset < 0) return [];
      const height = (value / EXPRESSION_FULL_SCALE) * (EXPRESSION_HEIGHT - EXPRESSION_HEADROOM);
      return { x: offset * pixelsPerBase - window.start, y: EXPRESSION_HEIGHT - height };
    });
    const [from, to] = [points[0], points.at(-1)];
    // Compares the objects themselves, so it catches the exon with a single point, which encloses
    // no area.
    if (!from || !to || from === to) return [];
    // Rises from the bottom line at the first point, runs through the others, drops straight down
    // from the last and closes along the bottom.
    return `M${from.x} ${EXPRESSION_HEIGHT}L${points.map(({ x, y }) => `${x} ${y}`).join(' ')}V${EXPRESSION_HEIGHT}Z`;
  });
}

export function domainLanes(domains: readonly Domain[]) {
  return packInOrder(
    domains.toSorted((a, b) => a.start - b.start),
    1,
  );
}

/** A name stands in the middle of what is `seen` of its segment, if there is room for it. */
export function domainBars(
  layout: ProteinLayout,
  lanes: ReturnType<typeof domainLanes>,
  window: DrawnWindow,
  seen: DrawnWindow,
) {
  return lanes.flatMap(({ region: domain, row }) => {
    const segments = layout.getVisualSegmentsAA(domain.start, domain.end);
    // Names are cut to `seen` but placed relative to `window`, hence the shift between their
    // starts. With `seen` from 1000 to 1800, a window from 600 and a segment from 900 to 1200, the
    // visible part is 200 wide and its name stands at 0 + 100 + 1000 - 600 = 500.
    const names = segments
      .flatMap((segment) => cut(seen, segment))
      .filter(({ width }) => width > NARROWEST_NAMED)
      .map(({ x, width }) => ({
        x: x + width / 2 + seen.start - window.start,
        text: fittingText(domain.name, width),
      }));
    const bars = segments.flatMap((segment) => cut(window, segment));
    // The first lane begins at 5 and the second at 40.
    return bars.length > 0 ? { domain, bars, names, y: 5 + LANE_HEIGHT * row } : [];
  });
}
