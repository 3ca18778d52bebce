import { Component, inject } from '@angular/core';
import type { HpoTerm } from '#shared/phenotype-terms';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import type { DialogService } from '../../frame/dialogs/dialog-service';
import { TopmostLayer } from '../../frame/directives/topmost-layer';
import { HpoBrowser } from './hpo-browser';

/** `isSelected` and `count` are asked while drawing: they read the host's signals. */
export interface HpoSelection {
  isSelected: (term: HpoTerm) => boolean;
  toggle: (term: HpoTerm) => void;
  count: () => number;
}

@Component({
  selector: 'app-hpo-browser-dialog',
  imports: [HpoBrowser],
  hostDirectives: [TopmostLayer],
  host: { class: 'flex max-h-[90vh] w-5xl max-w-full flex-col' },
  template: `
    <header class="dialog-header">
      <h2 class="dialog-title">Browse HPO Terms</h2>
      <p class="text-muted">Search for terms and tick the checkboxes to add them to your list.</p>
    </header>
    <app-hpo-browser [isSelectedFn]="dialog.data.isSelected" [onToggleSelection]="dialog.data.toggle" />
    <footer class="dialog-footer">
      <p class="grow text-muted">
        {{ dialog.data.count() }} {{ dialog.data.count() === 1 ? 'term' : 'terms' }} selected
      </p>
      <button type="button" class="btn btn-primary" (click)="dialog.close()">Done</button>
    </footer>
  `,
})
export class HpoBrowserDialog {
  readonly dialog = injectDialogRef<HpoSelection>();

  constructor() {
    inject(TopmostLayer).escaped.subscribe(() => this.dialog.close());
  }
}

export function browseHpo(dialogs: DialogService, selection: HpoSelection): Promise<undefined> {
  return dialogs.open(HpoBrowserDialog, selection, {}, { closeOnBackdrop: true, showCloseButton: true });
}
