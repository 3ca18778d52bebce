import type { GeneSearchResult } from '#shared/gene-page';

const NUMBER = /^(ENSG|HGNC:)\d/i;

/** With the name that led here, when it is another one: who asked for AFG2B would take SPATA5L1 for a wrong gene. */
export function geneSubtitle({ gene, userQuery = '' }: GeneSearchResult): string {
  const asked = userQuery.trim();
  const names = new Map(
    [...(gene.otherSymbols ?? []), ...(NUMBER.test(asked) ? [] : [asked])].map((name) => [name.toUpperCase(), name]),
  );
  for (const shown of ['', (gene.symbol || asked).toUpperCase()]) names.delete(shown);
  return [
    gene.name,
    names.size > 0 && `also called ${[...names.values()].join(', ')}`,
    gene.geneGroup && `the group of ${gene.geneGroup}`,
  ]
    .filter(Boolean)
    .join(', ');
}
