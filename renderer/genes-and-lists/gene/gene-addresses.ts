/*
 * Builds addresses of outside pages from the hosts in the environment and the ids of a gene or
 * transcript. Some resources need an id and yield a falsy value without it; others are reached by
 * symbol and have an address in any case. OMIM knows both: its entry by id, or else a search for
 * the symbol.
 */
import type { GeneRecord } from '#shared/gene-page';
import { environment } from '../../frame/boot/environment';

/** The gene's pages at outside resources. One whose id is not known has none. */
export function geneAddresses(gene: GeneRecord) {
  const hosts = environment.outsideResources;
  const { ensemblId, ncbiId, omimId, uniprotId } = gene;
  // Two resources use this prefixed form, and both lose their address without the id.
  const hgnc = gene.hgncId ? `HGNC:${gene.hgncId}` : undefined;
  // Encoded because it lands in both paths and query strings; a gene without a symbol gives ''.
  const symbol = encodeURIComponent(gene.symbol ?? '');
  return {
    ensembl: ensemblId && `${hosts.ensembl}/Homo_sapiens/Gene/Summary?db=core;g=${ensemblId}`,
    ncbi: ncbiId && `${hosts.ncbi}/gene/${ncbiId}`,
    omim: omimId ? `${hosts.omim}/entry/${omimId}` : `${hosts.omim}/search?index=entry&search=${symbol}`,
    hgnc: hgnc && `${hosts.hgnc}/data/gene-symbol-report/#!/hgnc_id/${hgnc}`,
    uniprot: uniprotId && `${hosts.uniprot}/uniprot/${uniprotId}`,
    alphaFold: uniprotId && `${hosts.alphaFold}/entry/${uniprotId}`,
    genCc: hgnc && `${hosts.genCc}/genes/${hgnc}`,
    mgi: `${hosts.mgi}/searchtool/Search.do?query=${symbol}&submit=Quick+Search`,
    sfari: `${hosts.sfari}/database/human-gene/${symbol}`,
    gnomad: `${hosts.gnomad}/gene/${symbol}`,
    gnomadConstraint: `${hosts.gnomad}/gene/${ensemblId || symbol}?dataset=gnomad_r2_1`,
    pubmed: `${hosts.pubmed}/?term=${symbol}`,
    clinvar: `${hosts.ncbi}/clinvar/?term=${symbol}%5Bgene%5D`,
    cgd: `${hosts.cgd}/CGD/`,
  };
}

/** Of a transcript, or of a mitochondrial gene's protein, which stands in its place. */
export function transcriptAddress(id: string): string {
  const { ensembl, ncbi } = environment.outsideResources;
  const encoded = encodeURIComponent(id);
  if (id.startsWith('ENS')) return `${ensembl}/Homo_sapiens/Transcript/Summary?db=core;t=${encoded}`;
  // NM_007294.3 goes to nuccore, YP_003024026.1 to protein.
  return `${ncbi}/${id.startsWith('YP_') ? 'protein' : 'nuccore'}/${encoded}`;
}
