/*
 * Exercises the one-column filter form both as a sidebar card, which emits a list of query nodes,
 * and as a dialog, which closes with one. Query texts go in through the currentQuery input, the
 * tests type, choose and press by visible labels, and the collected emissions are compared with
 * expected trees. Besides applying values, the cases cover what the form keeps or drops when the
 * query changes under it, and when quick filters count as ticked.
 */
import { describe, expect, it, vi } from 'vitest';
import { allOf } from '#shared/query-model';
import { expectRequest, settle } from '../../frame/api/api.fixture';
import { DIALOG_REF } from '../../frame/dialogs/dialog-ref';
import { all, hitKey, press, textOf, type } from '../../screen.fixture';
import { choose, emitted, mount, pageText, valueOf, where } from '../query.fixture';
import { queryFilterStatus } from './column-matches';
import { VariantsTableFilterComponent } from './variants-table-filter';

const filterPresets = [
  { key: 'a', label: 'Low', query: { column: '${name}', operator: 'LESS_THAN', value: 1 } },
  { key: 'b', label: 'High', query: { column: '${name}', operator: 'GREATER_THAN', value: 9 } },
];
const filtering = (text: string) => ({ currentQuery: { conditions: where(text) } });

/**
 * No DIALOG_REF is provided here, so the form is a sidebar card that starts closed; pressing its
 * heading opens it. The returned filters list keeps growing, with one entry for each emission.
 */
function inline(inputs: Record<string, unknown> = {}) {
  const { shown, update } = mount(VariantsTableFilterComponent, { columnName: 'Depth', columnKey: 'dp', ...inputs });
  press('Depth');
  return { update, filters: emitted(shown.filter) };
}

// A lone condition joined by AND is simple. An OR around it, or a second condition on the same
// column, makes it complex, because one operator and one value could not show it.
it.each([
  ['other=1', 'inactive'],
  ['dp=1 AND other=1', 'simple'],
  ['dp=1 OR other=1', 'complex'],
  ['dp>1 AND dp<5', 'complex'],
])('takes %s as %s', (text, status) => expect(queryFilterStatus(where(text), 'dp')).toBe(status));

