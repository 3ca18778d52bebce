// Finds where the values of a line lie, without making a string of any: this runs for every byte of a genome.
import { TAB } from '../../tables/row-writer.ts';
import { FileFault } from '../compression/source-file.ts';

export const [CHROM, POS, ID, REF, ALT, QUAL, FILTER, INFO, FORMAT] = [0, 1, 2, 3, 4, 5, 6, 7, 8];

export const [AMPERSAND, STAR, COMMA, DOT, SLASH, COLON, SEMICOLON, EQUALS, AT_SIGN, BAR] = [
  38, 42, 44, 46, 47, 58, 59, 61, 64, 124,
];

/** A native search pays only beyond this. */
const NEAR_BYTES = 192;

/** The first place of the byte from `start` on, or `end`. */
export function find(text: Buffer, byte: number, start: number, end: number): number {
  const near = end - start > NEAR_BYTES ? start + NEAR_BYTES : end;
  let at = start;
  while (at < near && text[at] !== byte) at++;
  if (at < near || at >= end) return at;
  const found = text.subarray(at, end).indexOf(byte);
  return found < 0 ? end : at + found;
}

/** Numbered stretches of one text. */
export class Ranges {
  #bounds: Int32Array;
  /** How many `split` found. */
  count = 0;

  constructor(size: number) {
    this.#bounds = new Int32Array(2 * size);
  }

  start(index: number): number {
    return this.#bounds[2 * index] ?? 0;
  }

  /** 0 for a range that was not set. */
  end(index: number): number {
    return this.#bounds[2 * index + 1] ?? 0;
  }

  set(index: number, start: number, end: number): void {
    this.#bounds[2 * index] = start;
    this.#bounds[2 * index + 1] = end;
  }

  clear(): void {
    this.#bounds.fill(0);
  }

