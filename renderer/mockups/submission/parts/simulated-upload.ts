import { DestroyRef, inject, type Signal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { timer } from 'rxjs';
import type { TransferRow } from '../../../samples/upload/file-rows';

export interface UploadPace {
  /** From the start of one file to that of the next. */
  nextFileMs: number;
  tickMs: number;
  /** In per cent, for each tick. */
  leastStep: number;
  mostStep: number;
}

export interface SimulatedUpload {
  files: Signal<readonly TransferRow[]>;
  start: (files: readonly Pick<TransferRow, 'name' | 'size' | 'type'>[], whenDone: () => void) => void;
}

const REST_MS = 600;

/** Pretends to send files. It ends with the screen that calls this. */
export function simulatedUpload({ nextFileMs, tickMs, leastStep, mostStep }: UploadPace): SimulatedUpload {
  const screen = inject(DestroyRef);
  const files = signal<readonly TransferRow[]>([]);
  const after = (ms: number, act: () => void) => timer(ms).pipe(takeUntilDestroyed(screen)).subscribe(act);

  return {
    files: files.asReadonly(),
    start(chosen, whenDone) {
      files.set(chosen.map((file) => ({ ...file, progress: 0, status: 'uploading' })));
      // By position: two samples may have files of one name.
      const advance = (index: number) => {
        const step = leastStep + Math.floor(Math.random() * (mostStep - leastStep + 1));
        files.update((rows) =>
          rows.map((row, position) => {
            if (position !== index) return row;
            const progress = Math.min(row.progress + step, 100);
            return { ...row, progress, status: progress === 100 ? 'completed' : 'uploading' };
          }),
        );
        if (files()[index]?.status === 'uploading') after(tickMs, () => advance(index));
        else if (files().every(({ status }) => status === 'completed')) after(REST_MS, whenDone);
      };
      for (const index of chosen.keys()) after(index * nextFileMs + tickMs, () => advance(index));
      if (chosen.length === 0) after(REST_MS, whenDone);
    },
  };
}