// A comma can be a decimal sign on a float column: "0,001" gives 0.001 and "14, 0,02" gives 14 and
// 0.02. On the list of integers "1,2" is two values. Quotes keep a comma inside a text item, and
// empty items drop out.
describe('values', () => {
  it.each([
    ['integer', 'EQUAL', '0', 0],
    ['integer', 'EQUAL', '1e6', 1_000_000],
    ['number', 'LESS_THAN', '0.0000001', 1e-7],
    ['text', 'EQUAL', '7', '7'],
    ['integer', 'IN', '1, 2,,3.9', [1, 2, 3.9]],
    ['integer', 'LESS_THAN', '10.5', 10.5],
    ['float', 'LESS_THAN', '0,001', 0.001],
    ['float', 'IN', '14, 0,02', [14, 0.02]],
    ['text', 'IN', '"a, b", c,', ['a, b', 'c']],
    ['list_of_integers', 'CONTAINS_ANY', '1,2', [1, 2]],
  ])('on a %s column, %s %s', (columnDataType, operator, text, value) => {
    const { filters } = inline({ columnDataType });
    choose('Operator', operator);
    type(Array.isArray(value) ? 'Values' : 'Value', text);
    press('Apply');
    // The outer list holds the emissions, the inner one the nodes of a single emission.
    expect(filters).toEqual([[{ column: 'dp', operator, value }]]);
  });

  it.each([
    ['LESS_THAN', 'Value', '1,000', 'Invalid number format'],
    ['LESS_THAN', 'Value', '1%', 'Invalid number format'],
    ['IN', 'Values', '1,000', 'Every value must be a number'],
  ])('under %s refuses the %s %s', (operator, field, text, message) => {
    const { filters } = inline({ columnDataType: 'integer' });
    choose('Operator', operator);
    type(field, text);
    hitKey(`[aria-label=${field}]`, 'Enter');
    expect(filters).toEqual([]);
    expect(pageText()).toContain(message);
  });

  it('leaves a list with a word in the box of a numeric column, and applies nothing', () => {
    const { filters } = inline({ columnDataType: 'float', ...filtering('dp IN (5)') });
    // The query has already put 5 in the list. One unreadable item holds back the whole entry, so
    // the 1 is not added either, and Apply sends nothing while the box still holds it.
    type('Values', '1, x');
    hitKey('[aria-label=Values]', 'Enter');
    press('Apply');
    expect([valueOf('Values'), textOf('li > span'), filters]).toEqual(['1, x', ['5'], []]);
  });

  it('follows the query only when the column’s own condition changes', () => {
    const { update } = inline(filtering('dp LIKE abc'));
    expect([valueOf('Operator'), valueOf('Value')]).toEqual(['LIKE', 'abc']);
    type('Value', 'half typ');
    // The condition on dp is the same by content, so the new query leaves the typing alone. The
    // next update removes that condition, and the box empties.
    update(filtering('dp LIKE abc AND other=1'));
    expect(valueOf('Value')).toBe('half typ');
    update(filtering('other=1'));
    expect(valueOf('Value')).toBe('');
  });

  it('toggles picked values as the server sent them, and fetches anew after a failure', async () => {
    const { filters } = inline({ sampleId: 's', databaseId: 'd', ...filtering("dp IN ('5')") });
    const browse = () => {
      press('Browse');
      all('*');
      return expectRequest('POST', '/api-x/v1/sample/s/table/databases/records/distinct-values');
    };
    browse().flush({}, { status: 500, statusText: 'Failed' });
    await settle();
    expect(pageText()).toContain('Failed to load values from server.');
    // The menu has to be closed before Browse can open it for a second request.
    all('.cdk-overlay-backdrop')[0]?.click();

    browse().flush([
      { value: 5, count: 1 },
      { value: 'b, c', count: 3 },
      { value: '5', count: 2 },
    ]);
    await settle();
    const rows = all('.popup-item');
    // Number 5 and text '5' are different values. The states fit rows listed by falling count: 'b,
    // c', then '5', then 5. Clicking them in turn adds 'b, c', removes the '5' from the query and
    // adds 5.
    expect(rows.map((row) => row.getAttribute('aria-pressed'))).toEqual(['false', 'true', 'false']);
    for (const row of rows) row.click();
    press('Apply');
    expect(filters).toEqual([[{ column: 'dp', operator: 'IN', value: ['b, c', 5] }]]);
  });
});

describe('quick filters', () => {
  it('apply at once in the sidebar', () => {
    const { filters } = inline({ filterPresets });
    // Each press emits: High alone, both joined by OR in the order of ticking, Low alone, and
    // finally an empty list when nothing is ticked.
    for (const label of ['High', 'Low', 'High', 'Low']) press(label);
    expect(filters.map((nodes) => allOf(nodes))).toEqual([
      where('dp>9'),
      allOf([where('dp>9 OR dp<1')]),
      where('dp<1'),
      allOf(),
    ]);
  });

  it('stay ticked only while they are in force', () => {
    const { update } = inline({ filterPresets });
    press('Low');
    update(filtering('dp<1'));
    expect(textOf('[aria-pressed=true]')).toEqual(['Low']);
    update(filtering('dp=x'));
    expect([textOf('[aria-pressed=true]'), valueOf('Value')]).toEqual([[], 'x']);
  });

  // Ticks follow the order of the presets, not that of the text. With dp<1 AND (dp>9 OR dp<1) two
  // members filter the column, so nothing is ticked.
  it.each([
    ['dp<1', ['Low']],
    ['x=1 AND (dp>9 OR dp<1)', ['Low', 'High']],
    ['dp<1 AND (dp>9 OR dp<1)', []],
    ['dp<2', []],
  ])('are ticked in a form opened over %s: %j', (text, ticked) => {
    inline({ filterPresets, ...filtering(text) });
    expect(textOf('[aria-pressed=true]')).toEqual(ticked);
  });

  it('wait for Apply in a dialog', () => {
    const close = vi.fn();
    mount(VariantsTableFilterComponent, { columnName: 'Depth', columnKey: 'dp', filterPresets }, [
      { provide: DIALOG_REF, useValue: { close } },
    ]);
    press('Low');
    press('High');
    press('Apply');
    // From the outside in, the lists are the calls, the arguments of the call and the nodes. Three
    // presses thus lead to a single close.
    expect(close.mock.calls).toEqual([[[where('dp<1 OR dp>9')]]]);
  });
});
