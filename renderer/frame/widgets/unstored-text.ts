import { Component, output } from '@angular/core';

/** Under a text that can no longer be stored, because others have closed or removed what it belongs to. */
@Component({
  selector: 'app-unstored-text',
  host: { class: 'flex items-center justify-between gap-2' },
  template: `
    <span class="text-xs text-warning">Not stored</span>
    <button type="button" class="btn btn-ghost btn-sm" (click)="discarded.emit()">Discard</button>
  `,
})
export class UnstoredText {
  readonly discarded = output();
}
