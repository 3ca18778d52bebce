// Which entries of an annotation field are a row's own, and which of them it shows.
import { CONSEQUENCE_TERMS, IMPACTS } from '#shared/consequence-terms';
import { CONSEQUENCE_PARTS, IMPACT_PARTS, partIndex, type AnnotationField } from './annotation-fields.ts';
import { ALT, AMPERSAND, BAR, COMMA, find, isMissing, KeyTable, POS, REF, sameBytes, STAR } from './vcf-line.ts';
import { wholeNumber, type VcfLine } from './vcf-line.ts';

const DASH = Buffer.from('-');
const AT_SIGN = 64;

const IMPACT_NAMES = new KeyTable(IMPACTS);
const TERM_NAMES = new KeyTable(CONSEQUENCE_TERMS.flatMap(({ spellings }) => spellings));
const TERM_RANKS = CONSEQUENCE_TERMS.flatMap(({ spellings }, rank) => spellings.map(() => rank));
const UNKNOWN_TERM = CONSEQUENCE_TERMS.length;

/** Between equally severe entries, the one that has the earliest of these filled in is shown. */
const TIE_BREAKERS = ['PICK', 'MANE_SELECT', 'MANE', 'MANE_PLUS_CLINICAL', 'CANONICAL'];

export class TranscriptEntries {
  readonly field: AnnotationField;
  /** The entries of the allele that was chosen last, in the file's order. */
  readonly own: number[] = [];
  /** The most severe of them; -1 for none. */
  shown = -1;
  /** Whether an entry was met that only names the record which holds the consequence. */
  hasPointers = false;
  readonly #impacts: number[] = [];
  readonly #terms: number[] = [];
  /** Where each part of each entry starts, and which of these is an entry's first. Both end with one more. */
  #partStarts = new Int32Array(0);
  readonly #firstParts: number[] = [];
  #count = 0;
  readonly #parts;

