import type { OutputEmitterRef } from '@angular/core';

/** An edit that a screen leaves to its host. A host that has to store it passes back whether that worked. */
export type PendingEdit<Edit extends object> = Edit & { waitUntil(stored: Promise<boolean>): void };

/** Whether the host took the edit, so that the screen lets go of typed text only once it is safe. */
export function emitEdit<Edit extends object>(
  output: OutputEmitterRef<PendingEdit<Edit>>,
  edit: NoInfer<Edit>,
): Promise<boolean> {
  let outcome = Promise.resolve(true);
  output.emit({ ...edit, waitUntil: (stored) => (outcome = stored) });
  return outcome;
}
