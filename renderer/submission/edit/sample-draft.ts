/*
 * Translates between a sample's record and the edit form, in both directions. draftOf fills each
 * gap with a value a control can hold, and updateOf takes those fillers out again, so a fact that
 * was not set is not sent.
 */
import { calendarDate } from '#shared/calendar-date';
import type { PhenotypeTerm } from '#shared/phenotype-terms';
import type { SampleDetails } from '#shared/sample';
import type { SampleDetailsUpdate } from '../../frame/api/sample-records';
import { CUSTOM_BED_FILE } from '../../samples/pickers/bed-file-picker';
import { pickedTerm } from '../terms/picked-term';

/**
 * Follows from draftOf, so a field added there also reaches updateOf.
 */
export type SampleDraft = ReturnType<typeof draftOf>;

/** What the edit page's controls hold. An empty text or null stands for a value that is not set. */
export function draftOf({ summary, reportedGeographicOrigin: origin, ...details }: SampleDetails) {
  const phenotypeHO: readonly PhenotypeTerm[] = details.phenotypeHO?.map(pickedTerm) ?? [];
  const labels: readonly string[] = summary.labels ?? [];
  // The fact affected keeps null apart from false, because not known differs from not affected.
  // Dates are cut to the calendar day.
  return {
    sequencingId: summary.sequencingId ?? '',
    sex: details.sex ?? ('' as const),
    affected: details.affected ?? null,
    dateOfBirth: calendarDate(details.dateOfBirth ?? '') ?? '',
    dateOfBirthNotApplicable: details.dateOfBirthNotApplicable ?? false,
    dateOfCollection: calendarDate(details.dateOfCollection ?? '') ?? '',
    reportedGeographicOrigin: origin ? { geonameId: origin.geonameId } : null,
    targetManagedFileId: details.targetManagedFileId ?? '',
    useInReferenceSet: details.useInReferenceSet ?? false,
    phenotype: details.phenotype ?? '',
    diagnosis: details.diagnosis ?? '',
    phenotypeHO,
    labels,
  };
}

/** The server clears whatever is absent. */
export function updateOf(draft: SampleDraft): SampleDetailsUpdate {
  const { dateOfBirth, dateOfBirthNotApplicable, targetManagedFileId, phenotypeHO } = draft;
  // The overrides come after the spread and turn values that must not be sent into empty texts,
  // which withoutEmpty then drops.
  return withoutEmpty({
    ...draft,
    dateOfBirth: dateOfBirthNotApplicable ? '' : dateOfBirth,
    targetManagedFileId: targetManagedFileId === CUSTOM_BED_FILE ? '' : targetManagedFileId,
    phenotypeHO: phenotypeHO.map(({ id }) => id),
  });
}

/**
 * The replacer also visits nested values. For example, an empty sex, affected false and no labels
 * become affected false and an empty list. Inside an array, an empty text or null would turn into
 * null instead of vanishing.
 */
function withoutEmpty<Fields>(fields: Fields): { [Name in keyof Fields]?: Exclude<Fields[Name], '' | null> } {
  return JSON.parse(
    JSON.stringify(fields, (_, value: unknown) => (value === '' || value === null ? undefined : value)),
  );
}
