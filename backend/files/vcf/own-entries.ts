// Which entries of an annotation field are about a row's own allele. Lines are split, joined and trimmed after they were
// annotated, so a fitting allele name isn't enough: an entry must also change as many bases as the row does.
import type { GenomicVariant } from '#shared/genome-records';
import { variantIdentity } from '../../genes/variant-alleles.ts';
import { isPlaceholder, namesInLine, otherNames } from './allele-names.ts';
import { ALLELE_NUMBER_PARTS, partIndex } from './annotation-fields.ts';
import {
  changeOfAllele,
  changeOfCodons,
  changeOfName,
  changesAlike,
  changesAsMany,
  type BaseChange,
  type KnownChange,
} from './changed-bases.ts';
import type { EntryParts } from './entry-parts.ts';
import { ALT, POS, REF, type VcfLine } from './vcf-line.ts';

const GREATER_THAN = 62;

/**
 * "unclear" are entries that may as well be another allele's. For an "unannotated" allele the line has none, and any may
 * tell of its gene. Filters find such a row by all of them, and it shows none.
 */
export type Certainty = 'certain' | 'unclear' | 'unannotated';

export class OwnEntries {
  /** Of the allele that was asked for last, in the file's order. */
  readonly found: number[] = [];
  readonly #entries: EntryParts;
  readonly #parts;
  #position = 0;
  #ref = '';
  #alts: string[] = [];
  /** What the entries call their alleles, and for each entry the place of its name here. */
  #names: string[] = [];
  readonly #namePlaces: number[] = [];
  /** What they call the alleles of this line if it still is as it was annotated. */
  #expected: string[] = [];
  #isNamed = false;
  #isNumbered = false;
  /** Of an intron and the like bcftools tells no allele. Such lines are many, and nothing of them need be compared. */
  #isOfPlace = false;

