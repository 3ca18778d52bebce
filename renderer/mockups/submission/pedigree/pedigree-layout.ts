// Where the members of a family stand in its tree, and the lines from parents to children. All lengths in pixels.

export interface PedigreePerson {
  id: string;
  name: string;
  sex: 'male' | 'female' | 'unknown';
  status: 'affected' | 'unaffected' | 'carrier';
  birthDate: string;
  phenotypes: readonly string[];
  /** At most two. */
  parents: readonly string[];
  /** The partner's id, which only one of the two carries. */
  mate?: string;
}

export interface PedigreeNode {
  x: number;
  y: number;
  data: PedigreePerson;
}

export interface PedigreeConnector {
  id: string;
  /** One straight line, as the data of an SVG path. */
  d: string;
}

export interface PedigreeLayout {
  nodes: PedigreeNode[];
  connections: PedigreeConnector[];
  layoutWidth: number;
  layoutHeight: number;
}

type Generations = ReadonlyMap<string, number>;

const GAP_X = 100;
const GAP_Y = 120;

export function layoutPedigree(persons: readonly PedigreePerson[]): PedigreeLayout {
  const partners = partnersOf(persons);
  const generations = generationsOf(persons, partners);
  const rowCount = Math.max(-1, ...generations.values()) + 1;
  const rows = Array.from({ length: rowCount }, (_, generation) =>
    partnersTogether(
      persons.filter(({ id }) => generations.get(id) === generation),
      partners,
    ),
  );
  const widest = Math.max(0, ...rows.map((row) => row.length));
  const nodes = rows.flatMap((row, generation) =>
    row.map((data, place) => ({
      x: (place + (widest - row.length) / 2) * GAP_X + 150,
      y: generation * GAP_Y + 100,
      data,
    })),
  );
  return {
    nodes,
    connections: connect(nodes),
    layoutWidth: widest * GAP_X + 400,
    layoutHeight: rowCount * GAP_Y + 300,
  };
}

function partnersOf(persons: readonly PedigreePerson[]): ReadonlyMap<string, string> {
  return new Map(
    persons.flatMap(({ id, mate }): [string, string][] =>
      mate
        ? [
            [id, mate],
            [mate, id],
          ]
        : [],
    ),
  );
}

/** A child stands below its parents, and partners stand side by side. */
function generationsOf(persons: readonly PedigreePerson[], partners: ReadonlyMap<string, string>): Generations {
  const belowParents = (before: Generations) => {
    const after = new Map(before);
    for (const { id, parents } of persons) {
      const above = parents.map((parent) => (after.get(parent) ?? 0) + 1);
      after.set(id, Math.max(after.get(id) ?? 0, ...above));
    }
    return after;
  };
  const besidePartners = (before: Generations) => {
    const after = new Map(before);
    for (const [one, other] of partners) {
      const lower = Math.max(after.get(one) ?? 0, after.get(other) ?? 0);
      after.set(one, lower).set(other, lower);
    }
    return after;
  };
  const byDescent = belowParents(new Map());
  const both = settled(byDescent, (generations) => belowParents(besidePartners(generations)));
  // Whoever is the partner of a descendant can't stand both beside and above them.
  return isTooDeep(both) ? settled(byDescent, besidePartners) : both;
}

function settled(generations: Generations, step: (before: Generations) => Generations): Generations {
  const next = step(generations);
  const isSettled = [...next].every(([id, generation]) => generation === generations.get(id));
  return isSettled || isTooDeep(next) ? next : settled(next, step);
}

/** More generations than persons: it would go on for ever. */
function isTooDeep(generations: Generations): boolean {
  return Math.max(...generations.values()) >= generations.size;
}

function partnersTogether(row: PedigreePerson[], partners: ReadonlyMap<string, string>): PedigreePerson[] {
  const placed = new Set<PedigreePerson>();
  for (const person of row) {
    if (placed.has(person)) continue;
    placed.add(person);
    const partner = row.find(({ id }) => id === partners.get(person.id));
    if (partner) placed.add(partner);
  }
  return [...placed];
}

function connect(nodes: readonly PedigreeNode[]): PedigreeConnector[] {
  const byId = new Map(nodes.map((node) => [node.data.id, node]));
  const families = Map.groupBy(
    nodes.filter(({ data }) => data.parents.length > 0),
    ({ data }) => data.parents.toSorted().join('_'),
  );
  return [...families].flatMap(([key, children]) => {
    const [anchor, other] = (children[0]?.data.parents.toSorted() ?? []).map((id) => byId.get(id));
    if (!anchor) return [];
    const { x, y } = anchor;
    const middle = other ? (x + other.x) / 2 : x;
    const below = y + GAP_Y / 2;
    // Also where they all stand to one side of their parents, as they do once the row has others in it.
    const places = [middle, ...children.map((child) => child.x)];
    return [
      ...(other ? [line(`mate-${key}`, x, y, other.x, y)] : []),
      line(`descent-${key}`, middle, y, middle, below),
      line(`sibship-${key}`, Math.min(...places), below, Math.max(...places), below),
      ...children.map((child) => line(`child-${child.data.id}`, child.x, below, child.x, child.y)),
    ];
  });
}

function line(id: string, fromX: number, fromY: number, toX: number, toY: number): PedigreeConnector {
  return { id, d: `M ${fromX} ${fromY} L ${toX} ${toY}` };
}
