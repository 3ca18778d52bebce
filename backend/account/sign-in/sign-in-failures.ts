const FREE_FAILURES = 2;
const LONGEST_PAUSE_SECONDS = 5;
const MOST_NAMES = 10_000;

/** Slows down guessing. A name is never refused for its failures: anybody could lock its owner out. */
export class SignInFailures {
  /** Failures in a row, by the name, whether it has an account or not. */
  readonly #counts = new Map<string, number>();

  async pause(name: string): Promise<void> {
    const seconds = Math.min((this.#counts.get(name) ?? 0) - FREE_FAILURES, LONGEST_PAUSE_SECONDS);
    if (seconds > 0) await new Promise((end) => setTimeout(end, 1000 * seconds));
  }

  note(name: string, isRight: boolean): void {
    const count = this.#counts.get(name) ?? 0;
    this.#counts.delete(name);
    if (!isRight) this.#counts.set(name, count + 1);
    const [oldest] = this.#counts.keys();
    if (oldest !== undefined && this.#counts.size > MOST_NAMES) this.#counts.delete(oldest);
  }
}
