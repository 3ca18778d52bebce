import { isDeepStrictEqual } from 'node:util';
import type { ExperimentType, SampleSexType, SampleSourceType } from '#shared/enumerations';

export type MemberRole = 'child' | 'mother' | 'father' | 'wild' | 'modified';

/** What users have entered of a sample. */
export interface Facts {
  name: string;
  experimentType: ExperimentType;
  project?: string;
  sequencingId?: string;
  target?: string;
  /** These two are ids of accounts. */
  assignment?: number;
  reviewAssignment?: number;
  labels: readonly string[];
  /** The ids of the terms. */
  phenotypeHO: readonly string[];
  phenotype?: string;
  diagnosis?: string;
  sex?: SampleSexType;
  affected?: boolean;
  dateOfBirth?: string;
  dateOfBirthNotApplicable?: boolean;
  dateOfCollection?: string;
  reportedGeographicOrigin?: { geonameId: number };
  targetManagedFileId?: string;
  useInReferenceSet?: boolean;
  sampleSourceType?: SampleSourceType;
  /** The samples that this one links. */
  members?: Partial<Record<MemberRole, number>>;
}

const CAPTIONS: [keyof Facts, string][] = [
  ['name', 'Name'],
  ['experimentType', 'Experiment'],
  ['project', 'Project'],
  ['sequencingId', 'Sequencing ID'],
  ['target', 'Target'],
  ['assignment', 'Responsible'],
  ['reviewAssignment', 'Reviewer'],
  ['labels', 'Labels'],
  ['phenotypeHO', 'Phenotype terms'],
  ['phenotype', 'Phenotype description'],
  ['diagnosis', 'Diagnosis'],
  ['sex', 'Sex'],
  ['affected', 'Affected'],
  ['dateOfBirth', 'Date of birth'],
  ['dateOfBirthNotApplicable', 'Date of birth not applicable'],
  ['dateOfCollection', 'Date of collection'],
  ['reportedGeographicOrigin', 'Reported origin'],
  ['targetManagedFileId', 'Target file'],
  ['useInReferenceSet', 'Use in reference set'],
];

export function captionOf(fact: keyof Facts): string {
  return CAPTIONS.find(([one]) => one === fact)?.[1] ?? fact;
}

/** Each fact that differs, with a sentence for the sample's activity. */
export function factChanges(before: Facts, after: Facts, nameOf: (accountId: number) => string | undefined) {
  return CAPTIONS.flatMap(([fact, caption]) => {
    // A form sends its boxes also when nobody has ticked them.
    const [was, is] = [before[fact], after[fact]].map((value) => (fact === 'affected' ? value : value || undefined));
    if (isDeepStrictEqual(was, is)) return [];
    if (Array.isArray(was) && Array.isArray(is)) return { fact, text: `${caption}: ${listChange(was, is)}.` };
    if (typeof is === 'number') return { fact, text: `${caption}: ${nameOf(is)}.` };
    return { fact, text: `${caption} ${is === undefined ? 'removed' : was === undefined ? 'set' : 'changed'}.` };
  });
}

function listChange(was: string[], is: string[]): string {
  const [added, removed] = [is.filter((one) => !was.includes(one)), was.filter((one) => !is.includes(one))];
  const parts = [
    added.length > 0 && `added ${added.join(', ')}`,
    removed.length > 0 && `removed ${removed.join(', ')}`,
  ];
  return parts.filter(Boolean).join('; ') || 'reordered';
}
