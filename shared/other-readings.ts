import type { ConversionResult } from '#shared/genome-records';
import { variantText } from '#shared/variant-text';

/** Where a text can mean several variants and the first is shown. It names the others: one of them may be the one that is meant. */
export function otherReadingsNote({ variants = [] }: ConversionResult): string | undefined {
  const others = variants.slice(1).map(variantText);
  return others.length > 0 ? `It can also mean ${others.join(', ')}.` : undefined;
}
