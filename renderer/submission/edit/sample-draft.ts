import { calendarDate } from '#shared/calendar-date';
import type { SampleSexType } from '#shared/enumerations';
import { type PhenotypeTerm, pickedTerm } from '#shared/phenotype-terms';
import type { SampleDetails } from '#shared/sample';
import type { SampleDetailsUpdate } from '../../frame/api/sample-records';
import { CUSTOM_BED_FILE } from '../../samples/pickers/bed-file-picker';

/** What the edit page's controls hold. An empty text stands for a value that is not set. */
export interface SampleDraft {
  sequencingId: string;
  sex: SampleSexType | '';
  affected: 'affected' | 'unaffected' | '';
  dateOfBirth: string;
  dateOfBirthNotApplicable: boolean;
  dateOfCollection: string;
  diagnosis: string;
  phenotype: string;
  phenotypeHO: readonly PhenotypeTerm[];
  geonameId: number | null;
  targetManagedFileId: string;
  useInReferenceSet: boolean;
  labels: readonly string[];
}

export function draftOf({ summary, ...details }: SampleDetails): SampleDraft {
  const { affected } = details;
  return {
    sequencingId: summary.sequencingId ?? '',
    sex: details.sex ?? '',
    affected: affected === true ? 'affected' : affected === false ? 'unaffected' : '',
    dateOfBirth: calendarDate(details.dateOfBirth ?? '') ?? '',
    dateOfBirthNotApplicable: details.dateOfBirthNotApplicable ?? false,
    dateOfCollection: calendarDate(details.dateOfCollection ?? '') ?? '',
    diagnosis: details.diagnosis ?? '',
    phenotype: details.phenotype ?? '',
    phenotypeHO: details.phenotypeHO?.map(pickedTerm) ?? [],
    geonameId: details.reportedGeographicOrigin?.geonameId ?? null,
    targetManagedFileId: details.targetManagedFileId ?? '',
    useInReferenceSet: details.useInReferenceSet ?? false,
    labels: summary.labels ?? [],
  };
}

/** The server clears whatever is absent. */
export function updateOf(draft: SampleDraft): SampleDetailsUpdate {
  const { affected, dateOfBirthNotApplicable, geonameId, targetManagedFileId, useInReferenceSet } = draft;
  return {
    sequencingId: draft.sequencingId || undefined,
    sex: draft.sex || undefined,
    affected: affected ? affected === 'affected' : undefined,
    dateOfBirth: (!dateOfBirthNotApplicable && draft.dateOfBirth) || undefined,
    dateOfBirthNotApplicable,
    dateOfCollection: draft.dateOfCollection || undefined,
    reportedGeographicOrigin: geonameId === null ? undefined : { geonameId },
    targetManagedFileId: targetManagedFileId === CUSTOM_BED_FILE ? undefined : targetManagedFileId || undefined,
    useInReferenceSet,
    phenotype: draft.phenotype || undefined,
    diagnosis: draft.diagnosis || undefined,
    phenotypeHO: draft.phenotypeHO.map(({ id }) => id),
    labels: [...draft.labels],
  };
}

const SINGLE_VALUES = [
  ['sequencingId', 'Sequencing ID'],
  ['sex', 'Biological Sex'],
  ['affected', 'Affected Status'],
  ['dateOfBirth', 'Date of Birth'],
  ['dateOfBirthNotApplicable', 'Date of Birth not applicable'],
  ['dateOfCollection', 'Date of Collection'],
  ['diagnosis', 'Diagnosis'],
  ['phenotype', 'Phenotype Summary'],
  ['geonameId', 'Place of Origin'],
  ['targetManagedFileId', 'Target Region'],
  ['useInReferenceSet', 'Use in Reference Set'],
] as const;

/**
 * The form is saved whole, and would undo what others have saved since it was filled. So only what this user has
 * changed is put upon the stored sample. `clashes` names the fields that somebody else has changed too.
 */
export function mergeDrafts(filled: SampleDraft, mine: SampleDraft, stored: SampleDraft) {
  const draft: SampleDraft = {
    ...stored,
    phenotypeHO: mergeLists(filled.phenotypeHO, mine.phenotypeHO, stored.phenotypeHO, ({ id }) => id),
    labels: mergeLists(filled.labels, mine.labels, stored.labels, (label) => label),
  };
  const clashes: string[] = [];
  for (const [field, caption] of SINGLE_VALUES) {
    if (mine[field] === filled[field]) continue;
    keepMine(field);
    const theirs = stored[field];
    if (theirs === filled[field] || theirs === mine[field]) continue;
    const isReadable = typeof theirs === 'string' && field !== 'targetManagedFileId';
    clashes.push(isReadable ? `${caption} (now ${theirs ? `"${theirs}"` : 'empty'})` : caption);
  }
  return { draft, clashes };

  function keepMine<Field extends keyof SampleDraft>(field: Field): void {
    draft[field] = mine[field];
  }
}

function mergeLists<Item>(
  filled: readonly Item[],
  mine: readonly Item[],
  stored: readonly Item[],
  keyOf: (item: Item) => string,
): readonly Item[] {
  const [before, here, there] = [filled, mine, stored].map((items) => items.map(keyOf));
  if (JSON.stringify(before) === JSON.stringify(there)) return mine;
  const isRemoved = (item: Item) => before?.includes(keyOf(item)) && !here?.includes(keyOf(item));
  const isAdded = (item: Item) => !before?.includes(keyOf(item)) && !there?.includes(keyOf(item));
  return [...stored.filter((item) => !isRemoved(item)), ...mine.filter(isAdded)];
}
