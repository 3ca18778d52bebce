import { Injectable, signal, type WritableSignal } from '@angular/core';

/** What was typed in one tab and is not stored yet. It outlasts a look at another tab, which unmounts the editor. */
@Injectable()
export class TabDrafts {
  private readonly drafts = new Map<string, WritableSignal<string | null>>();

  /** Null while nothing is being written. */
  of(kind: 'hypothesis' | 'note' | 'summary' | 'comment', variantId = ''): WritableSignal<string | null> {
    const key = `${kind}:${variantId}`;
    const draft = this.drafts.get(key) ?? signal(null);
    this.drafts.set(key, draft);
    return draft;
  }
}
