// Tab groups and the tree of split panes that arranges them. An operation that does nothing returns its input.

export type SplitDirection = 'horizontal' | 'vertical';

/**
 * A tab id belongs to one group at a time, and activeTabId is one of tabIds, or null when the
 * group is empty.
 */
export interface TabGroup {
  id: string;
  tabIds: readonly string[];
  activeTabId: string | null;
}

export interface SplitNode {
  type: 'split';
  direction: SplitDirection;
  /** Percent, one per child. */
  sizes: readonly number[];
  /** Pixels, one per child. */
  minSizes?: readonly number[];
  children: readonly LayoutNode[];
}

/**
 * A leaf holds just the group's id; the tabs are looked up in TabLayout.groups, so changing tabs
 * leaves the tree untouched.
 */
export type LayoutNode = { type: 'group'; groupId: string } | SplitNode;

export interface TabLayout {
  root: LayoutNode;
  /** In the order of their creation. */
  groups: ReadonlyMap<string, TabGroup>;
  activeGroupId: string;
}

/**
 * Returned as this very object when the last tab closes, so callers can compare by identity. It
 * can call leaf before its declaration because function declarations are hoisted.
 */
export const EMPTY_LAYOUT: TabLayout = {
  root: leaf('main'),
  groups: new Map([['main', { id: 'main', tabIds: [], activeTabId: null }]]),
  activeGroupId: 'main',
};

/** Brings the tab forward where it is, or adds it to the active group. */
export function showTab(layout: TabLayout, tabId: string): TabLayout {
  const group = groupOf(layout, tabId) ?? layout.groups.get(layout.activeGroupId);
  return group ? showIn(layout, group, tabId) : layout;
}

/** The neighbour to the right takes over from an active tab, or the one to the left at the end. */
export function removeTab(layout: TabLayout, tabId: string): TabLayout {
  const group = groupOf(layout, tabId);
  // The old index points at the right neighbour once the tab is gone: closing b in a, b, c looks
  // at index 1 of a, c and finds c.
  return group ? dropEmptyGroups(takeOut(layout, group, tabId, group.tabIds.indexOf(tabId))) : layout;
}

export function moveTab(layout: TabLayout, tabId: string, groupId: string): TabLayout {
  const source = groupOf(layout, tabId);
  const target = layout.groups.get(groupId);
  if (!source || !target || source === target) return layout;
  // The target was read before takeOut, which is sound because takeOut replaces the source group
  // alone and the two differ.
  return dropEmptyGroups(showIn(takeOut(layout, source, tabId), target, tabId));
}

/** Moves the tab into a new group to the right of, or below, the target group. */
export function splitOff(layout: TabLayout, tabId: string, direction: SplitDirection, targetId: string): TabLayout {
  const source = groupOf(layout, tabId);
  if (!source || !layout.groups.has(targetId)) return layout;
  const group: TabGroup = { id: newGroupId(layout), tabIds: [], activeTabId: null };
  // The target's leaf becomes a split holding the target and the new group, so existing panes
  // elsewhere keep their place.
  const split: SplitNode = { type: 'split', direction, sizes: [50, 50], children: [leaf(targetId), leaf(group.id)] };
  const root = replaceLeaf(layout.root, targetId, split);
  // showIn is what adds the new group to the map. If the tab was the source's only one, the
  // emptied source is dropped and the split may collapse again, so a lone tab ends in a single
  // pane.
  return dropEmptyGroups(showIn({ ...takeOut(layout, source, tabId), root }, group, tabId));
}

/** `path` lists the child indices from `node` down to the split. */
export function resizeSplit(node: LayoutNode, path: readonly number[], sizes: readonly number[]): LayoutNode {
  if (node.type === 'group') return node;
  const [next, ...rest] = path;
  // The path is used up, so this is the split to resize. The sizes are taken as given and must
  // number one per child.
  if (next === undefined) return { ...node, sizes };
  return {
    ...node,
    children: node.children.map((child, index) => (index === next ? resizeSplit(child, rest, sizes) : child)),
  };
}

function leaf(groupId: string): LayoutNode {
  return { type: 'group', groupId };
}

function groupOf(layout: TabLayout, tabId: string): TabGroup | undefined {
  return [...layout.groups.values()].find((group) => group.tabIds.includes(tabId));
}

function newGroupId(layout: TabLayout): string {
  let time = Date.now();
  // Two splits within one millisecond would otherwise share an id, and the second group would
  // overwrite the first.
  while (layout.groups.has(`group-${time}`)) time++;
  return `group-${time}`;
}

function withGroup(layout: TabLayout, group: TabGroup): TabLayout {
  // Setting an existing key keeps its position in the Map, so the groups stay in order of
  // creation.
  return { ...layout, groups: new Map(layout.groups).set(group.id, group) };
}

function showIn(layout: TabLayout, group: TabGroup, tabId: string): TabLayout {
  const tabIds = group.tabIds.includes(tabId) ? group.tabIds : [...group.tabIds, tabId];
  // Showing a tab also makes its group the active one.
  return { ...withGroup(layout, { ...group, tabIds, activeTabId: tabId }), activeGroupId: group.id };
}

function takeOut(layout: TabLayout, group: TabGroup, tabId: string, successorIndex = -1): TabLayout {
  const tabIds = group.tabIds.filter((id) => id !== tabId);
  // The default index -1 finds nothing in an array, so a tab moved elsewhere is succeeded by the
  // last one left. An emptied group gets null.
  const successor = tabIds[successorIndex] ?? tabIds.at(-1) ?? null;
  return withGroup(layout, {
    ...group,
    tabIds,
    activeTabId: group.activeTabId === tabId ? successor : group.activeTabId,
  });
}

/**
 * Run after each removal of a tab, so that no empty pane stays on screen. The active group passes
 * to the oldest one left if it was dropped itself.
 */
function dropEmptyGroups(layout: TabLayout): TabLayout {
  const groups = new Map([...layout.groups].filter(([, group]) => group.tabIds.length > 0));
  if (groups.size === layout.groups.size) return layout;
  const [firstId] = groups.keys();
  if (firstId === undefined) return EMPTY_LAYOUT;
  return {
    groups,
    root: prune(layout.root, groups) ?? leaf(firstId),
    activeGroupId: groups.has(layout.activeGroupId) ? layout.activeGroupId : firstId,
  };
}

/**
 * Undefined means that nothing of this branch is left, and the parent drops it in turn.
 */
function prune(node: LayoutNode, groups: TabLayout['groups']): LayoutNode | undefined {
  if (node.type === 'group') return groups.has(node.groupId) ? node : undefined;
  const children = node.children.flatMap((child) => prune(child, groups) ?? []);
  // A split with one child left is replaced by that child, which takes over its whole space.
  if (children.length < 2) return children[0];
  if (children.length === node.children.length) return { ...node, children };
  // The old sizes no longer match the children, so the space is shared evenly: two left of three
  // get 50 each. The minimum sizes are dropped for the same reason.
  return { type: 'split', direction: node.direction, sizes: children.map(() => 100 / children.length), children };
}

function replaceLeaf(node: LayoutNode, groupId: string, replacement: LayoutNode): LayoutNode {
  if (node.type === 'group') return node.groupId === groupId ? replacement : node;
  return { ...node, children: node.children.map((child) => replaceLeaf(child, groupId, replacement)) };
}
