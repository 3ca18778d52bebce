import { packConstraint } from '../../backend/genes/constraint.ts';
import { codingLength, type TranscriptModel } from '../../backend/genes/transcript-model.ts';
import type { SourceGene } from './genes.ts';
import type { Row } from './output.ts';
import { readRecords, type Package } from './packages.ts';

/** gnomAD leaves it out of a transcript's length. */
const STOP_CODON_BASES = 3;

/**
 * gnomAD's rows under the Ensembl ids of today's genes. There they stand under GRCh37's: some genes had another one, and
 * a few that of a neighbour, such as UGT1A1 that of UGT1A8.
 */
export function constraintRows(
  gnomad: Package,
  genes: SourceGene[],
  aliases: ReadonlyMap<string, string[]>,
  modelsOf: (gene: SourceGene) => readonly TranscriptModel[],
): Row[] {
  const byId = new Map(genes.map((gene) => [gene.ensemblId, gene]));
  const bySymbol = new Map(genes.map((gene) => [gene.symbol, gene]));
  const byAlias = Map.groupBy(
    genes.flatMap((gene) => (aliases.get(gene.symbol) ?? []).map((alias) => ({ alias, gene }))),
    ({ alias }) => alias,
  );

  const geneOf = (row: Record<string, string>) => {
    const [known, namesake] = [byId.get(row['gene_id'] ?? ''), bySymbol.get(row['gene'] ?? '')];
    const length = Number(row['cds_length']) + STOP_CODON_BASES;
    const isAlongRow = (gene: SourceGene) => modelsOf(gene).some((model) => codingLength(model) === length);
    if (known && namesake) return isAlongRow(known) && !isAlongRow(namesake) ? known : namesake;
    const renamed = (byAlias.get(row['gene'] ?? '') ?? []).filter(({ gene }) => modelsOf(gene).length > 0);
    return known ?? namesake ?? (renamed.length === 1 ? renamed[0]?.gene : undefined);
  };

  /** A gene has the row of its own id, where there are several. */
  const rank = (row: Record<string, string>) =>
    byId.has(row['gene_id'] ?? '') ? 0 : bySymbol.has(row['gene'] ?? '') ? 1 : 2;
  const rowOf = new Map<SourceGene, Row>();
  const rows = readRecords(gnomad.path('del2phen/resources/gnomad.v2.1.1.lof_metrics.by_gene.txt'));
  for (const row of rows.sort((a, b) => rank(a) - rank(b))) {
    const gene = geneOf(row);
    if (gene && !rowOf.has(gene)) rowOf.set(gene, packConstraint(gene.ensemblId, row));
  }
  return [...rowOf.values()];
}
