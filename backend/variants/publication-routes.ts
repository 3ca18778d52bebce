import {
  findPublicationsByRs,
  findPublicationsByVariant,
  findPublicationsWithoutVariant,
  getPublications,
} from '#shared/api/publications';
import { notInstalled } from '../genes/data-sets.ts';
import { route, type Route } from '../http/route.ts';

/** An empty list would say that nobody has written about the variant. */
export function publicationRoutes(): Route[] {
  return [findPublicationsByRs, findPublicationsByVariant, findPublicationsWithoutVariant, getPublications].map(
    (request) =>
      route(request, 'anyone', () => {
        throw notInstalled('publications');
      }),
  );
}
