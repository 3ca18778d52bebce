// The sample's record as terms and descriptions.
import type { MemberLack, SampleDetails } from '#shared/sample';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { safeJson } from '../../frame/format/safe-json-pipe';

/**
 * Calls the pipe outside a template, which works as long as AppDatePipe can be built without
 * arguments.
 */
const appDate = (date: string | undefined) => new AppDatePipe().transform(date);

/**
 * A row may exist with its text undefined: fixed rows such as Project stay in the list, and only
 * those built through ifSet disappear.
 */
export interface RecordRow {
  term: string;
  text?: string | number;
  /** Of the relative whose page it leads to. */
  sampleId?: number;
  /** Why the analysis cannot count on that relative. */
  lack?: MemberLack;
  /**
   * Plain text when left out; 'json' goes with text made by safeJson.
   */
  look?: 'bold' | 'json';
}

/** A row that only a set value has. */
function ifSet<Value>(value: Value | undefined, row: (value: Value) => RecordRow): RecordRow[] {
  // An array, so that callers can spread it and a missing value adds nothing. The test is for
  // truthiness: '' and 0 give no row, but {} and [] do.
  return value ? [row(value)] : [];
}

/**
 * The array order is the order of the rows. Relatives are spread in from an object, so their keys
 * serve as terms and keep the order in which relativesOf writes them.
 */
export function identityRows(details: SampleDetails): RecordRow[] {
  const { summary } = details;
  return [
    { term: 'Name', text: summary.name },
    { term: 'Project', text: summary.project },
    { term: 'Id', text: summary.id },
    { term: 'Public id', text: summary.publicId },
    { term: 'Status', text: [summary.analysisStatus, summary.computationalStatus].join(' ').trim() },
    { term: 'SequencingId', text: summary.sequencingId },
    { term: 'Experiment type', text: summary.experimentType },
    ...ifSet(details.target, (text) => ({ term: 'Target', text })),
    { term: 'Path', text: details.path },
    ...Object.entries(relativesOf(details)).map(([term, one]) => ({
      term,
      text: one?.name,
      sampleId: one?.id,
      lack: one?.lack,
    })),
    ...ifSet(details.statistics, (values) => ({ term: 'Statistics', text: statisticsText(values) })),
    ...ifSet(details.reads, (sets) => ({ term: 'Reads', text: sets.map(readSetText).join('\n') })),
    { term: 'Created date', text: appDate(details.createdDate) },
    ...ifSet(summary.deletedDate, (date) => ({ term: 'Deleted date', text: appDate(date), look: 'bold' })),
    ...ifSet(details.organizations, (all) => ({
      term: 'Organizations',
      text: all.map(({ name }) => `${name}, `).join(''),
    })),
    ...ifSet(details.tags, (tags) => ({ term: 'Tags', text: safeJson(tags), look: 'json' })),
  ];
}

export function clinicalRows({ phenotype, phenotypeHO, diagnosis }: SampleDetails): RecordRow[] {
  return [
    ...ifSet(phenotype, (text) => ({ term: 'Phenotype', text })),
    ...ifSet(phenotypeHO, (terms) => ({ term: 'HPO', text: safeJson(terms), look: 'json' })),
    ...ifSet(diagnosis, (text) => ({ term: 'Diagnosis', text })),
  ];
}

function relativesOf({ summary, child, mother, father, wild, modified }: SampleDetails) {
  // The type decides which relatives get a row, not which are present: a TRIO without a father
  // still has a Father row with undefined text, and a PAIR ignores a mother.
  if (summary.experimentType === 'TRIO') return { Child: child, Mother: mother, Father: father };
  return summary.experimentType === 'PAIR' ? { Wild: wild, Modified: modified } : {};
}

function statisticsText(values: Record<string, unknown>): string {
  // Strings are taken as they are, since JSON.stringify would put quotes around them.
  const valueText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value));
  // Sorting makes the text independent of the order of the keys: { snvs: 0, indels: 3 } becomes
  // 'indels: 3 ; snvs: 0 ;'.
  return Object.keys(values)
    .toSorted()
    .map((key) => `${key}: ${valueText(values[key])} ;`)
    .join(' ');
}

function readSetText(set: NonNullable<SampleDetails['reads']>[number]): string {
  const { sequencingId, projectName, name, target, deduplicate } = set;
  // The mark is added when deduplicate is false or missing; a deduplicated set ends with its
  // target.
  return [sequencingId, projectName, name, target, ...(deduplicate ? [] : ['NO_DEDUPLICATION'])].join(' :: ');
}
