import { chromosomeIn } from '#shared/genome-build';
import type { ColumnSemantic } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { allOf, type Condition, type QueryNode } from '#shared/query-model';
import type { FoundVariant, NameSearch } from '../../genes/notations/convert-notation.ts';
import type { Table } from '../../tables/table.ts';
import { annotationFields, entriesKey } from '../vcf/annotation-fields.ts';
import { OpenedVcf } from '../vcf/opened-vcf.ts';
import type { FileImport } from './file-import.ts';

export const VARIANT_ROLES: ColumnSemantic[] = ['CHROMOSOME', 'POSITION', 'REFERENCE_ALLELE', 'ALTERNATE_ALLELE'];
const MOST_ROWS = 100;

/** Of the records of a table on that build. */
export function chromosomeReader({ config }: Table, build: GenomeBuild): (written: string) => string {
  const { mitochondrionNames = {} } = config.columns.find(({ role }) => role === 'CHROMOSOME') ?? {};
  return (written) => chromosomeIn(build, mitochondrionNames[written] ?? written);
}

const anyOf = (en: QueryNode[]): QueryNode => ({ op: 'OR', en });

/** The variants that the files call by a name. Of a file that is not yet loaded, only its first rows are known. */
export async function searchOpenFiles(
  files: readonly FileImport[],
  search: NameSearch,
  signal: AbortSignal,
): Promise<FoundVariant[]> {
  const found = files.map(async (file) => {
    const { genomeBuild: genome, genomeBuildAssumed: genomeAssumed } = file.opened.details ?? {};
    const fields = file.opened instanceof OpenedVcf ? annotationFields(file.opened.header) : [];
    if (!genome) return [];
    const table = file.table();
    const variants = await searchTable(table, fields.map(entriesKey), search, signal);
    const chromosomeOf = chromosomeReader(table, genome);
    return variants.map((variant) => ({ ...variant, chr: chromosomeOf(variant.chr), genome, genomeAssumed }));
  });
  return (await Promise.all(found)).flat();
}

async function searchTable(
  table: Table,
  entriesKeys: string[],
  { role, texts, symbols }: NameSearch,
  signal: AbortSignal,
): Promise<GenomicVariant[]> {
  const keysOf = (wanted: ColumnSemantic) =>
    table.config.columns.filter((one) => one.role === wanted).map(({ name }) => name);
  const columns = VARIANT_ROLES.flatMap((one) => keysOf(one).slice(0, 1));
  // Of the ID column and the annotator's, only one has the role, and either may be empty where the other is not.
  const rsNumbers = table.config.columns.filter(({ meaning }) => meaning === 'rs_number').map(({ name }) => name);
  const holders = role === 'DBSNP_ID' ? [...keysOf(role), ...keysOf('RECORD_ID'), ...rsNumbers] : keysOf(role);
  const genes = keysOf('GENE_SYMBOL');
  if (columns.length < VARIANT_ROLES.length || holders.length === 0 || (symbols && genes.length === 0)) return [];

  const inHolders = (text: string) =>
    holders.map((column): Condition => ({ column, operator: text.includes('%') ? 'LIKE' : 'EQUAL', value: text }));
  const named = texts.flatMap(inHolders);
  // VEP writes the transcript before the change, SnpEff the change alone.
  const afterTranscript = texts.flatMap((text) => inHolders(`%:${text}`));
  const conditions = symbols
    ? allOf([
        anyOf(genes.map((column) => ({ column, operator: 'IN', value: symbols }))),
        anyOf([...named, ...afterTranscript]),
      ])
    : anyOf(named);
  const entries = symbols ? table.config.columns.filter(({ name }) => entriesKeys.includes(name)) : [];
  const { records } = await table.search(
    { conditions, columns: [...columns, ...entries.map(({ name }) => name)], pageSize: MOST_ROWS, skipCount: true },
    signal,
  );
  return records.flatMap((record) => {
    const written = entries.flatMap(({ name }) => String(record[name] ?? '').split(','));
    if (symbols && !isOfGene(written, symbols, texts)) return [];
    const [chr = '', pos, ref = '', alt = ''] = columns.map((key) => String(record[key]));
    const variant = { chr, pos: Number(pos), ref: ref.toUpperCase(), alt: alt.toUpperCase() };
    return /^[ACGTN]+$/.test(variant.ref + variant.alt) ? variant : [];
  });
}

/** Where genes overlap, a row also has the other gene's names. Entries that name no gene, or none at all, decide nothing. */
function isOfGene(entries: string[], symbols: string[], texts: string[]): boolean {
  const genes = new Set(symbols.map((symbol) => symbol.toUpperCase()));
  const names = texts.map((text) => text.toUpperCase().split('%'));
  const isName = (part: string) =>
    names.some(([start = '', ...more]) => (more.length > 0 ? part.startsWith(start) : part === start));
  const ofGene = entries
    .map((entry) => entry.toUpperCase().split('|'))
    .filter((parts) => parts.some((part) => genes.has(part)));
  return ofGene.length === 0 || ofGene.some((parts) => parts.some((part) => isName(part.slice(part.indexOf(':') + 1))));
}
