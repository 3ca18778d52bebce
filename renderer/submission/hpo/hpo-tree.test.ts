/*
 * Checks trees from `buildGraphTree` as short text outlines, among them a parent that is not in
 * the list, a term with two parents, and cycles.
 */
import { expect, it } from 'vitest';
import { buildGraphTree, type HpoTreeNode } from './hpo-tree';

const term = (id: number, ...parentIds: number[]) => ({ id, name: `Term ${id}`, hasChildren: true, parentIds });

/**
 * Children are printed in brackets under expanded nodes, so '1(5)' means 1 is open and 5
 * collapsed.
 */
const outline = (nodes: HpoTreeNode[]): string =>
  nodes.map((node) => `${node.term.id}${node.isExpanded ? `(${outline(node.children)})` : ''}`).join(' ');

it('the tree shows every path to the target, which alone is collapsed', () => {
  const cases = [
    [term(5, 99), [], '5'],
    [term(5, 4), [term(4, 2, 3), term(3, 1), term(2, 1), term(1)], '1(3(4(5)) 2(4(5)))'],
    [term(5, 1, 2), [term(5), term(2), term(1)], '2(5) 1(5)'],
    [term(5, 3), [term(1), term(2, 1, 3), term(3, 2)], '1(2(3(5)))'],
  ] as const;
  for (const [target, ancestors, expected] of cases) expect(outline(buildGraphTree(target, ancestors))).toBe(expected);
});
