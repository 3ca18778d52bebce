// The entries of an annotation field that a row has for its own, and the one that it shows.
import { IMPACTS } from '#shared/consequence-terms';
import { EntryParts } from './entry-parts.ts';
import { OwnEntries, type Certainty } from './own-entries.ts';
import { ShownEntry } from './shown-entry.ts';
import type { VcfLine } from './vcf-line.ts';

export class TranscriptEntries extends EntryParts {
  /** The one that the row shows; -1 for none. */
  shown = -1;
  /** How sure it was for each allele so far which entries are its own. */
  readonly met = new Set<Certainty>();
  readonly #own = new OwnEntries(this);
  readonly #ranks = new ShownEntry(this);

  /** Of the allele that was chosen last, in the file's order. */
  get own(): readonly number[] {
    return this.#own.found;
  }

  /** Whether the line was split or cut after it was annotated. */
  get areOfMoreAlleles(): boolean {
    return this.#own.areOfMoreAlleles;
  }

  override read(line: VcfLine): void {
    super.read(line);
    this.#own.read(line);
  }

  choose(allele: number): void {
    const certainty = this.#own.find(allele);
    this.met.add(certainty);
    const shown = this.#ranks.among(this.own);
    this.shown = certainty === 'certain' ? shown : -1;
  }

  /** An own entry whose part says what all say that have it; -1 where they differ. */
  agreedOn(part: number): number {
    const filled = this.own.filter((entry) => this.isFilled(entry, part));
    const [first = -1] = filled;
    return filled.every((entry) => this.areAlike(entry, first, part)) ? first : -1;
  }

  /** Of an own entry: a place in `IMPACTS`, or the one after the last when the entry tells none. */
  impact(entry: number): number {
    return entry < 0 ? Infinity : (this.#ranks.impacts[entry] ?? IMPACTS.length);
  }

  /** How the shown entry counts against another field's. */
  get weight(): number {
    return this.#ranks.weights[this.shown] ?? Infinity;
  }
}
