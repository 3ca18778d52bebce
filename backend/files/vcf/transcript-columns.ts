// The columns that are made of annotation fields: one for each part, and the facts of the transcript that a row shows.
import { FREQUENCIES, type ColumnMeaning } from '#shared/column-meaning';
import type { ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfigEntry } from '#shared/table-database';
import type { KnownColumn } from '../../tables/known-columns.ts';
import { CONSEQUENCE_PARTS, IMPACT_PARTS, partIndex, type AnnotationField } from './annotation-fields.ts';

export interface TranscriptCell {
  from: 'transcript';
  read: 'text' | 'list' | 'terms' | 'impact' | 'number' | 'rs';
  /** The fields that are read, by their place among the file's, each with the number of its part; -1 for none. */
  sources: { field: number; part: number }[];
  /** Whether the values of all entries follow in a cell of their own. */
  listsAll: boolean;
  /** Shown even where it is in doubt which entries are the row's, if all that may be agree on it. */
  isShownIfAgreed?: boolean;
}

type TranscriptColumn = ColumnConfigEntry & { cell: TranscriptCell };

interface Fact {
  name: string;
  label: string;
  role: ColumnSemantic;
  meaning?: ColumnMeaning;
  /** What the annotators call it. */
  parts: string[];
}

/** They have the same keys whichever annotator wrote the file, so that one saved filter fits all. */
const COMMON_FACTS: Fact[] = [
  {
    name: 'gene',
    label: 'Gene',
    role: 'GENE_SYMBOL',
    meaning: 'gene_symbol',
    parts: ['SYMBOL', 'Gene_Name', 'gene', 'HGNC'],
  },
  { name: 'consequence', label: 'Consequence', role: 'CONSEQUENCE', meaning: 'consequence', parts: CONSEQUENCE_PARTS },
  // Where no impact is written, the consequence tells it.
  {
    name: 'impact',
    label: 'Impact',
    role: 'FUNCTIONAL_CLASS',
    meaning: 'impact',
    parts: [...IMPACT_PARTS, ...CONSEQUENCE_PARTS],
  },
];

/** With several annotation fields these too need columns of their own, to be of the same entry as the gene. */
const FURTHER_FACTS: Fact[] = [
  { name: 'hgvs_c', label: 'Coding change', role: 'HGVS_C', meaning: 'hgvs_c', parts: ['HGVSc', 'HGVS.c'] },
  { name: 'hgvs_p', label: 'Protein change', role: 'HGVS_P', meaning: 'hgvs_p', parts: ['HGVSp', 'HGVS.p'] },
  { name: 'transcript', label: 'Transcript', role: 'TRANSCRIPT_ID', parts: ['Feature', 'Feature_ID', 'transcript'] },
  { name: 'transcript_gene_id', label: 'Gene ID', role: 'GENE_ID', parts: ['Gene', 'Gene_ID'] },
  { name: 'hgnc_id', label: 'HGNC ID', role: 'GENE_HGNC_ID', meaning: 'hgnc_id', parts: ['HGNC_ID'] },
  { name: 'exon', label: 'Exon', role: 'EXON_NUMBER', meaning: 'place_in_transcript', parts: ['EXON'] },
  { name: 'intron', label: 'Intron', role: 'INTRON_NUMBER', meaning: 'place_in_transcript', parts: ['INTRON'] },
];

const FACT_PARTS = new Set([...COMMON_FACTS, ...FURTHER_FACTS].flatMap(({ parts }) => parts));

type Shape = Omit<ColumnConfigEntry, 'name'> & Pick<TranscriptCell, 'read'>;

const LISTS: ColumnMeaning[] = ['consequence', 'clinvar_significance', 'known_variants'];
const DECIMALS: ColumnMeaning[] = [
  'alphamissense',
  'cadd',
  'cadd_raw',
  'revel',
  'spliceai_ag',
  'spliceai_al',
  'spliceai_dg',
  'spliceai_dl',
  'spliceai_max',
];

