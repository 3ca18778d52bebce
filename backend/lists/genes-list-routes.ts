/*
 * Connects the genes-list endpoints to their stores: whole lists and subscriptions go to `lists`,
 * their entries to `genes`. Routes open to 'anyone' may run without a caller and leave it to the
 * lookup in `lists` to decide what is visible. The 'signed-in' routes pass the caller on, and the
 * stores check there whether the list may be changed. Lists are turned into their public form by
 * `describe` before they are sent.
 */
import {
  addGenesListEntries,
  addGenesListEntry,
  createGenesList,
  deleteGenesList,
  deleteGenesListEntry,
  getGenesList,
  getGenesListHgncIds,
  getGenesListSymbols,
  getGenesListWithEntries,
  listMyGenesLists,
  listSubscribedGenesLists,
  searchGenesLists,
  subscribeToGenesList,
  unsubscribeFromGenesList,
  updateGenesList,
  updateGenesListEntry,
} from '#shared/api/genes-lists';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import type { CuratedList } from './curated-lists.ts';
import type { GenesLists } from './genes-lists.ts';

/** Public lists can be read without signing in. */
export function genesListRoutes(genes: GenesLists): Route[] {
  const { lists } = genes;
  // The arrow keeps `genes` as `this`; handing `genes.describe` itself to `map` would lose the
  // database it reads from.
  const describe = (list: CuratedList) => genes.describe(list);

  // Accepts both forms of identifier: 'anna/entries' is looked up by owner and name, while '12'
  // has no slash, leaves `name` undefined and is looked up as an id. Either lookup checks access,
  // which `genes.entriesOf` does not do itself. The default for `first` only satisfies the type,
  // since splitting at a slash gives at least one part.
  function entriesOf(caller: Caller | undefined, identifier: string) {
    const [first = '', name] = identifier.split('/');
    return genes.entriesOf(name === undefined ? lists.readable(caller, first) : lists.named(caller, first, name));
  }

  // Symbols and numbers go through a Set because a gene may stand twice on a list, and the
  // `flatMap` drops entries that have no number. Adding one entry takes the same path as adding
  // many, with an array of one.
  return [
    route(searchGenesLists, 'anyone', ({ caller, query }) => ({ content: lists.search(caller, query).map(describe) })),
    route(getGenesList, 'anyone', ({ caller, params }) => describe(lists.readable(caller, params.id))),
    route(getGenesListWithEntries, 'anyone', ({ caller, params }) => {
      // `readable` has to come first: the entries are then read by list id alone, with no further
      // check of the caller.
      const list = lists.readable(caller, params.id);
      return { ...describe(list), entries: genes.entriesOf(list) };
    }),
    route(getGenesListSymbols, 'anyone', ({ caller, query }) => [
      ...new Set(entriesOf(caller, query.identifier).map(({ symbol }) => symbol)),
    ]),
    route(getGenesListHgncIds, 'anyone', ({ caller, query }) => [
      ...new Set(entriesOf(caller, query.identifier).flatMap(({ hgncId }) => hgncId ?? [])),
    ]),

    route(listMyGenesLists, 'signed-in', ({ caller, query }) => ({ content: lists.mine(caller, query).map(describe) })),
    route(createGenesList, 'signed-in', ({ caller, body, once }) => describe(once(() => lists.create(caller, body)))),
    route(updateGenesList, 'signed-in', ({ caller, params, body }) => describe(lists.replace(caller, params.id, body))),
    route(deleteGenesList, 'signed-in', ({ caller, params }) => lists.delete(caller, params.id)),

    route(addGenesListEntry, 'signed-in', ({ caller, params, body }) =>
      found(genes.add(caller, params.id, [body])[0], 'The entry'),
    ),
    route(addGenesListEntries, 'signed-in', ({ caller, params, body }) => genes.add(caller, params.id, body)),
    route(updateGenesListEntry, 'signed-in', ({ caller, params, body }) => genes.replaceEntry(caller, params.id, body)),
    route(deleteGenesListEntry, 'signed-in', ({ caller, params }) =>
      genes.deleteEntry(caller, params.id, params.entryId),
    ),

    route(subscribeToGenesList, 'signed-in', ({ caller, params }) => lists.subscribe(caller, params.id)),
    route(unsubscribeFromGenesList, 'signed-in', ({ caller, params }) => lists.unsubscribe(caller, params.id)),
    route(listSubscribedGenesLists, 'signed-in', ({ caller }) => lists.subscribed(caller).map(describe)),
  ];
}
