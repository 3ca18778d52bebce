import assert from 'node:assert/strict';
import { test } from 'node:test';
import { buildGraphTree, formatHpoId, parseHpoIds, termTypeFromId, type HpoTreeNode } from '#shared/phenotype-terms';

test('ids are read in every spelling and written in one', () => {
  assert.deepEqual(parseHpoIds('HP:0001250, 1250;hp0000118\nHP 7 HP:0000000 abc 12x'), [1250, 1250, 118, 7]);
  assert.deepEqual([1, 12345678].map(formatHpoId), ['HP:0000001', 'HP:12345678']);
  assert.deepEqual(['mondo:1', 'PANEL:2', 'hgnc:3', 'ORPHA:4'].map(termTypeFromId), [
    'MONDO',
    'PANEL_APP',
    'GENE',
    'HPO',
  ]);
});

const term = (id: number, ...parentIds: number[]) => ({ id, name: `Term ${id}`, hasChildren: true, parentIds });

const outline = (nodes: HpoTreeNode[]): string =>
  nodes.map((node) => `${node.term.id}${node.isExpanded ? `(${outline(node.children)})` : ''}`).join(' ');

test('the tree shows every path to the target, which alone is collapsed', () => {
  const cases = [
    [term(5, 99), [], '5'],
    [term(5, 4), [term(4, 2, 3), term(3, 1), term(2, 1), term(1)], '1(3(4(5)) 2(4(5)))'],
    [term(5, 1, 2), [term(5), term(2), term(1)], '2(5) 1(5)'],
    [term(5, 3), [term(1), term(2, 1, 3), term(3, 2)], '1(2(3(5)))'],
  ] as const;
  for (const [target, ancestors, expected] of cases) assert.equal(outline(buildGraphTree(target, ancestors)), expected);
});
