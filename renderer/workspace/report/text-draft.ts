import { signal, type WritableSignal } from '@angular/core';

/** A text being edited. It is let go only on "Cancel" or once it is stored. */
export class TextDraft {
  readonly isSaving = signal(false);

  /** `text` is null while the editor is closed. */
  constructor(
    readonly text: WritableSignal<string | null>,
    private readonly store: (text: string) => Promise<boolean>,
  ) {}

  async save(): Promise<void> {
    const sent = this.text() ?? '';
    this.isSaving.set(true);
    if ((await this.store(sent)) && this.text() === sent) this.close();
    this.isSaving.set(false);
  }

  close(): void {
    this.text.set(null);
  }
}