/** The header gives no types for the parts, so only well-known ones are more than text. */
function shapeOf(part: string, { meaning }: KnownColumn): Shape {
  const isAmong = (meanings: readonly ColumnMeaning[]) => meaning !== undefined && meanings.includes(meaning);
  if (isAmong(LISTS)) return { meaning, type: 'STRING', multiValued: true, read: 'list' };
  if (meaning === 'impact') return { meaning, type: 'ENUM', template: 'IMPACT', read: 'text' };
  if (isAmong(FREQUENCIES)) return { meaning, type: 'FREQUENCY', template: 'FREQUENCY', read: 'number' };
  if (isAmong(DECIMALS)) return { meaning, type: 'FLOAT', template: 'DECIMAL', read: 'number' };
  if (/^(DISTANCE|ALLELE_NUM)$/i.test(part) || part === 'STRAND') {
    return { type: 'INTEGER', template: 'COUNT', admitsFractions: true, read: 'number' };
  }
  return { meaning, type: 'STRING', itemSeparators: '&', read: 'text' };
}

export function factColumns(fields: readonly AnnotationField[]): TranscriptColumn[] {
  return [...COMMON_FACTS, ...(fields.length > 1 ? FURTHER_FACTS : [])].flatMap(({ parts, ...fact }) => {
    const sources = fields.map((one, field) => ({ field, part: partIndex(one.parts, parts) }));
    if (sources.every(({ part }) => part < 0)) return [];
    const { read: _, ...shape } = shapeOf(parts[0] ?? '', fact);
    const read = fact.role === 'CONSEQUENCE' ? 'terms' : fact.role === 'FUNCTIONAL_CLASS' ? 'impact' : 'text';
    const origin = originOf(fact.label, fields.map(({ id }) => id).join(' and '));
    const isShownIfAgreed = fact.role === 'GENE_SYMBOL';
    const cell: TranscriptCell = { from: 'transcript', read, sources, listsAll: true, isShownIfAgreed };
    return [{ ...fact, ...shape, ...origin, categoryOverride: 'Transcript', cell }];
  });
}

export function partColumns(fields: readonly AnnotationField[]): TranscriptColumn[] {
  const facts = fields.length > 1 ? [] : FURTHER_FACTS;
  return fields.flatMap(({ id, parts, known }, field) => {
    const roleOfPart = new Map(facts.map(({ role, parts: names }) => [partIndex(parts, names), role]));
    return parts.flatMap((name, part) => {
      const { read, ...shape } = shapeOf(name, known[part] ?? {});
      const listsAll = FACT_PARTS.has(name);
      const cell: TranscriptCell = { from: 'transcript', read, sources: [{ field, part }], listsAll };
      const common = { ...originOf(name, id), categoryOverride: id };
      const isAmbiguous = fields.length > 1 || /^(AF|Gene|Consequence|Impact)$/i.test(name);
      const column: TranscriptColumn = {
        name: `${id.toLowerCase()}_${name}`,
        label: name.replaceAll('_', ' ') + (isAmbiguous ? ` (${id})` : ''),
        role: known[part]?.role ?? roleOfPart.get(part),
        ...common,
        ...shape,
        // Frequencies seldom differ, and a filter on them is quick in a text that is mostly empty.
        ...(!listsAll &&
          (read !== 'list' || shape.meaning === 'clinvar_significance') && {
            otherEntries: { key: `${shape.type === 'FREQUENCY' ? 'frequencies' : 'others'}.${field}`, part },
          }),
        cell,
      };
      if (column.meaning !== 'known_variants') return [column];
      const rsNumber: TranscriptColumn = {
        name: `${id.toLowerCase()}_rs`,
        label: 'rs number',
        type: 'STRING',
        role: 'DBSNP_ID',
        meaning: 'rs_number',
        ...common,
        cell: { ...cell, read: 'rs', listsAll: true },
      };
      return [column, rsNumber];
    });
  });
}

function originOf(name: string, fieldIds: string) {
  const filtering =
    'A filter finds the value in any entry; one that excludes or asks for a gap goes by the entry shown';
  return {
    source: 'VCF INFO',
    vcfDescription: `${name} of the allele's gravest effect in ${fieldIds}, on MANE's transcript if that has it. ${filtering}`,
  };
}
