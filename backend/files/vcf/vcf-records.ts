// Turns the lines of a VCF into rows, one for each alternate allele.
import { PERHAPS_ANOTHERS } from '#shared/gravest-first';
import { MEGABYTE } from '../../http/http-error.ts';
import { clinvarWords } from '../../tables/clinvar-codes.ts';
import { addWarning, ITEM_SEPARATOR, TAB, type Findings, type RowWriter } from '../../tables/row-writer.ts';
import { SPANNING_ALLELE } from '../../tables/place-sql.ts';
import { NEWLINE } from '../compression/read-content.ts';
import type { Span } from '../compression/region-index.ts';
import { FileFault } from '../compression/source-file.ts';
import { isComment, QUOTE } from '../imports/quoted-cells.ts';
import { LEFT_OUT, type RecordFormat } from '../imports/record-format.ts';
import { TextWriter } from '../imports/text-file.ts';
import { annotationFields } from './annotation-fields.ts';
import { ClinvarAllele, numberedClass } from './clinvar-allele.ts';
import { BcfDecoder, type BcfHeader } from './bcf-decoder.ts';
import { originalPlace } from './original-alleles.ts';
import { BROKEN_LINE } from './last-line.ts';
import { OtherEntryCells } from './other-entries.ts';
import { TranscriptCells } from './transcript-cells.ts';
import { isLongText, lineLayout, type LineCell, type VcfColumn } from './vcf-columns.ts';
import type { RecordsHeader } from './vcf-header.ts';
import {
  ALT,
  BAR,
  COLON,
  COMMA,
  DOT,
  EQUALS,
  find,
  INFO,
  isDigit,
  isMissing,
  POS,
  Ranges,
  REF,
  SLASH,
  VcfLine,
  wholeNumber,
} from './vcf-line.ts';
import { VcfTally } from './vcf-stats.ts';
import { decoded, writeBases, writeGenotype, writeNumber, writeText, type Fit } from './vcf-values.ts';

/** Each becomes a row, which repeats what all of them share. */
const MOST_ALLELES = 10_000;
/**
 * Compared with the writer's size before a row is begun, not after, so the output can pass this
 * limit by the length of one row.
 */
const MOST_ROW_BYTES = 512 * MEGABYTE;

const noColumn = (kind: string) =>
  `These ${kind} keys are neither in the header nor in the first rows, so they have no column and only the raw view has them`;
export const UNDECLARED = { INFO: noColumn('INFO'), FORMAT: noColumn('FORMAT') };

/**
 * The keys are the answers of `VcfLine.read`, which `write` uses to look the message up.
 */
export const NO_RECORD = {
  noPlace:
    'Some lines have no number where a position belongs. Their variants are left out, and only the raw view has them',
  short: 'Some lines lack columns. Their variants are left out, and only the raw view has them',
};

/**
 * "INFO", "FORMAT" and "repeated" must keep these names, for they are the reasons that `VcfLine`
 * hands to its callback, and the constructor of `VcfRows` looks the message up by them.
 */
const WARNINGS = {
  ...UNDECLARED,
  noReference: 'Some records have no reference allele. Their REF is shown as empty.',
  repeated: 'Some records give a key twice, and its first value counts',
  length:
    'Some lists do not have one value for each alternate allele. Where the file does not tell which one is meant, filters find the row by any of them',
  misfit:
    'Some values do not fit the type of their column. Filters treat them as missing, and only the raw view has them',
  parts:
    'Some annotation entries have another number of parts than the header lists. Of them only the parts before "Existing_variation" are read, if at all: all others stay empty, ClinVar\'s significance too, and filters on them miss these records',
  samples: 'Several samples of this file have one name. They are numbered in the order in which they stand',
  stray:
    'Some entries do not tell which allele they are about. Filters find them in every row that they may belong to, but no row shows them',
  unannotated:
    'Some alleles have no entry of their own. If VEP ran with --pick or --per_gene, run it with --pick_allele_gene.',
  pointer:
    'Some entries only point to the record that holds their consequence ("@position"), and filters by gene or consequence find only that record',
};

/** The name under which a batch counts that a column had such a value. */
export function fitCount(fit: Fit, columnKey: string): string {
  return `${fit} ${columnKey}`;
}

