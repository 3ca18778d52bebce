// The variants and genotypes that open files have in a region of hg38.
import { chromosomeKey } from '#shared/chromosome-key';
import type { ColumnSemantic } from '#shared/enumerations';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import { allOf, type QueryNode } from '#shared/query-model';
import { OTHER_SAMPLES_KEY, PLACE_KEY, type CellValue, type ColumnConfigEntry } from '#shared/table-database';
import { regionText } from '#shared/variant-text';
import type { FileImport } from '../files/imports/file-import.ts';
import { HttpError } from '../http/http-error.ts';
import { SPANNING_ALLELE, TWO_PLACES } from '../tables/place-sql.ts';

export interface Carrier {
  /** As the file's header names it. Two files may give one name to different people. */
  sample: string;
  /** Every copy is the allele: "1/1", and the "1" of a single chromosome. "./1" proves only one. */
  isHomozygous: boolean;
}

/**
 * One alternate allele of one file, where its row has it: a breakend may lie on another chromosome than the range that its
 * mate was found in. `chr` is a `chromosomeKey`, and equal changes have equal alleles in all files.
 */
export interface FileVariant extends GenomicVariant {
  file: FileImport;
  /** Its END, or else where its SVLEN or its reference allele ends. A breakend's END is another place. */
  end: number;
  /** FILTER is PASS or empty. */
  passes: boolean;
  carriers: Carrier[];
  /** Of the roles that were asked for, as far as the file has them. */
  cells: Partial<Record<ColumnSemantic, CellValue>>;
}

export interface RegionSearch {
  roles?: ColumnSemantic[];
  /** Also what begins before the range and reaches into it, and breakends whose mate lies there. */
  overlapping?: boolean;
  signal?: AbortSignal;
}

const OWN_ROLES: ColumnSemantic[] = [
  'CHROMOSOME',
  'POSITION',
  'REFERENCE_ALLELE',
  'ALTERNATE_ALLELE',
  'END',
  'SV_TYPE',
  'SV_LENGTH',
  'FILTER',
];
const MOST_ROWS = 100_000;
const BASES = /^[ACGTN]+$/i;

export function columnWithRole(file: FileImport, role: ColumnSemantic): ColumnConfigEntry | undefined {
  return file.table().config.columns.find((column) => column.role === role);
}

/** The VCFs on hg38. The first rows of one that is not fully read would pass for all that it has. */
export function hg38Files(open: FileImport[]): { complete: FileImport[]; unread: FileImport[] } {
  const files = open.filter(({ opened }) => opened.kind === 'vcf' && opened.details?.genomeBuild === 'hg38');
  return { complete: files.filter(({ tally }) => !tally.partial), unread: files.filter(({ tally }) => tally.partial) };
}

/** Those that begin in the range, by position. `open` is `imports.readableBy(caller)`: only its complete files count. */
export async function variantsInRegion(
  open: FileImport[],
  range: GenomicRange,
  search: RegionSearch = {},
): Promise<FileVariant[]> {
  const ofFiles = await Promise.all(hg38Files(open).complete.map((file) => readRegion(file, range, search)));
  return ofFiles.flat().sort((a, b) => a.pos - b.pos);
}

