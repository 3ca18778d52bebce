import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count, filledText, integer, listOf, replacing } from '#shared/api/fields';
import { listDetails, listFilter, listUpdate, MOST_ADDED_ENTRIES, type ListDetails } from '#shared/api/list-fields';
import { GenomeVersion } from '#shared/enumerations';

const remarks = {
  pmids: v.optional(listOf(count)),
  comment: v.optional(v.string()),
  status: v.optional(v.string()),
};

const newEntry = v.object({
  cpraHg38: v.object({
    chr: filledText,
    pos: count,
    ref: v.string(),
    alt: v.string(),
    genome: v.optional(v.pipe(v.enum(GenomeVersion), v.value('hg38', 'A variants list holds hg38 positions only.'))),
  }),
  geneSymbol: v.optional(v.string()),
  geneHgncId: v.optional(v.union([count, v.string()])),
  transcript: v.optional(v.string()),
  hgvsc: v.optional(v.string()),
  hgvsp: v.optional(v.string()),
  valid: v.optional(v.boolean()),
  ...remarks,
});

const entryUpdate = v.object({ id: integer, ...replacing(remarks) });

export type AddVariantsListEntryRequest = v.InferOutput<typeof newEntry>;

export type UpdateVariantsListEntryRequest = v.InferOutput<typeof entryUpdate>;

export interface VariantsListEntry extends AddVariantsListEntryRequest {
  id: number;
  createdDate?: string;
}

export interface VariantsListData extends Omit<ListDetails, 'ownerUserId' | 'ownerOrganizationId'> {
  id: number;
  /** Of an organisation's list, the member who brought it there. */
  ownerUser: { id: number; login: string; name: string };
  ownerOrganization?: { id: number; name: string };
  createdDate: string;
  /** The asker may. An export does not say it. */
  mayEdit?: boolean;
  /** Oldest first. Only where the request asks for details. */
  detailedEntries?: VariantsListEntry[];
}

const LISTS = '/api-x/v1/variants-lists';
const ONE = `${LISTS}/:id`;

const oneList = { answer: answers<VariantsListData>() };
const oneEntry = { answer: answers<VariantsListEntry>() };
const nothing = { answer: answers<void>() };

export const createVariantsList = endpoint('POST', LISTS, { body: listDetails, ...oneList });

export const updateVariantsList = endpoint('PUT', ONE, { body: listUpdate, ...oneList });

export const getVariantsListWithDetails = endpoint('GET', `${LISTS}-with-details/:id`, oneList);

/** A namespace is a login, or "@" and an organisation's name. */
export const getNamedVariantsList = endpoint('GET', `${LISTS}-by-namespace-name-with-details`, {
  query: v.object({ namespace: v.string(), name: v.string() }),
  ...oneList,
});

/** Those that the asker may read, newest first. */
export const listVariantsListsOfNamespace = endpoint('GET', `${LISTS}-by-namespace-name-version`, {
  query: v.object({ namespace: v.string(), name: v.optional(v.string()), version: v.optional(v.string()) }),
  answer: answers<{ variantsLists?: VariantsListData[] }>(),
});

/** Those that the asker may change, newest first. */
export const listMyVariantsLists = endpoint('GET', `${LISTS}/my`, {
  query: listFilter,
  answer: answers<{ content: VariantsListData[] }>(),
});

export const exportVariantsList = endpoint('GET', `${ONE}/export`, oneList);

/** An entry that is there already, word for word, is answered and not stored again: the request can be repeated. */
export const addVariantsListEntry = endpoint('POST', `${ONE}/entries`, { body: newEntry, ...oneEntry });

/** Stores all of them or none, and answers them in their order. */
export const addVariantsListEntries = endpoint('POST', `${ONE}/entries/bulk`, {
  body: listOf(newEntry, MOST_ADDED_ENTRIES),
  answer: answers<VariantsListEntry[]>(),
});

/** Replaces the remarks. The variant and its names stay. */
export const updateVariantsListEntry = endpoint('PUT', `${ONE}/entries`, { body: entryUpdate, ...oneEntry });

export const deleteVariantsListEntry = endpoint('DELETE', `${ONE}/entries/:variantEntryId`, nothing);

export const subscribeToVariantsList = endpoint('POST', `${ONE}/subscribe`, nothing);

export const unsubscribeFromVariantsList = endpoint('DELETE', `${ONE}/subscribe`, nothing);

export const listSubscribedVariantsLists = endpoint('GET', `${LISTS}/subscribed`, {
  answer: answers<VariantsListData[]>(),
});
