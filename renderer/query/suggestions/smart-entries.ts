// Reads typed text as a position, variant, range, rs number, transcript or gene. Columns are found by role.
import { chromosomeKey, chromosomeRank } from '#shared/chromosome-key';
import type { ColumnSemantic, Operator } from '#shared/enumerations';
import { mayBeOn } from '#shared/genome-build';
import type { ConvertedVariant, GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { otherReadingsNote } from '#shared/other-readings';
import { PLACE_KEY } from '#shared/table-database';
import { allOf, type Condition, type QueryNode } from '#shared/query-model';
import { readRegion, readVariant, regionText } from '#shared/variant-text';
import { findColumnByRole } from '../columns/row-roles';
import { isNumericColumnType, keysOf, type TableColumn } from '../columns/table-column';
import { writeShortKey, writeShortValue } from '../filter-text';
import type { SuggestItem } from './suggest-item';

type Columns = readonly TableColumn[];

const TRANSCRIPT = /^(NM_|NR_|XM_|ENST)\S+$/i;
export const RS_NUMBER = /^rs\d+$/i;
export const GENE_PREFIX = /^[a-z][a-z\d]{1,7}$/i;

export function normalizeChromosome(name: string): string {
  const bare = name.toUpperCase().replace(/^CHR/, '');
  return `chr${bare.startsWith('NC_') ? chromosomeKey(bare) : bare}`;
}

/** Whether asking the server to convert the text is worth a request. */
export function looksLikeVariantNotation(text: string): boolean {
  return text.length >= 5 && /[\d>:]|^(rs|CA|chr|m\.|NM_|NR_|XM_|ENST)/i.test(text);
}

/** `genome` is that of the table. */
export function smartEntries(
  typed: string,
  columns: Columns,
  searchGenes: (prefix: string) => string[],
  genome: GenomeBuild = 'hg38',
): SuggestItem[] {
  const text = typed.trim();
  const located = placeEntry(text, columns, genome);
  if (located) return [located];

  const transcript = TRANSCRIPT.test(text) && !text.includes(':') && transcriptEntry(text, columns);
  if (transcript) return [transcript];
  const gene = findColumnByRole(columns, 'GENE_SYMBOL');
  const rs = RS_NUMBER.test(text) && rsEntry(text, columns);
  const entries = rs ? [rs] : [];
  if (gene && GENE_PREFIX.test(text)) {
    entries.push(...searchGenes(text.toUpperCase()).map((symbol) => equalsEntry(columns, gene, symbol)));
  }
  return entries;
}

/** A region has an end, a variant its alleles, and a single position neither. */
interface TypedPlace extends Partial<GenomicRange & GenomicVariant> {
  chr: string;
  start: number;
}

/** "5-1-24" is a date or a ratio: so near to its end, a chromosome has no variant. */
const DATE = /^\d+([-–—:])\d\d?\1\d{1,4}$/;

export function readPlace(text: string, genome: GenomeBuild = 'hg38'): TypedPlace | undefined {
  if (DATE.test(text)) return undefined;
  const variant = readVariant(text.toUpperCase());
  // With alleles after NCBI's name, the position may count from 0: only the server reads that.
  if (variant?.chr.startsWith('NC_')) return undefined;
  const place: TypedPlace | undefined = variant ? { ...variant, start: variant.pos } : readRegion(text);
  if (!place || chromosomeRank(place.chr) === undefined) return undefined;
  return mayBeOn(genome, place.chr) ? place : undefined;
}

function placeEntry(text: string, columns: Columns, genome: GenomeBuild): SuggestItem | undefined {
  const typed = readPlace(text, genome);
  const positionRole = positionRoleOf(columns);
  if (!typed || !positionRole) return undefined;
  const { start, end, ref, alt } = typed;
  const chromosome = normalizeChromosome(typed.chr);
  if (end === undefined) return buildCoordinateSuggestion(chromosome, start, ref, alt, columns);
  const place = regionText({ chr: chromosome, start, end });
  // What begins before a range and ends in or after it is in that range.
  const lastRole = positionRole === 'START' && findColumnByRole(columns, 'END') ? 'END' : positionRole;
  return readyEntry(
    place,
    'genomic range',
    placeCondition(place, columns) ?? [
      ...onRole(columns, 'CHROMOSOME', chromosome),
      ...onRole(columns, lastRole, start, 'GREATER_THAN_OR_EQUAL'),
      ...onRole(columns, positionRole, end, 'LESS_THAN_OR_EQUAL'),
    ],
  );
}

/** Only the backend can tell where a structural variant ends, and where a breakend's mate lies. */
function placeCondition(place: string, columns: Columns): Condition[] | undefined {
  const isStructural = (['SV_TYPE', 'SV_LENGTH', 'END'] as const).some((role) => findColumnByRole(columns, role));
  return positionRoleOf(columns) === 'POSITION' && isStructural
    ? [{ column: PLACE_KEY, operator: 'EQUAL', value: place }]
    : undefined;
}

/** Reports give the place of the bases that are gone. */
const INDEL_NOTE = 'A VCF has a deletion or an insertion at an earlier position, mostly at the base before it.';

/** An allele without its column stays in the label only. */
export function buildCoordinateSuggestion(
  chromosome: string,
  position: number | undefined,
  ref: string | undefined,
  alt: string | undefined,
  columns: Columns,
): SuggestItem | undefined {
  const positionRole = positionRoleOf(columns);
  if (!positionRole) return undefined;
  const label = [chromosome, position, ref && alt ? `${ref}>${alt}` : ref].filter(isGiven).join(':');
  const place = position && !ref && !alt && placeCondition(label, columns);
  if (place) return readyEntry(label, 'variant position', place);
  const entry = readyEntry(label, 'variant position', [
    ...onRole(columns, 'CHROMOSOME', chromosome),
    ...onRole(columns, positionRole, position),
    ...onRole(columns, 'REFERENCE_ALLELE', ref),
    ...onRole(columns, 'ALTERNATE_ALLELE', alt),
  ]);
  return position && !ref && !alt ? { ...entry, readNote: INDEL_NOTE } : entry;
}

/** The server calls hg38's mitochondrion "MT" on hg19, and a row of an older "chrM" at that position is another variant. */
export function isOnOtherMitochondrion({ chr }: Partial<ConvertedVariant>, columns: Columns): boolean {
  const { mitochondrionNames } = findColumnByRole(columns, 'CHROMOSOME')?.configEntry ?? {};
  return chr === 'MT' && mitochondrionNames !== undefined && Object.keys(mitochondrionNames).length === 0;
}

/** In the server's order: what this table has comes first. */
export function convertedEntries(
  variants: readonly Partial<ConvertedVariant>[],
  columns: Columns,
  note?: string,
): SuggestItem[] {
  return variants.flatMap((variant) => {
    const entry = convertedEntry(variant, columns);
    if (!entry) return [];
    const inThisOrder = [variant, ...variants.filter((one) => one !== variant)];
    const readNote = [otherReadingsNote({ variants: inThisOrder }), note].filter(Boolean).join(' ');
    return { ...entry, readNote, ...(variant.inOpenFile && { secondary: 'so named in an open file' }) };
  });
}

/** The server leaves an allele empty when it doesn't know the base before an indel, with which a VCF begins both. */
function convertedEntry(variant: Partial<GenomicVariant>, columns: Columns): SuggestItem | undefined {
  const { chr, pos, ref = '', alt = '' } = variant;
  if (!chr) return undefined;
  const chromosome = normalizeChromosome(chr);
  const positionRole = positionRoleOf(columns);
  const lacksFirstBase = pos && (variant.ref === '') !== (variant.alt === '');
  if (!lacksFirstBase || !positionRole) return buildCoordinateSuggestion(chromosome, pos, ref, alt, columns);

  const afterAnyBase = (allele: string) => ['A', 'C', 'G', 'T'].map((base) => base + allele);
  return readyEntry(`${chromosome}:${pos}:${ref || '-'}>${alt || '-'}`, 'variant position', [
    ...onRole(columns, 'CHROMOSOME', chromosome),
    ...onRole(columns, positionRole, pos - 1),
    ...onRole(columns, 'REFERENCE_ALLELE', afterAnyBase(ref), 'IN'),
    ...onRole(columns, 'ALTERNATE_ALLELE', afterAnyBase(alt), 'IN'),
  ]);
}

/** None for a table whose rows cannot be located. */
function positionRoleOf(columns: Columns): ColumnSemantic | undefined {
  if (!findColumnByRole(columns, 'CHROMOSOME')) return undefined;
  return (['START', 'POSITION'] as const).find((role) => findColumnByRole(columns, role));
}

function onRole(
  columns: Columns,
  role: ColumnSemantic,
  value: Condition['value'],
  operator: Operator = 'EQUAL',
): Condition[] {
  const column = findColumnByRole(columns, role)?.key;
  return column && isGiven(value) ? [{ column, operator, value }] : [];
}

function isGiven(value: unknown): boolean {
  return value != null && value !== '';
}

function readyEntry(label: string, secondary: string, conditions: QueryNode[]): SuggestItem {
  return { label, secondary, insertText: '', isComplete: true, queryPayload: allOf(conditions) };
}

function equalsEntry(
  columns: Columns,
  column: TableColumn,
  label: string,
  value: string | number = label,
): SuggestItem {
  const insertText = `${writeShortKey(column.key)}=${writeShortValue(value, keysOf(columns))}`;
  return { label, secondary: column.name, insertText, isComplete: true };
}

/** A file with Ensembl's transcripts gives their RefSeq names as MANE. */
function transcriptEntry(text: string, columns: Columns): SuggestItem | undefined {
  const own = findColumnByRole(columns, 'TRANSCRIPT_ID');
  const mane = columns.filter(({ configEntry }) => configEntry?.meaning === 'mane_transcript');
  return own && entryInAny([own, ...mane], text, columns);
}

/** A file can give rs numbers both as a record's ID and among the known variants of its annotation. */
function rsEntry(text: string, columns: Columns): SuggestItem | undefined {
  const holders = columns.filter(
    ({ configEntry: { role, meaning } = {} }) =>
      role === 'DBSNP_ID' || role === 'RECORD_ID' || meaning === 'rs_number' || meaning === 'known_variants',
  );
  return entryInAny(holders, text, columns);
}

function entryInAny(holders: Columns, text: string, columns: Columns): SuggestItem | undefined {
  // A column of numbers holds rs numbers without their prefix.
  const valueIn = ({ columnType }: TableColumn) => (isNumericColumnType(columnType) ? Number(text.slice(2)) : text);
  const [first] = holders;
  if (holders.length < 2) return first && equalsEntry(columns, first, text, valueIn(first));
  const en = holders.map((column): Condition => ({ column: column.key, operator: 'EQUAL', value: valueIn(column) }));
  return readyEntry(text, holders.map(({ name }) => name).join(', '), [{ op: 'OR', en }]);
}
