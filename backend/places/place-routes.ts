/*
 * Answers a place search for signed-in callers, with ten suggestions unless the query sets a
 * limit.
 */
import { suggestPlaces } from '#shared/api/places';
import { route, type Route } from '../http/route.ts';
import { placesBeginningWith } from './places.ts';

export function placeRoutes(): Route[] {
  return [route(suggestPlaces, 'signed-in', ({ query: { q, limit = 10 } }) => placesBeginningWith(q, limit))];
}
