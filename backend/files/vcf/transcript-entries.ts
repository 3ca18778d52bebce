// Which entries of an annotation field are a row's own, and which of them it shows.
import { CONSEQUENCE_TERMS, IMPACTS } from '#shared/consequence-terms';
import { otherNames, isPlaceholder } from './allele-names.ts';
import {
  CONSEQUENCE_PARTS,
  hasFittingLength,
  IMPACT_PARTS,
  partIndex,
  trustedParts,
  type AnnotationField,
} from './annotation-fields.ts';
import { pointedField } from './pointed-record.ts';
import { ALT, AMPERSAND, BAR, CHROM, COMMA, find, isMissing, KeyTable, POS, REF, sameBytes, STAR } from './vcf-line.ts';
import { wholeNumber, type VcfLine } from './vcf-line.ts';

const DASH = Buffer.from('-');
const [MINUS, AT_SIGN] = [45, 64];

const IMPACT_NAMES = new KeyTable(IMPACTS);
const TERM_NAMES = new KeyTable(CONSEQUENCE_TERMS.flatMap(({ spellings }) => spellings));
const TERM_RANKS = CONSEQUENCE_TERMS.flatMap(({ spellings }, rank) => spellings.map(() => rank));
const UNKNOWN_TERM = CONSEQUENCE_TERMS.length;

/**
 * SnpEff notes that a variant lies in a known stretch of a protein, even from an intron, and rates that up to HIGH. Such
 * an entry has no protein change and may name no transcript, so the one beside it that tells the effect is shown.
 */
const SITE_NOTES = new KeyTable(['sequence_feature', 'structural_interaction_variant', 'protein_protein_contact']);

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
  /** Whether an allele was met for which no entry could be told to be its own. */
  hasStrays = false;
  readonly #impacts: number[] = [];
  readonly #weights: number[] = [];
  /** Where each part of each entry starts, and which of these is an entry's first. Both end with one more. */
  #partStarts = new Int32Array(0);
  readonly #firstParts: number[] = [];
  /** How many parts of each entry are read. */
  readonly #partCounts: number[] = [];
  #count = 0;
  /** Whether the entries are those of the record that this one points to. */
  #areBorrowed = false;
  readonly #parts;
  readonly #onMisfit;

  /** `onMisfit` is told the place of each record with an entry that has another number of parts than the header. */
  constructor(field: AnnotationField, onMisfit: (record: string) => void) {
    this.#onMisfit = onMisfit;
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

  read(line: VcfLine): void {
    const { text, values } = line;
    let start = values.start(this.field.slot);
    let end = values.end(this.field.slot);
    this.#count = 0;
    if (isMissing(text, start, end)) return;
    const pointed = text[start] === AT_SIGN && pointedField(line, this.field.id, values.text(text, this.field.slot));
    this.#areBorrowed = Boolean(pointed);
    if (pointed) [start, end] = pointed;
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
    for (let entry = 0; entry < entries; entry++) {
      const count = (firstParts[entry + 1] ?? 0) - (firstParts[entry] ?? 0);
      this.#partCounts[entry] = hasFittingLength(this.field, count) ? count : this.#trusted(line, entry);
    }
  }

  choose(line: VcfLine, allele: number): void {
    const areCertain = this.#findOwn(line, allele);
    this.shown = -1;
    let least = Infinity;
    for (const entry of this.own) {
      const rank = this.#rank(line.text, entry);
      if (rank >= least || !areCertain) continue;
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

  /** How the shown entry counts against another field's. */
  get weight(): number {
    return this.#weights[this.shown] ?? Infinity;
  }

  #has(entry: number, part: number): boolean {
    return entry >= 0 && part >= 0 && part < (this.#partCounts[entry] ?? 0);
  }

  #trusted({ text, fields }: VcfLine, entry: number): number {
    const start = this.#partStarts[this.#firstParts[entry] ?? 0] ?? 0;
    const end = (this.#partStarts[this.#firstParts[entry + 1] ?? 0] ?? 0) - 1;
    // A list may end with a comma.
    if (isMissing(text, start, end)) return 0;
    this.#onMisfit(`${fields.text(text, CHROM)}:${fields.text(text, POS)}`);
    return trustedParts(this.field, text.toString('latin1', start, end));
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

    const isNote =
      term === UNKNOWN_TERM &&
      SITE_NOTES.indexOf(text, this.start(entry, consequence), this.end(entry, consequence)) >= 0;
    const weight = isNote ? IMPACTS.length : impact;
    this.#weights[entry] = weight;

    let rank = weight * (UNKNOWN_TERM + 1) + term;
    for (const part of tieBreakers)
      rank = 2 * rank + Number(isMissing(text, this.start(entry, part), this.end(entry, part)));
    return rank;
  }

  /** False when the entries that were taken may as well be another allele's: filters find them, but none is shown. */
  #findOwn(line: VcfLine, allele: number): boolean {
    const { text, alleles } = line;
    const parts = this.#parts;
    const start = alleles.start(allele);
    const end = alleles.end(allele);

    this.own.length = 0;
    if (this.#count === 0) return true;
    if ((alleles.count > 1 || this.#areBorrowed) && parts.dnaChange >= 0) {
      // Only a coding entry of bcftools says whose it is. The others hold for the place, whatever the allele.
      const change = `${line.fields.text(text, POS)}${line.fields.text(text, REF)}>${alleles.text(text, allele)}`;
      const isOwn = (from: number, to: number) => text.toString('latin1', from, to).split('+').includes(change);
      const found = this.#keep(parts.dnaChange, (from, to) => (from === to && !this.#areBorrowed) || isOwn(from, to));
      this.hasPointers ||= this.#areBorrowed && !found;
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
    for (let entry = 0; part >= 0 && entry < this.#count; entry++) {
      const isReadable = (this.#partCounts[entry] ?? 0) > 0;
      if (isReadable && fits(this.start(entry, part), this.end(entry, part))) this.own.push(entry);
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
