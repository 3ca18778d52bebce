import {
  findPublicationsByRs,
  findPublicationsByVariant,
  findPublicationsWithoutVariant,
  getPublications,
} from '#shared/api/publications';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';

/** An empty list would say that nobody has written about the variant. */
export function publicationRoutes(): Route[] {
  return [findPublicationsByRs, findPublicationsByVariant, findPublicationsWithoutVariant, getPublications].map(
    (request) =>
      route(request, 'anyone', () => {
        throw new HttpError(501, 'Publications are not installed on this computer.');
      }),
  );
}
