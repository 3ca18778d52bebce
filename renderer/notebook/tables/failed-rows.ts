/*
 * Counts the changes still running, holds back their failures until the last one settles, then
 * reports them together. Callers must start the changes of one command without awaiting each in
 * turn, or its failures are reported one by one.
 */
import { failureText } from '../../frame/api/failure-text';
import { UnknownOutcome } from '../../frame/api/lost-answer';

const NAMED_ROWS = 10;

/** A bulk command arrives as one event per row. This gathers their failures into one message. */
export class FailedRows {
  private running = 0;
  private failures: { name: string; reason: string; isKnown: boolean }[] = [];

  constructor(
    private readonly outcome: 'added to' | 'removed from',
    private readonly report: (message: string, title: string) => void,
  ) {}

  async watch(name: string, change: Promise<void>): Promise<void> {
    this.running++;
    // A rejection becomes an entry here, so the caller's promise still resolves and the count
    // below still goes down.
    await change.catch((failure: unknown) =>
      this.failures.push({
        name,
        reason: failureText(failure, 'Please try again.'),
        isKnown: !(failure instanceof UnknownOutcome),
      }),
    );
    if (--this.running > 0 || this.failures.length === 0) return;

    const failures = this.failures.splice(0);
    const names = failures.slice(0, NAMED_ROWS).map((failure) => failure.name);
    // With 12 failures, ten names are followed by " and 2 more".
    const more = failures.length > NAMED_ROWS ? ` and ${failures.length - NAMED_ROWS} more` : '';
    const reasons = new Set(failures.map((failure) => failure.reason));
    const count = failures.length === 1 ? '1 variant was' : `${failures.length} variants were`;
    this.report(
      `${names.join(', ')}${more}: ${[...reasons].slice(0, 2).join(' ')}`,
      `${count} ${failures.every(({ isKnown }) => isKnown) ? '' : 'perhaps '}not ${this.outcome} the notebook`,
    );
  }
}
