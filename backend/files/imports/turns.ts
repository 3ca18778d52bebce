/** A queue for each name. Work that is done `alone` waits for all of them, and they for it. */
export class Turns {
  readonly #last = new Map<string, Promise<unknown>>();
  #barrier: Promise<unknown> = Promise.resolve();

  of<Result>(name: string, work: () => Result | Promise<Result>): Promise<Result> {
    const result = (this.#last.get(name) ?? this.#barrier).then(work);
    const ended = result
      .catch(() => undefined)
      .finally(() => {
        if (this.#last.get(name) === ended) this.#last.delete(name);
      });
    this.#last.set(name, ended);
    return result;
  }

  alone<Result>(work: () => Result | Promise<Result>): Promise<Result> {
    const result = Promise.all([this.#barrier, ...this.#last.values()]).then(work);
    this.#barrier = result.catch(() => undefined);
    this.#last.clear();
    return result;
  }
}
