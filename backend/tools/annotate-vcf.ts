// Marks the variants of a small VCF that the built-in ClinVar list has or that meet an ACMG criterion. All other text stays
// as it is, byte for byte, but for the quotation marks that a spreadsheet put around its cells.
import { mayBeOn } from '#shared/genome-build';
import { variantText } from '#shared/variant-text';
import { classificationOf, decide } from '../acmg/classify-variant.ts';
import { withoutCellQuotes } from '../files/imports/quoted-cells.ts';
import { headerBuild } from '../files/vcf/header-build.ts';
import { declared, parseHeader } from '../files/vcf/vcf-header.ts';
import type { ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import { HttpError } from '../http/http-error.ts';
import { withPauses } from '../http/with-pauses.ts';

const MOST_RECORDS = 1000;
/** Far more than a file has of one genome, and little enough to be read at once. */
const LONGEST_HEADER = 1_000_000;
/**
 * Counts every line, those of the header and blank ones too.
 */
const MOST_LINES = 20_000;

/**
 * The keys are the INFO IDs that are declared, written and refused if the file has them already. A
 * description stands between double quotes in the header, so it must contain none.
 */
const ENTRIES = {
  CLINVAR_ID: [
    'String',
    'Variation ID of the same change among the pathogenic and likely pathogenic variants of ClinVar that Mirevo has built in; absence says nothing',
  ],
  CLINVAR_SIG: ['String', 'Classification of that ClinVar variant'],
  CLINVAR_POSSIBLE: [
    'String',
    'ClinVar variant that may be the same indel, written at another place of its repeat; no match and no evidence, since only the sequence could tell',
  ],
  ACMG_CRITERIA: ['String', 'ACMG criteria that are met, of those that Mirevo evaluates by itself'],
  ACMG_POINTS: [
    'Integer',
    'Points of the criteria in ACMG_CRITERIA alone, which are no classification: see ACMG_EVALUATED',
  ],
  ACMG_EVALUATED: ['Integer', 'Number of ACMG criteria that could be evaluated at all'],
};

/** It names no build itself: a program that opens the file would take that for the file's own word. */
const ASSUMPTION =
  '##annotationNote="The header named no genome. The added entries hold only if it is the one that they are made for."';

/**
 * Checks the header first, then copies line by line, putting the new declarations before the line
 * of column names. One bad record refuses the whole file, so no half-annotated text is returned.
 */
export async function annotateVcf(
  text: string,
  sequence: ReferenceSequence | undefined,
  signal: AbortSignal,
): Promise<string> {
  // The limit drops all text after one line too many. That one line is kept so that the loop can
  // tell a file that is too long from one that just fits.
  const lines = withoutCellQuotes(text).split('\n', MOST_LINES + 1);
  // The first line without "##" should be that of the column names. If there is none, all lines
  // count as header.
  const columnsAt = lines.findIndex((line) => !line.startsWith('##'));
  const header = columnsAt < 0 ? lines : lines.slice(0, columnsAt + 1);
  if (header.length > MOST_LINES || header.join().length > LONGEST_HEADER) {
    throw refused(header.length - 1, 'the header is too long to be annotated here.');
  }
  const isGenomeAssumed = checkHeader(header);

  const annotated: string[] = [];
  let records = 0;
  for await (const [index, line] of withPauses(lines.entries(), signal)) {
    if (index === MOST_LINES) throw refused(index, 'the file has too many lines to be annotated here.');
    // Added lines end as the column line does, so a file with Windows line ends keeps them
    // throughout.
    const lineEnd = line.endsWith('\r') ? '\r' : '';
    if (index === columnsAt && isGenomeAssumed) annotated.push(ASSUMPTION + lineEnd);
    if (index === columnsAt) annotated.push(...declarations(lineEnd));
    // Blank lines, such as the empty text after the last line feed, are copied and not counted.
    const isRecord = index > columnsAt && line.trim() !== '';
    if (isRecord && ++records > MOST_RECORDS) {
      throw refused(
        index,
        `at most ${MOST_RECORDS.toLocaleString('en')} variants are annotated here, and this is one more.`,
      );
    }
    annotated.push(isRecord ? await annotateRecord(line, index, sequence) : line);
  }
  return annotated.join('\n');
}

/** Whether the file is only taken to be on hg38. */
function checkHeader(lines: string[]): boolean {
  const header = parseHeader(lines.map((line) => line.trimEnd()));
  // The names of the eight fixed columns, without the samples.
  const columns = header.lines.at(-1)?.split('\t', 8).join('\t') ?? '';
  // Says why these header lines do not fit hg38, or gives undefined if they do.
  const foreign = (part: string[]) => {
    const { genomeBuild, otherGenome } = headerBuild(parseHeader(part));
    return otherGenome ?? (genomeBuild === 'hg38' ? undefined : `the reference is ${genomeBuild}`);
  };
  const reason = foreign(header.lines);
  if (reason) {
    const at = header.lines.findIndex((line) => line.startsWith('##') && foreign([line, columns]));
    throw refused(Math.max(at, 0), `only files on hg38 are annotated here, and in this one ${reason}.`);
  }
  // hasOwn, so that an ID like "constructor" does not match what every object inherits.
  const taken = declared(header, 'INFO').find(({ id }) => Object.hasOwn(ENTRIES, id));
  if (taken) {
    const at = header.lines.findIndex((line) => line.startsWith(`##INFO=<ID=${taken.id},`));
    throw refused(Math.max(at, 0), `the file already has the entry ${taken.id}. It may have been annotated before.`);
  }
  return headerBuild(header).genomeBuildAssumed === true;
}

function declarations(lineEnd: string): string[] {
  return Object.entries(ENTRIES).map(
    ([id, [type, description]]) => `##INFO=<ID=${id},Number=1,Type=${type},Description="${description}">${lineEnd}`,
  );
}

async function annotateRecord(line: string, index: number, sequence: ReferenceSequence | undefined): Promise<string> {
  const fields = line.split('\t');
  const [chr = '', pos = '', , ref = '', alt = '', , , info] = fields;
  // With fewer than eight fields there is no INFO column to write to.
  if (info === undefined || !/^\d+$/.test(pos)) throw refused(index, 'this is no record of a VCF.');
  if (!mayBeOn('hg38', chr))
    throw refused(index, `only files on hg38 are annotated here, and ${chr} is a sequence of another build.`);
  if (alt.includes(','))
    throw refused(index, 'it has several alleles. Split them first, as "bcftools norm -m -" does.');

  // Capitals serve the lookup only. The line is put together again from its own fields and keeps
  // its case.
  const variant = { chr, pos: Number(pos), ref: ref.toUpperCase(), alt: alt.toUpperCase() };
  const decided = await decide(variant, sequence);
  const { known, possible } = decided.clinvar;
  const { classification, points } = classificationOf(decided);
  // A condition that fails spreads nothing, so its entries are left out. If all are, the record
  // comes back unchanged.
  return withEntries(fields, {
    ...(possible && { CLINVAR_POSSIBLE: variantText(possible) }),
    ...(known && {
      CLINVAR_ID: known.clinvarId,
      // The format allows no blanks here.
      CLINVAR_SIG: known.classification.replaceAll(' ', '_'),
    }),
    ...(classification.length > 0 && {
      ACMG_CRITERIA: classification.join('|'),
      ACMG_POINTS: points,
      ACMG_EVALUATED: classification.length,
    }),
  });
}

/**
 * Appends to INFO, the eighth field, and leaves the others alone. "DP=10" becomes
 * "DP=10;CLINVAR_ID=5", while "." or an empty field is replaced, since a dot means that there is
 * no entry.
 */
function withEntries(fields: string[], entries: Partial<Record<keyof typeof ENTRIES, string | number>>): string {
  const added = Object.entries(entries).map(([id, value]) => `${id}=${value}`);
  if (added.length === 0) return fields.join('\t');
  // The last field of a line may end in a carriage return.
  const [, own = '', end = ''] = /^(.*?)(\r?)$/s.exec(fields[7] ?? '') ?? [];
  return fields.with(7, [...(own === '.' || own === '' ? [] : [own]), ...added].join(';') + end).join('\t');
}

/**
 * Takes the index from 0 and tells the line as an editor counts it, from 1.
 */
function refused(index: number, reason: string): HttpError {
  return new HttpError(400, `Line ${index + 1}: ${reason}`);
}
