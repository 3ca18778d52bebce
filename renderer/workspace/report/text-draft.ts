import { signal } from '@angular/core';
import type { TextSignal } from '../../frame/loading/unsent-texts';

/** A text being edited. It is let go only on "Cancel" or once it is stored. */
export class TextDraft {
  readonly isSaving = signal(false);

  /** `written` is null while the editor is closed. */
  constructor(
    readonly written: TextSignal,
    private readonly store: (text: string) => Promise<boolean>,
  ) {}

  async save(): Promise<void> {
    const sent = this.written()?.text ?? '';
    this.isSaving.set(true);
    if ((await this.store(sent)) && this.written()?.text === sent) this.close();
    this.isSaving.set(false);
  }

  close(): void {
    this.written.set(null);
  }
}
