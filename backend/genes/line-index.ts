// Tab-separated lines, searched where they lie. A string and a map entry for each line would cost the first answer
// most of its time, and the service a hundred megabytes.
const [TAB, LINE_FEED] = [0x09, 0x0a];
const SMALL_LETTER_BIT = 0x20;
const BUCKETS = 2 ** 17;

export class LineIndex {
  readonly #bytes: Buffer;
  /** Of each line, and of the one that would follow the last. */
  readonly #starts = [0];
  /** By column: the first line of each bucket of keys, and each line's next one in its bucket. -1 for none. */
  readonly #chains: { first: Int32Array; next: Int32Array }[] = [];

  constructor(bytes: Buffer) {
    this.#bytes = bytes;
    for (let end = -1; (end = bytes.indexOf(LINE_FEED, end + 1)) >= 0;) this.#starts.push(end + 1);
    this.#starts.push(bytes.length + 1);
  }

  get length(): number {
    return this.#starts.length - 1;
  }

  fields(line: number): string[] {
    return this.text(line, line + 1).split('\t');
  }

  /** Several lines as they stand, without the line feed at their end. */
  text(line: number, end: number): string {
    return this.#bytes.toString('utf8', this.#starts[line], (this.#starts[Math.min(end, this.length)] ?? 0) - 1);
  }

  /** The lines that have the key in that column, in any case. */
  find(column: number, key: string): number[] {
    if (!key) return [];
    const { first, next } = (this.#chains[column] ??= this.#chain(column));
    const lines = [];
    for (let line = first[bucketOf(Buffer.from(key), 0)] ?? -1; line >= 0; line = next[line] ?? -1) {
      if (this.fields(line)[column]?.toUpperCase() === key.toUpperCase()) lines.push(line);
    }
    return lines;
  }

  #chain(column: number) {
    const first = new Int32Array(BUCKETS).fill(-1);
    const next = new Int32Array(this.length);
    for (let line = this.length - 1; line >= 0; line--) {
      let start = this.#starts[line] ?? 0;
      for (let skipped = 0; skipped < column; skipped++) start = this.#bytes.indexOf(TAB, start) + 1;
      const bucket = bucketOf(this.#bytes, start);
      next[line] = first[bucket] ?? -1;
      first[bucket] = line;
    }
    return { first, next };
  }
}

/** Of the field that begins at `start`. */
function bucketOf(bytes: Buffer, start: number): number {
  let hash = 0;
  for (let at = start, byte; (byte = bytes[at] ?? TAB) !== TAB && byte !== LINE_FEED; at++) {
    hash = (Math.imul(hash, 31) + (byte | SMALL_LETTER_BIT)) | 0;
  }
  return hash & (BUCKETS - 1);
}
