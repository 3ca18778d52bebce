// What the requests for genes lists and variants lists have in common.
import * as v from 'valibot';
import { integer, pageIndex, pageSize, replacing } from '#shared/api/fields';

export const LIST_VERSION = /^\d+\.\d+\.\d+$/;

/** More than there are genes that code for a protein. All are stored in one transaction. */
export const MOST_ADDED_ENTRIES = 20_000;

/** Without an organisation the list is the sender's own, whichever user the body names. */
export const listDetails = v.object({
  name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200)),
  title: v.optional(v.string()),
  version: v.pipe(v.string(), v.regex(LIST_VERSION, 'A version is written like 1.0.0.')),
  comment: v.optional(v.string()),
  ownerUserId: v.optional(integer),
  ownerOrganizationId: v.optional(integer),
  publiclyAvailable: v.optional(v.boolean(), false),
});

export type ListDetails = v.InferOutput<typeof listDetails>;

/** A member that is left out is cleared. */
export const listUpdate = v.object(replacing(listDetails.entries));

export type ListUpdate = v.InferOutput<typeof listUpdate>;

/** `ownerUserId` finds personal lists only. Without a `size`, all lists are one page. */
export const listFilter = v.object({
  ownerUserId: v.optional(integer),
  ownerOrganizationId: v.optional(integer),
  namePattern: v.optional(v.string()),
  page: v.optional(pageIndex),
  size: v.optional(pageSize),
});

export type ListFilter = v.InferOutput<typeof listFilter>;
