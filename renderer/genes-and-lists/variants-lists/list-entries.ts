/*
 * Sorts, searches and names variants lists without changing the entries. Search compares variants
 * in one uniform spelling, so differences in how a chromosome is written do not hide a match, and
 * falls back to plain text.
 */
import type { VariantsListEntry } from '#shared/api/variants-lists';
import { chromosomeKey } from '#shared/chromosome-key';
import type { GenomicVariant } from '#shared/genome-records';
import { readVariant, variantText } from '#shared/variant-text';

type Entry = Partial<VariantsListEntry>;

export function getPrimaryId({ cpraHg38 }: Entry): string {
  return cpraHg38 ? variantText(cpraHg38) : '';
}

/** By gene, then by the chromosome's name, both by character code. Equal ones keep their order. */
export function sortEntries<Sorted extends Entry>(entries: readonly Sorted[]): Sorted[] {
  // Gives 1, -1 or 0 by character code, which does not depend on the user's locale. A missing
  // value counts as empty and sorts first.
  const compare = (a = '', b = '') => Number(a > b) - Number(a < b);
  return entries.toSorted(
    (a, b) => compare(a.geneSymbol ?? '', b.geneSymbol ?? '') || compare(a.cpraHg38?.chr, b.cpraHg38?.chr),
  );
}

/** Entries name their chromosome "17" or "chr17", by where they were made. */
function uniformId(variant: GenomicVariant): string {
  return variantText({ ...variant, chr: `chr${chromosomeKey(variant.chr)}` });
}

export function searchEntries<Searched extends Entry>(entries: readonly Searched[], text: string): Searched[] {
  const typed = readVariant(text);
  const wanted = text.trim().toLowerCase();
  // An NC_ accession is not a chromosome name that takes "chr" in front, so such input is searched
  // as text only.
  const wantedVariant = typed && !/^NC_/i.test(typed.chr) ? uniformId(typed).toLowerCase() : undefined;
  return entries.filter((entry) => {
    const { cpraHg38, hgvsc, hgvsp, geneSymbol, comment, pmids } = entry;
    const id = cpraHg38 && uniformId(cpraHg38);
    // A part is enough: the uniform id may be longer than what was typed.
    if (wantedVariant && id?.toLowerCase().includes(wantedVariant)) return true;
    // The primary id is a string even without a variant, so a blank search, which looks for "",
    // keeps every entry.
    const texts = [getPrimaryId(entry), id, hgvsc, hgvsp, geneSymbol, comment, pmids?.join(' ')];
    return texts.some((one) => one?.toLowerCase().includes(wanted));
  });
}

export function exportFileName(name: string | undefined, id: number | string): string {
  // With the u flag a character outside the basic plane, such as an emoji, becomes one underscore
  // and not two.
  return `${(name || 'variants-list').replace(/[^a-zA-Z0-9_-]/gu, '_')}-${id}.json`;
}
