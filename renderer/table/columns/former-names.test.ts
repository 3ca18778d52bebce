/*
 * Checks how names in a saved view map onto the current columns, where several names differ only
 * by case or suffix.
 */
import { expect, it } from 'vitest';
import { buildTableColumn } from '../../query/columns/table-column';
import { withCurrentNames } from './former-names';

const columns = [
  ...['Gene', 'Impact'].map((name) => ({ name, allEntriesKey: `${name}.all`, categoryOverride: 'Transcript' })),
  ...['ID', 'Gene (CSQ)', 'IMPACT (CSQ)', 'ID (VCF INFO)'].map((name) => ({ name })),
].map((entry) => buildTableColumn(entry));

// `Gene` depends on its company: beside `IMPACT` it means `Gene (CSQ)`, beside `Impact` it stays.
// The unknown `Gone` is kept.
it.each([
  ['ID,IMPACT,Gene,ID (2),Gone', 'ID,IMPACT (CSQ),Gene (CSQ),ID (VCF INFO),Gone'],
  ['Gene,Impact', 'Gene,Impact'],
])('a view of %s means %s', (saved, meant) => {
  const entries = saved.split(',').map((name) => ({ name, visible: true }));
  expect(withCurrentNames(entries, columns).map(({ name }) => name)).toEqual(meant.split(','));
});
