import { Injectable, signal } from '@angular/core';
import type { SubmissionMode } from './submission';

/** What stays while one case after another is submitted. */
@Injectable()
export class SubmissionChoices {
  readonly mode = signal<SubmissionMode>('single');
  readonly rememberGoogleAccount = signal(true);
  readonly caseNumber = signal(1);

  startNextCase(): void {
    this.caseNumber.update((count) => count + 1);
  }
}
