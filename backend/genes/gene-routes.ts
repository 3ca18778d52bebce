/*
 * Ties each shared gene endpoint to the function that answers it, and picks that function's
 * arguments out of the path or query. The handlers decide nothing themselves: a refusal such as a
 * 404 or 409 comes from the look-up they call.
 */
import {
  autocompleteGenes,
  autocompleteHgncGenes,
  getGene,
  getGeneByHgncId,
  getGeneBySymbol,
  getGenePage,
  listClinvarByTranscript,
  listGenesByPrefix,
} from '#shared/api/genes';
import { route, type Route } from '../http/route.ts';
import { clinvarByTranscript } from './gene-clinvar.ts';
import { findGene, findHgncGene, suggestGenes, suggestHgncGenes, symbolsBeginning } from './gene-lookup.ts';
import { genePage } from './gene-page.ts';

export function geneRoutes(): Route[] {
  // `getGeneByHgncId` adds the prefix because `recordsNamed` reads a number only behind it: 4284
  // becomes "HGNC:4284".
  return [
    route(autocompleteGenes, 'anyone', ({ query }) => suggestGenes(query.query, query.maxResults)),
    route(getGene, 'anyone', async ({ params }) => ({ gene: await findGene(params.key) })),
    route(autocompleteHgncGenes, 'anyone', ({ query }) => suggestHgncGenes(query.query, query.maxResults)),
    route(getGeneBySymbol, 'anyone', ({ params }) => findHgncGene(params.symbol)),
    route(getGeneByHgncId, 'anyone', ({ params }) => findHgncGene(`HGNC:${params.hgncId}`)),
    route(getGenePage, 'anyone', ({ query }) => genePage(query.q)),
    route(listGenesByPrefix, 'anyone', ({ query }) => symbolsBeginning(query.q)),
    route(listClinvarByTranscript, 'anyone', ({ query }) => clinvarByTranscript(query.transcript)),
  ];
}