  split(text: Buffer, separator: number, start: number, end: number): void {
    let count = 0;
    for (let from = start; from <= end; count++) {
      if (2 * count === this.#bounds.length) this.#grow();
      const to = find(text, separator, from, end);
      this.set(count, from, to);
      from = to + 1;
    }
    this.count = count;
  }

  text(text: Buffer, index: number): string {
    return text.toString('utf8', this.start(index), this.end(index));
  }

  /** Empty, or the dot that stands for a missing value. */
  isMissing(text: Buffer, index: number): boolean {
    return isMissing(text, this.start(index), this.end(index));
  }

  #grow(): void {
    const larger = new Int32Array(2 * this.#bounds.length + 2);
    larger.set(this.#bounds);
    this.#bounds = larger;
  }
}

export function isMissing(text: Buffer, start: number, end: number): boolean {
  return start >= end || (end === start + 1 && text[start] === DOT);
}

export function sameBytes(
  a: Buffer,
  start: number,
  end: number,
  b: Buffer,
  otherStart: number,
  otherEnd: number,
): boolean {
  if (end - start !== otherEnd - otherStart) return false;
  // From the end, where identifiers differ.
  for (let at = end - 1, other = otherEnd - 1; at >= start; at--, other--) if (a[at] !== b[other]) return false;
  return true;
}

/** Finds the number of a key by its bytes. */
export class KeyTable {
  readonly #keys: Buffer[];
  readonly #slots: Int32Array;

  constructor(keys: readonly string[]) {
    this.#keys = keys.map((key) => Buffer.from(key));
    this.#slots = new Int32Array(2 ** Math.ceil(Math.log2(4 * keys.length + 1))).fill(-1);
    for (const [index, key] of this.#keys.entries()) this.#slots[this.#slotOf(key, 0, key.length)] = index;
  }

  /** -1 for an unknown key. */
  indexOf(text: Buffer, start: number, end: number): number {
    return this.#slots[this.#slotOf(text, start, end)] ?? -1;
  }

  #slotOf(text: Buffer, start: number, end: number): number {
    let hash = 0;
    for (let at = start; at < end; at++) hash = (Math.imul(hash, 31) + (text[at] ?? 0)) | 0;
    for (const mask = this.#slots.length - 1; ; hash++) {
      const index = this.#slots[hash & mask] ?? -1;
      const key = index < 0 ? undefined : this.#keys[index];
      if (!key || sameBytes(text, start, end, key, 0, key.length)) return hash & mask;
    }
  }
}

/**
 * The undeclared keys of a line, with the declared ones that they equal but for upper and lower case. They are taken last,
 * for a line may have both, and then the declared key's own value counts.
 */
class AlikeKeys {
  readonly #indexes: Map<string, number>;
  readonly #waiting: { key: string; from: number; to: number }[] = [];

  constructor(keys: readonly string[]) {
    this.#indexes = new Map(keys.map((key, index) => [key.toLowerCase(), index]));
  }

  put(key: string, from: number, to: number): void {
    this.#waiting.push({ key, from, to });
  }

  /** The index is -1 for a key that is like no other. */
  settle(take: (key: string, index: number, from: number, to: number) => void): void {
    if (this.#waiting.length === 0) return;
    for (const { key, from, to } of this.#waiting) take(key, this.#indexes.get(key.toLowerCase()) ?? -1, from, to);
    this.#waiting.length = 0;
  }
}

export interface LineLayout {
  infoKeys: string[];
  /** "GT" comes first. */
  formatKeys: string[];
  sampleCount: number;
  /** How many of the samples have columns. */
  shownSamples: number;
}

/** The numbers under which `VcfLine.values` holds the INFO and FORMAT values, after the eight fixed ones. */
export function infoSlot(index: number): number {
  return FORMAT + index;
}

export function formatSlot(layout: LineLayout, sample: number, index: number): number {
  return infoSlot(layout.infoKeys.length) + sample * layout.formatKeys.length + index;
}

/** Told of a key whose value is passed over. */
export type OnLostKey = (reason: 'INFO' | 'FORMAT' | 'repeated', key: string) => void;

export type NoRecord = 'short' | 'noPlace';

/** The line that was read last. */
export class VcfLine {
  text: Buffer = Buffer.alloc(0);
  readonly fields = new Ranges(16);
  readonly alleles = new Ranges(4);
  /** By slot. */
  readonly values: Ranges;
  /** Of every sample. */
  readonly genotypes: Ranges;
  readonly depths: Ranges;
  readonly #depthKey: number;
  readonly #layout: LineLayout;
  readonly #infoKeys: KeyTable;
  readonly #formatKeys: KeyTable;
  readonly #formatOrder: number[] = [];
  /** The keys of a line that are declared in other upper and lower case only. */
  readonly #alikeInfo: AlikeKeys;
  readonly #alikeFormat: AlikeKeys;
  /** -1 unless ANNOVAR was at work, which writes all its keys anew for each alternate allele and ends with this one. */
  readonly #alleleEnd: number;
  /** By slot, the values of the second and further alleles. */
  readonly #ofFurtherAlleles = new Map<number, [from: number, to: number][]>();
  readonly #onLostKey: OnLostKey;

  constructor(layout: LineLayout, onLostKey: OnLostKey) {
    this.values = new Ranges(formatSlot(layout, layout.shownSamples, 0));
    this.genotypes = new Ranges(layout.sampleCount);
    this.depths = new Ranges(layout.sampleCount);
    this.#depthKey = layout.formatKeys.indexOf('DP');
    this.#layout = layout;
    this.#infoKeys = new KeyTable(layout.infoKeys);
    this.#formatKeys = new KeyTable(layout.formatKeys);
    this.#alikeInfo = new AlikeKeys(layout.infoKeys);
    this.#alikeFormat = new AlikeKeys(layout.formatKeys);
    this.#alleleEnd = layout.infoKeys.indexOf('ALLELE_END');
    this.#onLostKey = onLostKey;
  }

  /** Answers why a line is no record. Missing columns are the file's fault where the line breaks off or `mustBeWhole`. */
  read(text: Buffer, start: number, end: number, mustBeWhole: boolean, breaksOff: boolean): NoRecord | undefined {
    const { fields, values } = this;
    this.text = text;
    fields.split(text, TAB, start, end);
    if (!this.#hasAllFields(mustBeWhole, breaksOff)) return 'short';
    if (fields.end(CHROM) === fields.start(CHROM) || wholeNumber(text, fields.start(POS), fields.end(POS)) < 0) {
      return 'noPlace';
    }
    values.clear();
    this.#ofFurtherAlleles.clear();
    for (let field = CHROM; field <= INFO; field++) values.set(field, fields.start(field), fields.end(field));
    this.alleles.split(text, COMMA, fields.start(ALT), fields.end(ALT));
    this.#readInfo(text, fields.start(INFO), fields.end(INFO));
    if (this.#layout.sampleCount > 0) this.#readSamples(text);
    return undefined;
  }

  #hasAllFields(mustBeWhole: boolean, breaksOff: boolean): boolean {
    const { fields, text } = this;
    const { sampleCount } = this.#layout;
    const wanted = sampleCount > 0 ? FORMAT + 1 + sampleCount : FORMAT;
    let count = fields.count;
    // Cut right after a tab, the line has lost that column.
    if (breaksOff && fields.end(count - 1) === fields.start(count - 1)) count--;
    while (count > wanted && fields.isMissing(text, count - 1)) count--;
    // Taking the samples out of a file often leaves its FORMAT column behind.
    if (count === wanted || (sampleCount === 0 && count === FORMAT + 1)) return true;
    if (count < wanted && !mustBeWhole && !breaksOff) return false;
    const found = `has ${count} ${count === 1 ? 'column' : 'columns'} where the header names ${wanted}`;
    throw new FileFault(
      breaksOff && count < wanted
        ? `breaks off: the file is cut short. Copy or download it again. The line ${found}`
        : found,
    );
  }

  #readInfo(text: Buffer, start: number, end: number): void {
    for (let from = start; from < end;) {
      let keyEnd = from;
      while (keyEnd < end && text[keyEnd] !== EQUALS && text[keyEnd] !== SEMICOLON) keyEnd++;
      const to = find(text, SEMICOLON, keyEnd, end);
      const index = this.#infoKeys.indexOf(text, from, keyEnd);
      if (index >= 0 && this.values.end(infoSlot(index)) === 0) {
        this.values.set(infoSlot(index), Math.min(keyEnd + 1, to), to);
      } else if (!isMissing(text, from, keyEnd)) {
        const key = text.toString('utf8', from, keyEnd);
        if (index >= 0) this.#repeat(index, Math.min(keyEnd + 1, to), to);
        else this.#alikeInfo.put(key, Math.min(keyEnd + 1, to), to);
      }
      from = to + 1;
    }
    this.#alikeInfo.settle((key, index, from, to) => {
      if (index >= 0 && this.values.end(infoSlot(index)) === 0) this.values.set(infoSlot(index), from, to);
      else this.#onLostKey('INFO', key);
    });
    if (this.#ofFurtherAlleles.size > 0) this.#checkFurtherAlleles();
  }

  #repeat(index: number, from: number, to: number): void {
    if (this.#alleleEnd < 0) return this.#onLostKey('repeated', this.#layout.infoKeys[index] ?? '');
    const values = this.#ofFurtherAlleles.get(index) ?? [];
    values.push([from, to]);
    this.#ofFurtherAlleles.set(index, values);
  }

  #checkFurtherAlleles(): void {
    const isWhole = (index: number) => this.#ofFurtherAlleles.get(index)?.length === this.alleles.count - 1;
    const areMarked = isWhole(this.#alleleEnd);
    for (const index of this.#ofFurtherAlleles.keys()) {
      if (areMarked && isWhole(index)) continue;
      this.#ofFurtherAlleles.delete(index);
      this.#onLostKey('repeated', this.#layout.infoKeys[index] ?? '');
    }
  }

  /** From now on `values` are this allele's. Call it for each in order. */
  turnTo(allele: number): void {
    for (const [index, values] of this.#ofFurtherAlleles) {
      const [from, to] = values[allele - 1] ?? [];
      if (from !== undefined && to !== undefined) this.values.set(infoSlot(index), from, to);
    }
  }

  #readSamples(text: Buffer): void {
    const { fields } = this;
    const order = this.#formatOrder;
    let keyCount = 0;
    for (let from = fields.start(FORMAT), end = fields.end(FORMAT); from < end;) {
      const to = find(text, COLON, from, end);
      const index = this.#formatKeys.indexOf(text, from, to);
      let isRepeated = false;
      for (let earlier = 0; index >= 0 && earlier < keyCount; earlier++) isRepeated ||= order[earlier] === index;
      if (isRepeated) this.#onLostKey('repeated', text.toString('utf8', from, to));
      else if (index < 0 && !isMissing(text, from, to)) {
        this.#alikeFormat.put(text.toString('utf8', from, to), keyCount, keyCount);
      }
      order[keyCount++] = isRepeated ? -1 : index;
      from = to + 1;
    }
    this.#alikeFormat.settle((key, index, place) => {
      if (index >= 0 && !order.slice(0, keyCount).includes(index)) order[place] = index;
      else this.#onLostKey('FORMAT', key);
    });

    // Of a sample without columns only the call and its depth are read.
    let callKeyCount = 0;
    let depthPlace = -1;
    for (let place = 0; place < keyCount; place++) {
      const index = order[place] ?? -1;
      if (index < 0 || (index > 0 && index !== this.#depthKey)) continue;
      callKeyCount = place + 1;
      if (index > 0) depthPlace = place;
    }

    for (let sample = 0; sample < this.#layout.sampleCount; sample++) {
      const shown = sample < this.#layout.shownSamples;
      const firstSlot = formatSlot(this.#layout, sample, 0);
      const end = fields.end(FORMAT + 1 + sample);
      this.genotypes.set(sample, 0, 0);
      this.depths.set(sample, 0, 0);
      const readKeys = shown ? keyCount : callKeyCount;
      for (let key = 0, from = fields.start(FORMAT + 1 + sample); key < readKeys && from < end; key++) {
        const to = find(text, COLON, from, end);
        const index = order[key] ?? -1;
        if (shown && index >= 0) this.values.set(firstSlot + index, from, to);
        if (index === 0) this.genotypes.set(sample, from, to);
        else if (key === depthPlace) this.depths.set(sample, from, to);
        from = to + 1;
      }
    }
  }
}

export function isDigit(byte: number | undefined): byte is number {
  return byte !== undefined && byte >= 48 && byte <= 57;
}

/** Of up to 15 plain digits; -1 for anything else. */
export function wholeNumber(text: Buffer, start: number, end: number): number {
  if (start >= end || end - start > 15) return -1;
  let number = 0;
  for (let at = start; at < end; at++) {
    const byte = text[at];
    if (!isDigit(byte)) return -1;
    number = 10 * number + byte - 48;
  }
  return number;
}
