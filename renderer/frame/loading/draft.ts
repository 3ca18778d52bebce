import { HttpErrorResponse } from '@angular/common/http';
import { computed, linkedSignal, untracked, type WritableSignal } from '@angular/core';
import { isRecord } from '#shared/json';

/**
 * What a user makes of a record that others edit too. It is filled once: a later reload must not take what was typed.
 * `bodyOf` makes the request's values, so that the new ones and those that were seen always name the same members.
 */
export class Draft<Fields extends object, Body extends object = Fields> {
  private readonly filled: WritableSignal<Fields>;
  /** For `form(draft.value, …)`. */
  readonly value: WritableSignal<Fields>;
  readonly isChanged = computed(() => this.value() !== this.filled());
  /** What a refusal has told of others' changes. The next save replaces it. */
  private told: Partial<Body> = {};

  constructor(
    private readonly stored: () => Fields,
    private readonly bodyOf: (fields: Fields) => Body,
  ) {
    this.filled = linkedSignal(() => untracked(stored));
    this.value = linkedSignal(() => untracked(this.filled));
  }

  /** For a form that outlives what is typed into it. */
  refill(): void {
    this.told = {};
    this.filled.set(untracked(this.stored));
    this.value.set(this.filled());
  }

  async save<Answer>(send: (body: Body & { seen: Partial<Body> }) => Promise<Answer>): Promise<Answer> {
    const mine = this.value();
    try {
      const answer = await send({ ...this.bodyOf(mine), seen: { ...this.bodyOf(this.filled()), ...this.told } });
      this.filled.set(mine);
      this.told = {};
      return answer;
    } catch (cause) {
      this.told = { ...this.told, ...toldBy(cause) };
      throw cause;
    }
  }
}

/** For a form that is filled anew with every record that it is given, where a `Draft` is filled once. */
export class Replacement<Body extends object> {
  private readonly known: WritableSignal<Partial<Body>>;

  /** The stored values as they were read, of the members that a save replaces. */
  constructor(stored: () => Partial<Body>) {
    this.known = linkedSignal(stored);
  }

  async save<Answer>(body: Body, send: (seen: Partial<Body>) => Promise<Answer>): Promise<Answer> {
    try {
      const answer = await send(this.known());
      this.known.set(body);
      return answer;
    } catch (cause) {
      this.known.update((known) => ({ ...known, ...toldBy(cause) }));
      throw cause;
    }
  }
}

/** Somebody else has changed the same values. */
export function isClash(cause: unknown): boolean {
  return Object.keys(toldBy(cause)).length > 0;
}

/** Somebody else has changed the record, or it is no longer there. */
export function isOutdated(cause: unknown): boolean {
  return cause instanceof HttpErrorResponse && [404, 409].includes(cause.status);
}

/** The stored values that a refused save names, an empty one as undefined. */
export function toldBy(cause: unknown): Record<string, unknown> {
  const body: unknown = cause instanceof HttpErrorResponse && cause.status === 409 ? cause.error : undefined;
  const now = isRecord(body) && isRecord(body['now']) ? body['now'] : {};
  return Object.fromEntries(Object.entries(now).map(([name, value]) => [name, value ?? undefined]));
}
