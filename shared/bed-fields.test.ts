import assert from 'node:assert/strict';
import { test } from 'node:test';
import { bedValue, bigBedFields } from '#shared/bed-fields';

const AUTO_SQL = `table peaks
"Called peaks"
(
  string chrom;   "Reference"
  uint chromStart;
  UINT chromEnd ; "End"
  double signal;  "Strength"
  int[blockCount] sizes; "A list"
  enum(up, down) direction; "A choice"
  uint thickStart;
  uint thickEnd;
  uint reserved; "Colour"
)`;

test('a BigBed has the columns that it declares, with lists kept as text', () => {
  const fields = bigBedFields(AUTO_SQL, 9).map(({ name, type, description }) => [name, type, description]);
  assert.deepEqual(fields, [
    ['chrom', 'STRING', 'Reference'],
    ['chromStart', 'INTEGER', null],
    ['chromEnd', 'INTEGER', 'End'],
    ['signal', 'FLOAT', 'Strength'],
    ['sizes', 'STRING', 'A list'],
    ['direction', 'STRING', 'A choice'],
    ['thickStart', 'INTEGER', null],
    ['thickEnd', 'INTEGER', null],
    ['reserved', 'STRING', 'Colour'],
  ]);
});

test('a BigBed whose declarations do not add up has the standard columns', () => {
  const fields = bigBedFields(AUTO_SQL, 13);
  assert.deepEqual(fields[4], { name: 'score', label: 'score', type: 'INTEGER', standard: true });
  assert.deepEqual(fields[12], { name: 'column_13', label: 'column_13', type: 'STRING', standard: false });
});

test('a missing value is null, never zero', () => {
  const values = [undefined, '', '.', 'n/a', '0', '1e-3'].map((text) => bedValue(text, 'FLOAT'));
  assert.deepEqual(values, [null, null, null, null, 0, 0.001]);
});
