/*
 * Turns a file's coverage genes into the rows of a table. The genes are narrowed by panel, text
 * and CDS percentage, put in order, and then flattened so that an expanded gene is followed by its
 * exons. A finished row also yields its locus and its cells for export. Coverage is looked up by
 * depth, so filter, sort and export must be given the same threshold to agree with each other.
 * None of the functions changes its input.
 */
import type { OtherGeneName } from '#shared/api/terms';
import { chromosomeKey } from '#shared/chromosome-key';
import type { CoverageExon, CoverageGene } from './coverage-file';

export const USUAL_THRESHOLD = 20;

export type CoverageRow =
  | { kind: 'gene'; id: string; gene: CoverageGene }
  | { kind: 'exon'; id: string; gene: CoverageGene; exon: CoverageExon };

export interface CoverageFilter {
  /**
   * Null means that no panel is chosen. An empty set is still a panel and, without other names,
   * hides every gene.
   */
  panel: ReadonlySet<string> | null;
  /** Those of the panel's genes: older pipelines call them by former symbols. */
  otherNames?: readonly OtherGeneName[];
  text: string;
  operator: '>=' | '<=';
  /**
   * Null turns the comparison off, whatever the operator is.
   */
  cdsPercent: number | null;
}

export interface CoverageSort {
  column: 'symbol' | 'transcriptCoverage' | 'cdsCoverage';
  direction: 'asc' | 'desc';
}

export function thresholdsOf(genes: readonly CoverageGene[]): number[] {
  // Only the first gene is asked, so the depths are right only if the others have the same ones.
  // The sort is numeric, since sorting as text would put 100 before 20.
  return Object.keys(genes[0]?.transcriptCoverage ?? {})
    .map(Number)
    .sort((a, b) => a - b);
}

export function offeredThreshold(thresholds: readonly number[], wanted: number): number {
  // The wanted depth wins, then 20, then the lowest of the file. With 5 and 30 on offer and 15
  // wanted, the result is 5. Without any depths the wanted one comes back unchanged.
  return [wanted, USUAL_THRESHOLD].find((depth) => thresholds.includes(depth)) ?? thresholds[0] ?? wanted;
}

export function filterGenes(genes: readonly CoverageGene[], filter: CoverageFilter, threshold: number): CoverageGene[] {
  const { panel, operator, cdsPercent } = filter;
  const panelGenes = panelGenesBy(filter);
  const text = filter.text.trim().toLowerCase();
  return genes.filter((gene) => {
    const { symbol, transcript, cdsCoverage } = gene;
    if (panel && panelGenes(gene).length === 0) return false;
    if (!symbol.toLowerCase().includes(text) && !transcript.toLowerCase().includes(text)) return false;
    const percent = cdsCoverage[threshold];
    // A gene without a value at this depth stays in the list under either operator, so missing
    // data is not hidden.
    if (cdsPercent === null || percent === undefined) return true;
    return operator === '>=' ? percent >= cdsPercent : percent <= cdsPercent;
  });
}

/** The genes of the panel that the file has no transcript of, under any name. */
export function genesNotInFile(genes: readonly CoverageGene[], filter: CoverageFilter): string[] {
  // Collects panel symbols, not those of the file, so a gene listed under a former name still
  // counts as present.
  const inFile = new Set(genes.flatMap(panelGenesBy(filter)));
  return [...(filter.panel ?? [])].filter((symbol) => !inFile.has(symbol));
}

/** Gives the symbols under which a transcript's gene is in the panel. A name of two genes counts on its chromosome only. */
function panelGenesBy({ panel, otherNames = [] }: CoverageFilter): (gene: CoverageGene) => string[] {
  // One name can belong to several genes, hence a list for each name.
  const byName = Map.groupBy(otherNames, ({ name }) => name);
  return ({ symbol, exons }) => {
    // A transcript without exons is on no chromosome, so a name bound to one never matches it.
    const isOn = (chr: string) => exons.some(({ chromosome }) => chromosomeKey(chromosome) === chromosomeKey(chr));
    const meant = byName.get(symbol)?.filter(({ onlyOn }) => !onlyOn || isOn(onlyOn)) ?? [];
    return [...(panel?.has(symbol) ? [symbol] : []), ...meant.map((other) => other.symbol)];
  };
}

export function sortGenes(genes: CoverageGene[], sort: CoverageSort | null, threshold: number): CoverageGene[] {
  if (!sort) return genes;
  const { column, direction } = sort;
  const collator = new Intl.Collator();
  // A missing percentage sorts as 0, though the filter lets it pass.
  const compare = (a: CoverageGene, b: CoverageGene) =>
    column === 'symbol'
      ? collator.compare(a.symbol, b.symbol)
      : (a[column][threshold] ?? 0) - (b[column][threshold] ?? 0);
  // Swapping the arguments, rather than reversing the result, keeps equal genes in their incoming
  // order in both directions.
  return genes.toSorted(direction === 'asc' ? compare : (a, b) => compare(b, a));
}

export function coverageRows(genes: readonly CoverageGene[], expanded: ReadonlySet<string>): CoverageRow[] {
  // The exon's id carries the gene's, so the same exon id under two transcripts still gives two
  // distinct row ids.
  return genes.flatMap((gene): CoverageRow[] => [
    { kind: 'gene', id: gene.id, gene },
    ...(expanded.has(gene.id) ? gene.exons : []).map((exon): CoverageRow => ({
      kind: 'exon',
      id: `${gene.id}::${exon.id}`,
      gene,
      exon,
    })),
  ]);
}

/** Nothing for a transcript without exons. */
export function locusOf(row: CoverageRow): string | undefined {
  const exons = row.kind === 'exon' ? [row.exon] : row.gene.exons;
  // The exons may come in any order: 300-400 and 100-200 on chr1 give chr1:100-400. Without exons
  // these are infinities, which the check of the first exon below keeps out of the result.
  const start = Math.min(...exons.map((exon) => exon.start));
  const end = Math.max(...exons.map((exon) => exon.end));
  return exons[0] && `${exons[0].chromosome}:${start}-${end}`;
}

export function exportedRow(row: CoverageRow, threshold: number) {
  // Exon and position stay undefined for a gene, and the CDS percentage for an exon.
  const exon = row.kind === 'exon' ? row.exon : undefined;
  return {
    Gene: row.gene.symbol,
    Transcript: row.gene.transcript,
    Exon: exon?.number,
    Position: exon && locusOf(row),
    'Transcript Coverage %': (exon?.coverage ?? row.gene.transcriptCoverage)[threshold],
    'CDS Coverage %': exon ? undefined : row.gene.cdsCoverage[threshold],
  };
}
