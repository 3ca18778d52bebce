/*
 * Drives a TaskBoard without any component. The large table runs a list of steps on a fresh board
 * and compares a short picture of the result, so a case reads as actions followed by the board
 * they leave. The other tests cover the fields made up for a new task, the fixed ends of the
 * column order and the colours of columns.
 */
import { expect, it } from 'vitest';
import { getColumnColor } from './column-colour';
import { TaskBoard } from './task-board';
import { DEMO_COLUMNS, swapped, withColumn } from './tasks';

/**
 * A step is a function because the board it acts on is created only when its case runs.
 */
type Step = (board: TaskBoard) => void;
/**
 * This toggles, so naming the same task twice would leave it unselected.
 */
const select =
  (...numbers: number[]): Step =>
  (board) =>
    numbers.forEach((number) => board.toggleTaskSelection(`tsk-00${number}`));
const search =
  (text: string): Step =>
  (board) =>
    board.searchQuery.set(text);
const drop =
  (number: number, column: string): Step =>
  (board) =>
    board.drop(`tsk-00${number}`, column);
const mine: Step = (board) => board.assignedToMeOnly.set(true);
const urgent: Step = (board) => board.urgentOnly.set(true);

/** The numbers of the shown tasks, column by column, and after "+" those of the selected ones. */
function picture(board: TaskBoard): string {
  // Keeps the last character of an id, "tsk-004" becoming "4", which tells the demo tasks apart
  // because their ids end in different digits.
  const numbers = (ids: Iterable<string>) => [...ids].map((id) => id.slice(-1)).join('');
  // A column without shown tasks has no entry in the map and becomes an empty text. At first this
  // gives "34|1||5|2| +": tasks 3 and 4 in the first column, none in the third and the last,
  // nothing selected.
  const columns = board
    .columns()
    .map(({ id }) => numbers((board.tasksByStatus().get(id) ?? []).map((task) => task.id)));
  return `${columns.join('|')} +${numbers(board.selectedTaskIds())}`;
}

// Within a column the order is that of the whole list, not that of the moves: task 2 dropped on
// "open" gives "24", ahead of task 4 which was there before.
it.each<[string, Step[], string]>([
  ['at first', [], '34|1||5|2| +'],
  ['a search by project', [search('onco')], '|1|||| +'],
  ['a search by id', [search('TSK')], '34|1||5|2| +'],
  ['a search by position, which is not searched', [search('chr17')], '||||| +'],
  ['a search by a word of a note', [search('optics')], '||||| +'],
  ['a search with a trailing blank', [search('onco ')], '||||| +'],
  ['my urgent tasks', [mine, urgent], '|1|||| +'],
  ['one of two selected tasks is dropped', [select(1, 4), drop(4, 'done')], '3|||5|2|14 +'],
  ['the only selected task is dropped', [select(1), drop(1, 'done')], '34|||5|2|1 +'],
  ['another task than the selected one is dropped', [select(1), drop(5, 'done')], '34|1|||2|5 +1'],
  ['a task keeps its place in the list', [drop(2, 'open'), drop(3, 'analysis')], '24|1||5|3| +'],
  ['something else is dropped', [(board) => board.drop('a word', 'done')], '34|1||5|2| +'],
  ['a selected task is deleted', [select(1, 2), (board) => board.remove(['tsk-001'])], '34|||5|2| +2'],
  [
    'a column with a task is removed',
    [(board) => board.saveColumns(DEMO_COLUMNS.filter(({ id }) => id !== 'analysis'))],
    '234|1||5| +',
  ],
])('%s', (_, steps, expected) => {
  const board = new TaskBoard();
  // The steps share one board and run in order, so a drop sees the selection made before it.
  for (const step of steps) step(board);
  expect(picture(board)).toBe(expected);
});

it.each([
  ['Sample', /^PRJ-\d{4}$/, 'name'],
  ['Variant', /^chr([1-9]|1\d|2[0-2]):\d{1,8}$/, 'hgvs'],
  ['General', undefined, 'title'],
] as const)('makes a task about a %s at the end of the list, with its text as typed', (category, subtitle, member) => {
  const board = new TaskBoard();
  // The blanks around the text would reveal any trimming on the way into the task.
  board.add({ category, mainInput: ' new ', priority: 'Urgent', assignee: '', status: 'sequencing' });
  const task = board.tasks().at(-1);
  expect(task).toMatchObject({
    id: expect.stringMatching(/^tsk-[0-9a-z]{6}$/),
    [member]: ' new ',
    status: 'sequencing',
  });
  // The made-up value sits in a different member for each category, so all values are searched for
  // the pattern. A general task has none and skips this.
  if (subtitle) expect(Object.values(task ?? {}).some((value) => subtitle.test(String(value)))).toBe(true);
});

it('keeps the first and the last column where they are', () => {
  // Three letters are enough to tell the columns apart, and they cut off the random part of a new
  // column's id.
  const ids = (columns: typeof DEMO_COLUMNS) => columns.map(({ id }) => id.slice(0, 3)).join(' ');
  expect(ids(swapped(DEMO_COLUMNS, 1, 2))).toBe('ope lib ext seq ana don');
  // Of six columns only places 1 to 4 may move. A refused swap must return the very same array,
  // which toBe checks.
  for (const [place, other] of [
    [1, 0],
    [4, 5],
    [5, 4],
  ] as const)
    expect(swapped(DEMO_COLUMNS, place, other)).toBe(DEMO_COLUMNS);
  expect(ids(withColumn(DEMO_COLUMNS, ' New '))).toBe('ope ext lib seq ana col don');
  expect(withColumn(DEMO_COLUMNS, ' New ').at(-2)?.title).toBe('New');
  // Compared by content, since a blank title gives back a copy of the array.
  expect(withColumn(DEMO_COLUMNS, '  ')).toEqual(DEMO_COLUMNS);
});

it.each([
  ['open', 'slate'],
  ['ab', 'orange'],
  ['col-abcde', 'teal'],
  ['col-00000', 'lime'],
])('the column %s is %s', (id, colour) => {
  expect(getColumnColor(id)).toBe(colour);
});
