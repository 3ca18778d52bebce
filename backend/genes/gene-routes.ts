import { route, type Route } from '../http/route.ts';
import { listOf, text } from '../http/shape.ts';
import { convertNotation } from './convert-notation.ts';
import { findGene, suggestGenes } from './gene-lookup.ts';

export function geneRoutes(): Route[] {
  return [
    route('GET', '/api-x/v1/genes/autocomplete', ({ query }) =>
      suggestGenes(query.get('query') ?? '', Number(query.get('maxResults')) || 10),
    ),
    route('GET', '/api-x/v1/genes/:key', async ({ params }) => ({ gene: await findGene(params.key) })),
    route('POST', '/api-public/v1/convert', ({ body }) => Promise.all(listOf(text)(body).map(convertNotation)), {
      maxBodyBytes: 64 * 1024,
    }),
  ];
}
