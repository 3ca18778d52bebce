/*
 * Tests the builder through its rendered fields and buttons, with queries written as filter text
 * by where(). The first group works on the graphical panel: building, nested edits, and how values
 * are read again when column, operator or typed text change. The second group covers the JSON and
 * SQL panels and the dialog's refusal to close. Most tests mount the component with setUp and
 * compare the list of emitted queries, so a superfluous emission fails them as well.
 */
import { describe, expect, it, vi } from 'vitest';
import { allOf, type Condition } from '#shared/query-model';
import { DIALOG_REF } from '../../frame/dialogs/dialog-ref';
import { all, press, type } from '../../screen.fixture';
import { choose, emitted, fire, mount, pageText, valueOf, where } from '../query.fixture';
import { handlePickedValue } from './condition-edits';
import { QueryBuilderDialog } from './query-builder-dialog';
import { QueryBuilderGraphical } from './query-builder-graphical';

/**
 * One number column and one text column, since the column's type decides whether a typed 5 becomes
 * the number 5 or the text '5'.
 */
const availableColumns = [
  { name: 'AF', type: 'number' },
  { name: 'gene', type: 'string' },
];

/**
 * Returns the list of emitted queries, which grows as the test acts. It can therefore be taken
 * before the first click.
 */
function setUp(queryInput: unknown, panelModeInput = 'GRAPHICAL') {
  return emitted(mount(QueryBuilderGraphical, { availableColumns, queryInput, panelModeInput }).shown.queryChange);
}

/**
 * Goes through a field as a user does. Without a text nothing is typed, which is how a mere visit
 * is tested; a blank string is still typed and counts as clearing the field.
 */
function visit(label: string, text?: string): void {
  fire(label, 'focus');
  if (text !== undefined) type(label, text);
  fire(label, 'blur');
}

describe('graphical panel', () => {
  it('builds a sorted query from nothing', () => {
    const changes = setUp(null);
    for (const button of ['Add Root Group', 'Condition', 'Add Sort Column']) press(button);
    choose('Column', 'AF');
    choose('Operator', 'IN');
    // AF is a number column, so 1 and -5 arrive as numbers, while x is no number and stays a text.
    visit('Value', '1, -5,x');
    choose('Direction', 'DESC');
    expect(changes.at(-1)).toEqual({
      ...where("AF IN (1,-5,'x')"),
      sort: [{ name: 'AF', ascending: false, nullsLast: true }],
    });
    // Without its last entry the sort has to disappear as a key. toStrictEqual is needed here, as
    // toEqual would also accept a sort that is undefined.
    press('Remove sort column');
    expect(changes.at(-1)).toStrictEqual(where("AF IN (1,-5,'x')"));
  });

  it('edits a nested node in a copy', () => {
    const query = where('a=1 AND (b=2 OR c=3 OR d=4)');
    const changes = setUp(query);
    // The buttons follow the order of the conditions a, b, c, d, so index 2 removes c=3.
    all('[title="Remove condition"]')[2]?.click();
    expect(changes).toEqual([where('a=1 AND (b=2 OR d=4)')]);
    // Compares the input with a freshly parsed query, which shows that the edit did not write into
    // the object it was given.
    expect(query).toEqual(where('a=1 AND (b=2 OR c=3 OR d=4)'));
  });

  // A change of column reads '5' as 5 and back. A change of operator wraps 0 into a list of one
  // and unwraps it again, and 0 must survive that although it is falsy. A list of two has no
  // single value to shrink to and stays a list under EQUAL.
  it.each([
    ["gene='5'", 'Column', 'AF', 'AF=5'],
    ['AF IN (5)', 'Column', 'gene', "gene IN ('5')"],
    ['AF=0', 'Operator', 'NOT_IN', 'AF NOT IN (0)'],
    ['AF IN (0)', 'Operator', 'GREATER_THAN', 'AF > 0'],
    ['AF IN (1,2)', 'Operator', 'EQUAL', 'AF = (1,2)'],
  ])('fits the value of %s to the new %s', (before, label, choice, after) => {
    const changes = setUp(where(before));
    choose(label, choice);
    expect(changes).toEqual([where(after)]);
  });

  // The same text is read differently by operator and column: "1,000" under LESS_THAN is no number
  // and stays a text. In the row with NULL, the word null matches the item already there and so
  // remains a real null instead of becoming a word.
  it.each([
    ['AF = (1,2)', 'EQUAL', '3, 4', 'AF = (3,4)'],
    ['AF IN (1,2)', 'LESS_THAN', '3', 'AF < 3'],
    ['AF = 1', 'LESS_THAN', '0,01', 'AF < 0.01'],
    ['AF = 1', 'LESS_THAN', '1,000', "AF < '1,000'"],
    ['AF = 1', 'IN', '5,100,200, 1,000', "AF IN (5,100,200,'1,000')"],
    ['gene IN (NULL)', 'IN', 'null, A,,', "gene IN (NULL,'A')"],
    ['gene = x', 'IN', 'A,\nB\nC\n', "gene IN ('A','B','C')"],
  ])('reads what is typed over %s under %s', (before, operator, text, after) => {
    const changes = setUp(where(before));
    choose('Operator', operator);
    visit('Value', text);
    expect(changes.at(-1)).toEqual(where(after));
  });

  it('keeps an item with a comma whole through an edit', () => {
    const changes = setUp(where(`gene IN ('Breast cancer, familial', 'a "b"')`));
    // Types the field's own text back with one item more. This works only if the field quotes
    // items that hold a comma or a quotation mark.
    visit('Value', `${String(valueOf('Value'))}, C`);
    expect(changes).toEqual([where(`gene IN ('Breast cancer, familial', 'a "b"', 'C')`)]);
  });

  it('commits nothing from a field that was only visited', () => {
    const changes = setUp(where("gene IN ('Breast cancer, familial')"));
    visit('Value');
    expect(changes).toEqual([]);
  });

  it('warns that an empty group makes its OR group match everything', () => {
    setUp(where('a=1 OR b=2'));
    press('Group');
    expect(pageText()).toContain('matches every row');
  });

  it('takes a picked gap for a null test', () => {
    const condition: Condition = { column: 'AF', operator: 'NOT_EQUAL', value: 1 };
    expect(allOf([handlePickedValue(condition, null)])).toEqual(where('AF IS NOT NULL'));
  });
});

