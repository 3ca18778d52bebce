import { inject, InjectionToken, type InputSignalWithTransform } from '@angular/core';

export interface DialogRef<Data = unknown, Result = unknown> {
  readonly data: Data;
  close(result?: Result): void;
}

export const DIALOG_REF = new InjectionToken<DialogRef>('DIALOG_REF');

/**
 * The handle of the dialog that this component is shown in. Keep it in a public member `dialog`:
 * that is where `DialogService.open` reads which data the component takes and what it answers.
 */
export function injectDialogRef<Data = undefined, Result = never>(): DialogRef<Data, Result> {
  return inject<DialogRef<Data, Result>>(DIALOG_REF);
}

export type DataOf<Dialog> = Dialog extends { dialog: { data: infer Data } | null } ? Data : undefined;

export type ResultOf<Dialog> = Dialog extends { dialog: DialogRef<unknown, infer Result> | null } ? Result : never;

/** Types do not tell a required input from one with a default, so any may be left out. */
export type InputsOf<Dialog> = {
  [Name in keyof Dialog]?: Dialog[Name] extends InputSignalWithTransform<infer _Read, infer Written> ? Written : never;
};
