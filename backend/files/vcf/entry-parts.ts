// Finds where the parts of a line's annotation entries lie, without making a string of any.
import { hasFittingLength, trustedParts, type AnnotationField } from './annotation-fields.ts';
import { pointedField } from './pointed-record.ts';
import { AT_SIGN, BAR, CHROM, COMMA, isMissing, POS, sameBytes, type KeyTable, type VcfLine } from './vcf-line.ts';

export class EntryParts {
  readonly field: AnnotationField;
  /** Of the line that was read last. */
  text: Buffer = Buffer.alloc(0);
  count = 0;
  /** Whether the entries are those of the record that this one points to. */
  areBorrowed = false;
  /** Whether an entry was met that only names the record which holds the consequence. */
  hasPointers = false;
  /** Where each part of each entry starts, and which of these is an entry's first. Both end with one more. */
  #partStarts = new Int32Array(0);
  readonly #firstParts: number[] = [];
  /** How many parts of each entry are read. */
  readonly #partCounts: number[] = [];
  readonly #onMisfit;

  /** `onMisfit` is told the place of each record with an entry that has another number of parts than the header. */
  constructor(field: AnnotationField, onMisfit: (record: string) => void) {
    this.field = field;
    this.#onMisfit = onMisfit;
  }

  read(line: VcfLine): void {
    const { text, values } = line;
    let start = values.start(this.field.slot);
    let end = values.end(this.field.slot);
    this.text = text;
    this.count = 0;
    if (isMissing(text, start, end)) return;
    const pointed = text[start] === AT_SIGN && pointedField(line, this.field.id, values.text(text, this.field.slot));
    this.areBorrowed = Boolean(pointed);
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
    this.count = entries;
    for (let entry = 0; entry < entries; entry++) {
      const first = firstParts[entry] ?? 0;
      const count = (firstParts[entry + 1] ?? 0) - first;
      this.#partCounts[entry] = hasFittingLength(this.field, count) ? count : this.#trusted(line, entry);
      this.hasPointers ||= text[starts[first] ?? 0] === AT_SIGN;
    }
  }

  isReadable(entry: number): boolean {
    return (this.#partCounts[entry] ?? 0) > 0;
  }

  /** 0, like `end`, for a part that the entry does not have. */
  start(entry: number, part: number): number {
    return this.#has(entry, part) ? (this.#partStarts[(this.#firstParts[entry] ?? 0) + part] ?? 0) : 0;
  }

  end(entry: number, part: number): number {
    return this.#has(entry, part) ? (this.#partStarts[(this.#firstParts[entry] ?? 0) + part + 1] ?? 0) - 1 : 0;
  }

  isFilled(entry: number, part: number): boolean {
    return !isMissing(this.text, this.start(entry, part), this.end(entry, part));
  }

  isAnyFilled(part: number): boolean {
    for (let entry = 0; entry < this.count; entry++) if (this.isFilled(entry, part)) return true;
    return false;
  }

  /** -1 for a text that is not among the keys. */
  indexIn(keys: KeyTable, entry: number, part: number): number {
    return keys.indexOf(this.text, this.start(entry, part), this.end(entry, part));
  }

  areAlike(entry: number, other: number, part: number): boolean {
    const { text } = this;
    const [start, end] = [this.start(other, part), this.end(other, part)];
    return sameBytes(text, this.start(entry, part), this.end(entry, part), text, start, end);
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
}
