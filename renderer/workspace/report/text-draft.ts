import { signal } from '@angular/core';

/** A text being edited. It is let go only on "Cancel" or once it is stored. */
export class TextDraft {
  /** Null while the editor is closed. */
  readonly text = signal<string | null>(null);
  readonly isSaving = signal(false);

  constructor(private readonly store: (text: string) => Promise<boolean>) {}

  async save(): Promise<void> {
    this.isSaving.set(true);
    if (await this.store(this.text() ?? '')) this.close();
    this.isSaving.set(false);
  }

  close(): void {
    this.text.set(null);
  }
}
