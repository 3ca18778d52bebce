/*
 * Connects the endpoints for saved classifications to their store. Every route asks for a
 * signed-in user and hands the caller on, since the store decides whose records are seen or
 * changed. A search by variant first turns the text into coordinates and places them across a
 * repeat, so that other spellings are found too.
 */
import * as api from '#shared/api/acmg';
import { variantParts } from '#shared/variant-text';
import type { BrowserData } from '../genes/browser-data/browser-data.ts';
import { acrossRepeat } from '../genes/notations/left-align.ts';
import { route, type Route } from '../http/route.ts';
import type { SavedClassifications } from './saved-classifications.ts';

/**
 * Saving is one endpoint for two cases: only an absent id adds a record. An empty one goes to
 * `replace`, which finds nothing and refuses.
 */
export function savedClassificationRoutes(saved: SavedClassifications, browserData: BrowserData): Route[] {
  return [
    route(api.listSavedClassifications, 'signed-in', ({ caller, query }) =>
      saved.search(caller, query.query, query.includeDeleted),
    ),
    route(api.getSavedClassification, 'signed-in', ({ caller, query }) => saved.get(caller, query.id)),
    route(api.listClassificationsOfVariant, 'signed-in', async ({ caller, query }) => {
      const parts = variantParts(query.id);
      // Text that is no variant, or whose position has anything but digits, finds nothing instead
      // of failing.
      if (!parts || !/^\d+$/.test(parts.pos)) return [];
      const variant = { ...parts, pos: Number(parts.pos) };
      return saved.ofVariant(caller, await acrossRepeat(variant, await browserData.sequenceIfUsable()));
    }),
    route(api.saveClassification, 'signed-in', ({ caller, once, body: { id, seen, ...curated } }) =>
      id === undefined ? once(() => saved.add(caller, curated)) : saved.replace(caller, id, curated, seen),
    ),
    route(api.deleteClassification, 'signed-in', ({ caller, params }) => saved.delete(caller, params.id)),
    route(api.undeleteClassification, 'signed-in', ({ caller, params }) => saved.undelete(caller, params.id)),
  ];
}
