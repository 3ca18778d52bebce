// How people and Mirevo itself write a variant: in addresses, links, lists and reports, and in what is typed or pasted.

/** Rows and unread answers may lack any of them. */
type Parts = { readonly [part in 'chr' | 'pos' | 'ref' | 'alt']?: string | number };

/** "chr17-43044295-G-A". An allele may be empty, and a chromosome's name may hold a "-" too. */
export function variantText({ chr, pos, ref, alt }: Parts): string {
  return [chr, pos, ref, alt].join('-');
}
