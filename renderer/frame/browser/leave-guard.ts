import { DestroyRef, DOCUMENT, inject, Injectable } from '@angular/core';

/**
 * Has the browser, or the desktop's host, ask before the page is closed or loaded anew while something would be lost
 * with it.
 */
@Injectable({ providedIn: 'root' })
export class LeaveGuard {
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly reasons = new Set<() => boolean>();

  constructor() {
    const askFirst = (event: Event) => {
      if (this.wouldLose()) event.preventDefault();
    };
    this.window?.addEventListener('beforeunload', askFirst);
    inject(DestroyRef).onDestroy(() => this.window?.removeEventListener('beforeunload', askFirst));
  }

  askWhile(wouldLose: () => boolean): void {
    this.reasons.add(wouldLose);
  }

  /** For a step that must not be taken when the user then stays. The page goes without a second question. */
  mayLeave(question: string): boolean {
    if (this.wouldLose() && !confirm(question)) return false;
    this.letGo();
    return true;
  }

  letGo(): void {
    this.reasons.clear();
  }

  /** For work that ends with the page. */
  async during<Result>(work: Promise<Result>): Promise<Result> {
    const isRunning = () => true;
    this.reasons.add(isRunning);
    try {
      return await work;
    } finally {
      this.reasons.delete(isRunning);
    }
  }

  private wouldLose(): boolean {
    return [...this.reasons].some((reason) => reason());
  }
}
