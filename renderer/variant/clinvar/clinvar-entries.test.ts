/*
 * Pins the order in which submissions are listed and the way conditions are tallied, on small
 * records that leave out fields or hold odd ones. The first test feeds a raw record with its
 * submissions out of order; the second hands entries straight to the grouping.
 */
import { expect, it } from 'vitest';
import { clinvarEntries, clinvarGroups } from './clinvar-entries';

it('submissions stand by stars, condition and date, whatever is missing', () => {
  // The condition ends in a space, so the plain 'Gout' expected below also checks the trimming.
  const single = { reviewStatus: 'criteria_provided,_single_submitter', reportedPhenotypeInfo: 'C1: Gout ' };
  const entries = clinvarEntries({
    grouped: [
      {
        submissions: [
          { scv: 'unreviewed', reviewStatus: 'no_assertion_criteria_provided', reportedPhenotypeInfo: 'Anaemia' },
          { ...single, scv: 'old', dateLastEvaluated: '2001-05-01' },
          { ...single, scv: 'undated', dateLastEvaluated: '-' },
          { ...single, scv: 'new', dateLastEvaluated: 'Feb 03, 2020' },
        ],
      },
      {},
      {
        submissions: [
          { scv: 'nameless', reviewStatus: single.reviewStatus },
          { scv: 'panel', reviewStatus: 'reviewed_by_expert_panel', reportedPhenotypeInfo: 'C2:Type 1: late' },
        ],
      },
    ],
  });
  // Stars decide first. Within one star the empty condition sorts before 'Gout'; among the three
  // Gout entries 2020 precedes 2001, and '-', which is no date, comes last. 'C2:Type 1: late' is
  // cut at its first colon only.
  expect(entries.map(({ accession, reviewStars, condition }) => [accession, reviewStars, condition])).toEqual([
    ['panel', 3, 'Type 1: late'],
    ['nameless', 1, ''],
    ['new', 1, 'Gout'],
    ['old', 1, 'Gout'],
    ['undated', 1, 'Gout'],
    ['unreviewed', 0, 'Anaemia'],
  ]);
});

it('conditions stand by their classified entries, each counted once', () => {
  const groups = clinvarGroups([
    { condition: 'Anaemia', interpretation: 'not provided' },
    { condition: 'Anaemia', interpretation: "Perhaps another allele's, Pathogenic" },
    { condition: 'Gout', interpretation: 'Uncertain or benign' },
    { condition: '', interpretation: 'Likely Pathogenic' },
    { interpretation: 'Benign' },
    { condition: 'Ataxia', interpretation: 'Likely benign' },
  ]);
  // The empty and the absent condition share 'Not specified', which leads with 2 classified
  // entries. Ataxia and Gout tie at 1 and fall back to the name. Both Anaemia entries stay listed
  // but count in no class.
  expect(groups.map(({ name, p, u, b, entries }) => [name, p, u, b, entries.length])).toEqual([
    ['Not specified', 1, 0, 1, 2],
    ['Ataxia', 0, 0, 1, 1],
    ['Gout', 0, 1, 0, 1],
    ['Anaemia', 0, 0, 0, 2],
  ]);
});
