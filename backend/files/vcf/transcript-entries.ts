// Which entries of an annotation field are a row's own, and which of them it shows.
import { IMPACTS } from '#shared/consequence-terms';
import { otherNames, isPlaceholder } from './allele-names.ts';
import { EntryParts } from './entry-parts.ts';
import { ShownEntry } from './shown-entry.ts';
import { ALT, find, POS, REF, sameBytes, STAR, wholeNumber, type VcfLine } from './vcf-line.ts';

const DASH = Buffer.from('-');
const MINUS = 45;

export class TranscriptEntries extends EntryParts {
  /** The entries of the allele that was chosen last, in the file's order. */
  readonly own: number[] = [];
  /** The one of them that the row shows; -1 for none. */
  shown = -1;
  /** Whether an allele was met for which no entry could be told to be its own. */
  hasStrays = false;
  readonly #ranks = new ShownEntry(this);
  readonly #parts;

  constructor(...args: ConstructorParameters<typeof EntryParts>) {
    super(...args);
    const part = (name: string) => this.field.parts.indexOf(name);
    this.#parts = { allele: part('Allele'), alleleNumber: part('ALLELE_NUM'), dnaChange: part('dna_change') };
  }

  choose(line: VcfLine, allele: number): void {
    const areCertain = this.#findOwn(line, allele);
    const shown = this.#ranks.among(this.own);
    this.shown = areCertain ? shown : -1;
  }

  /** Of an own entry: a place in `IMPACTS`, or the one after the last when the entry tells none. */
  impact(entry: number): number {
    return entry < 0 ? Infinity : (this.#ranks.impacts[entry] ?? IMPACTS.length);
  }

  /** How the shown entry counts against another field's. */
  get weight(): number {
    return this.#ranks.weights[this.shown] ?? Infinity;
  }

  /** False when the entries that were taken may as well be another allele's: filters find them, but none is shown. */
  #findOwn(line: VcfLine, allele: number): boolean {
    const { text, alleles } = line;
    const parts = this.#parts;
    const start = alleles.start(allele);
    const end = alleles.end(allele);

    this.own.length = 0;
    if (this.count === 0) return true;
    if ((alleles.count > 1 || this.areBorrowed) && parts.dnaChange >= 0) {
      // Only a coding entry of bcftools says whose it is. The others hold for the place, whatever the allele.
      const change = `${line.fields.text(text, POS)}${line.fields.text(text, REF)}>${alleles.text(text, allele)}`;
      const isOwn = (from: number, to: number) => text.toString('latin1', from, to).split('+').includes(change);
      const found = this.#keep(parts.dnaChange, (from, to) => (from === to && !this.areBorrowed) || isOwn(from, to));
      this.hasPointers ||= this.areBorrowed && !found;
      return true;
    }
    // The numbers on a line that was split after it was annotated are those of the old line.
    if (alleles.count > 1 && this.end(0, parts.alleleNumber) > this.start(0, parts.alleleNumber)) {
      this.#keep(parts.alleleNumber, (from, to) => wholeNumber(text, from, to) === allele + 1);
      return true;
    }
    if (parts.allele < 0 || (alleles.count === 1 && isBreakend(text, start, end))) return this.#keep(0, () => true);

    const trimmed = this.field.annotator === 'vep' && text[start] !== STAR && losesFirstBase(line);
    const isDeletion = trimmed && end === start + 1;
    const isNamed = (from: number, to: number) =>
      isDeletion
        ? sameBytes(text, from, to, DASH, 0, 1)
        : // SnpEff's "G-C" is the tumour's G, compared with the germline's C.
          sameBytes(text, from, find(text, MINUS, from, to), text, trimmed ? start + 1 : start, end);
    return this.#keep(parts.allele, isNamed) || this.#findByOtherNames(line, allele, trimmed);
  }

  #findByOtherNames(line: VcfLine, allele: number, trimmed: boolean): boolean {
    const { text, alleles, fields } = line;
    const part = this.#parts.allele;
    const ref = fields.text(text, REF);
    const alts = fields.text(text, ALT).split(',');
    const alt = alts[allele] ?? '';
    if (isPlaceholder(alt)) return true;

    const siblings = alts.filter((other) => other !== alt);
    const taken = siblings.map((other) => (trimmed ? other.slice(1) || '-' : other));
    const keepNamed = (fits: (name: string) => boolean) =>
      this.#keep(part, (from, to) => {
        const name = text.toString('latin1', from, to);
        return !taken.includes(name) && fits(name.toUpperCase());
      });
    const siblingsNames = siblings.flatMap((other) => otherNames(ref, other));
    for (const name of otherNames(ref, alt)) {
      if (keepNamed((other) => other === name)) return !siblingsNames.includes(name) || this.#doubt();
    }

    // A line that was split and normalised after it was annotated has entries under the old line's names.
    const isBase = ref.length === 1 && /^[ACGT]$/.test(alt);
    if (!keepNamed((name) => !siblingsNames.includes(name) && !isPlaceholder(name) && (!isBase || name.includes(alt))))
      return true;
    const names = new Set(
      this.own.map((entry) => text.toString('latin1', this.start(entry, part), this.end(entry, part))),
    );
    return (alleles.count === 1 && !isBase && names.size === 1) || this.#doubt();
  }

  #doubt(): false {
    this.hasStrays = true;
    return false;
  }

  /** Takes the entries whose given part fits as the allele's own; false when there is none. */
  #keep(part: number, fits: (start: number, end: number) => boolean): boolean {
    for (let entry = 0; part >= 0 && entry < this.count; entry++) {
      if (this.isReadable(entry) && fits(this.start(entry, part), this.end(entry, part))) this.own.push(entry);
    }
    return this.own.length > 0;
  }
}

/** VEP annotates both of its ends, each under an allele name of its own. */
function isBreakend(text: Buffer, start: number, end: number): boolean {
  return end - start > 4 && /[[\]]/.test(text.toString('latin1', start, end));
}

/** VEP writes the alleles of an indel without the first base when all but "*" share it. "<NON_REF>" never does. */
function losesFirstBase({ text, fields, alleles }: VcfLine): boolean {
  let indel = false;
  for (let allele = 0; allele < alleles.count; allele++) {
    const first = text[alleles.start(allele)];
    if (first !== STAR && first !== text[fields.start(REF)]) return false;
    indel ||= alleles.end(allele) - alleles.start(allele) !== fields.end(REF) - fields.start(REF);
  }
  return indel;
}
