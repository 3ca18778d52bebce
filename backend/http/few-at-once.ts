/** Each may run two statements, and the table engine has threads for 16. A browser sends six requests at once at most. */
const PLACES = 4;

const lines = new Map<number, { running: number; waiting: (() => void)[] }>();

/** Whoever asks a thousand questions at once waits for the answers, and nobody else does. */
export async function fewAtOnce<Result>(
  account: number,
  answer: () => Result | Promise<Result>,
  signal: AbortSignal,
): Promise<Result> {
  const line = lines.get(account) ?? { running: 0, waiting: [] };
  lines.set(account, line);
  if (line.running < PLACES) line.running++;
  else await new Promise<void>((begin) => line.waiting.push(begin));
  try {
    signal.throwIfAborted();
    return await answer();
  } finally {
    const next = line.waiting.shift();
    if (next) next();
    else if (--line.running === 0) lines.delete(account);
  }
}
