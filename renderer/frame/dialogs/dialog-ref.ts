import { inject, InjectionToken } from '@angular/core';

export interface DialogRef<Data = unknown, Result = unknown> {
  readonly data: Data;
  close(result?: Result): void;
}

export const DIALOG_REF = new InjectionToken<DialogRef>('DIALOG_REF');

/** The handle of the dialog that this component is shown in. */
export function injectDialogRef<Data = unknown, Result = unknown>(): DialogRef<Data, Result> {
  return inject<DialogRef<Data, Result>>(DIALOG_REF);
}
