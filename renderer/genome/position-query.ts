import type { GenomicRange } from '#shared/genome-records';
import { readRegion } from '#shared/variant-text';

/** Any of these signs parts them: "X|5|9", "7-100:200". The name of the chromosome stays as typed. */
export function readPositionQuery(query: string): GenomicRange | undefined {
  const { chr, start = 0, end = start } = readRegion(query.replace(/[|:]/g, ' ')) ?? {};
  return chr && start <= end && Number.isSafeInteger(end) ? { chr, start, end } : undefined;
}

export function regionTitle({ chr, start, end }: GenomicRange): string {
  return `Region ${chr}-${start}${end === start ? '' : `-${end}`}`;
}

/** A quarter more on each side, and always the whole last base. The browser itself widens a single position. */
export function windowAround({ start, end }: GenomicRange): { start: number; end: number } {
  const margin = end === start ? 0 : Math.max((end - start) / 4, 1);
  return { start: start - margin, end: end + margin };
}

/** The page that answers a typed variant. */
export function pageOfQuery(query: string): '/cnv' | '/variant' {
  return /^(DEL|DUP|INV|CNV)[^A-Za-z0-9]/.test(query) ? '/cnv' : '/variant';
}
