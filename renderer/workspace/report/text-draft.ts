import type { TextSignal } from '../../frame/loading/unsent-texts';

/** A text being edited. Whoever stores it lets go of it then. */
export class TextDraft {
  /** `written` is null while the editor is closed. */
  constructor(
    readonly written: TextSignal,
    private readonly store: (text: string) => unknown,
  ) {}

  save(): void {
    this.store(this.written()?.text ?? '');
  }

  close(): void {
    this.written.set(null);
  }
}
