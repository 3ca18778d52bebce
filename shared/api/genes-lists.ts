import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count, filledText, listOf, replacing } from '#shared/api/fields';
import { listDetails, listFilter, listUpdate, MOST_ADDED_ENTRIES, type ListDetails } from '#shared/api/list-fields';

const entry = v.object({
  symbol: filledText,
  /** 0 counts as absent. */
  hgncId: v.optional(count),
  comment: v.optional(v.string()),
  pmids: v.optional(listOf(count)),
  status: v.optional(v.string()),
});

export type GenesListEntryRequest = v.InferOutput<typeof entry>;

export interface GenesListEntry extends GenesListEntryRequest {
  id: string;
  createdDate: string;
}

export interface GenesList extends ListDetails {
  /** Decimal digits. */
  id: string;
  /** The owner's login, or "@" and the organisation's public id. */
  namespace: string;
  entriesCount: number;
  createdDate: string;
}

export interface GenesListWithEntries extends GenesList {
  /** Oldest first. */
  entries: GenesListEntry[];
}

const LISTS = '/api-x/v1/genes-lists';
const ONE = `${LISTS}/:id`;

/** A name that breaks `LIST_NAME` is kept as the title, and the name is made from it. */
export const createGenesList = endpoint('POST', LISTS, { body: listDetails, answer: answers<GenesList>() });

export const getGenesList = endpoint('GET', ONE, { answer: answers<GenesList>() });

export const getGenesListWithEntries = endpoint('GET', `${ONE}/with-entries`, {
  answer: answers<GenesListWithEntries>(),
});

export const updateGenesList = endpoint('PUT', ONE, { body: listUpdate, answer: answers<GenesList>() });

export const deleteGenesList = endpoint('DELETE', ONE, { answer: answers<void>() });

/** A gene that is there already gets a second entry. */
export const addGenesListEntry = endpoint('POST', `${ONE}/entries`, { body: entry, answer: answers<GenesListEntry>() });

/** Stores all of them or none. */
export const addGenesListEntries = endpoint('POST', `${ONE}/entries/bulk`, {
  body: listOf(entry, MOST_ADDED_ENTRIES),
  answer: answers<GenesListEntry[]>(),
});

const entryUpdate = v.object({ ...replacing(entry.entries), id: v.string() });

export type GenesListEntryUpdate = v.InferOutput<typeof entryUpdate>;

/** A member that is left out is cleared. */
export const updateGenesListEntry = endpoint('PUT', `${ONE}/entries`, {
  body: entryUpdate,
  answer: answers<GenesListEntry>(),
});

export const deleteGenesListEntry = endpoint('DELETE', `${ONE}/entries/:entryId`, { answer: answers<void>() });

const page = { query: listFilter, answer: answers<{ content: GenesList[] }>() };

/** Every list that the asker may read: their own before the others', and the newest first. */
export const searchGenesLists = endpoint('GET', `${LISTS}/search`, page);

/** Those that the asker may change, newest first. */
export const listMyGenesLists = endpoint('GET', `${LISTS}/my`, page);

/** A list's id, or "namespace/name". */
const identified = v.object({ identifier: v.string() });

export const getGenesListSymbols = endpoint('GET', `${LISTS}/symbols`, {
  query: identified,
  answer: answers<string[]>(),
});

export const getGenesListHgncIds = endpoint('GET', `${LISTS}/hgnc-ids`, {
  query: identified,
  answer: answers<number[]>(),
});

export const subscribeToGenesList = endpoint('POST', `${ONE}/subscribe`, { answer: answers<void>() });

export const unsubscribeFromGenesList = endpoint('DELETE', `${ONE}/subscribe`, { answer: answers<void>() });

export const listSubscribedGenesLists = endpoint('GET', `${LISTS}/subscribed`, { answer: answers<GenesList[]>() });
