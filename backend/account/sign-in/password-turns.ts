interface Line {
  /** How many it has had since it began to wait. */
  turns: number;
  waiting: (() => void)[];
}

/** By the name for which a password is hashed. */
const lines = new Map<string, Line>();

/** Hashing takes a thread of the pool that also reads files and runs queries. */
let freePlaces = 2;

export async function hashInTurn<Result>(name: string, hash: () => Promise<Result>): Promise<Result> {
  if (freePlaces > 0) freePlaces--;
  else await turnOf(name);
  try {
    return await hash();
  } finally {
    const next = takeNext();
    if (next) next();
    else freePlaces++;
  }
}

function turnOf(name: string): Promise<void> {
  const turn = Promise.withResolvers<void>();
  const line = lines.get(name) ?? { turns: 0, waiting: [] };
  line.waiting.push(turn.resolve);
  lines.set(name, line);
  return turn.promise;
}

/**
 * Names take turns, so whoever sends one name's passwords by the thousand keeps no other waiting. Where names had equally
 * many, the last to come is first, as within a name: a flood keeps nobody waiting who comes after it.
 */
function takeNext(): (() => void) | undefined {
  let next: [name: string, line: Line] | undefined;
  for (const one of lines) if (!next || one[1].turns <= next[1].turns) next = one;
  if (!next) return undefined;
  const [name, line] = next;
  line.turns++;
  const begin = line.waiting.pop();
  if (line.waiting.length === 0) lines.delete(name);
  return begin;
}
