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
