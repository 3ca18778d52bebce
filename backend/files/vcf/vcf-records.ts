// Turns the lines of a VCF into rows, one for each alternate allele.
import { ITEM_SEPARATOR, TAB, type RowWriter } from '../../tables/row-writer.ts';
import type { Span } from '../compression/region-index.ts';
import { FileFault } from '../compression/source-file.ts';
import type { RecordFormat } from '../imports/record-format.ts';
import { BcfDecoder } from './bcf-decoder.ts';
import { partNames, TranscriptAnnotation } from './transcript-annotation.ts';
import { lineLayout, vcfColumns, type CellSource } from './vcf-columns.ts';
import { declared, type ParsedHeader } from './vcf-header.ts';
import { COMMA, DOT, find, INFO, infoSlot, isMissing, POS, Ranges, REF, VcfLine, wholeNumber } from './vcf-line.ts';
import { VcfTally } from './vcf-stats.ts';
import { writeGenotype, writeLargest, writeList, writeNumber, writeRsNumber, writeText } from './vcf-values.ts';

const HASH = 35;

export interface VcfRecipe {
  kind: 'vcf';
  header: ParsedHeader;
  /** Only for a BCF. */
  binaryHeaderBytes?: number;
}

export function vcfRecordFormat({ header, binaryHeaderBytes }: VcfRecipe): RecordFormat {
  const lines = new VcfRows(header);
  const binary = binaryHeaderBytes === undefined ? undefined : new BcfDecoder(header, binaryHeaderBytes);
  return {
    writeRows: (text, start, end, rows) => lines.write(text, start, end, rows),
    finish: (rows) => lines.finish(rows),
    locate: binary ? (bytes, start) => binary.locate(bytes, start) : locateLine,
    binary,
  };
}

interface Cell extends CellSource {
  parts: Ranges | undefined;
  complaint: string;
}

