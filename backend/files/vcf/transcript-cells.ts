// Writes the cells that come from a line's annotation fields.
import { IMPACTS } from '#shared/consequence-terms';
import { ITEM_SEPARATOR, TAB, type RowWriter } from '../../tables/row-writer.ts';
import type { AnnotationField } from './annotation-fields.ts';
import type { TranscriptCell } from './transcript-columns.ts';
import { TranscriptEntries } from './transcript-entries.ts';
import { AMPERSAND, isMissing, Ranges, sameBytes, STAR, type VcfLine } from './vcf-line.ts';
import { isNumber, isRsNumber, PERCENT, writeLargest, writeNumber, writeText, type Fit } from './vcf-values.ts';

/**
 * For each row `turnTo` has every annotation field choose its entries for one allele and settles
 * which field leads; `write` then fills the cells of one column from that choice. A column gets
 * the value of the shown entry and, if it lists all, a second cell with the distinct values of the
 * allele's entries. `turnTo` must therefore come before the row's writes, and allele 0 before the
 * others, since only that one reads the line. One set of items is shared by all cells and cleared
 * for each.
 */
const IMPACT_BYTES = IMPACTS.map((name) => Buffer.from(name));

export class TranscriptCells {
  /**
   * In the order of the file's annotation fields, because a cell's source names its field by its
   * place here.
   */
  readonly fields: TranscriptEntries[];
  readonly #line: VcfLine;
  readonly #items = new DistinctItems();
  /** The field with the most severe entry. Only the impact counts: annotators' terms are not of one scale. */
  #leading = 0;

  constructor(fields: readonly AnnotationField[], line: VcfLine, onMisfit: (record: string) => void) {
    this.fields = fields.map((field) => new TranscriptEntries(field, onMisfit));
    this.#line = line;
  }

