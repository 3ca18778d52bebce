// The open files' variants as the tracks of samples and of frequencies, and their cards, show them.
import { IMPACTS } from '#shared/consequence-terms';
import type { ColumnSemantic } from '#shared/enumerations';
import type {
  DescribedVariant,
  FrequencyEntry,
  KnownRegion,
  SamplesPositionEntry,
  SeenVariant,
} from '#shared/region-data';
import type { FileImport } from '../files/imports/file-import.ts';
import { columnWithRole, textOf, type Carrier, type FileVariant } from './file-variants.ts';

/** What `variantsInRegion` must read for a card. */
export const DESCRIBING_ROLES: ColumnSemantic[] = ['CONSEQUENCE', 'GENE_SYMBOL', 'TRANSCRIPT_ID', 'HGVS_P'];

const alleleKey = ({ pos, end, ref, alt }: FileVariant) => `${pos} ${end} ${ref} ${alt}`;

/** The rows of each variant, with the one that says most of it. */
function byVariant(rows: FileVariant[], keyOf = alleleKey): { first: FileVariant; all: FileVariant[] }[] {
  return [...Map.groupBy(rows, keyOf).values()].flatMap((all) => {
    const first = all.find(({ cells }) => textOf(cells.CONSEQUENCE)) ?? all[0];
    return first ? { first, all } : [];
  });
}

/** The public id of the sample under which each file was opened. */
type Cases = ReadonlyMap<FileImport, string | undefined>;

/**
 * Somebody whom the files of one case name several times counts once, with the passing call if there is one. Beyond a
 * case an equal name proves nothing: many pipelines call everybody "SAMPLE" or "TUMOR".
 */
function callsOf(rows: FileVariant[], caseOf: Cases): (Carrier & { passes: boolean })[] {
  const calls = rows
    .toSorted((a, b) => Number(a.passes) - Number(b.passes))
    .flatMap(({ file, passes, carriers }) =>
      carriers.map(
        (carrier) => [`${caseOf.get(file) ?? file.fileId} ${carrier.sample}`, { ...carrier, passes }] as const,
      ),
    );
  return [...new Map(calls).values()];
}

function described({ chr, pos, end, ref, alt, cells }: FileVariant): DescribedVariant {
  const [, aaRef, aaPos, aaAlt] = /p\.\(?([a-z*]+)(\d+)([^)]+)\)?$/i.exec(textOf(cells.HGVS_P)) ?? [];
  return {
    chr,
    pos,
    posEnd: end,
    ref,
    alt,
    effect: textOf(cells.CONSEQUENCE) || undefined,
    geneSymbol: textOf(cells.GENE_SYMBOL) || undefined,
    transcript: textOf(cells.TRANSCRIPT_ID) || undefined,
    ...(aaPos && { aaRef, aaPos: Number(aaPos), aaAlt }),
  };
}

export function seenVariants(rows: FileVariant[], caseOf: Cases): SeenVariant[] {
  return byVariant(rows).flatMap(({ first: { pos, end, ref, alt }, all }) => {
    const size = callsOf(all, caseOf).length;
    return size > 0 ? { start: pos, end, ref, alt, allHQandLQ: { size } } : [];
  });
}

export function samplesEntries(rows: FileVariant[], caseOf: Cases): SamplesPositionEntry[] {
  return byVariant(rows).flatMap(({ first, all }) => {
    const calls = callsOf(all, caseOf);
    if (calls.length === 0) return [];
    const count = (isHomozygous: boolean, passes: boolean) =>
      calls.filter((call) => call.isHomozygous === isHomozygous && call.passes === passes).length;
    return {
      ...described(first),
      // There are no reference samples.
      hetPopPass: 0,
      homPopPass: 0,
      hetPopFilt: 0,
      homPopFilt: 0,
      hetOthPass: count(false, true),
      homOthPass: count(true, true),
      hetOthFilt: count(false, false),
      homOthFilt: count(true, false),
    };
  });
}

const frequencyOf = ({ cells }: FileVariant) => Number.parseFloat(textOf(cells.ALLELE_FREQUENCY));
const hasFrequency = (row: FileVariant) => frequencyOf(row) >= 0;

function sourceOf({ file }: FileVariant): string {
  const column = columnWithRole(file, 'ALLELE_FREQUENCY');
  return column?.label ?? column?.name ?? '';
}

/** A variant stands at the highest frequency that any file gives it. */
export function knownRegions(rows: FileVariant[]): KnownRegion[] {
  return byVariant(rows.filter(hasFrequency)).map(({ first, all }) => {
    const highest = all.reduce((best, row) => (frequencyOf(row) > frequencyOf(best) ? row : best), first);
    return {
      start: first.pos,
      ref: first.ref,
      alt: first.alt,
      frequency: frequencyOf(highest),
      source: sourceOf(highest),
      impact: IMPACTS.find((impact) => all.some(({ cells }) => cells.FUNCTIONAL_CLASS === impact)) ?? 'MODIFIER',
    };
  });
}

/** Files that agree give one entry. */
export function frequencyEntries(rows: FileVariant[]): FrequencyEntry[] {
  const keyOf = (row: FileVariant) => `${alleleKey(row)} ${sourceOf(row)} ${frequencyOf(row)}`;
  return byVariant(rows.filter(hasFrequency), keyOf).map(({ first }) => ({
    ...described(first),
    source: sourceOf(first),
    alleleFrequency: frequencyOf(first),
  }));
}
