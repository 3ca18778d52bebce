import { Injectable, signal } from '@angular/core';
import type { LocalFileOpenResult } from '#shared/desktop-api';

/** Imported files wait here until a workspace is on screen to open them. */
@Injectable({ providedIn: 'root' })
export class LocalFileOpenQueue {
  private readonly waiting = signal<readonly LocalFileOpenResult[]>([]);

  readonly pending = this.waiting.asReadonly();

  push(result: LocalFileOpenResult): void {
    this.waiting.update((results) => [...results, result]);
  }

  consumeAll(): readonly LocalFileOpenResult[] {
    const results = this.waiting();
    if (results.length > 0) this.waiting.set([]);
    return results;
  }
}
