import type { VariantsListEntry } from '#shared/api/variants-lists';
import { readVariant, variantText } from '#shared/variant-text';

type Entry = Partial<VariantsListEntry>;

export function getPrimaryId({ cpraHg38 }: Entry): string {
  return cpraHg38 ? variantText(cpraHg38) : '';
}

/** By gene, then by the chromosome's name, both by character code. Equal ones keep their order. */
export function sortEntries<Sorted extends Entry>(entries: readonly Sorted[]): Sorted[] {
  const compare = (a = '', b = '') => Number(a > b) - Number(a < b);
  return entries.toSorted(
    (a, b) => compare(a.geneSymbol ?? '', b.geneSymbol ?? '') || compare(a.cpraHg38?.chr, b.cpraHg38?.chr),
  );
}

export function searchEntries<Searched extends Entry>(entries: readonly Searched[], text: string): Searched[] {
  const typed = readVariant(text);
  const wanted = (typed ? variantText(typed) : text.trim()).toLowerCase();
  return entries.filter((entry) => {
    const { hgvsc, hgvsp, geneSymbol, comment, pmids } = entry;
    // Entries name their chromosome "17" or "chr17", by where they were made.
    const id = getPrimaryId(entry);
    const texts = [id, id && `chr${id}`, hgvsc, hgvsp, geneSymbol, comment, pmids?.join(' ')];
    return texts.some((one) => one?.toLowerCase().includes(wanted));
  });
}

export function exportFileName(name: string | undefined, id: number | string): string {
  return `${(name || 'variants-list').replace(/[^a-zA-Z0-9_-]/gu, '_')}-${id}.json`;
}
