// What sets the presence widget of variants lists apart from that of genes lists.
import type { ListDetails } from '#shared/api/list-fields';

/**
 * An id may be a number or text. It has to go through `Number` before it is compared, because
 * `'4'` and `4` would count as different lists.
 */
export interface KnownList {
  id: number | string;
  name: string;
  title?: string;
}

export interface ListCalls {
  myLists(filter: { size: number }): Promise<{ content: KnownList[] }>;
  subscribedLists(): Promise<KnownList[]>;
  subscribe(listId: number): Promise<unknown>;
  unsubscribe(listId: number): Promise<unknown>;
  createList(details: ListDetails): Promise<KnownList>;
  /** Puts the variant or the gene on the list. */
  addItem(listId: number): Promise<unknown>;
  /**
   * Optional, and told both groups just before the requests of a save go out, so it also hears of
   * a save that then fails.
   */
  logSave?(toSubscribe: number[], toUnsubscribe: number[]): void;
}

export const VARIANT_TEXTS = {
  item: 'variant',
  lists: 'lists',
  heading: 'Variant Lists',
  help: 'Lists that contain this variant',
  notFound: 'Not found',
  manageTitle: 'Manage Monitored Lists',
  addTitle: 'Add Variant to List',
  createTitle: 'Create New List',
};

/**
 * Without `as const` the values widen to `string`, so another kind may word each text differently
 * but must supply the same keys.
 */
export type ListTexts = typeof VARIANT_TEXTS;

export const GENE_TEXTS: ListTexts = {
  item: 'gene',
  lists: 'gene lists',
  heading: 'Gene Lists',
  help: 'Gene lists that contain this gene',
  notFound: 'Gene not found',
  manageTitle: 'Manage Monitored Gene Lists',
  addTitle: 'Add Gene to List',
  createTitle: 'Create New Gene List',
};
