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
  draft.update((written) => ({ seen: stored, ...written, text, isSending: false }));
}

/**
 * Sends a text and lets go of it once it is stored. A refusal tells what somebody else has stored meanwhile, so that
 * sending it again replaces that on purpose. `storedIn` finds the text among the refusal's stored values.
 */
export async function sendText(
  draft: TextSignal,
  send: (sent: UnsentText) => Promise<unknown>,
  storedIn: (now: Record<string, unknown>) => unknown,
  stored = '',
): Promise<void> {
  const sent = draft() ?? { text: stored, seen: stored };
  draft.update((written) => written && { ...written, isSending: true });
  try {
    await send(sent);
  } catch (cause) {
    draft.update((written) => written && { ...written, isSending: false });
    const now = toldBy(cause);
    if (Object.keys(now).length > 0) {
      const stored = storedIn(now);
      const theirs = typeof stored === 'string' ? stored : '';
      draft.update((written) => written && { ...written, seen: theirs, theirs });
    }
    throw cause;
  }
  // What was typed while the request was under way is not stored yet.
  draft.update((written) => (written?.text === sent.text ? null : written && { text: written.text, seen: sent.text }));
}