class VcfRows {
  readonly #line: VcfLine;
  readonly #tally: VcfTally;
  readonly #cells: Cell[];
  readonly #annotations: TranscriptAnnotation[];
  readonly #columnLine: string | undefined;
  /** Each with its "=". */
  readonly #otherSamples: Buffer[];
  readonly #shownSamples: number;
  readonly #undeclared = new Map<string, Set<string>>([
    ['INFO', new Set()],
    ['FORMAT', new Set()],
  ]);

  constructor(header: ParsedHeader) {
    const layout = lineLayout(header);
    const annotations = new Map<number, TranscriptAnnotation>();
    for (const [index, names] of declared(header, 'INFO').map(partNames).entries()) {
      if (names.length > 0) annotations.set(infoSlot(index), new TranscriptAnnotation(infoSlot(index), names));
    }
    this.#line = new VcfLine(layout, (kind, key) => this.#undeclared.get(kind)?.add(key));
    this.#tally = new VcfTally(layout);
    this.#annotations = [...annotations.values()];
    this.#cells = vcfColumns(header, false).map(({ label, cell: { read, slot, annotation, perAllele } }) => ({
      read,
      slot,
      annotation,
      perAllele,
      parts: annotations.get(annotation)?.parts,
      complaint: `Some values of "${label}" are not ${read === 'integer' ? 'one whole number' : 'one number'} and are shown as empty. The raw view has them.`,
    }));
    this.#columnLine = header.lines.at(-1)?.trimEnd();
    this.#shownSamples = layout.shownSamples;
    this.#otherSamples = header.samples.slice(layout.shownSamples).map((name) => Buffer.from(`${name}=`));
  }

  write(text: Buffer, start: number, end: number, rows: RowWriter): void {
    if (text[start] === 32 && text.toString('latin1', start, end).trim() === '') return;
    // The only sign of a plain file that was cut inside its last value, with any number of lines lost after it.
    if (end === text.length) {
      throw new FileFault(
        'breaks off: the file is cut short. Copy or download it again, or add the last line break if you know it to be whole',
      );
    }
    // A byte order mark can only stand before the header.
    if (text[start] === HASH || (text[start] === 0xef && text[start + 3] === HASH)) {
      return this.#checkComment(text.toString('utf8', start, end));
    }

    const line = this.#line;
    line.read(text, start, end);
    this.#tally.add(line, rows);
    for (let allele = 0; allele < line.alleles.count; allele++) {
      for (const annotation of this.#annotations) annotation.pick(line, allele);
      let first = true;
      for (const cell of this.#cells) {
        if (!first) rows.byte(TAB);
        first = false;
        if (!this.#writeCell(cell, allele, rows)) rows.warn(cell.complaint);
      }
      rows.endRow();
    }
  }

  finish(rows: RowWriter): void {
    this.#tally.finish(rows);
    for (const [kind, keys] of this.#undeclared) {
      for (const key of keys) {
        rows.warn(
          `The header does not declare the ${kind} key "${key.slice(0, 40)}", so it has no column. The raw view has it.`,
        );
      }
      keys.clear();
    }
  }

  /** Two files joined end to end must not show one sample's variants under the name of another. */
  #checkComment(comment: string): void {
    if (comment.startsWith('#CHROM\t') && comment.trimEnd() !== this.#columnLine) {
      throw new FileFault('starts a second header with other samples');
    }
  }

  /** False for a value that does not fit the column. */
  #writeCell({ read, slot, parts, perAllele }: Cell, allele: number, rows: RowWriter): boolean {
    const { text, values, alleles } = this.#line;
    if (parts && slot >= parts.count) return true;
    let start = (parts ?? values).start(slot);
    let end = (parts ?? values).end(slot);

    if (read === 'flag') {
      rows.byte(end > 0 ? 49 : 48);
      return true;
    }
    if (perAllele && alleles.count > 1) {
      for (let skipped = 0; skipped < allele; skipped++) start = find(text, COMMA, start, end) + 1;
      end = find(text, COMMA, start, end);
    }
    if (read === 'otherSamples') this.#writeOtherSamples(allele, rows);
    else if (isMissing(text, start, end)) return true;
    else if (read === 'integer' || read === 'float') return writeNumber(rows, text, start, end, read === 'integer');
    else if (read === 'verbatim') rows.copy(text, start, end);
    else if (read === 'text') writeText(rows, text, start, end);
    else if (read === 'genotype') this.#writeGenotype(start, end, allele, rows);
    else if (read === 'largest') return writeLargest(rows, text, start, end);
    else if (read === 'list') writeList(rows, text, start, end);
    else writeRsNumber(rows, text, start, end);
    return true;
  }

  #writeGenotype(start: number, end: number, allele: number, rows: RowWriter): void {
    const { text, alleles } = this.#line;
    if (alleles.count > 1) writeGenotype(rows, text, start, end, allele);
    else rows.copy(text, start, end);
  }

  #writeOtherSamples(allele: number, rows: RowWriter): void {
    const { text, genotypes } = this.#line;
    let sample = this.#shownSamples;
    for (const name of this.#otherSamples) {
      if (sample > this.#shownSamples) rows.byte(ITEM_SEPARATOR);
      rows.copy(name, 0, name.length);
      if (genotypes.isMissing(text, sample)) rows.byte(DOT);
      else this.#writeGenotype(genotypes.start(sample), genotypes.end(sample), allele, rows);
      sample++;
    }
  }
}

const leadingFields = new Ranges(INFO + 1);

/** A record reaches to its END, or else as far as its reference allele. A telomere's position 0 counts as 1. */
function locateLine(text: Buffer, start: number, end: number): Span | undefined {
  const fields = leadingFields;
  for (let field = 0, from = start; field <= INFO; field++) {
    fields.set(field, from, find(text, TAB, from, end));
    from = fields.end(field) + 1;
  }
  const position = wholeNumber(text, fields.start(POS), fields.end(POS));
  if (text[start] === HASH || position < 0) {
    const line = text.toString('utf8', start, end).trim();
    if (line === '' || line.startsWith('#')) return undefined;
    throw new FileFault(`The line that starts "${line.slice(0, 40)}" has no position.`);
  }
  const info = text.toString('latin1', fields.start(INFO), fields.end(INFO));
  const declaredEnd = info.includes('END=') ? Number(/(?:^|;)END=(\d+)/.exec(info)?.[1]) : NaN;
  const first = Math.max(position - 1, 0);
  return {
    chromosome: fields.text(text, 0),
    start: first,
    end: declaredEnd > first ? declaredEnd : first + fields.end(REF) - fields.start(REF),
  };
}
