import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { pageSize } from '#shared/api/fields';

export interface PlaceSuggestion {
  geonameId: number;
  /** The name that matched the typed text. */
  matchedName: string;
  /** The place's main name. */
  canonicalName: string;
  /** The first-level region. */
  admin1Name?: string;
  countryName: string;
}

export const suggestPlaces = endpoint('GET', '/api-x/geonames/autosuggest', {
  query: v.object({ q: v.string(), limit: v.optional(pageSize) }),
  answer: answers<PlaceSuggestion[]>(),
});
