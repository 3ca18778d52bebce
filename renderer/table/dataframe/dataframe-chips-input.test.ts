/*
 * Checks the filter line from three sides: which suggestions a text gets, how typed chips merge
 * with those already there, and how the keyboard drives the component.
 */
import { expect, it } from 'vitest';
import { emitted, mount, valueOf, where } from '../../query/query.fixture';
import { hitKey, press, type } from '../../screen.fixture';
import { addChipTyped } from './chip-edits';
import { chipSuggestions } from './chip-suggestions';
import { DataframeChipsInput } from './dataframe-chips-input';

// The case of letters does not matter for columns and shortcuts: "h" finds both "hgvs" and "Hom",
// sorted before the two genotype shortcuts. A trailing space, as in "7:500 ", ends the
// suggestions.
it.each([
  ['chr7:500', ["chr='7' AND pos=500"]],
  ['x-100-a>g', ['chr=X AND pos=100 AND ref=A AND alt=G']],
  ['1.5e3', ['pos=1500']],
  ['RS123', ['RS_dbsnp=123']],
  ['NM_000059.4', ["acmg_transcript='NM_000059.4'"]],
  ['h', ['hgvs=', 'Hom=', "gt='ALT/ALT'", "gt='REF/ALT'"]],
  // None of the columns that these name is there.
  ['pathogenic', []],
  ['rare', []],
  ['brc', ["gene='BRCA1'"]],
  ['rarest', []],
  ['7:500 ', []],
  ['', []],
])('suggests for "%s"', (text, values) => {
  // Answers only to capitals, so the case "brc" also shows that the prefix is put in upper case
  // before the search.
  const genes = (prefix: string) => (prefix === 'BRC' ? ['BRCA1'] : []);
  const columns = ['Hom', 'chr', 'pos', 'ref', 'alt', 'hgvs', 'gene', 'gt', 'RS_dbsnp', 'acmg_transcript'];
  expect(chipSuggestions(text, columns, genes).map(({ value }) => value)).toEqual(values);
});

// In the third case, x>1 replaces IS NULL, but y>1 leaves IS NOT NULL, which it does not
// contradict. An OR group stays whole even when a new chip names one of its columns.
it.each([
  ['g=A AND x=1', 'g=B', 'x=1 AND g=B'],
  ['f<1', 'f>0', 'f<1 AND f>0'],
  ['g IN (1) AND x IS NULL AND y IS NOT NULL', 'g<>2 AND x>1 AND y>1', 'y IS NOT NULL AND g<>2 AND x>1 AND y>1'],
  ['g=A OR x=1', 'g=B OR y=2', '(g=A OR x=1) AND (g=B OR y=2)'],
])('adds to %s the chips %s', (before, typed, after) => {
  expect(addChipTyped({ conditions: where(before) }, where(typed)).conditions).toEqual(where(after));
});

it('is driven by the keyboard', () => {
  const query = { conditions: where('a=1 OR b=2 OR c=3'), offset: 100, pageSize: 50 };
  const { shown } = mount(DataframeChipsInput, {
    query,
    columnsAvailable: ['ratio', 'AF_gnomad4'].map((name) => ({ name, type: 'Float' })),
    sql: '("a" = 1)',
  });
  const [queries, submitted] = [emitted(shown.doQueryChange), emitted(shown.doSqlSubmit)];
  const keys = (...names: string[]) => names.forEach((name) => hitKey('[aria-label=Filter]', name));

  type('Filter', 'ra');
  // The first entry is "ratio=", which Tab only puts in the box. Enter then emits nothing, as the
  // condition has no value yet.
  keys('ArrowDown', 'Tab', 'Enter');
  expect([valueOf('Filter'), queries]).toEqual(['ratio=', []]);
  type('Filter', 'ra');
  // From no highlight, ArrowUp goes to the last entry, the "rare" shortcut. Enter empties the box,
  // so Backspace removes a chip. The test does not feed the emitted query back, hence the second
  // result is still based on the three original chips.
  keys('ArrowUp', 'Enter', 'Backspace');
  expect(queries).toEqual([
    { conditions: where('(a=1 OR b=2 OR c=3) AND AF_gnomad4 < 0.01'), offset: 0, pageSize: 50 },
    { conditions: where('a=1 OR b=2'), offset: 0, pageSize: 50 },
  ]);

  press('show SQL');
  // The box now holds the SQL given as input, and Enter submits it as parsed conditions.
  keys('Enter');
  expect(submitted).toEqual([where('a=1')]);
});
