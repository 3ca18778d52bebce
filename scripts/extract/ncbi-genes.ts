// What Bioconductor's copy of NCBI Gene knows.
import { DatabaseSync } from 'node:sqlite';
import { chromosomeKey } from '#shared/chromosome-key';
import type { SourceGene } from './genes.ts';
import type { Package } from './packages.ts';

export interface NcbiGene {
  ncbiId: string;
  symbol: string;
  type?: string;
  omimId?: string;
  uniprotId?: string;
}

function open(ncbi: Package): DatabaseSync {
  return new DatabaseSync(ncbi.path('usr/lib/R/site-library/org.Hs.eg.db/extdata/org.Hs.eg.sqlite'), {
    readOnly: true,
  });
}

const only = <Item>(items: Item[]) => (items.length === 1 ? items[0] : undefined);

/** By Ensembl id. */
export function readNcbiGenes(ncbi: Package, genes: SourceGene[]): Map<string, NcbiGene> {
  using database = open(ncbi);
  const grouped = (key: string, query: string) => Map.groupBy(database.prepare(query).all(), (row) => row[key]);
  const valuesOf = (table: string, column: string) => {
    const rows = grouped('_id', `SELECT DISTINCT _id, ${column} FROM ${table}`);
    return (id: number) => rows.get(id)?.map((row) => String(row[column])) ?? [];
  };
  const records = grouped(
    'ensembl_id',
    'SELECT DISTINCT ensembl_id, _id, gene_id, symbol FROM ensembl JOIN genes USING (_id) JOIN gene_info USING (_id)',
  );
  const types = valuesOf('genetype', 'gene_type');
  const omimIds = valuesOf('omim', 'omim_id');
  const uniprotIds = valuesOf('uniprot', 'uniprot_id');

  const known = new Map<string, NcbiGene>();
  for (const { ensemblId, symbol } of genes) {
    // Some ids are linked with a read-through or a neighbour too.
    const linked = records.get(ensemblId) ?? [];
    const record = only(linked) ?? only(linked.filter((row) => row['symbol'] === symbol));
    if (!record) continue;
    const id = Number(record['_id']);
    known.set(ensemblId, {
      ncbiId: String(record['gene_id']),
      symbol: String(record['symbol']),
      type: only(types(id)),
      // The numbers of a gene's diseases stand among its own.
      omimId: only(omimIds(id)),
      uniprotId: only(uniprotIds(id)) ?? only(uniprotIds(id).filter((uniprotId) => uniprotId.startsWith('P'))),
    });
  }
  return known;
}

/** "LOC" and a number is a placeholder for a gene that has no symbol yet. */
const PLACEHOLDER = /^LOC\d/;

/**
 * Ensembl id and the symbols of MANE and NCBI, where these are others: the aliases lack the last renamings, as of
 * SLC9A3R1 and VMA22. MANE's are the newest, and one symbol means one gene.
 */
export function otherSymbols(
  genes: SourceGene[],
  known: Map<string, NcbiGene>,
  genesOfMane: ReadonlyMap<string, SourceGene>,
): string[][] {
  const ofNcbi = genes.flatMap((gene) => {
    const { symbol } = known.get(gene.ensemblId) ?? {};
    return symbol ? [[symbol, gene] as const] : [];
  });
  return [...new Map([...ofNcbi, ...genesOfMane])]
    .filter(([symbol, gene]) => symbol !== gene.symbol && !PLACEHOLDER.test(symbol))
    .map(([symbol, { ensemblId }]) => [ensemblId, symbol]);
}

/** Symbol and chromosome of the genes that are not among ours and go by one of our aliases, as HLA-H does by HFE's. */
export function readNamesakes(ncbi: Package, ours: Iterable<NcbiGene>, aliases: Iterable<string>): string[][] {
  using database = open(ncbi);
  const ourIds = new Set([...ours].map(({ ncbiId }) => ncbiId));
  const names = new Set([...aliases].map((alias) => alias.toUpperCase()));
  // The mitochondrial tRNAs are ours, but not linked with Ensembl's.
  return database
    .prepare(
      `SELECT gene_id, symbol, chromosome FROM gene_info JOIN genes USING (_id) JOIN chromosomes USING (_id)
       JOIN genetype USING (_id) WHERE gene_type NOT IN ('unknown', 'tRNA') ORDER BY symbol, chromosome`,
    )
    .all()
    .filter((row) => !ourIds.has(String(row['gene_id'])) && names.has(String(row['symbol']).toUpperCase()))
    .map((row) => [String(row['symbol']), chromosomeKey(String(row['chromosome']))]);
}

/**
 * What the filter bar proposes, sorted as it searches. NCBI calls MT-ND4 "ND4", and no file would have what was chosen: of
 * the mitochondrion the other names count.
 */
export function readGeneSymbols(ncbi: Package, others: Iterable<string>): string[] {
  using database = open(ncbi);
  const sortKey = (symbol: string) => symbol.replace(/[-_.]/g, '').toUpperCase();
  const known = database
    .prepare(
      `SELECT DISTINCT symbol FROM gene_info
       WHERE _id NOT IN (SELECT _id FROM chromosomes WHERE chromosome = 'MT') ORDER BY symbol`,
    )
    .all();
  return [...new Set([...known.map(({ symbol }) => String(symbol)), ...others])]
    .filter((symbol) => /^[\w.-]{2,}$/.test(symbol) && !PLACEHOLDER.test(symbol))
    .sort((a, b) => Number(sortKey(a) > sortKey(b)) - Number(sortKey(a) < sortKey(b)));
}
