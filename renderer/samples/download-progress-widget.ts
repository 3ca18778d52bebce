/*
 * Draws a panel for one bulk download from the `progress` it is given: heading, percentage, a bar
 * and a line for each file. It holds no download state; its texts are worked out from the two
 * inputs by the functions of download-labels. While active it offers Cancel, afterwards the
 * outcome and Dismiss. Both buttons only emit, so the parent must act on them.
 */
import { Component, computed, input, output } from '@angular/core';
import { formatTransferRate } from './transfer/transfer-rate';
import type { BulkDownloadProgress } from './bulk-download-progress';
import { downloadHeading, downloadPercent, outcomeLabel, statusLabel } from './download-labels';

@Component({
  selector: 'app-download-progress-widget',
  host: {
    class: 'popup fixed right-4 bottom-4 z-1000 flex w-80 max-w-[calc(100vw-2rem)] flex-col gap-2 p-3',
    style: 'anchor-name: --download-panel',
  },
  template: `
    @let record = progress();
    <div class="flex flex-wrap items-baseline justify-between gap-x-2">
      <h2 class="font-semibold">{{ heading() }}</h2>
      <span class="text-xs text-muted"
        >{{ percent() }}%{{ isActive() && speedLabel() ? ' · ' + speedLabel() : '' }}</span
      >
    </div>
    <progress
      class="progress h-1 progress-primary"
      max="100"
      aria-label="Download progress"
      [value]="percent()"
    ></progress>
    <ul class="max-h-48 overflow-y-auto text-xs leading-5">
      @for (file of record.files; track file.key) {
        <li class="flex justify-between gap-3">
          <span class="truncate" [title]="file.name">{{ file.name }}</span>
          <span [class]="colors[file.state]" [title]="file.error ?? ''">{{ statusLabel(file) }}</span>
        </li>
      }
    </ul>
    @if (isActive()) {
      <button type="button" class="btn self-end btn-sm" (click)="cancel.emit()">Cancel</button>
    } @else {
      <div class="flex items-center justify-between">
        <span>{{ outcomeLabel(record) }}</span>
        <button type="button" class="btn btn-sm" (click)="dismiss.emit()">Dismiss</button>
      </div>
    }
  `,
})
export class DownloadProgressWidget {
  /**
   * Needs a new object for each change: one altered in place would leave the computed texts as
   * they were.
   */
  readonly progress = input.required<BulkDownloadProgress>();
  readonly isActive = input(false);
  readonly cancel = output();
  readonly dismiss = output();

  /**
   * A template reaches only members of its class, so the imported functions are held here.
   */
  protected readonly statusLabel = statusLabel;
  protected readonly outcomeLabel = outcomeLabel;
  /**
   * Keyed by file state; the empty class leaves the inherited colour.
   */
  protected readonly colors = {
    pending: 'text-muted',
    downloading: '',
    done: 'text-success',
    failed: 'text-error',
    cancelled: 'text-muted',
  };
  protected readonly percent = computed(() => downloadPercent(this.progress()));
  protected readonly heading = computed(() => downloadHeading(this.progress(), this.isActive()));
  protected readonly speedLabel = computed(() => {
    const { speedBytesPerSec, etaSeconds } = this.progress();
    // Compared with undefined, so that a speed of 0 is still formatted. While it is undefined, the
    // template leaves out the separator too.
    return speedBytesPerSec === undefined ? undefined : formatTransferRate(speedBytesPerSec, etaSeconds);
  });
}
