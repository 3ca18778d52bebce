import type { GeneSearchResult } from '#shared/gene-page';
import { constraintOf } from './constraint.ts';
import { clinvarSummary } from './gene-clinvar.ts';
import { findGene } from './gene-lookup.ts';
import { codingParts } from './transcript-model.ts';
import { transcriptsOf } from './transcripts.ts';

/** Never with a `redirectUrl`, not even for an alias: it would pull the user out of a workspace. */
export async function genePage(userQuery: string): Promise<GeneSearchResult> {
  const gene = await findGene(userQuery);
  const { symbol, name, chr, start, end, hgncId, ensemblId, uniprotId } = gene;
  const [transcripts, clinvarGeneSummary, geneGnomadData] = await Promise.all([
    transcriptsOf(gene),
    clinvarSummary(gene),
    constraintOf(gene),
  ]);
  return {
    userQuery,
    title: `${symbol} gene`,
    description: `The human gene ${symbol}${name && ` (${name})`}: its region, transcripts, diseases and ClinVar variants.`,
    geneType: gene.type,
    transcripts: transcripts.map((one) => ({ id: one.name, numCodingExons: codingParts(one).length })),
    gene: {
      symbol,
      name,
      chr,
      start,
      end,
      hgncId,
      ensemblId,
      uniprotId,
      ncbiId: gene.ncbiId?.toString(),
      omimId: gene.omimId?.toString(),
      maneSelectRefSeqId: transcripts[0]?.name ?? symbol,
      clinvarGeneSummary,
      geneGnomadData,
    },
  };
}