  constructor(field: AnnotationField) {
    const part = (...names: string[]) => partIndex(field.parts, names);
    this.field = field;
    this.#parts = {
      allele: part('Allele'),
      alleleNumber: part('ALLELE_NUM'),
      dnaChange: part('dna_change'),
      consequence: part(...CONSEQUENCE_PARTS),
      impact: part(...IMPACT_PARTS),
      tieBreakers: TIE_BREAKERS.map((name) => part(name)).filter((index) => index >= 0),
    };
  }

  read({ text, values }: VcfLine): void {
    const start = values.start(this.field.slot);
    const end = values.end(this.field.slot);
    this.#count = 0;
    if (isMissing(text, start, end)) return;
    if (this.#partStarts.length < end - start + 2) this.#partStarts = new Int32Array(2 * (end - start + 2));
    const starts = this.#partStarts;
    const firstParts = this.#firstParts;
    let parts = 1;
    let entries = 1;
    starts[0] = start;
    firstParts[0] = 0;
    for (let at = start; at < end; at++) {
      const byte = text[at];
      if (byte === BAR) starts[parts++] = at + 1;
      else if (byte === COMMA) starts[(firstParts[entries++] = parts++)] = at + 1;
    }
    starts[parts] = end + 1;
    firstParts[entries] = parts;
    this.#count = entries;
  }

  choose(line: VcfLine, allele: number): void {
    this.#findOwn(line, allele);
    this.shown = -1;
    let least = Infinity;
    for (const entry of this.own) {
      const rank = this.#rank(line.text, entry);
      if (rank >= least) continue;
      least = rank;
      this.shown = entry;
    }
  }

  /** 0, like `end`, for a part that the entry does not have. */
  start(entry: number, part: number): number {
    return this.#has(entry, part) ? (this.#partStarts[(this.#firstParts[entry] ?? 0) + part] ?? 0) : 0;
  }

  end(entry: number, part: number): number {
    return this.#has(entry, part) ? (this.#partStarts[(this.#firstParts[entry] ?? 0) + part + 1] ?? 0) - 1 : 0;
  }

  /** Of an own entry: a place in `IMPACTS`, or the one after the last when the entry tells none. */
  impact(entry: number): number {
    return entry < 0 ? Infinity : (this.#impacts[entry] ?? IMPACTS.length);
  }

  /** How the shown entry counts against another field's. SnpEff rates it LOW to lie in an annotated stretch of a protein. */
  get weight(): number {
    const impact = this.impact(this.shown);
    return IMPACTS[impact] === 'LOW' && this.#terms[this.shown] === UNKNOWN_TERM ? impact + 1 : impact;
  }

  #has(entry: number, part: number): boolean {
    return entry >= 0 && part >= 0 && (this.#firstParts[entry] ?? 0) + part < (this.#firstParts[entry + 1] ?? 0);
  }

  /** The lower, the more severe. */
  #rank(text: Buffer, entry: number): number {
    const { consequence, impact: impactPart, tieBreakers } = this.#parts;
    let term = UNKNOWN_TERM;
    for (let from = this.start(entry, consequence), end = this.end(entry, consequence), to; from < end; from = to + 1) {
      to = find(text, AMPERSAND, from, end);
      this.hasPointers ||= text[from] === AT_SIGN;
      const known = TERM_NAMES.indexOf(text, text[from] === STAR ? from + 1 : from, to);
      if (known >= 0) term = Math.min(term, TERM_RANKS[known] ?? term);
    }
    const stated = IMPACT_NAMES.indexOf(text, this.start(entry, impactPart), this.end(entry, impactPart));
    const impact = stated >= 0 ? stated : (CONSEQUENCE_TERMS[term]?.impact ?? IMPACTS.length);
    this.#impacts[entry] = impact;
    this.#terms[entry] = term;

    let rank = impact * (UNKNOWN_TERM + 1) + term;
    for (const part of tieBreakers)
      rank = 2 * rank + Number(isMissing(text, this.start(entry, part), this.end(entry, part)));
    return rank;
  }

  #findOwn(line: VcfLine, allele: number): void {
    const { text, alleles } = line;
    const parts = this.#parts;
    const start = alleles.start(allele);
    const end = alleles.end(allele);
    const named = (name: Buffer, nameStart: number, nameEnd: number) =>
      this.#keep(parts.allele, (from, to) => sameBytes(text, from, to, name, nameStart, nameEnd));
    const keepAll = () => this.#keep(0, () => true);

    this.own.length = 0;
    if (this.#count === 0) return;
    if (alleles.count > 1 && parts.dnaChange >= 0) {
      // Only a coding entry of bcftools says whose it is. The others hold for the place, whatever the allele.
      const change = `${line.fields.text(text, POS)}${line.fields.text(text, REF)}>${alleles.text(text, allele)}`;
      const isOwn = (from: number, to: number) => text.toString('latin1', from, to).split('+').includes(change);
      return void this.#keep(parts.dnaChange, (from, to) => from === to || isOwn(from, to));
    }
    // The numbers on a line that was split after it was annotated are those of the old line.
    const numbered = (from: number, to: number) => wholeNumber(text, from, to) === allele + 1;
    if (alleles.count > 1 && this.#keep(parts.alleleNumber, numbered)) return;
    if (parts.allele < 0 || (alleles.count === 1 && isBreakend(text, start, end))) return void keepAll();

    const trimmed = this.field.annotator === 'vep' && text[start] !== STAR && losesFirstBase(line);
    if (trimmed && (end > start + 1 ? named(text, start + 1, end) : named(DASH, 0, 1))) return;
    if (named(text, start, end)) return;
    if (alleles.count === 1 && hasOtherSpellings(line) && this.#namesOneAllele(text)) keepAll();
  }

  /** A line that was split after it was annotated still has the entries of all the old line's alleles. */
  #namesOneAllele(text: Buffer): boolean {
    const name = (entry: number) =>
      text.toString('latin1', this.start(entry, this.#parts.allele), this.end(entry, this.#parts.allele));
    return new Set(Array.from({ length: this.#count }, (_, entry) => name(entry))).size === 1;
  }

  /** Takes the entries whose given part fits as the allele's own; false when there is none. */
  #keep(part: number, fits: (start: number, end: number) => boolean): boolean {
    for (let entry = 0; part >= 0 && entry < this.#count; entry++) {
      if (fits(this.start(entry, part), this.end(entry, part))) this.own.push(entry);
    }
    return this.own.length > 0;
  }
}

/** VEP annotates both of its ends, each under an allele name of its own. */
function isBreakend(text: Buffer, start: number, end: number): boolean {
  return end - start > 4 && /[[\]]/.test(text.toString('latin1', start, end));
}

/** "<DEL>" is also written "deletion", an indel trimmed further, "g" as "G". A plain base and "*" have one name. */
function hasOtherSpellings({ text, fields }: VcfLine): boolean {
  const [ref, alt] = [fields.text(text, REF), fields.text(text, ALT)];
  return alt !== '*' && !(ref.length === 1 && /^[ACGT]$/.test(alt));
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
