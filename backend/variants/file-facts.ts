// All that one row of a user's file says about its variant.
import { isDecimal } from '#shared/decimal';
import type { ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfigEntry } from '#shared/table-database';
import type { LocalPopulation } from '#shared/variant-record';
import { fileEffects, ownEntries, type Entry, type FileEffect } from './file-effects.ts';
import { textOfRole, type FileRow } from './file-row.ts';
import { isScoreName } from './file-scores.ts';

export interface FileFacts {
  fileName: string;
  effects: FileEffect[];
  /** The row's INFO values that are scores or ClinVar's. */
  info: Entry;
  /** The entry that the table shows, which need not be a transcript's. */
  shownEntry?: Entry;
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

const ROLES: (ColumnSemantic | undefined)[] = [
  'TRANSCRIPT_ID',
  'CONSEQUENCE',
  'DBSNP_ID',
  'RECORD_ID',
  'CLINICAL_SIGNIFICANCE',
];

/** A bare "AF" in INFO is no population's: callers count it over the file's own samples. */
const POPULATION_KEY = /^info_(gnomad\w{0,9}|exac_?|1000g\w?_?)af$/i;

const isInfo = ({ name }: ColumnConfigEntry) => name.startsWith('info_');
const isFrequency = ({ role, type, name }: ColumnConfigEntry) =>
  role === 'ALLELE_FREQUENCY' || type === 'FREQUENCY' || POPULATION_KEY.test(name);

/** The columns that `fileFacts` reads. Each costs the look-up time, and a file can have hundreds. */
export function tellsOfVariant(column: ColumnConfigEntry): boolean {
  const { role, label = '' } = column;
  const isKnownKey = isInfo(column) && (isScoreName(label) || /^CLN(SIG|REVSTAT)$/.test(label));
  return ROLES.includes(role) || isFrequency(column) || isKnownKey;
}

/** Undefined for a row that tells nothing, as those of a plain VCF. */
export function fileFacts(row: FileRow): FileFacts | undefined {
  const entries = ownEntries(row);
  const [shownEntry] = entries;
  const info = new Map(row.cells.flatMap(({ column, text }) => (isInfo(column) ? [[column.label ?? '', text]] : [])));
  const ids = [textOfRole(row, 'DBSNP_ID'), textOfRole(row, 'RECORD_ID')].join();
  const facts = {
    effects: fileEffects(entries),
    rsNumber: /(?:^|[,;&])rs(\d+)/.exec(ids)?.[1],
    populations: populationsOf(row),
    clinvar: clinvarOf(row, [...entries.flatMap((entry) => [...entry]), ...info]),
  };
  const hasScore = [...info.keys(), ...(shownEntry?.keys() ?? [])].some(isScoreName);
  const tells = hasScore || Object.values(facts).flat().some(Boolean);
  return tells ? { fileName: row.fileName, info, shownEntry, ...facts } : undefined;
}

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

function clinvarOf(row: FileRow, values: [name: string, text: string][]): FileClinvar | undefined {
  const valueOf = (names: RegExp) => values.find(([name]) => names.test(name))?.[1];
  const significance = textOfRole(row, 'CLINICAL_SIGNIFICANCE') ?? valueOf(/^(ClinVar_)?CLNSIG$/i);
  // ClinVar's files of before 2017 have numbers in place of words.
  if (!significance || !/[a-z]/i.test(significance)) return undefined;
  const reviewStatus = valueOf(/^(ClinVar_)?CLNREVSTAT$/i);
  return {
    significance: inWords(significance).replace(/^./, (first) => first.toUpperCase()),
    reviewStatus: reviewStatus && inWords(reviewStatus),
    variationId: Number(valueOf(/^ClinVar(_CLNID)?$/i)) || undefined,
  };
}

const inWords = (text: string) => text.replace(/[&,|][_ ]?/g, ', ').replaceAll('_', ' ');
