// How people and Mirevo itself write a variant or a region: in addresses, links, lists and reports, and in what is typed
// or pasted. Names and alleles come back in the letter case in which they were written.
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import { withoutEnd } from '#shared/without-end';

export type VariantParts = Record<'chr' | 'pos' | 'ref' | 'alt', string>;

/** "chr17-43044295-G-A". An allele may be empty, and rows and unread answers may lack any part. */
export function variantText({
  chr,
  pos,
  ref,
  alt,
}: { readonly [part in keyof VariantParts]?: string | number }): string {
  return [chr, pos, ref, alt].join('-');
}

/** Contigs such as "HLA-A*01:01:01:01" have separators in their names. */
const HLA = 'HLA-[\\w*:]*\\w';

/** What `variantText` wrote, taken apart and not judged. Undefined for fewer than four parts. */
export function variantParts(text: string): VariantParts | undefined {
  const [chr = '', pos = '', ref = '', ...alt] = text.trim().split(/(?<!^HLA)-/);
  return alt.length > 0 ? { chr, pos, ref, alt: alt.join('-') } : undefined;
}

/** Typesetters put longer dashes where a minus was typed. */
const SIGN = '[-–—:>/,]';
const GAP = `(?:${SIGN}|\\s)+`;
const PLACE = `(${HLA}|[\\w.]+)${GAP}(\\d+)`;
const BASES = '([ACGTN]+)';
/** A line of a VCF has an ID or "." between position and alleles, and "*" where a longer deletion takes the base. */
const SUBSTITUTION = `${PLACE}(?:${SIGN}|[.\\s])*(?:rs\\d+${GAP})?${BASES}${GAP}([ACGTN]+|\\*)`;
const VARIANTS = [
  new RegExp(`^${SUBSTITUTION}$`, 'i'),
  new RegExp(`^${PLACE}${GAP}${BASES}\\s*${SIGN}+()$`, 'i'),
  new RegExp(`^${PLACE}\\s*${SIGN}{2,}\\s*()${BASES}$`, 'i'),
];
const WITHIN = new RegExp(`(?<![\\w.,])${SUBSTITUTION}(?!\\w)`, 'i');

/**
 * "2-166000000-C-T", "chr2:166,000,000 C>T" and the cells of a sheet. One allele may be empty. Whether there is such a
 * chromosome is for the caller to say.
 */
export function readVariant(typed: string): GenomicVariant | undefined {
  const text = plainText(typed);
  return variantOf(VARIANTS.map((form) => form.exec(text)).find(Boolean));
}

/** The first one in a text, with both alleles. */
export function findVariant(text: string): GenomicVariant | undefined {
  return variantOf(WITHIN.exec(plainText(text)));
}

function variantOf(match: RegExpExecArray | null | undefined): GenomicVariant | undefined {
  const [, chr, pos, ref = '', alt = ''] = match ?? [];
  return chr ? { chr, pos: Number(pos), ref, alt } : undefined;
}

/** Both ends are included, and a single position has no `end`. */
export interface TypedRegion {
  chr: string;
  start: number;
  end?: number;
}

/** As `regionText` writes it, a name may hold most signs: in "LG-1:500" it is "LG-1". */
const REGION = new RegExp(`^(?:(${HLA}|[^\\s:,]+):|([\\w.]+)(?:[-–—:]|\\s)+)(\\d+)(?:(?:[-–—:_]|\\s|\\.\\.)+(\\d+))?$`);

/** "1:226 811" and "1:1000,2000" may each be one position or two. */
const ONE_OR_TWO = /: ?\d{1,3}(?: \d{3})+$|^[^,]*[^,\d]\d+(?:,\d+)+$/;

export const regionText = ({ chr, start, end }: GenomicRange) => `${chr}:${start}-${end}`;

/** "chr7:100-200", "7 1,000..2,000" and "7-100-200", and without an end "chr7:100". Neither is compared with the other. */
export function readRegion(typed: string): TypedRegion | undefined {
  const text = plainText(typed);
  if (ONE_OR_TWO.test(text)) return undefined;
  const [, written, typedName, start, end] = REGION.exec(text.replace(/(?<=\d),(?=\d)/g, '')) ?? [];
  const chr = written ?? typedName;
  return chr ? { chr, start: Number(start), ...(end && { end: Number(end) }) } : undefined;
}

const GROUPED_DIGITS = /(?<![a-z\d,])\d{1,3}(?:,\d{3})+(?!,?\d)/gi;

const QUOTATION_MARK = /["'“”„‘’«»]/;

/** Without what follows it in a sentence. After a sign or a blank, a full stop is the allele of a VCF. */
function withoutPunctuation(text: string): string {
  const bare = withoutEnd(text.trimStart(), /[\s,;]/);
  return /[^\s.:>/,–—-]\.$/.test(bare.slice(-2)) ? bare.slice(0, -1) : bare;
}

/**
 * Without what a text brings along from a PDF, a table or a sentence, and signs that nobody sees, and with plain dashes,
 * stars, blanks and numbers.
 */
export function plainText(copied: string): string {
  const text = withoutPunctuation(copied.replace(/\p{Cf}/gu, ''));
  const isQuoted = text.length > 1 && [text.charAt(0), text.slice(-1)].every((end) => QUOTATION_MARK.test(end));
  return (isQuoted ? withoutPunctuation(text.slice(1, -1)) : text)
    .replace(/[‐‑−]/g, '-')
    .replaceAll('→', '>')
    .replaceAll('∗', '*')
    .replace(GROUPED_DIGITS, (digits) => digits.replaceAll(',', ''))
    .replace(/\s+/g, ' ');
}
