/*
 * Pins down which column `findColumn` returns for a typed name, and when it refuses with a hint
 * instead. Columns are plain entries built in place, so no table is opened. One test settles which
 * wins when a key, a role and a label compete, the other when a total over the file's own samples
 * may be returned.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { ColumnConfigEntry } from '#shared/table-database';
import { findColumn } from './columns.ts';

test('a heading names its column, after keys and roles', () => {
  const columns: ColumnConfigEntry[] = [
    { name: 'csq_Gene', label: 'Gene' },
    { name: 'csq_SYMBOL', label: 'SYMBOL', role: 'GENE_SYMBOL' },
    { name: 'csq_gnomADe_AF', label: 'gnomADe AF' },
  ];
  // "Gene" is the label of csq_Gene, yet the word finds csq_SYMBOL, because a role goes before a
  // label.
  const typed = ['symbol', 'gnomade_AF', 'gnomADe AF', 'Gene'];
  assert.deepEqual(
    typed.map((name) => findColumn(columns, name).name),
    ['csq_SYMBOL', 'csq_gnomADe_AF', 'csq_gnomADe_AF', 'csq_SYMBOL'],
  );
});

test('"AF" and "DP" never mean what a caller counts among several people', () => {
  const info = ['AF', 'DP', 'AC'].map((label): ColumnConfigEntry => ({ name: `info_${label}`, label }));
  const callsOf = (...samples: string[]) =>
    samples.map((sample, index): ColumnConfigEntry => {
      // Only the first sample gets the bare key: NORMAL has fmt_DP, TUMOR has fmt_DP_TUMOR.
      return { name: index === 0 ? 'fmt_DP' : `fmt_DP_${sample}`, label: `DP ${sample}`, call: { sample } };
    });
  const gnomad: ColumnConfigEntry = { name: 'csq_gnomADe_AF', label: 'gnomADe AF', meaning: 'gnomad_exomes_af' };
  const pair = [...info, ...callsOf('NORMAL', 'TUMOR')];

  // A string is the key to be found, a pattern the refusal's message. One sample alone leaves "DP"
  // to info_DP.
  const cases: [ColumnConfigEntry[], typed: string, string | RegExp][] = [
    [[...pair, gnomad], 'af', /^"af" is counted .* people: info_AF\. For a population's .* write csq_gnomADe_AF\.$/],
    [[...info, gnomad], 'AF', /write csq_gnomADe_AF\.$/],
    [pair, 'AF', /^"AF" is counted among this file's people: info_AF\.$/],
    [pair, 'DP', /info_DP\. For one of them, write fmt_DP_TUMOR \(TUMOR\) or fmt_DP \(NORMAL\)\.$/],
    [[...info, ...callsOf('ANN')], 'DP', 'info_DP'],
    [[...info, ...callsOf('ANN')], 'AF', 'info_AF'],
    [pair, 'AC', 'info_AC'],
    [[{ name: 'AF' }, ...pair, gnomad], 'AF', 'AF'],
  ];
  for (const [columns, typed, expected] of cases) {
    if (typeof expected === 'string') assert.equal(findColumn(columns, typed).name, expected);
    else assert.throws(() => findColumn(columns, typed), { message: expected });
  }
});
