// All that one row of a user's file says about its variant.
import { FREQUENCIES, holdersOf, isOfWholeLine, type ColumnMeaning } from '#shared/column-meaning';
import { isDecimal } from '#shared/decimal';
import type { ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfigEntry } from '#shared/table-database';
import type { LocalPopulation } from '#shared/variant-record';
import { fileEffects, ownEntries, type Entry, type FileEffect } from './file-effects.ts';
import { textOfRole, type FileRow } from './file-row.ts';
import { isScore, type MeantValue } from './file-scores.ts';

export interface FileFacts {
  fileName: string;
  effects: FileEffect[];
  /** Those of INFO. */
  lineScores: MeantValue[];
  /** The entry that the table shows, which need not be a transcript's. */
  shownEntry?: Entry;
  partMeanings: ReadonlyMap<string, ColumnMeaning | undefined>;
  /** Without "rs". */
  rsNumber?: string;
  populations: LocalPopulation[];
  clinvar?: FileClinvar;
}

export interface FileClinvar {
  significance: string;
  reviewStatus?: string;
  variationId?: number;
}

const ROLES: (ColumnSemantic | undefined)[] = ['TRANSCRIPT_ID', 'CONSEQUENCE', 'RECORD_ID', 'ALLELE_FREQUENCY'];

const MEANINGS: (ColumnMeaning | undefined)[] = [
  ...FREQUENCIES,
  'clinvar_significance',
  'clinvar_review_status',
  'clinvar_id',
  'rs_number',
];

const isFrequency = ({ role, meaning }: ColumnConfigEntry) =>
  role === 'ALLELE_FREQUENCY' || FREQUENCIES.some((one) => one === meaning);

/** The columns that `fileFacts` reads. Each costs the look-up time, and a file can have hundreds. */
export function tellsOfVariant(column: ColumnConfigEntry): boolean {
  const { role, meaning } = column;
  const isLineScore = isOfWholeLine(column) && meaning !== undefined && isScore(meaning);
  return ROLES.includes(role) || role === 'DBSNP_ID' || MEANINGS.includes(meaning) || isLineScore;
}

/** Undefined for a row that tells nothing, as those of a plain VCF. */
export function fileFacts(row: FileRow): FileFacts | undefined {
  const entries = ownEntries(row);
  const [shownEntry] = entries;
  const lineScores = row.cells.flatMap(({ column, text }): MeantValue[] =>
    column.meaning && isOfWholeLine(column) && isScore(column.meaning) ? [[column.meaning, text]] : [],
  );
  const ids = [textOfRole(row, 'DBSNP_ID'), textOfRole(row, 'RECORD_ID'), ...textsOf(row, 'rs_number')].join();
  const partMeanings = new Map(
    row.fields.flatMap(({ parts, known }) => parts.map((name, part) => [name, known[part]?.meaning] as const)),
  );
  const facts = {
    effects: fileEffects(entries),
    rsNumber: /(?:^|[,;&])rs(\d+)/.exec(ids)?.[1],
    populations: populationsOf(row),
    clinvar: clinvarOf(row),
  };
  const found = { fileName: row.fileName, lineScores, shownEntry, partMeanings, ...facts };
  const tells = scoresIn(found).length > 0 || Object.values(facts).flat().some(Boolean);
  return tells ? found : undefined;
}

/** What the file's predictors say of the variant in this transcript, or else in the one that the table shows. */
export function scoresIn(
  { effects, shownEntry, partMeanings, lineScores }: FileFacts,
  transcript?: string,
): MeantValue[] {
  const entry = effects.find(({ effect }) => effect.transcript === transcript)?.entry ?? shownEntry;
  const ofEntry = [...(entry ?? [])].flatMap(([part, text]): MeantValue[] => {
    const meaning = partMeanings.get(part);
    return meaning && isScore(meaning) ? [[meaning, text]] : [];
  });
  return [...ofEntry, ...lineScores];
}

const textsOf = ({ cells }: FileRow, meaning: ColumnMeaning) => {
  const columns = holdersOf(
    cells.map(({ column }) => column),
    meaning,
  );
  return columns.flatMap((holder) => cells.find(({ column }) => column === holder)?.text ?? []);
};

/** Never under a key of gnomAD's: nobody knows the release. The one that the table leads with comes first. */
function populationsOf({ cells, fileName }: FileRow): LocalPopulation[] {
  return cells
    .filter(({ column, text }) => isFrequency(column) && isDecimal(text) && Number(text) >= 0 && Number(text) <= 1)
    .map(({ column: { name, label = name }, text }) => ({
      sourceCode: name,
      name: label,
      af: Number(text),
      url: fileName,
    }));
}

function clinvarOf(row: FileRow): FileClinvar | undefined {
  // Some tools write ClinVar's old numbers elsewhere than in CLNSIG, and not all mean the same by them.
  const significance = textsOf(row, 'clinvar_significance').find((text) => /[a-z]/i.test(text));
  if (!significance) return undefined;
  const [reviewStatus] = textsOf(row, 'clinvar_review_status');
  return {
    significance: inWords(significance).replace(/^./, (first) => first.toUpperCase()),
    reviewStatus: reviewStatus && inWords(reviewStatus),
    variationId: Number(textsOf(row, 'clinvar_id')[0]) || undefined,
  };
}

const inWords = (text: string) => text.replace(/[&,|][_ ]?/g, ', ').replaceAll('_', ' ');
