import type { GeneSearchResult, GeneTranscript } from '#shared/gene-page';
import { constraintOf } from './constraint.ts';
import { clinvarSummary } from './gene-clinvar.ts';
import { findGene } from './gene-lookup.ts';
import { otherSymbolsOf } from './genes.ts';
import { codingParts } from './transcript-model.ts';
import { transcriptsOf, type Transcript } from './transcripts.ts';

/** RefSeq's come first, in their order, then the same ones under Ensembl's ids where MANE knows these. */
function listed(transcripts: readonly Transcript[]): GeneTranscript[] {
  const refSeq = transcripts.map((one) => ({
    id: one.name,
    // The mitochondrion's are called by their proteins.
    proteinId: one.proteinId ?? (one.name.startsWith('YP_') ? one.name : undefined),
    numCodingExons: codingParts(one).length,
    maneSelect: one.mane === 'Select',
    manePlusClinical: one.mane === 'Plus Clinical',
  }));
  const ensembl = transcripts.flatMap(({ ensemblId, ensemblProteinId }, index) =>
    ensemblId ? { ...refSeq[index], id: ensemblId, proteinId: ensemblProteinId } : [],
  );
  return [...refSeq, ...ensembl];
}

/** Never with a `redirectUrl`, not even for an alias: it would pull the user out of a workspace. */
export async function genePage(userQuery: string): Promise<GeneSearchResult> {
  const gene = await findGene(userQuery);
  const { symbol, name, chr, start, end, hgncId, ensemblId, uniprotId } = gene;
  const [otherSymbols, transcripts, clinvarGeneSummary, geneGnomadData] = await Promise.all([
    otherSymbolsOf(gene),
    transcriptsOf(gene),
    clinvarSummary(gene),
    constraintOf(gene),
  ]);
  return {
    userQuery,
    title: `${symbol} gene`,
    description: `The human gene ${symbol}${name && ` (${name})`}: its region, transcripts, diseases and ClinVar variants.`,
    geneType: gene.type,
    transcripts: listed(transcripts),
    gene: {
      symbol,
      otherSymbols,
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
