/*
 * Declares the searches for publications: by rs, by variant, or by a list of ids. All four
 * requests answer with the same page type, whose fields are all optional, so callers must cope
 * with any of them missing.
 */
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { integer, listOf } from '#shared/api/fields';

export type PubmedId = number | string;

/** One without a title has not been fetched from PubMed yet. */
export interface PublicationEntry {
  id: PubmedId;
  title?: string;
  pubdate?: string;
  /** The journal's abbreviation. */
  medline_ta?: string;
  authors?: string;
  abstractText?: string;
}

export interface PublicationPage {
  pubmeds?: PublicationEntry[];
  /** Of all publications found, not only of this page. */
  pmids?: PubmedId[];
  page?: number;
  size?: number;
  maxPage?: number;
}

const answer = answers<PublicationPage>();
const text = v.optional(v.string());
const byVariant = v.object({
  chr: text,
  pos: text,
  ref: text,
  alt: text,
  page: v.optional(integer),
  size: v.optional(integer),
});

export const findPublicationsByRs = endpoint('GET', '/api-x/pubmed', { query: v.object({ rs: text }), answer });

/**
 * The variant can stand in the query and in the body. `pos` is a text in the former and an integer
 * in the latter.
 */
export const findPublicationsByVariant = endpoint('POST', '/api-x/pubmed2', {
  query: byVariant,
  body: v.object({ chr: text, pos: v.optional(integer), ref: text, alt: text }),
  answer,
});

export const findPublicationsWithoutVariant = endpoint('GET', '/api-x/pubmed2', { query: byVariant, answer });

/**
 * The body is the bare list, not an object around it.
 */
export const getPublications = endpoint('POST', '/api-x/pubmed/by-id', {
  body: listOf(v.union([integer, v.string()])),
  answer,
});
