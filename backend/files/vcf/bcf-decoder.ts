// Writes the records of a BCF as the VCF lines that they stand for, so that both take the same road into a table.
import type { Span } from '../compression/region-index.ts';
import { FileFault } from '../compression/source-file.ts';
import type { BinaryRecords } from '../imports/record-format.ts';
import type { ParsedHeader } from './vcf-header.ts';

const [NO_VALUE, INT8, INT16, INT32, FLOAT, CHARACTER] = [0, 1, 2, 3, 5, 7];
const TYPE_BYTES = [0, 1, 2, 4, undefined, 4, undefined, 1];

/** The bits that stand for a missing value; one more ends a list that is shorter than its room. */
const MISSING = [0, -0x80, -0x8000, -0x8000_0000, 0, 0x7f80_0001];

/** What the records take of the header, each name under its number. */
export interface BcfHeader {
  bytes: number;
  contigs: string[];
  keys: string[];
}

export function bcfHeader(header: ParsedHeader, bytes: number): BcfHeader {
  return {
    bytes,
    contigs: dictionary(header, ['contig'], []),
    keys: dictionary(header, ['FILTER', 'INFO', 'FORMAT'], ['PASS']),
  };
}

/**
 * `toLine` sets one cursor over the current record and the private readers move it on, so they
 * must run in the order in which the bytes lie. `recordEnd` and `locate` leave it alone.
 */
export class BcfDecoder implements BinaryRecords {
  readonly headerBytes: number;
  readonly contigs: string[];
  /** The names by number, a character for each byte. */
  #contigNames: string[] | undefined;
  readonly #keys: string[];
  readonly #sampleCount: number;
  readonly #floatTexts = new Map<number, string>();
  #record: Buffer = Buffer.alloc(0);
  #at = 0;

  constructor({ bytes, contigs, keys }: BcfHeader, sampleCount: number) {
    this.headerBytes = bytes;
    this.contigs = contigs;
    this.#keys = keys.map(asBytes);
    this.#sampleCount = sampleCount;
  }

  /**
   * Two lengths open a record and don't count their own 8 bytes. Gives -1 while the buffer ends
   * before the record does.
   */
  recordEnd(bytes: Buffer, start: number): number {
    if (start + 8 > bytes.length) return -1;
    const end = start + 8 + bytes.readUInt32LE(start) + bytes.readUInt32LE(start + 4);
    // The fixed fields fill 32 bytes, and `toLine` reads most of them by plain offset, so a
    // shorter record stops here.
    if (end < start + 32) throw damaged();
    return end <= bytes.length ? end : -1;
  }

  locate(bytes: Buffer, at: number): Span {
    // Stored positions count from 0, and -1, which `toLine` writes as 0, is moved up to 0.
    // Position 99 with length 3 gives 99 to 102.
    const start = Math.max(bytes.readInt32LE(at + 12), 0);
    return {
      chromosome: named(this.contigs, bytes.readInt32LE(at + 8)),
      start,
      end: start + bytes.readInt32LE(at + 16),
    };
  }

