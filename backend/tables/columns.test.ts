import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { ColumnConfigEntry } from '#shared/table-database';
import { findColumn } from './columns.ts';

test('a heading is no key, but the refusal names the key that was probably meant', () => {
  const columns: ColumnConfigEntry[] = [
    { name: 'csq_Gene', label: 'Gene' },
    { name: 'csq_SYMBOL', label: 'SYMBOL', role: 'GENE_SYMBOL' },
    { name: 'csq_gnomADe_AF', label: 'gnomADe AF' },
  ];
  assert.throws(() => findColumn(columns, 'symbol'), /Did you mean csq_SYMBOL\?$/);
  assert.throws(() => findColumn(columns, 'gnomade_AF'), /Did you mean csq_gnomADe_AF\?$/);
  assert.equal(findColumn(columns, 'Gene').name, 'csq_SYMBOL');
});
