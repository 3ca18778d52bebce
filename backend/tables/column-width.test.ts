/*
 * Pins down the widths of columns for a person's calls and for a variant's place, through
 * fittingWidth alone.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { ColumnSemantic } from '#shared/enumerations';
import { fittingWidth } from './column-width.ts';

test("a person's long name takes no more room than others', and the name of a figure still fits beside it", () => {
  const width = (figure: string, sample: string) => {
    const template = figure === 'GT' ? { template: 'GENOTYPE' } : {};
    return fittingWidth({ name: 'a', label: `${figure} ${sample}`, call: { sample }, ...template }, ['0/1']).value ?? 0;
  };
  for (const figure of ['GT', 'PL_PRIORS']) {
    // Both names are longer than the 9 digits a person gets, so both are cut alike.
    assert.equal(width(figure, 'MotherHasQuiteALongName'), width(figure, 'ADM1059A1'));
  }
  assert.ok(width('PL_PRIORS', 'ADM1059A1') > width('GT', 'ADM1059A1') + 'PL_PRIORS'.length);
});

test('where a variant lies takes no more room than the longest place, whatever its heading', () => {
  const width = (role: ColumnSemantic, value: string) =>
    fittingWidth({ name: 'a', label: 'A heading that is long', role }, [value]).value ?? 0;
  // The least room decides: 0.9 × 5 + 2 = 6.5 becomes 7, and 0.9 × 11 + 2 = 11.9 becomes 12.
  assert.deepEqual([width('CHROMOSOME', 'chr1'), width('POSITION', '5')], [7, 12]);
  assert.ok(width('CHROMOSOME', 'NC_000001.11') > 12);
});
