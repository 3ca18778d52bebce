import * as api from '#shared/api/acmg';
import { route, type Route } from '../http/route.ts';
import type { SavedClassifications } from './saved-classifications.ts';

const VARIANT_TEXT = /^(.+)-(\d+)-([^-]*)-([^-]*)$/;

export function savedClassificationRoutes(saved: SavedClassifications): Route[] {
  return [
    route(api.listSavedClassifications, 'signed-in', ({ caller, query }) =>
      saved.search(caller, query.query, query.includeDeleted),
    ),
    route(api.getSavedClassification, 'signed-in', ({ caller, query }) => saved.get(caller, query.id)),
    route(api.listClassificationsOfVariant, 'signed-in', ({ caller, query }) => {
      const [, chr, pos, ref = '', alt = ''] = VARIANT_TEXT.exec(query.id) ?? [];
      return chr ? saved.ofVariant(caller, { chr, pos: Number(pos), ref, alt }) : [];
    }),
    route(api.saveClassification, 'signed-in', ({ caller, body: { id, ...curated } }) =>
      id === undefined ? saved.add(caller, curated) : saved.replace(caller, id, curated),
    ),
    route(api.deleteClassification, 'signed-in', ({ caller, params }) => saved.delete(caller, params.id)),
    route(api.undeleteClassification, 'signed-in', ({ caller, params }) => saved.undelete(caller, params.id)),
  ];
}
