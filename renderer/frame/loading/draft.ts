import { HttpErrorResponse } from '@angular/common/http';
import { computed, linkedSignal, signal, untracked, type WritableSignal } from '@angular/core';
import { isRecord } from '#shared/json';
import { isSame, merged } from '#shared/merged';

/**
 * What a user makes of a record that others edit too. Whenever that is read again, what they left alone follows it, and
 * what they typed stays. `bodyOf` makes the request's values, so that the new ones and those that were seen always name
 * the same members. A form that goes on to other records names them with `idOf`, and is filled anew with each.
 */
export class Draft<Fields extends object, Body extends object = Fields> {
  /** For `form(draft.value, …)`. */
  readonly value: WritableSignal<Fields>;
  readonly isChanged = computed(() => !isSame(this.value(), this.stored()));
  /** Not even in the record that a save has left on the server, and that is still to be read. */
  readonly isUnsaved = computed(() => this.isChanged() && !isSame(this.value(), this.lastSaved()));
  private readonly lastSaved = signal<Fields | undefined>(undefined);
  /** The record as the user knows it. Reading `value` brings it up to date. */
  private seen?: Fields;
  /** What a refusal has told of others' changes. The next save replaces it. */
  private told: Partial<Body> = {};
  /** Whoever finds these values in the place of those that they saw has met nobody else. */
  private sent: readonly Body[] = [];

  constructor(
    private readonly stored: () => Fields,
    private readonly bodyOf: (fields: Fields) => Body,
    idOf: () => unknown = () => undefined,
  ) {
    this.value = linkedSignal<{ id: unknown; stored: Fields }, Fields>({
      source: () => ({ id: idOf(), stored: stored() }),
      computation: ({ id, stored }, last) =>
        this.seen && last && last.source.id === id ? this.followed(stored, last.value, this.seen) : this.filled(stored),
      equal: isSame,
    });
  }

  /** For a form that outlives what is typed into it. */
  refill(): void {
    this.value.set(this.filled(untracked(this.stored)));
  }

  /** What is wanted, with what the user saw in its place. */
  body(): Body & { seen: Partial<Body> } {
    const mine = this.value();
    return { ...this.bodyOf(mine), seen: { ...this.bodyOf(this.seen ?? mine), ...this.told } };
  }

  async save<Answer>(send: (body: Body & { seen: Partial<Body> }) => Promise<Answer>): Promise<Answer> {
    const mine = this.value();
    const { seen, sent } = this;
    const body = this.body();
    this.sent = [...sent, body];
    try {
      const answer = await send(body);
      this.sent = [body];
      // Others' changes that were read meanwhile stay known.
      this.seen = merged(this.seen ?? mine, mine, seen).record;
      this.told = {};
      this.lastSaved.set(mine);
      return answer;
    } catch (cause) {
      const now = toldBy(cause);
      if (!isClash(cause)) throw cause;
      this.told = { ...this.told, ...now };
      this.sent = [];
      if (!sent.some((own) => holds(own, now))) throw cause;
      return this.save(send);
    }
  }

  private filled(stored: Fields): Fields {
    this.seen = stored;
    this.told = {};
    this.sent = [];
    return stored;
  }

  private followed(stored: Fields, mine: Fields, seen: Fields): Fields {
    const { record, clashes } = merged(stored, mine, seen);
    const atClashes = (fields: Fields) => Object.fromEntries(clashes.map((name) => [name, fields[name]]));
    this.seen = { ...stored, ...atClashes(seen) };
    return { ...record, ...atClashes(mine) };
  }
}

/** What is stored has lost the blanks around it. */
function holds(record: object, values: Record<string, unknown>): boolean {
  const plain = (value: unknown) => (typeof value === 'string' ? value.trim() : value);
  const held: Record<string, unknown> = { ...record };
  return Object.entries(values).every(([name, value]) => isSame(plain(held[name]), plain(value)));
}

/** Somebody else has changed the same values. */
export function isClash(cause: unknown): boolean {
  return Object.keys(toldBy(cause)).length > 0;
}

/** Somebody else has changed the record, or it is no longer there. */
export function isOutdated(cause: unknown): boolean {
  return cause instanceof HttpErrorResponse && [404, 409].includes(cause.status);
}

/** It was deleted, or is not shared any more. */
export function isGone(cause: unknown): boolean {
  return cause instanceof HttpErrorResponse && cause.status === 404;
}

/** The stored values that a refused save names, an empty one as undefined. */
export function toldBy(cause: unknown): Record<string, unknown> {
  const body: unknown = cause instanceof HttpErrorResponse && cause.status === 409 ? cause.error : undefined;
  const now = isRecord(body) && isRecord(body['now']) ? body['now'] : {};
  return Object.fromEntries(Object.entries(now).map(([name, value]) => [name, value ?? undefined]));
}
