import type { SourceGene } from './genes.ts';
import type { NcbiGene } from './ncbi-genes.ts';
import type { Package } from './packages.ts';
import { readRelations } from './phenotypes.ts';

/** The release of HPO is older than what is known of its disease. */
const NEWER = ['RNU2-2P'];

/** The symbols of the genes that HPO names a disease of. `others` are Ensembl ids with the symbols that HPO may have. */
export function readGenesWithDisease(
  hpo: Package,
  genes: SourceGene[],
  ncbiGenes: ReadonlyMap<string, NcbiGene>,
  others: string[][],
): Set<string> {
  const symbolOf = new Map(genes.map(({ ensemblId, symbol }) => [ensemblId, symbol]));
  const named = new Map([
    ...[...ncbiGenes].map(([ensemblId, { ncbiId }]) => [ncbiId, symbolOf.get(ensemblId)] as const),
    ...others.map(([ensemblId = '', symbol = '']) => [symbol, symbolOf.get(ensemblId)] as const),
    ...genes.map(({ symbol }) => [symbol, symbol] as const),
  ]);
  const found = readRelations(hpo).flatMap((row) => {
    return named.get(row['gene_symbol'] ?? '') ?? named.get(row['ncbi_gene_id'] ?? '') ?? [];
  });
  return new Set([...NEWER, ...found]);
}
