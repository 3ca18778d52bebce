import type { GeneSearchResult } from '#shared/gene-page';

const NUMBER = /^(ENSG|HGNC:)\d/i;

/** With the name that led here, when it is another one: who asked for AFG2B would take SPATA5L1 for a wrong gene. */
export function geneSubtitle({ gene, userQuery = '' }: GeneSearchResult): string {
  const asked = userQuery.trim();
  const isOtherName = !!gene.symbol && asked.toUpperCase() !== gene.symbol.toUpperCase() && !NUMBER.test(asked);
  return [gene.name, asked && isOtherName && `also called ${asked}`, gene.geneGroup && `the group of ${gene.geneGroup}`]
    .filter(Boolean)
    .join(', ');
}
