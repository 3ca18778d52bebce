/*
 * Turns ClinVar's raw record into a flat, sorted list of submissions, and gathers such a list by
 * condition with a tally of classes. The two steps are separate: the grouping accepts entries from
 * elsewhere too and keeps their order within each group. Neither changes its input.
 */
import { PERHAPS_ANOTHERS } from '#shared/gravest-first';
import { reviewStatusToStars } from '#shared/review-stars';
import type { ClinvarRaw } from '#shared/variant-record';

export interface ClinvarEntry {
  interpretation?: string;
  /**
   * Without the identifier that may precede it in the raw text; empty if the submission names
   * none.
   */
  condition?: string;
  reviewStatus?: string;
  /** 0 to 4. */
  reviewStars?: number;
  submitter?: string;
  accession?: string;
  lastEvaluated?: string;
  comment?: string;
}

/** `p`, `u` and `b` count its pathogenic, uncertain and benign entries. */
export interface ClinvarConditionGroup {
  name: string;
  p: number;
  u: number;
  b: number;
  entries: ClinvarEntry[];
}

/**
 * Cuts at the first colon, so 'C2:Type 1: late' gives 'Type 1: late'. Text without a colon comes
 * back as it is, and absent text as an empty string, which the sort can compare.
 */
function substringAfterColon(text = ''): string {
  return text.includes(':') ? text.slice(text.indexOf(':') + 1).trim() : text;
}

/** The best reviewed first, then by condition, then the newest; one without a date is the oldest. */
export function clinvarEntries(clinvarRaw: ClinvarRaw | undefined): ClinvarEntry[] {
  // Date.parse gives NaN for absent or unreadable text, and the fallback lies below any date it
  // can return. Being finite, it makes two undated entries differ by 0, where -Infinity would give
  // NaN.
  const evaluated = ({ lastEvaluated = '' }: ClinvarEntry) => Date.parse(lastEvaluated) || Number.MIN_SAFE_INTEGER;
  return (clinvarRaw?.grouped ?? [])
    .flatMap(({ submissions }) => submissions ?? [])
    .map((submission) => ({
      interpretation: submission.clinicalSignificance,
      reviewStatus: submission.reviewStatus,
      condition: substringAfterColon(submission.reportedPhenotypeInfo),
      submitter: submission.submitter,
      lastEvaluated: submission.dateLastEvaluated,
      reviewStars: reviewStatusToStars(submission.reviewStatus),
      comment: submission.description,
      accession: submission.scv,
    }))
    .sort(
      (a, b) => b.reviewStars - a.reviewStars || a.condition.localeCompare(b.condition) || evaluated(b) - evaluated(a),
    );
}

/** By condition, the one with the most classified entries first. */
export function clinvarGroups(entries: readonly ClinvarEntry[]): ClinvarConditionGroup[] {
  // Gives an entry one class at most, so no entry is counted twice.
  const classOf = ({ interpretation = '' }: ClinvarEntry) => {
    const text = interpretation.toLowerCase();
    // Must come before the search for words, since such a text may go on to name a class that
    // perhaps belongs to another allele.
    if (text.startsWith(PERHAPS_ANOTHERS)) return undefined;
    // The first word found wins: 'Uncertain or benign' is uncertain. 'not provided' holds none and
    // stays unclassified.
    return ['pathogenic', 'uncertain', 'benign'].find((word) => text.includes(word));
  };
  const classified = ({ p, u, b }: ClinvarConditionGroup) => p + u + b;
  // An empty condition and an absent one fall into the same group.
  return [...Map.groupBy(entries, ({ condition }) => condition || 'Not specified')]
    .map(([name, entries]) => {
      const count = (word: string) => entries.filter((entry) => classOf(entry) === word).length;
      return { name, p: count('pathogenic'), u: count('uncertain'), b: count('benign'), entries };
    })
    .sort((a, b) => classified(b) - classified(a) || a.name.localeCompare(b.name));
}
