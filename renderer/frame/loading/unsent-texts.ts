import { inject, Injectable, signal, type WritableSignal } from '@angular/core';
import { LeaveGuard } from '../browser/leave-guard';
import { toldBy } from './draft';

/** A text that is being written. `seen` is the stored text that it started from, and that it shall replace. */
export interface UnsentText {
  text: string;
  seen: string;
  /** What somebody else has stored meanwhile, once a refusal has told of it. */
  theirs?: string;
  /** It has been sent as it is, and the answer is still to come. */
  isSending?: boolean;
  /** The id that this text was sent with, and that a second try has too. Typing anything ends it. */
  attempt?: string;
  /** What was sent for it without an answer: whoever finds that in its place has met nobody else. */
  perhapsStored?: readonly string[];
}

/** Null while nothing is being written. */
export type TextSignal = WritableSignal<UnsentText | null>;

/**
 * What users have typed and not sent yet, by the place where it belongs. It outlasts its screen, and the page asks
 * before it takes it along. No storage of the browser holds it, where the computer's next user would find it.
 */
@Injectable({ providedIn: 'root' })
export class UnsentTexts {
  private readonly byPlace = new Map<string, TextSignal>();

  constructor() {
    inject(LeaveGuard).askWhile(() => this.areAny());
  }

  of(...place: readonly string[]): TextSignal {
    const key = JSON.stringify(place);
    const text = this.byPlace.get(key) ?? signal<UnsentText | null>(null);
    this.byPlace.set(key, text);
    return text;
  }

  areAny(): boolean {
    return [...this.byPlace.values()].some((text) => isUnsent(text()));
  }
}

/** An editor that was opened and left as it was holds nothing that could be lost. */
export function isUnsent(written: UnsentText | null): boolean {
  return written !== null && written.text.trim() !== written.seen.trim();
}

/** Every keystroke keeps what was seen when the writing began. */
export function write(draft: TextSignal, text: string, stored = ''): void {
  draft.update((written) => ({ seen: stored, ...written, text }));
}

interface Sending {
  draft: TextSignal;
  send: (draft: UnsentText) => Promise<unknown>;
  /** Finds the text among the stored values that a refusal names. */
  storedIn?: (now: Record<string, unknown>) => unknown;
  /** The stored text, for a change that needs no draft. */
  stored?: string;
  /** What shall be stored, where that is not the draft as it stands. */
  wanted?: string;
}

/**
 * Sends a text, which takes no typing meanwhile, and lets go of it once it is stored. A refusal tells what somebody else
 * has stored meanwhile, so that sending it again replaces that on purpose.
 */
export async function sendText(sending: Sending): Promise<void> {
  const { draft, send, storedIn = () => undefined, stored = '' } = sending;
  const written = draft();
  const sent = written ?? { text: stored, seen: stored };
  const { wanted = sent.text } = sending;
  draft.set({ ...sent, isSending: true });
  try {
    await send(sent);
    draft.set(null);
  } catch (cause) {
    const now = toldBy(cause);
    if (Object.keys(now).length === 0) {
      draft.set(written && { ...written, isSending: false, perhapsStored: [...(sent.perhapsStored ?? []), wanted] });
      throw cause;
    }
    const told = storedIn(now);
    const theirs = typeof told === 'string' ? told : '';
    if (sent.perhapsStored?.some((text) => text.trim() === theirs.trim())) {
      draft.set({ ...sent, seen: theirs, perhapsStored: [] });
      return sendText(sending);
    }
    draft.set({ ...sent, seen: theirs, theirs, isSending: false });
    throw cause;
  }
}
