// When two variants change one codon, bcftools writes the consequence at one of them, and "@position" at the other.
import { CHROM, type VcfLine } from './vcf-line.ts';

const LINE_END = 10;

/**
 * Where the field `id` lies in the record that all of `pointers` name. It is looked for in the piece of the file that
 * is being read, which nearly always holds both.
 */
export function pointedField({ text, fields }: VcfLine, id: string, pointers: string): [number, number] | undefined {
  const position = /^@(\d+)(,@\1)*$/.exec(pointers)?.[1];
  if (!position) return undefined;
  const opening = `${fields.text(text, CHROM)}\t${position}\t`;
  const before = text.lastIndexOf(opening, fields.start(CHROM));
  const start = before >= 0 ? before : text.indexOf(opening, fields.start(CHROM));
  const end = text.indexOf(LINE_END, start);
  if (start < 0 || end < 0 || (start > 0 && text[start - 1] !== LINE_END)) return undefined;
  const value = new RegExp(`(?<=[\\t;]${id.replace(/\W/g, '.')}=)[^\\t;]+`).exec(text.toString('latin1', start, end));
  return value ? [start + value.index, start + value.index + value[0].length] : undefined;
}
