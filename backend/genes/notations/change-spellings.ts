// One change has several names, and each annotator keeps to one of them.
import { residueLetter, residueName, reverseComplement } from '#shared/genetic-code';
import type { GenomicVariant } from '#shared/genome-records';
import { trimmed } from '../variant-alleles.ts';

const WITH_BASES = /(del|dup|inv)([ACGT]+)(?=ins|$)/;

/** "p.V600E" is "p.Val600Glu" too, and "c.35delG" is "c.35del". A "%" stands for any text. */
export function spellingsOf(change: string): string[] {
  return [...new Set(change.startsWith('p.') ? proteinSpellings(change) : codingSpellings(change))];
}

function proteinSpellings(change: string): string[] {
  const bare = change.replace(/[()[\]]/g, '');
  // The "Vfs" of "G12Vfs*2" is no residue, and its "V" is one.
  const long = bare.replace(/[A-Z][a-z]{2}|[A-Z*]/g, (word) => {
    const [letter = '', ...rest] = word;
    return residueLetter(word) ? word : `${residueName(letter === 'X' ? '*' : letter) ?? letter}${rest.join('')}`;
  });
  const short = long.replace(/[A-Z][a-z]{2}/g, (name) => residueLetter(name) ?? name);
  const named = [long, long.replaceAll('Ter', '*'), short, short.replaceAll('*', 'X')];
  // VEP writes "=" so.
  return [change, ...named, ...named.map((one) => one.replace('=', '%3D'))];
}

function codingSpellings(change: string): string[] {
  const bare = change.replace(WITH_BASES, '$1');
  return [change, bare, ...(/(del|dup)$/.test(bare) ? ['A', 'C', 'G', 'T'].map((base) => `${bare}${base}%`) : [])];
}

/** Whether the alleles are a deletion or a duplication where the name says so, and of the bases that it writes out. */
export function fitsName(variant: GenomicVariant, change: string): boolean {
  const [, kind, stated] = /^[cn]\..*(del|dup)([ACGT]*)$/.exec(change) ?? [];
  if (!kind) return true;
  const { ref, alt } = trimmed(variant);
  const [changed, other] = kind === 'del' ? [ref, alt] : [alt, ref];
  // In a repeat, a file may begin the same change at another base.
  const isRotated = (bases: string) => bases.length === changed.length && (changed + changed).includes(bases);
  return changed !== '' && other === '' && (!stated || isRotated(stated) || isRotated(reverseComplement(stated)));
}
