/*
 * Checks the layout operations by drawing each result as a short text and comparing it with the
 * expected picture. The layouts are built with the operations themselves, and since none of them
 * changes its input, the shared starting layouts can be reused by the cases.
 */
import { describe, expect, it } from 'vitest';
import {
  EMPTY_LAYOUT,
  type LayoutNode,
  moveTab,
  removeTab,
  resizeSplit,
  showTab,
  splitOff,
  type TabLayout,
} from './tab-layout';

const withTabs = (...ids: string[]) => ids.reduce(showTab, EMPTY_LAYOUT);
/**
 * Splits at the active group, as the store's splitActiveView does.
 */
const split = (layout: TabLayout, tabId: string, direction: 'horizontal' | 'vertical' = 'horizontal') =>
  splitOff(layout, tabId, direction, layout.activeGroupId);

/** "(a B | C*)": capitals are the groups' active tabs, the star marks the active group, "/" a vertical split. */
function picture(layout: TabLayout, node: LayoutNode = layout.root): string {
  if (node.type === 'split') {
    return `(${node.children.map((child) => picture(layout, child)).join(node.direction === 'horizontal' ? ' | ' : ' / ')})`;
  }
  const group = layout.groups.get(node.groupId);
  // A leaf whose group is missing from the map draws as "no group", so a tree and map that
  // disagree fail the comparison.
  const tabs = group?.tabIds.map((id) => (id === group.activeTabId ? id.toUpperCase() : id)).join(' ') ?? 'no group';
  return tabs + (node.groupId === layout.activeGroupId ? '*' : '');
}

describe('the tab layout', () => {
  // These three draw as "a b C*", "(a B | C*)" and "(a B | (C / D*))". The tab d first joins c in
  // the active group and is then split off below it.
  const abc = withTabs('a', 'b', 'c');
  const twoGroups = split(abc, 'c');
  const threeGroups = split(showTab(twoGroups, 'd'), 'd', 'vertical');

  it.each([
    ['closing the active middle tab', removeTab(showTab(abc, 'b'), 'b'), 'a C*'],
    ['closing the active last tab', removeTab(abc, 'c'), 'a B*'],
    ['closing a tab behind', removeTab(showTab(abc, 'a'), 'b'), 'A c*'],
    ['splitting', twoGroups, '(a B | C*)'],
    ['splitting off the first tab', split(showTab(abc, 'a'), 'a'), '(b C | A*)'],
    ['splitting twice in one millisecond', threeGroups, '(a B | (C / D*))'],
    ['splitting a lone tab', split(withTabs('a'), 'a'), 'A*'],
    ['showing a tab of another group', showTab(twoGroups, 'a'), '(A b* | C)'],
    ['moving a tab across', moveTab(twoGroups, 'b', twoGroups.activeGroupId), '(A | c B*)'],
    ['moving the last tab out of a group', moveTab(threeGroups, 'c', 'main'), '(a b C* | D)'],
    ['closing the last tab of the active group', removeTab(threeGroups, 'd'), '(a B* | C)'],
  ])('after %s', (_, layout, expected) => expect(picture(layout)).toBe(expected));

  it('is as at first once the last tab has closed, whichever group held it', () => {
    // Closing a and b drops the main group while c lives on in the other one. Closing c then
    // yields the constant itself, which toBe checks by identity.
    expect(['a', 'b', 'c'].reduce(removeTab, twoGroups)).toBe(EMPTY_LAYOUT);
  });

  it('ignores moves that lead nowhere', () => {
    expect(moveTab(twoGroups, 'a', 'main')).toBe(twoGroups);
    expect(moveTab(twoGroups, 'a', 'gone')).toBe(twoGroups);
    expect(moveTab(twoGroups, 'gone', 'main')).toBe(twoGroups);
  });

  it('keeps dragged sizes while a split keeps its children', () => {
    // The empty path resizes the root, and [1] the split that is its second child.
    const root = resizeSplit(resizeSplit(threeGroups.root, [], [30, 70]), [1], [10, 90]);
    expect(root).toMatchObject({ sizes: [30, 70], children: [{}, { sizes: [10, 90] }] });
    // Child 0 is a group, not a split, so nothing changes. The root is still copied on the way
    // down, hence toEqual.
    expect(resizeSplit(root, [0], [1, 99])).toEqual(root);
    // Without d the inner split collapses into c's pane, but the root still has two children and
    // keeps its sizes.
    expect(removeTab({ ...threeGroups, root }, 'd').root).toMatchObject({ sizes: [30, 70] });
  });
});