async function readRegion(file: FileImport, range: GenomicRange, search: RegionSearch): Promise<FileVariant[]> {
  const { columns } = file.table().config;
  const described = columns.filter(({ role }) => role && [...OWN_ROLES, ...(search.roles ?? [])].includes(role));
  const called = columns.filter(({ name, call }) => call?.role === 'GENOTYPE' || name === OTHER_SAMPLES_KEY);
  const keys = [...new Set([...described, ...called].map(({ name }) => name))];

  function variantOf(row: CellValue[]): FileVariant {
    const cellOf = ({ name }: ColumnConfigEntry) => row[keys.indexOf(name)] ?? null;
    const cells: FileVariant['cells'] = Object.fromEntries(described.map((column) => [column.role, cellOf(column)]));
    const pos = Number(cells.POSITION);
    const [ref, alt] = withoutCommonTail(textOf(cells.REFERENCE_ALLELE), textOf(cells.ALTERNATE_ALLELE));
    const length = SPANNING_ALLELE.test(alt) ? Math.abs(Number(textOf(cells.SV_LENGTH))) || 0 : 0;
    const declaredEnd = TWO_PLACES.test(textOf(cells.SV_TYPE)) ? 0 : Number(cells.END);
    return {
      file,
      chr: chromosomeKey(textOf(cells.CHROMOSOME)),
      pos,
      ref,
      alt,
      end: declaredEnd >= pos ? declaredEnd : pos + Math.max(ref.length - 1, length, 0),
      passes: /^(PASS|\.?)$/i.test(textOf(cells.FILTER)),
      carriers: called.flatMap((column) => carriersIn(column, cellOf(column))),
      cells,
    };
  }

  const variants: FileVariant[] = [];
  const query = { conditions: placeCondition(file, range, search), columns: keys };
  const collect = async (portions: AsyncIterable<CellValue[][]>) => {
    for await (const rows of portions) {
      variants.push(...rows.map(variantOf));
      if (variants.length > MOST_ROWS)
        throw new HttpError(400, 'The region has too many variants. Choose a smaller one.');
    }
  };
  await file.table().readAll(query, collect, search.signal);
  // A line's REF can reach farther than the change of one of its alleles.
  const isBefore = ({ alt, end }: FileVariant) => BASES.test(alt) && end < range.start;
  // "*" stands for a deletion that has a row of its own, the others for no change at all.
  return variants.filter((variant) => !isBefore(variant) && !/^(\.?|\*|<\*>|<NON_REF>)$/.test(variant.alt));
}

function placeCondition(file: FileImport, range: GenomicRange, { overlapping }: RegionSearch): QueryNode {
  if (overlapping) return { column: PLACE_KEY, operator: 'EQUAL', value: regionText(range) };
  const keyOf = (role: ColumnSemantic) => columnWithRole(file, role)?.name ?? '';
  // Bounds on the position let the engine pass over nearly all of a sorted file.
  return allOf([
    { column: keyOf('POSITION'), operator: 'LESS_THAN_OR_EQUAL', value: range.end },
    { column: keyOf('POSITION'), operator: 'GREATER_THAN_OR_EQUAL', value: range.start },
    { column: keyOf('CHROMOSOME'), operator: 'EQUAL', value: range.chr },
  ]);
}

/** Of a list, its first item. */
export function textOf(cell: CellValue | undefined): string {
  return String((Array.isArray(cell) ? cell[0] : cell) ?? '');
}

/** A line with several alleles pads them all to its longest reference allele. */
function withoutCommonTail(ref: string, alt: string): [string, string] {
  if (!BASES.test(ref + alt)) return [ref, alt];
  [ref, alt] = [ref.toUpperCase(), alt.toUpperCase()];
  let tail = 0;
  while (tail < Math.min(ref.length, alt.length) - 1 && ref.at(-1 - tail) === alt.at(-1 - tail)) tail++;
  return [ref.slice(0, ref.length - tail), alt.slice(0, alt.length - tail)];
}

/** A sample's own column holds its genotype, the list of a cohort "name=genotype" for each. */
function carriersIn({ call }: ColumnConfigEntry, cell: CellValue): Carrier[] {
  const calls = call ? [`${call.sample}=${textOf(cell)}`] : [cell ?? []].flat().map(String);
  return calls.flatMap((text) => {
    const split = text.lastIndexOf('=');
    const copies = text
      .slice(split + 1)
      .split(/[/|]/)
      .filter(Boolean);
    if (!copies.includes('1')) return [];
    return { sample: text.slice(0, split), isHomozygous: copies.every((copy) => copy === '1') };
  });
}
