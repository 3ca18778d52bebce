export interface TypedRegion {
  /** As typed. */
  chr: string;
  /** Both ends are included. */
  start: number;
  end: number;
}

/** Reads "7:100-200", "chr7 100 200", "X|5|9" and "7-100". */
export function readPositionQuery(query: string): TypedRegion | undefined {
  const [, chr, from, to = from] = /^(\w+)[\s:|-]+(\d{1,15})(?:[\s:|-]+(\d{1,15}))?$/.exec(query) ?? [];
  const [start, end] = [Number(from), Number(to)];
  return chr && start <= end ? { chr, start, end } : undefined;
}

export function regionTitle({ chr, start, end }: TypedRegion): string {
  return `Region ${chr}-${start}${end === start ? '' : `-${end}`}`;
}

/** A quarter more on each side, and always the whole last base. The browser itself widens a single position. */
export function windowAround({ start, end }: TypedRegion): { start: number; end: number } {
  const margin = end === start ? 0 : Math.max((end - start) / 4, 1);
  return { start: start - margin, end: end + margin };
}

/** The page that answers a typed variant. */
export function pageOfQuery(query: string): '/cnv' | '/variant' {
  return /^(DEL|DUP|INV|CNV)[^A-Za-z0-9]/.test(query) ? '/cnv' : '/variant';
}
