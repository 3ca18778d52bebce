import type { CnvRange } from '#shared/cnv-record';

/** A contig keeps its whole name: "chr6_GL000250v2_alt:100-200" is not chr6 from 250 on. */
const RANGE_TEXT =
  /^(del|dup)?[\s:_-]*([a-z\d]+(?:_[a-z\d]+_(?:random|alt|fix|hap\d))?).*?(\d+).*?(\d+)\s*(del|dup)?$/is;

/** Tried first: on a long run of digits, `RANGE_TEXT` takes minutes to find that the end is wrong. */
const RANGE_ENDING = /\d\s*(del|dup)?$/i;

/** "del 7-72846244-74187855", "chr7:72,846,244-74,187,855 dup". Whether there is such a place, the service says. */
export function parseRangeString(text: string, genome: string): CnvRange | undefined {
  const bare = text.replace(/[,.]/g, '').trim();
  if (!RANGE_ENDING.test(bare)) return undefined;
  const [, prefix, chr, start, end, suffix] = RANGE_TEXT.exec(bare) ?? [];
  if (!chr) return undefined;
  const range = { chr, start: Number(start), end: Number(end), genome };
  const svtype = (prefix ?? suffix)?.toUpperCase();
  return svtype === 'DEL' || svtype === 'DUP' ? { ...range, svtype } : range;
}
