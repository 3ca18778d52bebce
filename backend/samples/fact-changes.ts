/*
 * Compares two states of a sample's facts and words each difference as a sentence. One pass over
 * the shared fact names takes both values, drops a pair that is deeply equal, and otherwise picks
 * the wording by the kind of value: list, person or anything else. The caller supplies the lookup
 * that turns an account id into a name.
 */
import { isDeepStrictEqual } from 'node:util';
import { type FactName, type FactValues, PERSON_FACTS, SAMPLE_FACTS } from '#shared/api/sample-facts';
import type { ExperimentType, SampleSourceType } from '#shared/enumerations';

export type MemberRole = 'child' | 'mother' | 'father' | 'wild' | 'modified';

/** What users have entered of a sample. People and terms are ids. */
export interface Facts extends Partial<FactValues> {
  name: string;
  experimentType: ExperimentType;
  labels: string[];
  phenotypeHO: string[];
  sampleSourceType?: SampleSourceType;
  /** The samples that this one links. */
  members?: Partial<Record<MemberRole, number>>;
}

export const FACT_NAMES = Object.keys(SAMPLE_FACTS).filter((name): name is FactName => name in SAMPLE_FACTS);

/** Each fact that differs, with a sentence for the sample's activity. */
export function factChanges(before: Facts, after: Facts, nameOf: (accountId: number) => string | undefined) {
  return FACT_NAMES.flatMap((fact) => {
    const { caption } = SAMPLE_FACTS[fact];
    // An empty text counts as no value, so undefined against '' reports nothing, and 'x' against
    // '' reads as removed.
    const [was, is] = [before[fact], after[fact]].map((value) => (value === '' ? undefined : value));
    if (isDeepStrictEqual(was, is)) return [];
    if (Array.isArray(was) && Array.isArray(is)) return { fact, text: `${caption}: ${listChange(was, is)}.` };
    if (fact in PERSON_FACTS && typeof is === 'number') return { fact, text: `${caption}: ${nameOf(is)}.` };
    return { fact, text: `${caption} ${is === undefined ? 'removed' : was === undefined ? 'set' : 'changed'}.` };
  });
}

function listChange(was: string[], is: string[]): string {
  const [added, removed] = [is.filter((one) => !was.includes(one)), was.filter((one) => !is.includes(one))];
  const parts = [
    added.length > 0 && `added ${added.join(', ')}`,
    removed.length > 0 && `removed ${removed.join(', ')}`,
  ];
  // The lists are known to differ here, so if none gained or lost an entry, as with [a, b] and [b,
  // a], their order did.
  return parts.filter(Boolean).join('; ') || 'reordered';
}