  /** A line's alleles must be taken in their order. */
  turnTo(allele: number): void {
    let least = Infinity;
    let index = 0;
    this.#leading = 0;
    for (const entries of this.fields) {
      if (allele === 0) entries.read(this.#line);
      entries.choose(allele);
      // While no weight is below Infinity, a leading field without entries for this allele hands
      // over to the next. Otherwise only a lower weight takes the lead, so a tie stays with the
      // earlier field.
      const isFirstToTell = least === Infinity && !this.fields[this.#leading]?.own.length;
      if (entries.weight < least || isFirstToTell) [least, this.#leading] = [entries.weight, index];
      index++;
    }
  }

  /** Whether a field tells that the line was split or cut after it was annotated. */
  get areOfMoreAlleles(): boolean {
    return this.fields.some(({ areOfMoreAlleles }) => areOfMoreAlleles);
  }

  write(cell: TranscriptCell, rows: RowWriter): Fit {
    const { read, sources, listsAll, isShownIfAgreed } = cell;
    // A column with several sources has one for each field, in the same order, so the leading
    // field's place finds its source. A column of a single field ignores which one leads.
    const source = sources[sources.length > 1 ? this.#leading : 0];
    const entries = source && this.fields[source.field];
    if (!entries) return 'fits';
    // Writes both of its cells itself, so it returns before the general listing.
    if (read === 'impact') return this.#writeImpacts(entries.impact(entries.shown), rows);

    const { text } = this.#line;
    const shown = entries.shown < 0 && isShownIfAgreed ? entries.agreedOn(source.part) : entries.shown;
    const start = entries.start(shown, source.part);
    const end = entries.end(shown, source.part);
    let fit: Fit = 'fits';
    if (!isMissing(text, start, end)) {
      this.#items.clear();
      if (read === 'text') writeText(rows, text, start, end);
      else if (read === 'number') fit = writeLargest(rows, text, start, end);
      else this.#writeItems(read, start, end, rows, read === 'rs' ? 1 : Infinity);
    }
    if (!listsAll) return fit;

    // The second cell starts with the shown value, as the set is cleared and that value added
    // first. With BRCA1 shown and NBR2 in another entry, the cells hold BRCA1, then BRCA1 and
    // NBR2. The set spans all sources, so a gene named in two fields is listed once.
    rows.byte(TAB);
    this.#items.clear();
    this.#writeItems(read, start, end, rows);
    for (const { field, part } of sources) {
      const all = this.fields[field];
      if (all) this.#writeItemsOfAll(read, all, part, rows);
    }
    return fit;
  }

  #writeItemsOfAll(read: TranscriptCell['read'], entries: TranscriptEntries, part: number, rows: RowWriter): void {
    const { text } = this.#line;
    let lastStart = 0;
    let lastEnd = 0;
    for (const entry of entries.own) {
      const start = entries.start(entry, part);
      const end = entries.end(entry, part);
      // Most entries repeat the one before.
      if (start === end || sameBytes(text, start, end, text, lastStart, lastEnd)) continue;
      this.#writeItems(read, start, end, rows);
      lastStart = start;
      lastEnd = end;
    }
  }

  /** Those of the items between "&" that the cell does not hold yet. */
  #writeItems(read: TranscriptCell['read'], start: number, end: number, rows: RowWriter, limit = Infinity): void {
    const { text } = this.#line;
    const items = this.#items;
    for (let from = start, to; from < end && items.count < limit; from = to + 1) {
      // One pass finds the item's end and whether it has a "%", so that plain items can be copied
      // byte for byte.
      let isEncoded = false;
      for (to = from; to < end; to++) {
        const byte = text[to];
        if (byte === AMPERSAND) break;
        if (byte === PERCENT) isEncoded = true;
      }
      // bcftools puts a star before a consequence that lies behind a stop codon.
      if (read === 'terms' && text[from] === STAR) from++;
      const fits =
        read === 'rs'
          ? isRsNumber(text, from, to)
          : read === 'number'
            ? isNumber(text, from, to)
            : !isMissing(text, from, to);
      // An item that does not fit is passed over before it can enter the set, so it uses up
      // neither the limit nor a separator. The count already includes the new item, hence the
      // separator from the second on.
      if (!fits || !items.add(text, from, to)) continue;
      if (items.count > 1) rows.byte(ITEM_SEPARATOR);
      if (read === 'number') writeNumber(rows, text, from, to);
      else if (isEncoded) writeText(rows, text, from, to);
      else rows.copy(text, from, to);
    }
  }

  #writeImpacts(shown: number, rows: RowWriter): Fit {
    let present = 0;
    // Bit n stands for the nth name of `IMPACTS`. A place after the last name sets a bit that the
    // loop below never looks at.
    for (const entries of this.fields) for (const entry of entries.own) present |= 1 << entries.impact(entry);
    const shownName = IMPACT_BYTES[shown];
    if (shownName) rows.copy(shownName, 0, shownName.length);
    rows.byte(TAB);
    let bit = 1;
    for (const name of IMPACT_BYTES) {
      if (present & bit) {
        // The lower bits are the names already written. With the first and third present the mask
        // is 5; at bit 4, 5 & 3 is 1, so a separator is due.
        if (present & (bit - 1)) rows.byte(ITEM_SEPARATOR);
        rows.copy(name, 0, name.length);
      }
      bit *= 2;
    }
    return 'fits';
  }
}

const FEW_ITEMS = 32;

/** A set of stretches of one text. A variant has a few transcripts, a large deletion thousands. */
class DistinctItems {
  count = 0;
  readonly #few = new Ranges(FEW_ITEMS);
  readonly #further = new Set<string>();

  clear(): void {
    // The ranges need no clearing, because `add` reads only as many as the count allows.
    if (this.count > FEW_ITEMS) this.#further.clear();
    this.count = 0;
  }

  /** False for one that was added before. */
  add(text: Buffer, start: number, end: number): boolean {
    const few = this.#few;
    for (let item = Math.min(this.count, FEW_ITEMS) - 1; item >= 0; item--) {
      if (sameBytes(text, start, end, text, few.start(item), few.end(item))) return false;
    }
    // From the 33rd item on the set of strings takes over. A repeat leaves its size as it was: at
    // a count of 33 it holds one string, and 1 + 32 equals the count, whereas a new string makes
    // it 34.
    if (this.count < FEW_ITEMS) few.set(this.count, start, end);
    else if (this.#further.add(text.toString('latin1', start, end)).size + FEW_ITEMS === this.count) return false;
    this.count++;
    return true;
  }
}
