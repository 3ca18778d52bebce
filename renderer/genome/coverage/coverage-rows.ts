import type { CoverageExon, CoverageGene } from './coverage-file';

export const USUAL_THRESHOLD = 20;

export type CoverageRow =
  | { kind: 'gene'; id: string; gene: CoverageGene }
  | { kind: 'exon'; id: string; gene: CoverageGene; exon: CoverageExon };

export interface CoverageFilter {
  panel: ReadonlySet<string> | null;
  text: string;
  operator: '>=' | '<=';
  cdsPercent: number | null;
}

export interface CoverageSort {
  column: 'symbol' | 'transcriptCoverage' | 'cdsCoverage';
  direction: 'asc' | 'desc';
}

export function thresholdsOf(genes: readonly CoverageGene[]): number[] {
  return Object.keys(genes[0]?.transcriptCoverage ?? {})
    .map(Number)
    .sort((a, b) => a - b);
}

export function offeredThreshold(thresholds: readonly number[], wanted: number): number {
  return [wanted, USUAL_THRESHOLD].find((depth) => thresholds.includes(depth)) ?? thresholds[0] ?? wanted;
}

export function filterGenes(genes: readonly CoverageGene[], filter: CoverageFilter, threshold: number): CoverageGene[] {
  const { panel, operator, cdsPercent } = filter;
  const text = filter.text.trim().toLowerCase();
  return genes.filter(({ symbol, transcript, cdsCoverage }) => {
    if (panel && !panel.has(symbol)) return false;
    if (!symbol.toLowerCase().includes(text) && !transcript.toLowerCase().includes(text)) return false;
    const percent = cdsCoverage[threshold];
    if (cdsPercent === null || percent === undefined) return true;
    return operator === '>=' ? percent >= cdsPercent : percent <= cdsPercent;
  });
}

export function sortGenes(genes: CoverageGene[], sort: CoverageSort | null, threshold: number): CoverageGene[] {
  if (!sort) return genes;
  const { column, direction } = sort;
  const collator = new Intl.Collator();
  const compare = (a: CoverageGene, b: CoverageGene) =>
    column === 'symbol'
      ? collator.compare(a.symbol, b.symbol)
      : (a[column][threshold] ?? 0) - (b[column][threshold] ?? 0);
  return genes.toSorted(direction === 'asc' ? compare : (a, b) => compare(b, a));
}

export function coverageRows(genes: readonly CoverageGene[], expanded: ReadonlySet<string>): CoverageRow[] {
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
  const start = Math.min(...exons.map((exon) => exon.start));
  const end = Math.max(...exons.map((exon) => exon.end));
  return exons[0] && `${exons[0].chromosome}:${start}-${end}`;
}

export function exportedRow(row: CoverageRow, threshold: number) {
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
