import type { ColumnSemantic } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';
import { allOf, type Condition, type QueryNode } from '#shared/query-model';
import type { FoundVariant, NameSearch } from '../../genes/notations/convert-notation.ts';
import { withoutVersion } from '../../genes/transcripts.ts';
import type { Table } from '../../tables/table.ts';
import { annotationFields, entriesKey } from '../vcf/annotation-fields.ts';
import { OpenedVcf } from '../vcf/opened-vcf.ts';
import type { FileImport } from './file-import.ts';
import { chromosomeReader, VARIANT_ROLES } from './table-variants.ts';

const MOST_ROWS = 100;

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
  { role, texts, symbols, outsideId }: NameSearch,
  signal: AbortSignal,
): Promise<(GenomicVariant & Pick<FoundVariant, 'outsideIds'>)[]> {
  const keysOf = (wanted: ColumnSemantic) =>
    table.config.columns.filter((one) => one.role === wanted).map(({ name }) => name);
  const columns = VARIANT_ROLES.flatMap((one) => keysOf(one).slice(0, 1));
  // Of the ID column and the annotator's, only one has the role, and either may be empty where the other is not.
  const rsNumbers = table.config.columns.filter(({ meaning }) => meaning === 'rs_number').map(({ name }) => name);
  const holders = role === 'DBSNP_ID' ? [...keysOf(role), ...keysOf('RECORD_ID'), ...rsNumbers] : keysOf(role);
  const [genes, transcripts] = [keysOf('GENE_SYMBOL'), keysOf('TRANSCRIPT_ID')];
  if (columns.length < VARIANT_ROLES.length || holders.length === 0 || (symbols && genes.length === 0)) return [];

  const inHolders = (text: string) =>
    holders.map((column): Condition => ({ column, operator: text.includes('%') ? 'LIKE' : 'EQUAL', value: text }));
  const named = texts.flatMap(inHolders);
  // VEP writes the transcript before the change, SnpEff the change alone.
  const afterTranscript = texts.flatMap((text) => inHolders(`%:${text}`));
  const namedOf = (owners: string[], value: string[]) =>
    owners.length > 0
      ? [
          allOf([
            anyOf(owners.map((column) => ({ column, operator: 'IN', value }))),
            anyOf([...named, ...afterTranscript]),
          ]),
        ]
      : [];
  const conditions = outsideId
    ? anyOf([...texts.flatMap((text) => inHolders(`${outsideId}%:${text}`)), ...namedOf(transcripts, [outsideId])])
    : anyOf(symbols ? namedOf(genes, symbols) : named);
  const entries = table.config.columns.map(({ name }) => name).filter((name) => entriesKeys.includes(name));
  // Without entries, the cells of a row are all that there is of one.
  const cells = [...holders, ...transcripts];
  const further = outsideId || symbols ? [...entries, ...cells] : [];
  const { records } = await table.search(
    { conditions, columns: [...new Set([...columns, ...further])], pageSize: MOST_ROWS, skipCount: true },
    signal,
  );
  return records.flatMap((record) => {
    const textOf = (key: string) => String(record[key] ?? '');
    const written = entries.flatMap((key) => textOf(key).split(','));
    if (symbols && !isOfGene(written, symbols, texts)) return [];
    const outsideIds =
      outsideId && idsWith(written.length > 0 ? written : [cells.map(textOf).join('|')], outsideId, texts);
    if (outsideIds && outsideIds.length === 0) return [];
    const [chr = '', pos, ref = '', alt = ''] = columns.map((key) => String(record[key]));
    const variant = { chr, pos: Number(pos), ref: ref.toUpperCase(), alt: alt.toUpperCase() };
    return /^[ACGTN]+$/.test(variant.ref + variant.alt) ? { ...variant, ...(outsideIds && { outsideIds }) } : [];
  });
}

/** Whether a part of an entry is one of the names, after a transcript's or alone. */
function isAmong(texts: string[]): (part: string) => boolean {
  const names = texts.map((text) => text.toUpperCase().split('%'));
  return (part) => {
    const name = part.slice(part.indexOf(':') + 1);
    return names.some(([start = '', ...more]) => (more.length > 0 ? name.startsWith(start) : name === start));
  };
}

/** How the entries with one of the names write the id of their transcript or protein. */
function idsWith(entries: string[], outsideId: string, texts: string[]): string[] {
  const isName = isAmong(texts);
  const ids = entries
    .map((entry) => entry.toUpperCase().split('|'))
    .filter((parts) => parts.some(isName))
    .flatMap((parts) => parts.map((part) => part.split(':', 1)[0] ?? ''))
    .filter((id) => withoutVersion(id) === outsideId);
  return [...new Set(ids)];
}

/** Where genes overlap, a row also has the other gene's names. Entries that name no gene, or none at all, decide nothing. */
function isOfGene(entries: string[], symbols: string[], texts: string[]): boolean {
  const genes = new Set(symbols.map((symbol) => symbol.toUpperCase()));
  const ofGene = entries
    .map((entry) => entry.toUpperCase().split('|'))
    .filter((parts) => parts.some((part) => genes.has(part)));
  return ofGene.length === 0 || ofGene.some((parts) => parts.some(isAmong(texts)));
}