describe('text panels', () => {
  // Each text fails while it is read, before the query is set. Hence nothing is emitted and the
  // draft is not written back over what was typed.
  it.each([
    ['SQL', '"a" =', 'unfinished'],
    ['SQL', 'a != 1', 'Unexpected "!"'],
    ['SQL', 'AF > Gene', 'AF cannot be compared with the column Gene'],
    ['JSON', '{', 'Invalid Syntax'],
    ['JSON', '5', 'not a query'],
    ['JSON', '{"op":"AND","en":[null]}', 'not a query'],
    ['JSON', '{"column":"a","operator":"IS"}', 'not a query'],
    ['JSON', '{"sort":["pos"]}', 'not a query'],
  ])('%s keeps query and draft for %s', (panel, text, message) => {
    const changes = setUp(where('x=1'), panel);
    visit(`${panel} text`, text);
    expect([changes, valueOf(`${panel} text`)]).toEqual([[], text]);
    expect(pageText()).toContain(message);
  });

  it('keeps the dialog open until a wrong text is mended', () => {
    const close = vi.fn();
    mount(QueryBuilderDialog, {}, [
      { provide: DIALOG_REF, useValue: { close, data: { query: where('x=1'), columns: [] } } },
    ]);
    // Clicks the dialog's Apply button, which closes only when applyDraft() returns true.
    const apply = () => all('footer .btn-primary')[0]?.click();
    press('SQL');
    visit('SQL text', 'x != 2');
    apply();
    expect(close).not.toHaveBeenCalled();
    visit('SQL text', 'x <> 2');
    apply();
    expect(close).toHaveBeenCalledWith(where('x <> 2'));
  });

  it('keeps the dialog open until a new condition is complete', () => {
    const close = vi.fn();
    const data = { query: allOf(), columns: availableColumns };
    mount(QueryBuilderDialog, {}, [{ provide: DIALOG_REF, useValue: { close, data } }]);
    const apply = () => all('footer .btn-primary')[0]?.click();
    press('Condition');
    apply();
    expect(pageText()).toContain('A condition has no column yet.');
    choose('Column', 'gene');
    apply();
    expect(pageText()).toContain('The condition on "gene" has no value yet.');
    expect(close).not.toHaveBeenCalled();
    // NOT_EMPTY takes no value, so the condition is complete with its column alone.
    choose('Operator', 'NOT_EMPTY');
    apply();
    expect(close).toHaveBeenCalledOnce();
  });

  it('applies a changed text only, shows it as written back, and clears on a blank one', () => {
    const changes = setUp(where("gene='-5'"), 'JSON');
    expect(valueOf('JSON text')).toContain('"value": "-5"');
    // The draft still equals the text written from the query, so this visit must not emit; the
    // final list holds just the two SQL changes.
    visit('JSON text');
    press('SQL');
    visit('SQL text', 'a=1 or b=2');
    expect(valueOf('SQL text')).toBe('("a" = 1 OR "b" = 2)');
    visit('SQL text', ' ');
    expect(changes).toEqual([where('a=1 OR b=2'), null]);
  });
});
