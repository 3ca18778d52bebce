/** Each may run two statements, and the table engine has threads for 16. A browser sends six requests at once at most. */
const PLACES = 4;

const lines = new Map<string, { running: number; waiting: (() => void)[] }>();

/** Whoever asks a thousand questions at once waits for the answers, and nobody else does. `line` names the account. */
export async function fewAtOnce<Result>(
  line: string,
  answer: () => Result | Promise<Result>,
  signal: AbortSignal,
): Promise<Result> {
  const own = lines.get(line) ?? { running: 0, waiting: [] };
  lines.set(line, own);
  if (own.running < PLACES) own.running++;
  else await new Promise<void>((begin) => own.waiting.push(begin));
  try {
    signal.throwIfAborted();
    return await answer();
  } finally {
    const next = own.waiting.shift();
    if (next) next();
    else if (--own.running === 0) lines.delete(line);
  }
}
