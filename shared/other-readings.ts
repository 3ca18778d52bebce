import type { ConversionResult } from '#shared/genome-records';

/** Where a text can mean several variants and the first is shown. It names the others: one of them may be the one that is meant. */
export function otherReadingsNote({ variants = [] }: ConversionResult): string | undefined {
  const others = variants.slice(1).map(({ chr, pos, ref, alt }) => [chr, pos, ref, alt].join('-'));
  return others.length > 0 ? `It can also mean ${others.join(', ')}.` : undefined;
}
