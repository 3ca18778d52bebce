import { autocompleteGenes, getGene } from '#shared/api/genes';
import { route, type Route } from '../http/route.ts';
import { findGene, suggestGenes } from './gene-lookup.ts';

export function geneRoutes(): Route[] {
  return [
    route(autocompleteGenes, 'anyone', ({ query }) => suggestGenes(query.query, query.maxResults)),
    route(getGene, 'anyone', async ({ params }) => ({ gene: await findGene(params.key) })),
  ];
}
