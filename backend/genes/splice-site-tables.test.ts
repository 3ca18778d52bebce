/*
 * Checks one donor score and the first numbers of the first and last table, which would differ if
 * those were read at a wrong offset.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { spliceSiteTables } from './splice-site-tables.ts';

test("the tables give MaxEntScan's published score of the donor cagGTAAGT", async () => {
  const { acc9, donor } = await spliceSiteTables();
  // Without its GT, the donor's bases are the base-4 digits 1020023, thus index 4619.
  const aroundGt = parseInt(
    'CAGAAGT'.replace(/./g, (base) => String('ACGT'.indexOf(base))),
    4,
  );
  const oddsOfGt = (0.9896 * 0.9884) / (0.23 * 0.27);
  assert.equal(Math.log2(oddsOfGt * (donor[aroundGt] ?? NaN)).toFixed(2), '10.86');
  assert.deepEqual([acc9[0], donor[0]], [0.08086417, 0.14359596]);
});
