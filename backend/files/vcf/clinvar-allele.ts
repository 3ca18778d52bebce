// Whose class ClinVar's is. Tools copy its values to a line as a whole, also where it knows only one of the line's alleles.
import { PERHAPS_ANOTHERS } from '#shared/gravest-first';
import { isPlaceholder } from './allele-names.ts';
import { changeOfAllele, changeOfName, changesAlike, changesAsMany } from './changed-bases.ts';
import { ALT, infoSlot, REF, type VcfLine } from './vcf-line.ts';

export type ClinvarOwner = 'own' | 'another' | 'perhaps another';

export class ClinvarAllele {
  /** `CLNHGVS` names the change, and the older `CLNALLE` the allele's number in the line. */
  readonly #nameSlot: number;
  readonly #numberSlot: number;
  #names: string[] = [];
  #place = -1;

  constructor(infoKeys: readonly string[]) {
    const slotOf = (name: RegExp) => {
      const index = infoKeys.findIndex((key) => name.test(key));
      return index < 0 ? -1 : infoSlot(index);
    };
    this.#nameSlot = slotOf(/(^|_)CLNHGVS$/i);
    this.#numberSlot = slotOf(/(^|_)CLNALLE$/i);
  }

  /** Whether what ClinVar's keys say is about the row. `wasSplit`: the line had more alleles when it was annotated. */
  ownerOn(line: VcfLine, allele: number, wasSplit: boolean): ClinvarOwner {
    const { text, fields } = line;
    const alts = fields.text(text, ALT).split(',');
    const ref = fields.text(text, REF);
    this.#names = listAt(line, this.#nameSlot);
    // The numbers on a line that was split are those of the old line.
    const numbers = alts.length > 1 ? listAt(line, this.#numberSlot) : [];
    /** Its place among those that ClinVar knows; -1 if it isn't one of them, and undefined where that is open. */
    const placeOf = (alt: string, index: number): number | undefined => {
      const fits = this.#names.map((name) => isNameOf(name, ref, alt));
      const place = Math.max(fits.indexOf(true), numbers.indexOf(String(index + 1)));
      return place >= 0 || (fits.length + numbers.length > 0 && !fits.includes(undefined)) ? place : undefined;
    };

    const place = placeOf(alts[allele] ?? '', allele);
    this.#place = place ?? -1;
    if (this.#place >= 0) return 'own';
    if (isPlaceholder(alts[allele] ?? '')) return 'another';
    const isAlone = alts.filter((alt) => !isPlaceholder(alt)).length < 2;
    if (place === undefined) return isAlone && !wasSplit ? 'own' : 'perhaps another';
    // Where ClinVar names none of the line's alleles, it may well mean one of them.
    return isAlone || alts.some((alt, index) => (placeOf(alt, index) ?? -1) >= 0) ? 'another' : 'perhaps another';
  }

  /** Where the row's value lies in a list that has one for each allele that ClinVar knows. */
  listedPlace(list: string): { start: number; end: number } | undefined {
    const items = list.split(/,(?!_)/);
    const own = items[this.#place];
    if (items.length !== this.#names.length || items.length < 2 || own === undefined) return undefined;
    const start = items.slice(0, this.#place).reduce((sum, { length }) => sum + length + 1, 0);
    return { start, end: start + own.length };
  }
}

/**
 * Of "1|Benign,2|Pathogenic", as Illumina wrote it, the class of the allele with that place among `count`. Undefined for a
 * text without such numbers.
 */
export function numberedClass(list: string, allele: number, count: number, wasSplit: boolean): string | undefined {
  const items = list.split(',').map((item) => /^(\d+)\|([a-z].*)$/i.exec(item));
  const numbers = items.map((item) => item?.[1]);
  if (numbers.includes(undefined)) return undefined;
  const own = items.filter((item) => count === 1 || item?.[1] === String(allele + 1)).map((item) => item?.[2]);
  // A number beyond the line's alleles is that of the line before it was split.
  const isOpen = count === 1 && (wasSplit || numbers.some((number) => number !== '1'));
  return (isOpen ? `${PERHAPS_ANOTHERS}, ` : '') + own.join();
}

function listAt({ text, values }: VcfLine, slot: number): string[] {
  return slot < 0 || values.isMissing(text, slot) ? [] : values.text(text, slot).split(/[,|]/);
}

/** Undefined for a name that doesn't tell which bases are changed. */
function isNameOf(name: string, ref: string, alt: string): boolean | undefined {
  const [own, told] = [changeOfAllele(ref, alt), changeOfName(name)];
  if (!own || !told) return undefined;
  const isAsMany = changesAsMany(own, told);
  return isAsMany && changesAlike(own, told);
}
