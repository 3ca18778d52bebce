// Some tools split a line by allele and leave the lists whole that had a value for each. What the file says of the line
// as it was then tells which value is this allele's.
import type { GenomicVariant } from '#shared/genome-records';
import { trimmed, variantIdentity } from '../../genes/variant-alleles.ts';

/** The allele's place among `count` original ones; undefined where the file leaves it open. */
export function originalPlace(info: string, allele: GenomicVariant, count: number): number | undefined {
  const valueOf = (key: string) => new RegExp(`(?:^|;)${key}=([^;]+)`).exec(info)?.[1];
  const place = placeInRecord(valueOf('OLD_MULTIALLELIC') ?? valueOf('OLD_VARIANT') ?? '', allele, count);
  // As freebayes describes each allele.
  const placeAmong = (items: string[] = [], own: string | undefined) =>
    items.length === count && own && items.indexOf(own) === items.lastIndexOf(own) ? items.indexOf(own) : -1;
  return [
    place,
    placeAmong(valueOf('CIGAR')?.split(','), cigarOf(allele)),
    placeAmong(valueOf('TYPE')?.split(','), typeOf(allele)),
  ].find((one) => one >= 0);
}

/** Of "chr1:100:CA/C/CAA", or as bcftools has it "chr1|100|CA|C,CAA|2" with the number of the allele. -1 without it. */
function placeInRecord(record: string, allele: GenomicVariant, count: number): number {
  const [, pos, ref = '', alts = '', used] = /[:|](\d+)[:|](\w+)[/|]([^|]+)(?:\|(\d+))?$/.exec(record) ?? [];
  const originals = alts.split(/[/,]/);
  if (originals.length !== count) return -1;
  if (used) return Number(used) - 1;
  const own = variantIdentity(allele);
  return originals.findIndex((alt) => variantIdentity({ ...allele, pos: Number(pos), ref, alt }) === own);
}

/** Undefined where bases are replaced by others of another number, which can be aligned in several ways. */
function cigarOf(allele: GenomicVariant): string | undefined {
  const { ref, alt } = allele;
  if (ref.length === alt.length) {
    const marks = Array.from(ref, (base, index) => (base === alt[index] ? 'M' : 'X')).join('');
    return marks.replace(/M+|X+/g, (run) => `${run.length}${run[0]}`);
  }
  const change = trimmed(allele);
  if (change.ref && change.alt) return undefined;
  const head = change.pos - allele.pos;
  const tail = ref.length - head - change.ref.length;
  const middle = change.ref ? `${change.ref.length}D` : `${change.alt.length}I`;
  return `${head > 0 ? `${head}M` : ''}${middle}${tail > 0 ? `${tail}M` : ''}`;
}

function typeOf(allele: GenomicVariant): string {
  const { ref, alt } = trimmed(allele);
  if (!ref || !alt) return ref ? 'del' : 'ins';
  const allDiffer = ref.length === alt.length && Array.from(ref).every((base, index) => base !== alt[index]);
  return allDiffer ? (ref.length === 1 ? 'snp' : 'mnp') : 'complex';
}
