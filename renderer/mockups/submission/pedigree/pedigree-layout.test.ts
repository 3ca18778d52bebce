/*
 * Checks the layout against the demo family, first alone and then with persons added to it. Most
 * cases compare positions by id, so a failure names whoever stands in the wrong place. The last
 * one grows a larger family and checks rules instead of fixed numbers.
 */
import { expect, it } from 'vitest';
import { DEMO_FAMILY } from './demo-family';
import { layoutPedigree, type PedigreePerson } from './pedigree-layout';

const [someone] = DEMO_FAMILY as [PedigreePerson];
/**
 * Copies a member of the demo family, since id, parents and mate are what decides a place.
 */
const person = (id: string, parents: string[] = [], mate?: string): PedigreePerson => ({
  ...someone,
  id,
  parents,
  mate,
});

function placesOf(...added: PedigreePerson[]) {
  const { nodes } = layoutPedigree([...DEMO_FAMILY, ...added]);
  return Object.fromEntries(nodes.map(({ x, y, data }) => [data.id, [x, y]]));
}

/**
 * The widest row has three persons. A row of two is therefore moved in by half a gap: (0 + 0.5) *
 * 100 + 150 = 200. Rows are 120 apart, from 100 down.
 */
const PLACES = {
  'GP-001': [200, 100],
  'GP-002': [300, 100],
  'P-001': [150, 220],
  'P-002': [250, 220],
  'P-003': [350, 220],
  'C-001': [200, 340],
  'C-002': [300, 340],
};

it('draws the family with its lines', () => {
  const { connections, layoutWidth, layoutHeight } = layoutPedigree(DEMO_FAMILY);
  expect(placesOf()).toEqual(PLACES);
  // Three places in three rows: 3 * 100 + 400 and 3 * 120 + 300.
  expect([layoutWidth, layoutHeight]).toEqual([700, 660]);
  expect(connections.map(({ id, d }) => `${id} ${d}`)).toEqual([
    'mate-GP-001_GP-002 M 200 100 L 300 100',
    'descent-GP-001_GP-002 M 250 100 L 250 160',
    'sibship-GP-001_GP-002 M 150 160 L 250 160',
    'child-P-001 M 150 160 L 150 220',
    'child-P-002 M 250 160 L 250 220',
    'mate-P-002_P-003 M 250 220 L 350 220',
    'descent-P-002_P-003 M 300 220 L 300 280',
    'sibship-P-002_P-003 M 200 280 L 300 280',
    'child-C-001 M 200 280 L 200 340',
    'child-C-002 M 300 280 L 300 340',
  ]);
});

// Each case names the added persons and just the places that differ from PLACES. A third person in
// a row takes away its half gap, so its first two move from 200 and 300 to 150 and 250.
it.each<[string, PedigreePerson[], Record<string, number[]>]>([
  [
    'somebody without relatives at the end of the first row',
    [person('N')],
    { 'GP-001': [150, 100], 'GP-002': [250, 100], N: [350, 100] },
  ],
  ['a partner beside theirs', [person('N', [], 'C-001')], { 'C-001': [150, 340], N: [250, 340], 'C-002': [350, 340] }],
  ['a child below the lower parent', [person('N', ['P-001', 'C-001'])], { N: [250, 460] }],
  [
    'the child of somebody who married into the family below its mother',
    [person('N', ['P-003'])],
    { 'C-001': [150, 340], 'C-002': [250, 340], N: [350, 340] },
  ],
])('places %s', (_what, added, moved) => {
  expect(placesOf(...added)).toEqual({ ...PLACES, ...moved });
});

it('keeps the line from parents to children who have moved aside for an added partner', () => {
  const { connections } = layoutPedigree([...DEMO_FAMILY, person('N', [], 'C-002')]);
  const lineOf = (id: string) => connections.find((one) => one.id === id)?.d;
  // The parents' middle stays at 300 while the children now stand at 150 and 250, so the line
  // between siblings has to reach beyond them to 300.
  expect([lineOf('descent-P-002_P-003'), lineOf('sibship-P-002_P-003')]).toEqual([
    'M 300 220 L 300 280',
    'M 150 280 L 300 280',
  ]);
});

it('comes to an end where a grandparent is the partner of a grandchild', () => {
  // The grandparent goes down to the row of the new partner, and GP-001 goes with it as the other
  // partner. That makes three in the row and puts GP-002 in its middle.
  expect(placesOf(person('N', ['C-002'], 'GP-002'))).toMatchObject({ 'GP-002': [250, 460], N: [350, 460] });
});

it('keeps every child below its parents, and everybody apart, in a family that grows at random', () => {
  let seed = 7;
  // A generator with a fixed seed, so each run builds the same family and a failure can be
  // repeated. The products stay below 2 ** 53 and are exact.
  const random = (count: number) => (seed = (seed * 48271) % 2147483647) % count;
  const persons = [...DEMO_FAMILY];
  while (persons.length < 60) {
    const parents = [persons[random(persons.length)]?.id ?? ''];
    const child = person(`N-${persons.length}`, parents);
    // Both ids are formed before the push, so child and partner share a number: N-7 goes with M-7.
    // Growing by two, the seven persons end at 61.
    persons.push(child, person(`M-${persons.length}`, [], child.id));
  }
  const { nodes } = layoutPedigree(persons);
  const yOf = new Map(nodes.map(({ y, data }) => [data.id, y]));
  const tooHigh = nodes.filter(({ y, data }) => data.parents.some((parent) => (yOf.get(parent) ?? 0) >= y));
  expect(tooHigh).toEqual([]);
  // As many different places as persons means that nobody is missing and no two overlap.
  expect(new Set(nodes.map(({ x, y }) => `${x} ${y}`)).size).toBe(persons.length);
});
