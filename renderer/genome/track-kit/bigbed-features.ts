/*
 * Turns the raw rows of a BigBed file into features ready for drawing, and spreads features over
 * rows so that none overlap. Parsing splits the tab-separated rest of a row by position, with the
 * header's column count marking where the extra columns begin. Packing looks only at start and
 * end, so it works on any spans.
 */
import type { BigBedRawFeature } from './bigwig-service';

export interface BigBedTrackFeature {
  /** As the file stores them: 0-based, with the end excluded. */
  start: number;
  end: number;
  name: string;
  score?: number;
  strand?: '+' | '-' | '.';
  itemRgbCss?: string;
  extra: string[];
  extraLabels: string[];
  color: string;
  /** 0 is drawn hollow. */
  displayStyle?: number;
}

export interface BigBedColumns {
  definedFieldCount: number;
  extraNames: readonly string[];
}

const STRANDS = ['+', '-', '.'] as const;
const DISPLAY_STYLE = '_display_style';

/**
 * Takes the number a text starts with, so "12px" gives 12. An absent, empty or "." field gives
 * undefined, which keeps it apart from a real 0.
 */
function numberIn(text: string | undefined): number | undefined {
  const number = Number.parseFloat(text ?? '');
  return Number.isNaN(number) ? undefined : number;
}

/**
 * Needs exactly three parts from 0 to 255. A lone "0" has one part and gives undefined, so the
 * caller falls back to its default colour.
 */
export function parseItemRgb(field = ''): string | undefined {
  const parts = field.split(',').map(numberIn);
  const isColor = parts.length === 3 && parts.every((part) => part !== undefined && part >= 0 && part <= 255);
  return isColor ? `rgb(${parts.join()})` : undefined;
}

export function parseBigBedFeature(
  { start, end, rest }: BigBedRawFeature,
  { definedFieldCount, extraNames }: BigBedColumns,
  defaultColor: string,
): BigBedTrackFeature {
  const fields = rest ? rest.split('\t') : [];
  // `rest` lacks the first three columns, so index 0 is the fourth column and index 5 the ninth,
  // `itemRgb`. The two skipped between are `thickStart` and `thickEnd`.
  const [name = '', score, strand, , , itemRgb] = fields;
  const itemRgbCss = parseItemRgb(itemRgb);
  // With 9 defined columns the extra ones begin at index 6. A count below 3 would give a negative
  // index, which `slice` counts from the end, hence the floor of 0.
  const labelled = fields
    .slice(Math.max(definedFieldCount - 3, 0))
    .map((value, index) => ({ value, label: extraNames[index] ?? `Col ${index + 1}` }));
  // Taken out only after labelling, so the columns behind it keep the names and numbers of their
  // own places.
  const extras = labelled.filter(({ label }) => label !== DISPLAY_STYLE);
  return {
    start,
    end,
    name,
    score: numberIn(score),
    strand: STRANDS.find((known) => known === strand),
    itemRgbCss,
    extra: extras.map(({ value }) => value),
    extraLabels: extras.map(({ label }) => label),
    color: itemRgbCss ?? defaultColor,
    displayStyle: numberIn(labelled.find(({ label }) => label === DISPLAY_STYLE)?.value),
  };
}

/** Each feature goes into the first row that has room for it. Features that only touch share a row. */
export function packBigBedRows<Feature extends { start: number; end: number }>(
  features: readonly Feature[],
): { feature: Feature; row: number }[] {
  // The end of the last feature in each row. Features come by ascending start, so this one number
  // tells whether a row has room.
  const rowEnds: number[] = [];
  return features
    .toSorted((a, b) => a.start - b.start)
    .map((feature) => {
      const free = rowEnds.findIndex((end) => end <= feature.start);
      const row = free < 0 ? rowEnds.length : free;
      rowEnds[row] = feature.end;
      return { feature, row };
    });
}
