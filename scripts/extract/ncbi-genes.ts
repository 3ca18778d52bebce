// What Bioconductor's copy of NCBI Gene knows.
import { DatabaseSync } from 'node:sqlite';
import { chromosomeKey } from '#shared/chromosome-key';
import type { Span } from '../../backend/genes/span-index.ts';
import type { SourceGene } from './genes.ts';
import type { Package } from './packages.ts';

export interface NcbiGene {
  ncbiId: string;
  symbol: string;
  type?: string;
  omimId?: string;
  uniprotId?: string;
  /** Its RefSeq transcripts on the gene's chromosome. */
  transcripts: (Span & { strand: '+' | '-' })[];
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
  const locations = grouped('_id', 'SELECT * FROM chromosome_locations');
  const types = valuesOf('genetype', 'gene_type');
  const omimIds = valuesOf('omim', 'omim_id');
  const uniprotIds = valuesOf('uniprot', 'uniprot_id');

  const known = new Map<string, NcbiGene>();
  for (const { ensemblId, symbol, chr } of genes) {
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
      transcripts: (locations.get(id) ?? [])
        .filter((row) => chromosomeKey(String(row['seqname'])) === chr)
        .map((row) => ({
          start: Math.abs(Number(row['start_location'])) + 1,
          end: Math.abs(Number(row['end_location'])),
          strand: Number(row['end_location']) < 0 ? '-' : '+',
        })),
    });
  }
  return known;
}

/** Ensembl id and NCBI's symbol, where that is another: the aliases lack the last renamings, as of SLC9A3R1. */
export function otherSymbols(genes: SourceGene[], known: Map<string, NcbiGene>): string[][] {
  return genes.flatMap(({ ensemblId, symbol }) => {
    const other = known.get(ensemblId)?.symbol ?? symbol;
    return other === symbol || /^LOC\d/.test(other) ? [] : [[ensemblId, other]];
  });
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

/** What the filter bar proposes, sorted as it searches. */
export function readGeneSymbols(ncbi: Package): string[] {
  using database = open(ncbi);
  const sortKey = (symbol: string) => symbol.replace(/[-_.]/g, '').toUpperCase();
  // "LOC" and a number is a placeholder for a gene that has no symbol yet.
  return database
    .prepare(`SELECT DISTINCT symbol FROM gene_info WHERE symbol NOT GLOB 'LOC[0-9]*' ORDER BY symbol`)
    .all()
    .map(({ symbol }) => String(symbol))
    .filter((symbol) => /^[\w.-]{2,}$/.test(symbol))
    .sort((a, b) => Number(sortKey(a) > sortKey(b)) - Number(sortKey(a) < sortKey(b)));
}
