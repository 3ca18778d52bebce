type Crossing =
  | { kind: 'data'; value: unknown }
  | { kind: 'error'; message: string }
  | { kind: 'function' | 'promise'; id: number };

type Letter =
  | { kind: 'expose'; name: string; members: [string, Crossing][] }
  | { kind: 'call'; id: number; args: Crossing[] }
  | { kind: 'return'; threw: boolean; value: Crossing }
  | { kind: 'settle'; id: number; threw: boolean; value: Crossing };

/**
 * Runs in both worlds of a page, which share nothing but DOM events. Data is copied across, functions and promises
 * cross as numbered stand-ins. Events are delivered at once, so calls stay synchronous. Returns `exposeInMainWorld`.
 */
export function connectWorlds(secret: string, world: 'main' | 'isolated'): (name: string, api: object) => void {
  const inbox = `${secret}-${world}`;
  const outbox = `${secret}-${world === 'main' ? 'isolated' : 'main'}`;
  // Not a list, whose own methods a forged letter could name, and through them run code in the other world.
  const functions = new Map<number, Function>();
  const standIns = new Map<number, Function>();
  const promises = new Map<number, PromiseWithResolvers<unknown>>();
  const returns: { threw: boolean; value: Crossing }[] = [];
  let lastPromise = 0;

  const post = (letter: Letter) => dispatchEvent(new CustomEvent(outbox, { detail: letter }));

  function pack(value: unknown): Crossing {
    if (value instanceof Error) return { kind: 'error', message: value.message };
    if (typeof value === 'function') {
      const id = [...functions].find(([, known]) => known === value)?.[0] ?? functions.size;
      functions.set(id, value);
      return { kind: 'function', id };
    }
    if (!(value instanceof Promise)) return { kind: 'data', value };

    const id = ++lastPromise;
    const settle = (threw: boolean) => (outcome: unknown) => post({ kind: 'settle', id, threw, value: pack(outcome) });
    value.then(settle(false), settle(true));
    return { kind: 'promise', id };
  }

  function unpack(crossing: Crossing): unknown {
    if (crossing.kind === 'data') return crossing.value;
    if (crossing.kind === 'error') return new Error(crossing.message);
    const { id } = crossing;
    if (crossing.kind === 'function') {
      if (!standIns.has(id)) standIns.set(id, (...args: unknown[]) => callAcross(id, args));
      return standIns.get(id);
    }
    promises.set(id, Promise.withResolvers());
    return promises.get(id)?.promise;
  }

  function callAcross(id: number, args: unknown[]): unknown {
    post({ kind: 'call', id, args: args.map(pack) });
    const outcome = returns.pop();
    if (!outcome) throw new Error('An object could not be cloned.');
    if (outcome.threw) throw unpack(outcome.value);
    return unpack(outcome.value);
  }

  function receive(letter: Letter): void {
    if (letter.kind === 'expose') {
      // The page must not define the globals of the bridge's world.
      if (world === 'isolated') return;
      const api = Object.fromEntries(letter.members.map(([key, member]) => [key, unpack(member)]));
      Object.defineProperty(window, letter.name, { value: Object.freeze(api), enumerable: true });
    } else if (letter.kind === 'call') {
      try {
        post({ kind: 'return', threw: false, value: pack(functions.get(letter.id)?.(...letter.args.map(unpack))) });
      } catch (error) {
        post({ kind: 'return', threw: true, value: pack(error) });
      }
    } else if (letter.kind === 'return') {
      returns.push(letter);
    } else {
      promises.get(letter.id)?.[letter.threw ? 'reject' : 'resolve'](unpack(letter.value));
      promises.delete(letter.id);
    }
  }

  addEventListener(inbox, (event) => {
    // Another world's `detail` is copied anew each time it is read.
    const letter: Letter | null = event instanceof CustomEvent ? event.detail : null;
    if (letter) receive(letter);
  });

  return (name, api) =>
    void post({ kind: 'expose', name, members: Object.entries(api).map(([key, member]) => [key, pack(member)]) });
}