  toLine(record: Buffer): string {
    this.#record = record;
    this.#at = 20;
    const qual = this.#values(FLOAT, 1);
    this.#at = 32;
    const id = this.#typedValues();
    const [ref = '', ...alts] = Array.from({ length: record.readUInt16LE(26) }, () => this.#typedValues());
    const filter = this.#filters();
    const info = Array.from({ length: record.readUInt16LE(24) }, () => this.#infoEntry()).join(';');
    this.#contigNames ??= this.contigs.map(asBytes);
    const chromosome = named(this.#contigNames, record.readInt32LE(8));
    const site = [chromosome, record.readInt32LE(12) + 1, id, ref, alts.join() || '.', qual, filter, info || '.'].join(
      '\t',
    );

    // The samples' part begins where the first length says, wherever the cursor has come to.
    this.#at = 8 + record.readUInt32LE(0);
    const line = this.#sampleCount > 0 ? `${site}\t${this.#samples(record.readUInt8(31))}` : site;
    if (line.includes('\n')) throw damaged();
    return line;
  }

  #filters(): string {
    const { type, count } = this.#descriptor();
    return Array.from({ length: count }, () => named(this.#keys, this.#bits(type))).join(';') || '.';
  }

  #infoEntry(): string {
    const key = named(this.#keys, this.#typedInteger());
    const { type, count } = this.#descriptor();
    return type === NO_VALUE || count === 0 ? key : `${key}=${this.#values(type, count)}`;
  }

  /**
   * The record holds one key's values for all samples before the next key's, while a line keeps
   * each sample's values together; so every column grows by one piece per key.
   */
  #samples(keyCount: number): string {
    // The keys first, then each sample.
    const columns = Array.from({ length: 1 + this.#sampleCount }, () => (keyCount > 0 ? '' : '.'));
    for (let index = 0; index < keyCount; index++) {
      const key = named(this.#keys, this.#typedInteger());
      const { type, count } = this.#descriptor();
      const separator = index > 0 ? ':' : '';
      columns[0] += separator + key;
      for (let sample = 1; sample < columns.length; sample++) {
        const isGenotype = key === 'GT' && type !== CHARACTER;
        columns[sample] += separator + (isGenotype ? this.#genotype(type, count) : this.#values(type, count));
      }
    }
    return columns.join('\t');
  }

  /**
   * Each number is 2 × (allele + 1), plus 1 if a bar goes before it: 2 and 5 give "0|1", and 0
   * gives a dot.
   */
  #genotype(type: number, count: number): string {
    let text = '';
    for (let index = 0; index < count; index++) {
      const bits = this.#bits(type);
      // Negative numbers fill the room of a sample with fewer alleles. They are read all the same,
      // to keep the cursor in step.
      if (bits < 0) continue;
      const separator = index === 0 ? '' : bits & 1 ? '|' : '/';
      text += separator + (bits >> 1 === 0 ? '.' : (bits >> 1) - 1);
    }
    return text || '.';
  }

  #typedValues(): string {
    const { type, count } = this.#descriptor();
    return this.#values(type, count);
  }

  #values(type: number, count: number): string {
    if (type === CHARACTER) {
      // Arguments are evaluated from left to right: `#advance` gives the start, and `#at` is by
      // then the end.
      const text = this.#record.toString('latin1', this.#advance(count), this.#at);
      const padding = text.indexOf('\0');
      return (padding < 0 ? text : text.slice(0, padding)) || '.';
    }
    const missing = MISSING[type] ?? 0;
    let text = '';
    for (let index = 0; index < count && type !== NO_VALUE; index++) {
      const bits = this.#bits(type);
      // Going on instead of stopping takes the cursor over the whole room: 5, -127, -127 in INT8
      // gives "5" and moves it by 3.
      if (bits === missing + 1) continue;
      text += (text && ',') + (bits === missing ? '.' : type === FLOAT ? this.#floatText(bits) : bits);
    }
    return text || '.';
  }

  /** The shortest decimal that gives the same 32 bits: 0.1, and not 0.10000000149. */
  #floatText(bits: number): string {
    let text = this.#floatTexts.get(bits);
    if (text !== undefined) return text;
    const value = this.#record.readFloatLE(this.#at - 4);
    let digits = 6;
    // Nine digits tell any two 32-bit floats apart, so the search ends there; 16777216 needs
    // eight. NaN equals nothing, and the limit ends its loop too.
    while (digits < 9 && Math.fround(Number(value.toPrecision(digits))) !== value) digits++;
    text = String(Number(value.toPrecision(digits)));
    if (this.#floatTexts.size < 100_000) this.#floatTexts.set(bits, text);
    return text;
  }

  #descriptor(): { type: number; count: number } {
    const byte = this.#record.readUInt8(this.#advance(1));
    // The upper four bits hold the count, and 15 says that it follows as a number of its own: 0x37
    // is three characters, and 0xF7 0x11 0x14 is twenty.
    const count = byte >> 4 === 15 ? this.#typedInteger() : byte >> 4;
    if (count < 0 || count > this.#record.length) throw damaged();
    return { type: byte & 15, count };
  }

  #typedInteger(): number {
    return this.#bits(this.#record.readUInt8(this.#advance(1)) & 15);
  }

  #bits(type: number): number {
    const at = this.#advance(TYPE_BYTES[type] ?? Infinity);
    if (type === INT8) return this.#record.readInt8(at);
    if (type === INT16) return this.#record.readInt16LE(at);
    // A float stays as raw bits, since as numbers the missing value and the end of a list would
    // both be NaN.
    if (type === INT32 || type === FLOAT) return this.#record.readInt32LE(at);
    throw damaged();
  }

  /** Gives the place before the step. */
  #advance(bytes: number): number {
    this.#at += bytes;
    if (this.#at > this.#record.length) throw damaged();
    return this.#at - bytes;
  }
}

/**
 * Names must match the record's text, which is read as latin1: an "é" of two UTF-8 bytes becomes
 * two characters.
 */
const asBytes = (name: string) => Buffer.from(name).toString('latin1');

/** Names are numbered by their IDX, or else in the order of the header. */
function dictionary({ declarations }: ParsedHeader, kinds: string[], builtIn: string[]): string[] {
  const names = [...builtIn];
  // The kinds share one numbering: a DP in both INFO and FORMAT is listed once, under its first
  // number.
  const known = new Set(builtIn);
  for (const { kind, id, values } of declarations) {
    if (!kinds.includes(kind) || known.has(id)) continue;
    known.add(id);
    const number = Number(values['IDX'] ?? names.length);
    // The limit also bounds the padding below: an IDX of 5 after three names adds two empty ones,
    // which `named` rejects.
    if (!Number.isInteger(number) || number < 0 || number > 1_000_000) throw damaged();
    while (names.length < number) names.push('');
    names[number] = id;
  }
  return names;
}

function named(names: string[], number: number): string {
  const name = names[number];
  if (!name) throw damaged();
  return name;
}

function damaged(): FileFault {
  return new FileFault('The BCF file is damaged: one of its records cannot be decoded.');
}
