/*
 * Checks the rules that turn raw variant data into what a page shows: numbers into text and marks,
 * submissions into sorted lists, names into search links, counts into bars. The tests pass literal
 * data to functions that keep no state, so they need no setup and no order. Expected values are
 * written out, so a change in rounding or tie-breaking fails here.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  alleleBalance,
  binCounts,
  clinvarEntries,
  clinvarGroups,
  isEmptyScore,
  furtherScores,
  literatureLinks,
  numericMarks,
  type NumericReading,
  numericText,
  scorePercentile,
  scoreText,
} from '#shared/variant';

test('a number keeps its significant digits, and an empty one says so', () => {
  // `toPrecision` turns to exponents once the whole part has more digits than asked for, hence
  // "1.2e+2". A precision of 0 means plain form, as `toPrecision(0)` would throw.
  for (const [value, precision, text] of [
    [0.05, 3, '0.0500'],
    [1.5e-7, 3, '1.50e-7'],
    [123, 2, '1.2e+2'],
    [0, 2, '0.0'],
    [1234, 0, '1234'],
    [null, 3, 'N/A'],
    [undefined, 3, ''],
  ] as const)
    assert.equal(numericText(value, precision), text);
});

test('a number is benign beyond one threshold and pathogenic up to the other', () => {
  const frequency = { benign: 0.05, pathogenic: 0.0001 };
  // The multiplier turns both comparisons round: 3.7 becomes -3.7, which is above -3.71 and so
  // benign, while 7.52 meets its own threshold and is pathogenic.
  const phyloP = { benign: 3.71, pathogenic: 7.52, multiplier: -1 };
  // A given `type` adds its mark to that of the number, so 0.5 with "Likely_pathogenic" carries
  // both.
  const cases: [NumericReading, string[]][] = [
    [{ ...frequency, value: 0.05 }, []],
    [{ ...frequency, value: 0.0501 }, ['benign']],
    [{ ...frequency, value: 0.0001 }, ['pathogenic']],
    [{ ...frequency, value: 0 }, ['pathogenic']],
    [{ ...phyloP, value: 3.71 }, []],
    [{ ...phyloP, value: 3.7 }, ['benign']],
    [{ ...phyloP, value: 7.52 }, ['pathogenic']],
    [{ value: 1, benign: 0 }, ['benign']],
    [{ value: 1, type: 'Uncertain_significance' }, ['uncertain']],
    [{ ...frequency, value: 0.5, type: 'Likely_pathogenic' }, ['benign', 'pathogenic']],
  ];
  for (const [reading, marks] of cases) assert.deepEqual(numericMarks(reading), marks, JSON.stringify(reading));
});

test('a score is a number, a list of numbers or a text', () => {
  const scores = [0.987, '0.123;.;0.5', '.;0.123;0.123;0.5', '=5/3', '-1e-2x', undefined];
  // A text that begins with a number shows only that one. With "." in front, the whole list is
  // shown, and the repeated 0.123 counts once.
  assert.deepEqual(scores.map(scoreText), ['0.99', '0.12', '0.12, 0.50', '=5/3', '-0.010', '']);
  // The list in ".;0.2;0.9" has nothing further, because `scoreText` already shows all of it.
  assert.deepEqual(['0.2;.;0.9;0.2', '-1;4.5', '.;0.2;0.9', 0.2].map(furtherScores), [['0.90'], ['4.5'], [], []]);
  assert.deepEqual(['.', '.;.', null, '', 0].map(isEmptyScore), [true, true, true, false, false]);
});

test('submissions stand by stars, condition and date, whatever is missing', () => {
  const single = { reviewStatus: 'criteria_provided,_single_submitter', reportedPhenotypeInfo: 'C1: Gout ' };
  // "-" does not parse as a date and so sorts as the oldest, and a group without submissions adds
  // nothing.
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
  // Stars decide before the condition, and an empty condition sorts before "Gout". Only the first
  // colon cuts, so "Type 1: late" keeps its own.
  assert.deepEqual(
    entries.map(({ accession, reviewStars, condition }) => [accession, reviewStars, condition]),
    [
      ['panel', 3, 'Type 1: late'],
      ['nameless', 1, ''],
      ['new', 1, 'Gout'],
      ['old', 1, 'Gout'],
      ['undated', 1, 'Gout'],
      ['unreviewed', 0, 'Anaemia'],
    ],
  );
});

test('conditions stand by their classified entries, each counted once', () => {
  // "Uncertain or benign" counts once, as uncertain, because the words are tried in the order
  // pathogenic, uncertain, benign.
  const groups = clinvarGroups([
    { condition: 'Anaemia', interpretation: 'not provided' },
    { condition: 'Gout', interpretation: 'Uncertain or benign' },
    { condition: '', interpretation: 'Likely Pathogenic' },
    { interpretation: 'Benign' },
    { condition: 'Ataxia', interpretation: 'Likely benign' },
  ]);
  // "Anaemia" comes last despite its name, as "not provided" belongs to no class and leaves it
  // with 0 classified entries.
  assert.deepEqual(
    groups.map(({ name, p, u, b, entries }) => [name, p, u, b, entries.length]),
    [
      ['Not specified', 1, 0, 1, 2],
      ['Ataxia', 0, 0, 1, 1],
      ['Gout', 0, 1, 0, 1],
      ['Anaemia', 0, 0, 0, 1],
    ],
  );
});

test('the literature is searched for every name of the variant', () => {
  const place = { chr: '3', pos: 10, ref: 'C', alt: 'T' };
  const links = literatureLinks({ ...place, aaRef: ' R', aaAlt: '*', aaPos: 97, hgvsCoding: 'c.289+1C>T', rs: '50' });
  // Reading the query back through `URL` compares decoded text, which also proves that "+" and "*"
  // survive the encoding.
  assert.deepEqual(
    links.map(({ name, path }) => [name, ...new URL(path, 'https://host').searchParams.values()]),
    [
      ['Google Scholar', '("c.289+1C>T" | "R97*" | "Arg97Stop" | "50" | "3-10-C-T")'],
      ['PubMed', '(c.289+1C>T OR R97* OR Arg97Stop OR 50 OR 3-10-C-T)'],
      ['LitVar', 'rs50'],
    ],
  );
  assert.equal(literatureLinks(place).length, 2);
  // A numeric `rs` is no search word, and position 0 blanks the residue names. With no terms left,
  // not even LitVar is linked.
  assert.deepEqual(literatureLinks({ rs: 50, chr: '3', aaRef: 'R', aaAlt: 'H', aaPos: 0 }), []);
});

test('a percentile lies between the known quantiles, and needs two of them', () => {
  const known = { min: 0, median: 1, p75: 1, max: 2 };
  // At 1 the first quantile reached is the median, so the answer is 50 and not 75. For 1.5 it is
  // halfway from 75 to 100.
  assert.deepEqual(
    [-1, 0.5, 1, 1.5, 9].map((score) => scorePercentile(known, score)),
    [0, 25, 50, 87.5, 100],
  );
  // Below the lowest known quantile the answer is that quantile's percentile, here 5 and not 0.
  assert.equal(scorePercentile({ p05: 3, p95: 4 }, 0), 5);
  assert.equal(scorePercentile({ median: 1 }, 1), undefined);
});

test('an empty piece of a series is 0, and one that is no number is dropped', () => {
  assert.deepEqual(binCounts('1|| 2 |x|3'), [1, 0, 2, 3]);
});

test("the allele balance is the mean of its bins' middles, on a scale a tenth above the highest", () => {
  // The highest count 42 gives 46.2, rounded up to 47. A lone carrier in bin 10 has the mean 10.5
  // * 0.05 = 0.525. Without carriers the scale falls back to 10, and the mean is 0 instead of a
  // division by zero.
  for (const [data, yMax, average, bars] of [
    ['0|0|0|1|7|17|35|42|40|32|7|5|1|0|0|0|0|0|0|0', 47, '0.390', 10],
    ['0|0|0|0|0|0|0|0|0|0|1', 2, '0.525', 1],
    [[0, 0], 10, '0.000', 0],
    [[], 10, '0.000', 0],
  ] as const) {
    const balance = alleleBalance(data);
    assert.deepEqual([balance.yMax, balance.averageAlleleBalance, balance.chartBars.length], [yMax, average, bars]);
  }
});
