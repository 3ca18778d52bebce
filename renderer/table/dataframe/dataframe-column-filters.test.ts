/*
 * Drives the column list of the dataframe pages through its page elements: the filter form of each
 * column, and the layout with its saved views. The inputs stay as they were set up, since the
 * tests only collect what the component emits. Expected orders and requests are therefore based on
 * the first columns, even after a view was chosen.
 */
import { describe, expect, it } from 'vitest';
import { expectRequest } from '../../frame/api/api.fixture';
import { presetIdentity } from '../../query/presets/preset-name';
import { choose, emitted, mount, pageText, valueOf, where } from '../../query/query.fixture';
import { all, first, press, rendered, textOf, type } from '../../screen.fixture';
import { DataframeColumnFilters } from './dataframe-column-filters';

const VIEWS = '/api-x/selected-columns';
const gene = { name: 'gene', type: 'String' };
const af = { name: 'gn_af', type: 'number', sticky: true };
const ids = { name: 'ids', type: 'Integer', multiValued: true };
const ac = { name: 'gn_ac', type: 'computed' };
const view = {
  ...presetIdentity('@lab', 'shared'),
  columns: ['gn_af', 'elsewhere', 'gene'].map((name) => ({ name, visible: true })),
};

/**
 * Starts at offset 100 and with an OR, so that the filter tests also show the return to the first
 * page and the old conditions being kept as a group. Of the four columns, gn_af and gn_ac are
 * hidden. The request for the views must be answered before a view can be chosen.
 */
function setUp() {
  const query = { conditions: where('x=1 OR y=2'), offset: 100 };
  const { shown } = mount(DataframeColumnFilters, {
    columnsAvailable: [gene, af, ids, ac],
    columnsVisible: [gene, ids],
    query,
  });
  expectRequest('GET', VIEWS).flush([view]);
  return shown;
}

function submit(column: string, choice: string, ...texts: string[]) {
  const queries = emitted(setUp().queryChanged);
  press(column);
  all('label')
    .find((label) => label.textContent.trim() === choice)
    ?.click();
  // Fills the boxes in order, which gives Between its lower and upper bound from two texts.
  all('form .input').forEach((box, index) =>
    Object.assign(box, { value: texts[index] }).dispatchEvent(new Event('input')),
  );
  press('Apply Filter');
  return queries;
}

describe('filter forms', () => {
  // A comma may be decimal: "0,05" is 0.05, and "14, 0,02" holds the two numbers 14 and 0.02,
  // while "1,2,3" is a list of three. In a list of texts, quotes protect a comma, doubled quotes
  // stand for one, and blank items are dropped. Empty ignores what is in the box, so "abc" is no
  // error there.
  it.each([
    ['gene', 'Equals to', ['Breast cancer'], "gene='Breast cancer'"],
    ['gene', 'In', ['a b, "c, ""d""" ,,e'], `gene IN ('a b', 'c, "d"', 'e')`],
    ['gene', 'Not in', ['BRCA1'], "gene NOT IN ('BRCA1')"],
    ['gn_af', 'Lower or equal than', ['0,05'], 'gn_af<=0.05'],
    ['gn_af', 'Between', ['0', '20'], 'gn_af>=0 AND gn_af<=20'],
    ['gn_af', 'Empty', ['abc'], 'gn_af IS NULL'],
    ['ids', 'Contains any', ['1,2,3'], 'ids CONTAINS ANY (1,2,3)'],
    ['ids', 'Contains any', ['14, 0,02'], 'ids CONTAINS ANY (14,0.02)'],
  ])('%s %s %j', (column, choice, texts, expected) => {
    expect(submit(column, choice, ...texts)).toEqual([
      { conditions: where(`(x=1 OR y=2) AND ${expected}`), offset: 0 },
    ]);
  });

  // "160,585,130" is refused because its commas cannot be decimal ones. A missing bound or a list
  // of blanks applies nothing either, but shows no number error.
  it.each([
    ['gn_af', 'Equals to', ['160,585,130'], true],
    ['gn_af', 'Equals to', ['12abc'], true],
    ['gn_af', 'Between', ['1', ''], false],
    ['gene', 'In', [' , '], false],
  ])('applies nothing for %s %s %j', (column, choice, texts, showsError) => {
    expect(submit(column, choice, ...texts)).toEqual([]);
    expect(pageText().includes('Invalid number format')).toBe(showsError);
  });
});

describe('layout', () => {
  it('loads a view, and forgets it on a change by hand', async () => {
    const shown = setUp();
    await rendered();
    const changes = [emitted(shown.columnsReordered), emitted(shown.hideColumn), emitted(shown.showColumn)];
    choose('Saved view', '@lab/shared');
    // The view names gn_af, elsewhere and gene. The page has no "elsewhere", so it is skipped, and
    // the unnamed ids and gn_ac go last. Of the visible columns ids is hidden, and gn_af is shown.
    expect(changes).toEqual([[[af, gene, ids, ac]], [ids], [af]]);
    expect(valueOf('Saved view')).toBe('@lab/shared');
    // After a change by hand the layout is no longer that of the view, so the choice is cleared.
    press('Hide column');
    expect(valueOf('Saved view')).toBe('');
  });

  it('keeps the columns of other tables when a view is updated', async () => {
    setUp();
    await rendered();
    choose('Saved view', '@lab/shared');
    for (const button of ['View Actions', 'Update', 'Update View']) press(button);
    // The page's own columns are saved as they stand, with gn_af still hidden, and "elsewhere" is
    // added from the stored view. The view as it was loaded goes along under "seen".
    expect(expectRequest('POST', VIEWS).request.body).toEqual({
      ...view,
      columns: [
        { name: 'gene', visible: true },
        { name: 'gn_af', visible: false, sticky: true },
        { name: 'ids', visible: true },
        { name: 'gn_ac', visible: false },
        { name: 'elsewhere', visible: true },
      ],
      seen: view,
    });
  });

  // The filter lists gn_af and gn_ac, at places 1 and 3 of the whole order. Dropping the second on
  // the first swaps them within these places, and gene and ids do not move.
  it('moves a dragged column among the listed ones only', () => {
    const orders = emitted(setUp().columnsReordered);
    type('Filter columns', 'GN');
    expect(textOf('li')).toEqual(['gn_af', 'gn_ac']);
    all('[draggable]')[1]?.dispatchEvent(new Event('dragstart'));
    first('li').dispatchEvent(new Event('drop'));
    expect(orders).toEqual([[gene, ac, ids, af]]);
  });
});
