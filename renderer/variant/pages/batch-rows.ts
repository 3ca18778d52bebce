// From the lines that were pasted to the rows of the batch page's table.
import type { ConversionResult, GenomicVariant } from '#shared/genome-records';
import { isRecord } from '#shared/json';
import { otherReadingsNote } from '#shared/other-readings';
import type { LooseRow } from '../../table/in-memory/row-matching';

export interface LineRemark {
  query: string;
  text: string;
}

export interface ReadLines {
  placed: { query: string; variant: GenomicVariant }[];
  parseErrors: LineRemark[];
  /** What the reading of a placed line takes for granted. */
  notes: LineRemark[];
}

const LEFT_OUT = ['consequences_ensembl', 'consequences_refseq', 'consequences'];

export const linesOf = (text: string) => text.split('\n').filter((line) => line.trim() !== '');

/** Of a line that can mean several variants, the first counts. */
export function readLines(lines: readonly string[], results: readonly ConversionResult[]): ReadLines {
  const read: ReadLines = { placed: [], parseErrors: [], notes: [] };
  for (const [index, query] of lines.entries()) {
    const { variants = [], note } = results[index] ?? {};
    const { chr = '', pos, ref = '', alt = '', genome, errorMsg } = variants[0] ?? {};
    if (!pos) {
      read.parseErrors.push({ query, text: errorMsg || 'Could not parse variant' });
      continue;
    }
    read.placed.push({ query, variant: { chr, pos, ref, alt, genome } });
    const text = [otherReadingsNote({ variants }), note].filter(Boolean).join(' ');
    if (text) read.notes.push({ query, text });
  }
  return read;
}

/** One row for a line, or one for each gene that its record classifies. */
export function rowsOf(query: string, record: LooseRow = {}): LooseRow[] {
  return rowsByGene({ variant: query, ...record });
}

export function rowsByGene(record: LooseRow): LooseRow[] {
  const row = Object.fromEntries(Object.entries(record).filter(([name]) => !LEFT_OUT.includes(name)));
  const { acmg_by_gene: genes, ...common } = row;
  if (!Array.isArray(genes) || genes.length === 0) return [row];
  return genes.map((gene: unknown) => ({ ...common, ...(isRecord(gene) && gene) }));
}
