/*
 * Drives a LayoutState through its public calls and compares the result as short sketches, where a
 * star marks a pinned column and parentheses a hidden one. The layout reads its columns from a
 * writable signal that stands for the host, so a test can replace the list midway. Lists sent to
 * the visibility callback are collected apart, which shows whether a change would ask for other
 * rows.
 */
import { signal } from '@angular/core';
import { describe, expect, it } from 'vitest';
import type { ViewPreset, ViewPresetColumn } from '#shared/view-preset';
import { plainColumn, type TableColumn } from '../../query/columns/table-column';
import { columnsFrom, sketchOf } from '../columns/columns.fixture';
import { LayoutState } from './layout-state';

function layoutOf(columns: TableColumn[]) {
  const host = signal(columns);
  const reported: string[] = [];
  const layout = new LayoutState({
    columns: host,
    // Reads no signal, so the name changes only through the layout's own calls.
    viewName: () => null,
    onChange: () => {},
    onVisibilityChange: (changed) => reported.push(sketchOf(changed)),
  });
  return { host, layout, reported };
}

const preset = (...columns: ViewPresetColumn[]): ViewPreset => ({
  namespace: 'me',
  name: 'v',
  fullName: 'me/v',
  columns,
});

describe('LayoutState', () => {
  // In the first row d goes from index 3 to 0, and a and b lose their pins because an unpinned
  // column now leads. The last three rows have nowhere to move, yet still count as a change by
  // hand.
  it.each([
    ['a* b* c d', 'd', 'first', 'd a b c'],
    ['a* b* c d', 'a', 'last', 'b* c d a'],
    ['a* (h)* b* c', 'c', 'up', 'a* (h)* c b'],
    ['a (h) b', 'b', 'up', 'a b (h)'],
    ['a b', 'a', 'up', 'a b'],
    ['a b', 'b', 'down', 'a b'],
    ['a b', 'unknown', 'first', 'a b'],
  ] as const)('in "%s", moving %s %s gives "%s" and asks for no new rows', (before, key, where, after) => {
    const { layout, reported } = layoutOf(columnsFrom(before));
    layout.moveColumn(key, where);
    expect([sketchOf(layout.columns()), layout.activeViewName(), reported]).toEqual([after, '', []]);
  });

  it('pins and unpins only at the end of the run of visible pinned columns', () => {
    // The run ends at c: b is hidden and e stands behind the unpinned d. So c may be unpinned and
    // d pinned, while a is refused and the name stays null.
    const { layout } = layoutOf(columnsFrom('a* (b)* c* d e*'));
    expect(['a', 'b', 'c', 'd', 'e'].filter((key) => layout.canToggleStickyColumn(key))).toEqual(['c', 'd']);
    layout.toggleColumnSticky('a');
    expect(layout.activeViewName()).toBeNull();
    layout.toggleColumnSticky('c');
    expect(sketchOf(layout.columns())).toBe('a* (b)* c d e*');
  });

  it('leaves unlisted columns as they were under a user view, and hides them under a built-in one', () => {
    const { layout, reported } = layoutOf(columnsFrom('a* b (c) d'));
    // The entry "gone" matches no column and is skipped.
    layout.applyViewPreset(preset({ name: 'd', visible: true, sticky: true }, { name: 'gone', visible: true }));
    // Being listed does not show c, which was hidden before and stays so.
    layout.applyViewPreset({ id: 'x', name: 'Short', columnSettings: [{ columnId: 'b' }, { columnId: 'c' }] });
    expect(reported).toEqual(['d* a b (c)', 'b (c) (d) (a)']);
    expect(layout.activeViewName()).toBe('Short');
  });

  it('matches an entry by key from a menu, but not from the dialog', () => {
    const { layout, reported } = layoutOf([plainColumn('a'), plainColumn('gene', { name: 'Gene' })]);
    // Loading finds no column displayed as "gene", so the list stays the same but is still
    // reported.
    layout.loadViewPreset(preset({ name: 'gene', visible: false }));
    layout.applyViewPreset(preset({ name: 'gene', visible: false }));
    expect(reported).toEqual(['a gene', '(gene) a']);
  });

  // Entries are used up in column order: the first false hides info, true goes to format, and the
  // third finds no column left.
  it.each([
    [[false], '(info) a format'],
    [[false, true, false], '(info) format a'],
  ])('keeps two columns of one name, each once', (entries, after) => {
    const { layout } = layoutOf([
      plainColumn('a'),
      plainColumn('info', { name: 'DP' }),
      plainColumn('format', { name: 'DP' }),
    ]);
    layout.applyViewPreset(preset(...entries.map((visible) => ({ name: 'DP', visible }))));
    expect(sketchOf(layout.columns())).toBe(after);
  });

  it("gives way to a new list from the host, and keeps the view's name", () => {
    const { host, layout } = layoutOf(columnsFrom('a b'));
    layout.toggleColumnVisibility('a');
    // Equal content in a new array is enough to bring a back.
    host.set(columnsFrom('a b'));
    expect([sketchOf(layout.columns()), layout.activeViewName()]).toEqual(['a b', '']);
  });
});
