/*
 * Maps the variant list endpoints onto `VariantsLists` and the `CuratedLists` inside it. The
 * reading routes come first and are open to anyone, with the caller still handed on to the lists;
 * from the caller's own lists onwards a route takes a signed-in caller. Lists that are read,
 * created or replaced go out through `describe`, which adds the owner, or through `withEntries`,
 * which adds the entries as well. Adding one entry and adding many share one method, so the single
 * route wraps its body in an array and takes the first result.
 */
import {
  addVariantsListEntries,
  addVariantsListEntry,
  createVariantsList,
  deleteVariantsListEntry,
  exportVariantsList,
  getNamedVariantsList,
  getVariantsListWithDetails,
  listMyVariantsLists,
  listSubscribedVariantsLists,
  listVariantsListsOfNamespace,
  subscribeToVariantsList,
  unsubscribeFromVariantsList,
  updateVariantsList,
  updateVariantsListEntry,
} from '#shared/api/variants-lists';
import { found } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import type { CuratedList } from './curated-lists.ts';
import type { VariantsLists } from './variants-lists.ts';

/** Public lists can be read without signing in. */
export function variantsListRoutes(variants: VariantsLists): Route[] {
  const { lists } = variants;
  // An arrow around the method, since `map(variants.describe)` would lose `this` and with it the
  // database.
  const describe = (list: CuratedList) => variants.describe(list);

  return [
    route(getVariantsListWithDetails, 'anyone', ({ caller, params }) =>
      variants.withEntries(lists.readable(caller, params.id)),
    ),
    route(exportVariantsList, 'anyone', ({ caller, params }) => {
      const { mayEdit: _, ...list } = variants.withEntries(lists.readable(caller, params.id));
      return list;
    }),
    route(getNamedVariantsList, 'anyone', ({ caller, query }) =>
      variants.withEntries(lists.named(caller, query.namespace, query.name)),
    ),
    route(listVariantsListsOfNamespace, 'anyone', ({ caller, query: { namespace, name, version } }) => {
      // Name and version are optional: one that is missing falls back to the list's own value,
      // which equals itself. With a name and no version, every version of that name passes. The
      // namespace has no such fallback.
      const isWanted = (list: CuratedList) =>
        list.namespace === namespace && list.name === (name ?? list.name) && list.version === (version ?? list.version);
      // Filtered before it is described, since `describe` queries the owner's account for each
      // list.
      return { variantsLists: lists.search(caller).filter(isWanted).map(describe) };
    }),

    route(listMyVariantsLists, 'signed-in', ({ caller, query }) => ({
      content: lists.mine(caller, query).map(describe),
    })),
    route(createVariantsList, 'signed-in', ({ caller, body, once }) =>
      describe(once(() => lists.create(caller, body))),
    ),
    route(updateVariantsList, 'signed-in', ({ caller, params, body }) =>
      describe(lists.replace(caller, params.id, body)),
    ),

    route(addVariantsListEntry, 'signed-in', ({ caller, params, body }) =>
      found(variants.add(caller, params.id, [body])[0], 'The entry'),
    ),
    route(addVariantsListEntries, 'signed-in', ({ caller, params, body }) => variants.add(caller, params.id, body)),
    route(updateVariantsListEntry, 'signed-in', ({ caller, params, body }) =>
      variants.updateEntry(caller, params.id, body),
    ),
    route(deleteVariantsListEntry, 'signed-in', ({ caller, params }) =>
      variants.deleteEntry(caller, params.id, params.variantEntryId),
    ),

    route(subscribeToVariantsList, 'signed-in', ({ caller, params }) => lists.subscribe(caller, params.id)),
    route(unsubscribeFromVariantsList, 'signed-in', ({ caller, params }) => lists.unsubscribe(caller, params.id)),
    route(listSubscribedVariantsLists, 'signed-in', ({ caller }) => lists.subscribed(caller).map(describe)),
  ];
}