export interface VcfRecipe {
  kind: 'vcf';
  header: RecordsHeader;
  columns: VcfColumn[];
  /** Only for a BCF. */
  binary?: BcfHeader;
  /** The long texts are then not in the rows, but taken from beside them. */
  keepsTextsApart?: boolean;
  /** Not even the first record has all columns that the header names. */
  isHeaderWrong?: boolean;
}

/**
 * Binds the recipe to one lazily made `VcfRows`. Writing, finishing and taking texts share that
 * object, so what a record leaves in it lasts from one batch to the next.
 */
export function vcfRecordFormat(recipe: VcfRecipe): RecordFormat {
  const { header, keepsTextsApart } = recipe;
  let made: VcfRows | undefined;
  // Only whoever converts records pays for it.
  const lines = () => (made ??= newRows());
  const newRows = () => {
    // A long text goes either into the row or into `texts`, not both: the two filters are
    // opposites when texts are kept apart, and otherwise the second list is empty.
    const columns = recipe.columns.filter((column) => !keepsTextsApart || !isLongText(column));
    return new VcfRows(recipe, columns, keepsTextsApart ? recipe.columns.filter(isLongText) : []);
  };
  // Made at once, unlike the rows, because `locate` and `binary` are needed without converting any
  // record.
  const binary = recipe.binary && new BcfDecoder(recipe.binary, header.samples.length);
  return {
    writeRows: (text, start, end, rows, breaksOff) => lines().write(text, start, end, rows, breaksOff),
    finish: (rows) => lines().finish(rows),
    ...(keepsTextsApart && { takeTexts: () => lines().texts.take() }),
    locate: binary ? (bytes, start) => binary.locate(bytes, start) : locateLine,
    binary,
  };
}

/** A column, with what its values were like since the last batch. */
interface Cell {
  name: string;
  /**
   * Warnings name the column by this, while counts go by `name`.
   */
  label: string;
  source: VcfColumn['cell'];
  hadFraction: boolean;
  hadMisfit: boolean;
  hadList: boolean;
}

/**
 * Writes records as rows and gathers what was odd about them until `finish`. A single `VcfLine` is
 * reread for each record, and the transcripts work on that same object, so a record has to be
 * written out completely before the next is read.
 */
class VcfRows {
  readonly #line: VcfLine;
  readonly #tally: VcfTally;
  readonly #cells: Cell[];
  readonly #transcripts: TranscriptCells;
  readonly #otherEntries: OtherEntryCells;
  readonly #clinvar: ClinvarAllele;
  readonly #columnLine: string;
  /** Each with its "=". */
  readonly #otherSamples: Buffer[];
  readonly #shownSamples: Buffer[];
  readonly #warnings: Findings['warnings'] = new Map();
  readonly #repeatedSamples: string[];
  /** By slot, the items of a list that has one for each allele. */
  readonly #lists: Ranges[] = [];
  /** Of the rows so far, without those in `columns`. */
  readonly texts: TextWriter;
  /**
   * The place in this list is the column number in `texts`, the value is the slot in
   * `VcfLine.values`.
   */
  readonly #textSlots: number[];
  /** Until a record has had all columns that the header names: where none has, the header is wrong. */
  #mustBeWhole: boolean;