  constructor(entries: EntryParts) {
    this.#entries = entries;
    const part = (...names: string[]) => partIndex(entries.field.parts, names);
    this.#parts = {
      allele: part('Allele'),
      number: part(...ALLELE_NUMBER_PARTS),
      dnaChange: part('dna_change'),
      codons: part('Codons'),
      hgvs: part('HGVSc', 'HGVS.c'),
      gene: part('Gene', 'SYMBOL'),
    };
  }

  /** Once for each line, when its entries have been read. */
  read({ text, fields }: VcfLine): void {
    const { allele, number, dnaChange } = this.#parts;
    this.#isOfPlace = false;
    if (this.#entries.count === 0) return;
    this.#isOfPlace = dnaChange >= 0 && !this.#entries.areBorrowed && !this.#entries.isAnyFilled(dnaChange);
    if (this.#isOfPlace) return;
    this.#position = Number(fields.text(text, POS));
    this.#ref = fields.text(text, REF).toUpperCase();
    this.#alts = fields.text(text, ALT).toUpperCase().split(',');
    this.#isNamed = dnaChange < 0 && (allele >= 0 || number >= 0);
    this.#names = [];
    if (!this.#isNamed) return;

    this.#isNumbered = number >= 0 && (allele < 0 || this.#alts.length > 1);
    if (this.#isNumbered) {
      this.#readNames(number);
      this.#expected = this.#alts.map((_, index) => String(index + 1));
      // The numbers on a line that was split or cut after it was annotated are those of the old line.
      this.#isNumbered = allele < 0 || this.#isAsAnnotated();
    }
    if (this.#isNumbered) return;
    this.#readNames(allele);
    this.#expected = namesInLine(this.#ref, this.#alts, this.#entries.field.annotator);
  }

  /** Entries about several alleles on a line with one: it was split or cut after it was annotated. */
  get areOfMoreAlleles(): boolean {
    return (
      this.#entries.count > 0 && this.#alts.length === 1 && this.#names.length > 1 && !/[[\]]/.test(this.#alts[0] ?? '')
    );
  }

  find(allele: number): Certainty {
    this.found.length = 0;
    if (this.#isOfPlace) this.#take(() => true);
    if (this.#isOfPlace || this.#entries.count === 0) return 'certain';
    const alt = this.#alts[allele] ?? '';
    const isOnly = this.#alts.length === 1;
    if (this.#parts.dnaChange >= 0) return this.#findByDnaChange(alt);
    if (!this.#isNamed) {
      const isAlone = this.#alts.filter((one) => !isPlaceholder(one)).length < 2;
      if (!isPlaceholder(alt)) this.#take(() => true);
      return isAlone || isPlaceholder(alt) ? 'certain' : 'unclear';
    }
    const isAsAnnotated = this.#isAsAnnotated();
    if (isOnly && (isAsAnnotated ? this.#isNamedAsExchange(alt) : this.#isNamedInWords(alt))) {
      this.#take(() => true);
      return 'certain';
    }

    const own = changeOfAllele(this.#ref, alt);
    if (!isAsAnnotated) return isPlaceholder(alt) ? 'certain' : this.#findInOtherLine(allele, own);
    // All entries of a name are about one allele, and most lines are whole: there the first that tells is enough.
    const expected = this.#expected[allele];
    if (!isOnly) this.#take((entry) => this.#nameOf(entry) === expected && this.#fits(entry, own) !== false);
    else if (this.#firstFits(own) !== false) this.#take(() => true);
    if (this.found.length > 0 || isPlaceholder(alt)) return 'certain';
    return isOnly || this.#entries.field.annotator === 'vep' ? this.#takeAll() : 'certain';
  }

  /** A structural variant is a "deletion" or the like. A breakend has both its ends annotated, each under its own name. */
  #isNamedInWords(alt: string): boolean {
    const [name = '', other] = this.#names;
    const isWord = !/^([ACGTN]+|-|\d+)$/.test(name) && !isPlaceholder(name);
    return /[[\]]/.test(alt) || (other === undefined && (isWord || alt.startsWith('<')));
  }

  /** So are most: "c.881G>C". They needn't be taken apart. */
  #isNamedAsExchange(alt: string): boolean {
    const end = this.#entries.end(0, this.#parts.hgvs);
    return this.#ref.length === 1 && alt.length === 1 && this.#entries.text[end - 2] === GREATER_THAN;
  }

  #isAsAnnotated(): boolean {
    return this.#names.every((name) => this.#expected.includes(name));
  }

  /** The entries were made for a line with more alleles, or by a tool that names them otherwise. */
  #findInOtherLine(allele: number, own: KnownChange | undefined): Certainty {
    const alt = this.#alts[allele] ?? '';
    const isBase = this.#ref.length === 1 && /^[ACGT]$/.test(alt) && !this.#isNumbered;
    const couldBe = (name: string) => !isPlaceholder(name) && (!isBase || name.includes(alt));
    this.#take((entry) => couldBe(this.#nameOf(entry)) && this.#fits(entry, own) !== false);
    if (this.found.length === 0) return this.#takeAll();
    // Where several change as many bases, those bases themselves may tell.
    if (own) this.#keepIfAny((entry) => changesAlike(own, this.#changeOf(entry) ?? { lost: 0, added: 0 }));

    const namesOf = (place: number) => [this.#expected[place] ?? '', ...otherNames(this.#ref, this.#alts[place] ?? '')];
    const fitting = this.#isNumbered ? [] : namesOf(allele);
    if (this.#alts.length > 1 || !own) this.#keepIfAny((entry) => fitting.includes(this.#nameOf(entry)));
    const [name = '', other] = new Set(this.found.map((entry) => this.#nameOf(entry)));
    if (other !== undefined) return 'unclear';

    const isClaimed = this.#alts.some((_, place) => place !== allele && namesOf(place).includes(name));
    const isProved =
      this.#names.length > 1 || this.#alts.length > 1
        ? fitting.includes(name) || this.found.some((entry) => this.#fits(entry, own))
        : otherNames(this.#ref, alt)[0] === name || !this.#mayLackAlleles();
    return isProved && !isClaimed ? 'certain' : 'unclear';
  }

  /** VEP can keep one entry for each gene, whichever allele it is about. Every other way, a sole name is a sole allele's. */
  #mayLackAlleles(): boolean {
    const entries = this.#entries;
    const { gene } = this.#parts;
    const ofGenes = this.found.filter((entry) => entries.isFilled(entry, gene));
    const areOfOne = (entry: number, place: number) =>
      place > 0 && entries.areAlike(entry, ofGenes[place - 1] ?? -1, gene);
    return entries.field.annotator === 'vep' && !ofGenes.some(areOfOne);
  }

  #keepIfAny(isKept: (entry: number) => boolean): void {
    const kept = this.found.filter(isKept);
    if (kept.length > 0) this.found.splice(0, Infinity, ...kept);
  }

  /** Only a coding entry of bcftools says whose it is. The others hold for the place, whatever the allele. */
  #findByDnaChange(alt: string): Certainty {
    const entries = this.#entries;
    const { dnaChange } = this.#parts;
    const written = `${this.#position}${this.#ref}>${alt}`;
    const met = new Set<string>();
    const takeOwn = (isOwn: (change: DnaChange) => boolean) => {
      this.found.length = 0;
      let before = -1;
      let isFound = false;
      this.#take((entry) => {
        // Most entries repeat the one before.
        if (before >= 0 && entries.areAlike(entry, before, dnaChange)) return isFound;
        before = entry;
        const text = this.#textOf(entry, dnaChange);
        const own = text === written ? [text] : dnaChanges(text).filter(isOwn).map(writtenChange);
        for (const change of own) met.add(change);
        return (isFound = own.length > 0 || (text === '' && !entries.areBorrowed));
      });
    };
    const row = { chr: '', pos: this.#position, ref: this.#ref, alt };
    takeOwn((change) => variantIdentity({ chr: '', ...change }) === variantIdentity(row));
    const isWhole = this.#alts.length > 1 || entries.areBorrowed || this.found.length === entries.count;
    if (met.size === 0 && entries.areBorrowed) entries.hasPointers = true;
    if (met.size > 0 || isWhole) return 'certain';

    // A file that was lifted to another genome keeps the old positions, and normalising moves indels.
    const own = changeOfAllele(this.#ref, alt);
    takeOwn(({ ref, alt: told }) => {
      const change = changeOfAllele(ref, told);
      return (
        own !== undefined && change !== undefined && changesAsMany(own, change) === true && changesAlike(own, change)
      );
    });
    if (met.size === 0) return this.#takeAll();
    return met.size === 1 ? 'certain' : 'unclear';
  }

  #takeAll(): Certainty {
    this.found.length = 0;
    this.#take(() => true);
    return this.found.length > 0 ? 'unannotated' : 'certain';
  }

  #take(isOwn: (entry: number) => boolean): void {
    const entries = this.#entries;
    for (let entry = 0; entry < entries.count; entry++) {
      if (entries.isReadable(entry) && isOwn(entry)) this.found.push(entry);
    }
  }

  #firstFits(own: KnownChange | undefined): boolean | undefined {
    for (let entry = 0; own && entry < this.#entries.count; entry++) {
      const fits = this.#fits(entry, own);
      if (fits !== undefined) return fits;
    }
    return undefined;
  }

  /** Undefined where the entry doesn't tell which bases it changes. */
  #fits(entry: number, own: KnownChange | undefined): boolean | undefined {
    if (!own) return undefined;
    return changesAsMany(own, this.#changeOf(entry));
  }

  #changeOf(entry: number): BaseChange | undefined {
    const { hgvs, codons } = this.#parts;
    return changeOfName(this.#textOf(entry, hgvs)) ?? changeOfCodons(this.#textOf(entry, codons));
  }

  #textOf(entry: number, part: number): string {
    const entries = this.#entries;
    return entries.text.toString('latin1', entries.start(entry, part), entries.end(entry, part));
  }

  #nameOf(entry: number): string {
    return this.#names[this.#namePlaces[entry] ?? -1] ?? '';
  }

  #readNames(part: number): void {
    const entries = this.#entries;
    this.#names = [];
    let before = -1;
    for (let entry = 0; entry < entries.count; entry++) {
      if (!entries.isReadable(entry)) continue;
      if (before < 0 || !entries.areAlike(entry, before, part)) {
        // SnpEff's "G-C" is the tumour's G, compared with the germline's C.
        const name = this.#textOf(entry, part)
          .toUpperCase()
          .replace(/(?<=.)-.*/, '');
        if (!this.#names.includes(name)) this.#names.push(name);
        this.#namePlaces[entry] = this.#names.indexOf(name);
      } else this.#namePlaces[entry] = this.#namePlaces[before] ?? -1;
      before = entry;
    }
  }
}

type DnaChange = Pick<GenomicVariant, 'pos' | 'ref' | 'alt'>;

const writtenChange = ({ pos, ref, alt }: DnaChange) => `${pos}${ref}>${alt}`;

/** Of "5A>G+8G>A". */
function dnaChanges(text: string): DnaChange[] {
  return text.split('+').flatMap((change) => {
    const [, pos, ref, alt] = /^(\d+)([^>]+)>(.+)$/.exec(change.toUpperCase()) ?? [];
    return ref && alt ? { pos: Number(pos), ref, alt } : [];
  });
}
