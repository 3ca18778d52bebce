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
      if ([...this.reasons].some((wouldLose) => wouldLose())) event.preventDefault();
    };
    this.window?.addEventListener('beforeunload', askFirst);
    inject(DestroyRef).onDestroy(() => this.window?.removeEventListener('beforeunload', askFirst));
  }

  askWhile(wouldLose: () => boolean): void {
    this.reasons.add(wouldLose);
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
}