  constructor({ header, isHeaderWrong = false }: VcfRecipe, columns: VcfColumn[], texts: { cell: LineCell }[]) {
    this.#mustBeWhole = isHeaderWrong;
    this.texts = new TextWriter(texts.length);
    this.#textSlots = texts.map(({ cell }) => cell.slot);
    const layout = lineLayout(header);
    this.#clinvar = new ClinvarAllele(layout.infoKeys);
    this.#repeatedSamples = header.repeatedSamples;
    this.#line = new VcfLine(layout, (reason, key) => addWarning(this.#warnings, WARNINGS[reason], [key]));
    this.#tally = new VcfTally(layout);
    // `#line` has to be made before this, since the transcripts are handed the object itself.
    this.#transcripts = new TranscriptCells(annotationFields(header), this.#line, (record) =>
      addWarning(this.#warnings, WARNINGS.parts, [record]),
    );
    this.#otherEntries = new OtherEntryCells(columns);
    this.#cells = columns.map(({ name, label = name, cell: source }) => ({
      name,
      label,
      source,
      hadFraction: false,
      hadMisfit: false,
      hadList: false,
    }));
    this.#columnLine = header.columnLine;
    // Encoded once with the "=", so that writing a sample's name is a plain copy of bytes. The
    // slices keep the header's order, which lets a sample's number be worked out from its place.
    const names = header.samples.map((name) => Buffer.from(`${name}=`));
    this.#shownSamples = names.slice(0, layout.shownSamples);
    this.#otherSamples = names.slice(layout.shownSamples);
  }

  write(text: Buffer, start: number, end: number, rows: RowWriter, breaksOff: boolean): void {
    // Skips a line of nothing but blanks. The first byte is tested first, so that an ordinary
    // record is not made into a string here.
    if ((text[start] === 32 || text[start] === TAB) && text.toString('latin1', start, end).trim() === '') return;
    // A byte order mark can only stand before the header.
    if (isComment(text, text[start] === 0xef ? start + 3 : start)) {
      return this.#checkComment(text.toString('utf8', start, end));
    }

    const line = this.#line;
    const noRecord = line.read(text, start, end, this.#mustBeWhole, breaksOff);
    if (noRecord) {
      const { fields } = line;
      // Names the record by its columns up to ALT, or by fewer if it has fewer: with three
      // columns, min(4, 2) ends it at the third. Tabs become spaces because the text goes into a
      // warning.
      const record = text.toString('utf8', start, fields.end(Math.min(ALT, fields.count - 1))).replaceAll('\t', ' ');
      rows.count(LEFT_OUT);
      return addWarning(this.#warnings, NO_RECORD[noRecord], [record]);
    }
    // Reached only by a record with a place and enough columns. Short lines are left out from now
    // on instead of stopping the import, until the column line appears again.
    this.#mustBeWhole = false;
    // Concerns an empty column only: a REF of "." has one byte and passes.
    if (line.fields.end(REF) === line.fields.start(REF)) addWarning(this.#warnings, WARNINGS.noReference);
    if (line.alleles.count > MOST_ALLELES) {
      const [found, most] = [line.alleles.count, MOST_ALLELES].map((count) => count.toLocaleString('en'));
      throw new FileFault(`has ${found} alternate alleles, and at most ${most} can be read`);
    }
    // Once per record and before the loop, while `values` still hold what the first allele is
    // given.
    this.#tally.add(line, rows);
    // A record without an alternate allele still makes one row, since splitting an empty stretch
    // or a lone dot yields one range.
    for (let allele = 0; allele < line.alleles.count; allele++) {
      if (rows.bytes > MOST_ROW_BYTES) throw new FileFault('makes more rows than can be held in memory');
      // Alleles must be taken in ascending order: `turnTo` overwrites the slots of repeated keys
      // and cannot bring back an earlier allele's values. The line turns first, as the transcripts
      // hold the same line.
      line.turnTo(allele);
      this.#transcripts.turnTo(allele);
      let first = true;
      for (const cell of this.#cells) {
        if (!first) rows.byte(TAB);
        first = false;
        const { source } = cell;
        const fit =
          source.from === 'line'
            ? this.#writeCell(source, cell.label, allele, rows)
            : this.#transcripts.write(source, rows);
        // These marks stay set until `finish`, so a column is counted once per batch, however many
        // of its values were odd.
        if (fit === 'fraction') cell.hadFraction = true;
        else if (fit === 'misfit') cell.hadMisfit = true;
        else if (fit === 'list') cell.hadList = true;
      }
      // Has to follow the cells, because `#writeCell` may have handed over lists of this row
      // through `addList`.
      this.#otherEntries.write(text, this.#transcripts.fields, rows);
      // One row of texts for each row of the table keeps the two in step.
      if (this.#textSlots.length > 0) this.#addTexts();
      rows.endRow();
    }
  }

  /**
   * Ends a batch, not the object: reported warnings and the marks of the cells are reset, so that
   * the next batch does not report them again.
   */
  finish(rows: RowWriter): void {
    this.#tally.finish(rows);
    for (const [message, keys] of this.#warnings) rows.warn(message, keys);
    this.#warnings.clear();
    if (this.#repeatedSamples.length > 0) rows.warn(WARNINGS.samples, this.#repeatedSamples);
    for (const { field, hasPointers, met } of this.#transcripts.fields) {
      if (hasPointers) rows.warn(WARNINGS.pointer, [field.id]);
      if (met.has('unclear')) rows.warn(WARNINGS.stray, [field.id]);
      if (met.has('unannotated')) rows.warn(WARNINGS.unannotated);
    }
    for (const cell of this.#cells) {
      if (cell.hadFraction) rows.count(fitCount('fraction', cell.name));
      if (cell.hadMisfit) {
        rows.count(fitCount('misfit', cell.name));
        rows.warn(WARNINGS.misfit, [cell.label]);
      }
      if (cell.hadList) rows.count(fitCount('list', cell.name));
      cell.hadFraction = cell.hadMisfit = cell.hadList = false;
    }
  }

  /** They are the same for every allele. */
  #addTexts(): void {
    const { text, values } = this.#line;
    for (const [column, slot] of this.#textSlots.entries()) {
      const start = values.start(slot);
      // A missing value becomes an empty stretch: a dot at bytes 40 to 41 is added as 40 to 40.
      this.texts.add(column, text, start, values.isMissing(text, slot) ? start : values.end(slot));
    }
    this.texts.endRow();
  }

  /** Two files joined end to end must not show one sample's variants under the name of another. */
  #checkComment(comment: string): void {
    // Trailing blanks or a carriage return do not make a column line differ.
    const namesColumns = comment.trimEnd() === this.#columnLine;
    if (comment.startsWith('#CHROM\t') && !namesColumns) {
      throw new FileFault('starts a second header with other samples');
    }
    // The same header again is accepted, but the records after it must prove anew that they have
    // all its columns.
    if (namesColumns) this.#mustBeWhole = true;
  }

  /**
   * Narrows the stretch from `start` to `end` step by step, from the whole value to the allele's
   * item to the part that ClinVar's own list gives it, and then writes it as `read` says.
   * Returning "fits" without writing leaves the cell empty.
   */
  #writeCell(
    { read, slot, perAllele, hasClinvarCodes, isEscaped, ofClinvar }: LineCell,
    label: string,
    allele: number,
    rows: RowWriter,
  ): Fit {
    const { text, values, alleles } = this.#line;
    let start = values.start(slot);
    let end = values.end(slot);

    // Comes before any test of the stretch, because these calls are taken from `genotypes` and not
    // from the slot.
    if (read === 'otherSamples') {
      this.#writeOtherSamples(allele, rows);
      return 'fits';
    }
    if (read === 'flag') {
      const value = end > start ? values.text(text, slot).toLowerCase() : '';
      // An end of 0 means that the key is absent. A bare "DB" has an empty stretch with an end
      // above 0 and counts as on. "DB=0" is off, and "DB=5" is on but a misfit.
      const isOff = end === 0 || value === '0' || value === 'false' || value === '.';
      rows.byte(isOff ? 48 : 49);
      return isOff || value === '' || value === '1' || value === 'true' ? 'fits' : 'misfit';
    }
    // A key without a value is a flag, though no header line says so.
    if (read === 'text' && start === end && end > 0 && isKeyEnd(text[end - 1])) rows.text('true');
    // Also ends the case above, whose stretch is empty, so nothing follows the word "true".
    if (isMissing(text, start, end)) return 'fits';

    let isOwn = perAllele;
    if (perAllele) {
      const [listStart, listEnd] = [start, end];
      // Kept by slot and reused for later records. `split` does not clear old bounds, so beyond
      // the count a range may still be an earlier record's. That is why the count is compared
      // before `start` and `end` are relied on.
      const items = (this.#lists[slot] ??= new Ranges(1));
      // Once for all alleles, of which the first comes first.
      if (allele === 0) items.split(text, COMMA, start, end);
      start = items.start(allele);
      end = items.end(allele);
      if (items.count !== alleles.count) {
        addWarning(this.#warnings, WARNINGS.length, [label]);
        // One character per byte in latin1, so lengths in this string can be added to byte
        // offsets.
        const list = text.toString('latin1', listStart, listEnd).split(',');
        const own = this.#ownPlace(list, allele);
        // A number cannot be picked from the list, so the cell stays empty and the whole list goes
        // to the other entries. Other kinds show the whole list instead.
        if (own === undefined && read === 'number') {
          this.#otherEntries.addList(slot, list);
          return 'list';
        }
        // One value for several alleles is that of the line, though each allele shows it.
        isOwn = own !== undefined && list.length > 1;
        // Skips the items before the allele's own and their commas. In "A,BB,C" with place 2,
        // "A,BB" gives 4 and the last comma 1, so the item starts at 5. For place 0 nothing is
        // added.
        start = own === undefined ? listStart : listStart + list.slice(0, own).join().length + Math.min(own, 1);
        end = own === undefined ? listEnd : start + (list[own]?.length ?? 0);
      }
      // A list may be there while this allele's item is not, as for the second allele of "0.1,.".
      if (isMissing(text, start, end)) return 'fits';
    }
    // Only for a value that is the line's as a whole. One already matched to the allele needs no
    // search for its owner.
    if (ofClinvar && !isOwn) {
      const wasSplit = this.#transcripts.areOfMoreAlleles;
      const numbered =
        isDigit(text[start]) && numberedClass(text.toString('utf8', start, end), allele, alleles.count, wasSplit);
      if (typeof numbered === 'string') {
        rows.text(numbered);
        return 'fits';
      }
      // Another allele's value leaves the cell empty. A doubtful one is still written, and a class
      // gets a mark in front. Only for the allele's own is the value searched for its part of a
      // list.
      const owner = this.#clinvar.ownerOn(this.#line, allele, wasSplit);
      if (owner === 'another') return 'fits';
      if (owner === 'perhaps another' && ofClinvar === 'class') rows.text(`${PERHAPS_ANOTHERS}, `);
      const list = owner === 'own' ? this.#clinvar.listedPlace(text.toString('latin1', start, end)) : undefined;
      // Both new bounds are worked out from the old `start` before either is assigned. Two
      // separate statements would shift the end twice.
      if (list) [start, end] = [start + list.start, start + list.end];
    }
    // The only way past this point to an answer other than "fits".
    if (read === 'number') return writeNumber(rows, text, start, end);
    // These slots are the fixed columns REF and ALT, as `read` of `VcfLine` sets the first eight
    // slots by column number.
    if (read === 'verbatim' && (slot === REF || slot === ALT)) writeBases(rows, text, start, end);
    else if (read === 'verbatim') rows.copy(text, start, end);
    else if (hasClinvarCodes) rows.text(clinvarWords(decoded(text.toString('utf8', start, end))));
    else if (isEscaped) rows.text(decoded(text.toString('utf8', start, end)));
    else if (read === 'text') writeText(rows, text, start, end);
    else if (read === 'genotype') this.#writeGenotype(start, end, allele, rows);
    else if (alleles.count > 1) this.#writeCallsAsWritten(start, end, rows);
    return 'fits';
  }

  /** Which value of a list is the allele's, though there is not one for each. */
  #ownPlace(list: string[], allele: number): number | undefined {
    // Covers a list of one value too, so a single value is shown for all alleles without a look at
    // INFO.
    if (list.every((item) => item === list[0])) return 0;
    const { text, fields, alleles } = this.#line;
    const variant = { chr: '', pos: Number(fields.text(text, POS)), ref: fields.text(text, REF) };
    return originalPlace(fields.text(text, INFO), { ...variant, alt: alleles.text(text, allele) }, list.length);
  }

  #writeGenotype(start: number, end: number, allele: number, rows: RowWriter): void {
    const { text, alleles } = this.#line;
    // It may begin with the phase of its first allele.
    if (text[start] === BAR || text[start] === SLASH) start++;
    // With one alternate allele, the numbers in the call already fit the row, so it is copied
    // unchanged.
    if (alleles.count > 1) writeGenotype(rows, text, start, end, allele);
    else rows.copy(text, start, end);
  }

  /**
   * Gives the record's ALT and then the shown samples' calls with their original allele numbers,
   * the same for each of its rows. A sample without a call has an empty range and shows just its
   * name and "=".
   */
  #writeCallsAsWritten(altStart: number, altEnd: number, rows: RowWriter): void {
    const { text, genotypes } = this.#line;
    writeBases(rows, text, altStart, altEnd);
    for (const [sample, name] of this.#shownSamples.entries()) {
      rows.byte(ITEM_SEPARATOR);
      rows.copy(name, 0, name.length);
      rows.copy(text, genotypes.start(sample), genotypes.end(sample));
    }
  }

  #writeOtherSamples(allele: number, rows: RowWriter): void {
    const { text, genotypes } = this.#line;
    // Samples are numbered through the whole header, so with 3 shown ones the first other is
    // number 3, the one that gets no separator before it.
    let sample = this.#shownSamples.length;
    for (const name of this.#otherSamples) {
      if (sample > this.#shownSamples.length) rows.byte(ITEM_SEPARATOR);
      rows.copy(name, 0, name.length);
      if (genotypes.isMissing(text, sample)) rows.byte(DOT);
      else this.#writeGenotype(genotypes.start(sample), genotypes.end(sample), allele, rows);
      sample++;
    }
  }
}

/**
 * Looks at the byte before an empty value. After "=", ":" or a tab the value was merely left
 * empty; any other byte is the last of a bare key.
 */
function isKeyEnd(byte: number | undefined): boolean {
  return byte !== EQUALS && byte !== COLON && byte !== TAB;
}

/**
 * Shared by all calls of `locateLine` to spare an allocation per line. Its ranges hold only until
 * the next call.
 */
const leadingFields = new Ranges(INFO + 1);

/** A record reaches to its END, or over its SVLEN, or else as far as its reference allele. A telomere's position 0 counts as 1. */
function locateLine(text: Buffer, start: number, end: number): Span | undefined {
  if (isComment(text, start)) return undefined;
  const fields = leadingFields;
  for (let field = 0, from = start; field <= INFO; field++) {
    const to = find(text, TAB, from, end);
    // Leaves out a pair of quotes around a cell. The length test keeps a lone quote from counting
    // as both.
    const quotes = text[from] === QUOTE && text[to - 1] === QUOTE && to > from + 1 ? 1 : 0;
    fields.set(field, from + quotes, to - quotes);
    from = to + 1;
  }
  // Past the last column, `find` returns its own start, so `from` keeps growing beyond `end`. A
  // start of INFO above `end` thus means that the line has too few columns, which is fatal here
  // only if it also lacks its newline.
  if (fields.start(INFO) > end && text[end - 1] !== NEWLINE && text.toString('latin1', start, end).trim() !== '') {
    throw new FileFault(BROKEN_LINE);
  }
  const position = wholeNumber(text, fields.start(POS), fields.end(POS));
  // Like the table, an index leaves out a line that does not say where its variant lies.
  if (position < 0) return undefined;
  const info = text.toString('latin1', fields.start(INFO), fields.end(INFO));
  // The plain search spares most lines the pattern. A key must begin INFO or follow a semicolon,
  // so "CIEND=" is not taken for END. Without a match the result is NaN.
  let declaredEnd = info.includes('END=') ? Number(/(?:^"?|;)END=(\d+)/.exec(info)?.[1]) : NaN;
  if (!declaredEnd && info.includes('SVLEN=') && SPANNING_ALLELE.test(fields.text(text, ALT))) {
    // The sign is dropped: position 1000 with SVLEN=-500 ends at 1500, just as with 500.
    declaredEnd = position + Number(/(?:^"?|;)SVLEN=-?(\d+)/.exec(info)?.[1]);
  }
  const first = Math.max(position - 1, 0);
  // Counts from 0 and excludes the end. Position 1000 with REF "ACG" gives 999 to 1002, and with
  // END=1500 it gives 999 to 1500. An END of 900 lies before the start and is ignored in favour of
  // the reference's length, which counts as at least 1.
  return {
    chromosome: fields.text(text, 0),
    start: first,
    end: declaredEnd > first ? declaredEnd : first + Math.max(fields.end(REF) - fields.start(REF), 1),
  };
}
