import { DestroyRef, DOCUMENT, inject, Injectable } from '@angular/core';
import { type CanDeactivateFn, type NavigationBehaviorOptions, Router } from '@angular/router';

type Reason = () => boolean;

const QUESTION = 'Leave without saving? What you have entered here and not saved will be lost.';
const DECIDED = 'decided';
/** By then the page has gone, or it stays. */
const LET_GO_MS = 5000;

/**
 * Asks before something would be lost: what is entered in a screen's form when the user goes to another screen, and
 * that and all else when the page is closed or loaded anew. For the latter the browser asks, or the desktop's host.
 */
@Injectable({ providedIn: 'root' })
export class LeaveGuard {
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly ofPage = new Set<Reason>();
  private readonly ofScreen = new Set<Reason>();
  private isLetGo = false;
  private answer?: { navigation: number; isYes: boolean };

  constructor() {
    const askFirst = (event: Event) => {
      if (!this.isLetGo && this.wouldLose()) event.preventDefault();
    };
    this.window?.addEventListener('beforeunload', askFirst);
    inject(DestroyRef).onDestroy(() => this.window?.removeEventListener('beforeunload', askFirst));
  }

  /** For what outlasts its screen. */
  askWhile(wouldLose: Reason): void {
    this.ofPage.add(wouldLose);
  }

  /** For what ends with its screen. Returns how to end that sooner or later. */
  askOnScreen(wouldLose: Reason): () => void {
    this.ofScreen.add(wouldLose);
    return () => this.ofScreen.delete(wouldLose);
  }

  /** For a step that must not be taken when the user then stays. */
  mayLeave(question: string): boolean {
    return !this.wouldLose() || confirm(question);
  }

  /** A page within a page is asked too, but the user only once. */
  mayLeaveScreen(navigation: number): boolean {
    if (this.answer?.navigation !== navigation) {
      this.answer = { navigation, isYes: !anyOf(this.ofScreen) || confirm(QUESTION) };
    }
    return this.answer.isYes;
  }

  /** The page is about to be loaded anew, and nobody is to be asked about it. */
  letGo(): void {
    this.isLetGo = true;
    setTimeout(() => (this.isLetGo = false), LET_GO_MS);
  }

  /** For work that ends with the page. */
  async during<Result>(work: Promise<Result>): Promise<Result> {
    const isRunning = () => true;
    this.ofPage.add(isRunning);
    try {
      return await work;
    } finally {
      this.ofPage.delete(isRunning);
    }
  }

  private wouldLose(): boolean {
    return anyOf(this.ofPage) || anyOf(this.ofScreen);
  }
}

/** For a form, where `inject` may be called: while this is true, nobody leaves it by a slip. */
export function askBeforeLeaving(wouldLose: () => boolean): void {
  inject(DestroyRef).onDestroy(inject(LeaveGuard).askOnScreen(wouldLose));
}

/** For `Router.navigate` after "Cancel" and the like. */
export const WITHOUT_ASKING: NavigationBehaviorOptions = { info: DECIDED };

/** Of every screen. */
export const mayLeaveScreen: CanDeactivateFn<unknown> = () => {
  const navigation = inject(Router).currentNavigation();
  return !navigation || navigation.extras.info === DECIDED || inject(LeaveGuard).mayLeaveScreen(navigation.id);
};

const anyOf = (reasons: ReadonlySet<Reason>) => [...reasons].some((reason) => reason());
