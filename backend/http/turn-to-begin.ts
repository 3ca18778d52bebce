import { setImmediate } from 'node:timers/promises';

type Sender = number | undefined;

/** The event loop takes one new connection in a round, and reads it in a later one. */
const ROUNDS = 3;
const MOST_MS = 10;

/** Whoever comes next stands first. */
const waiting = new Map<Sender, (() => void)[]>();
let asked = 0;
let isCalling = false;

/**
 * Waits until a request may begin: one does at a time, and then it is the next account's turn. Nobody holds a place, so a
 * slow answer keeps nobody waiting. All who aren't signed in count as one.
 */
export function turnToBegin(sender: Sender): Promise<void> {
  return new Promise((begin) => {
    asked++;
    const own = waiting.get(sender);
    if (own) own.push(begin);
    else waiting.set(sender, [begin]);
    if (!isCalling) void callAll();
  });
}

async function callAll(): Promise<void> {
  isCalling = true;
  for (const [sender, own] of waiting) {
    // Of those without an account the last goes first: whoever floods the service has come before.
    const begin = sender === undefined ? own.pop() : own.shift();
    begin?.();
    waiting.delete(sender);
    if (own.length > 0) waiting.set(sender, own);
    await hearOthers();
  }
  isCalling = false;
}

/** Whoever came while a request was computed has to stand in the line before the next one begins. */
async function hearOthers(): Promise<void> {
  const since = performance.now();
  let known;
  do {
    known = asked;
    for (let round = 0; round < ROUNDS; round++) await setImmediate();
  } while (asked > known && performance.now() - since < MOST_MS);
}
