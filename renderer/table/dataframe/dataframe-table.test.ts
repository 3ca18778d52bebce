/*
 * Drives DataframeTable through the page: show mounts it with one row and three columns, and the
 * tests then click, open menus and read texts or emitted queries. The last test calls the
 * clipboard helper directly and needs no table.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { allOf, type Condition } from '#shared/query-model';
import { first, press, rightClick, textOf } from '../../screen.fixture';
import { tableAsHtml } from '../rows/clipboard-table';
import { DataframeTable } from './dataframe-table';

/**
 * Declares the three inputs that the table hands to a details component. Its text shows whether
 * the sample and the row arrived.
 */
@Component({ selector: 'app-row-details', template: '{{ sampleId() }} {{ data()?.pos }}' })
class RowDetails {
  readonly data = input<{ pos: number }>();
  readonly bam = input<string>();
  readonly sampleId = input<string>();
}

const equals = (column: string, value: number): Condition => ({ column, operator: 'EQUAL', value });

function show(inputs: Record<string, unknown> = {}) {
  const table = TestBed.createComponent(DataframeTable).componentRef;
  const columnsVisible = [
    { name: 'localization', type: 'computed' },
    { name: 'pos', type: 'number' },
    { name: 'af', type: 'Float' },
  ];
  const data = [{ chr: 1, pos: 5, ref: 'A', alt: 'T', af: null }];
  // The caller's inputs are spread last, so a test can replace any of the defaults.
  for (const [name, value] of Object.entries({ columnsVisible, data, loading: false, query: {}, ...inputs }))
    table.setInput(name, value);
  return table;
}

describe('DataframeTable', () => {
  it("replaces the column's condition by a quick filter and goes back to the first page", () => {
    const changed = vi.fn();
    show({
      query: { conditions: allOf([equals('pos', 3), equals('af', 1)]), offset: 100 },
    }).instance.queryChanged.subscribe(changed);
    rightClick('.cell-number');
    // On its way to a click, the pointer opens the submenu.
    first('[aria-haspopup="menu"]').dispatchEvent(new Event('pointerenter'));
    press('Filter...');
    press('Equals 5');
    // The old test for 3 on pos is gone, the one on af stays, and the clicked value 5 is added at
    // the end. The offset falls from 100 to 0.
    expect(changed.mock.calls).toEqual([[{ conditions: allOf([equals('af', 1), equals('pos', 5)]), offset: 0 }]]);
  });

  it('offers no filter on a computed cell, and only the empty tests on one without a value', () => {
    show();
    // The row has no localization field: the text is joined from chr, pos, ref and alt.
    expect(textOf('.cell-computed')).toEqual(['1-5-A-T']);
    rightClick('.cell-computed');
    expect(textOf('[role=menuitem]')).toEqual(['Copy value', 'Copy row']);
    rightClick('.cell-Float');
    press('Filter...');
    // The slice skips the two copy items and the filter item. The af value is null, so there is
    // nothing to compare with.
    expect(textOf('[role=menuitem]').slice(3)).toEqual(['Is empty', 'Not empty']);
  });

  it('shows the details of the row at the selected position', () => {
    const table = show({ rowDetailsComponent: RowDetails, sampleId: 'S1' });
    first('tbody tr').click();
    // The selection is a position, so the first row of the new data takes over the open details
    // and 7 is shown.
    table.setInput('data', [{ pos: 7 }]);
    expect(textOf('app-row-details')).toEqual(['S1 7']);
    press('Close');
    expect(textOf('app-row-details')).toEqual([]);
  });

  it('copies a symbolic allele as text, not as a tag', () => {
    // Left unescaped, the allele would be parsed as an HTML tag and vanish from the pasted cell.
    expect(tableAsHtml(['a&b'], [['<DEL>']])).toBe(
      '<table><thead><tr><th>a&amp;b</th></tr></thead><tbody><tr><td>&lt;DEL&gt;</td></tr></tbody></table>',
    );
  });
});
