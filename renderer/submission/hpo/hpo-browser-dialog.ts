/*
 * Shows the HPO browser in a dialog and leaves the selection with the host. The dialog keeps no
 * copy: it asks the host's functions what is selected and how many, and passes each tick or
 * removal to toggle. The host's signals, read while drawing, bring the result back to the screen.
 */
import { Component, inject } from '@angular/core';
import { formatHpoId, type HpoTerm } from '#shared/phenotype-terms';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import type { DialogService } from '../../frame/dialogs/dialog-service';
import { TopmostLayer } from '../../frame/directives/topmost-layer';
import { HpoBrowser } from './hpo-browser';

/** `isSelected`, `count` and `listed` are asked while drawing: they read the host's signals. */
export interface HpoSelection {
  isSelected: (term: HpoTerm) => boolean;
  /**
   * The template hands this function and isSelected on as plain values, so they must work without
   * their object, as arrow functions do.
   */
  toggle: (term: HpoTerm) => void;
  count: () => number;
  /** For a host whose own list the dialog hides. */
  listed?: () => readonly HpoTerm[];
}

@Component({
  selector: 'app-hpo-browser-dialog',
  imports: [HpoBrowser],
  hostDirectives: [TopmostLayer],
  host: { class: 'flex max-h-[90vh] w-5xl max-w-full flex-col' },
  template: `
    <div class="dialog-header">
      <h2 class="dialog-title">Browse HPO Terms</h2>
      <p class="text-muted">Search for terms and tick the checkboxes to add them to your list.</p>
    </div>
    @if (dialog.data.listed?.(); as terms) {
      @if (terms.length > 0) {
        <div class="flex max-h-24 shrink-0 flex-wrap items-center gap-1.5 overflow-y-auto border-b px-4 py-2">
          <span class="text-label text-muted">Selected:</span>
          @for (term of terms; track term.id) {
            <span class="tag max-w-full text-primary">
              <span class="truncate">{{ term.name }}</span>
              <span class="font-mono text-2xs">{{ formatHpoId(term.id) }}</span>
              <button
                type="button"
                class="icon-button size-4 text-current"
                [attr.aria-label]="'Remove ' + term.name"
                (click)="dialog.data.toggle(term)"
              >
                ×
              </button>
            </span>
          }
        </div>
      }
    }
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
  protected readonly formatHpoId = formatHpoId;

  constructor() {
    // Closing this way undoes nothing, since each tick has already reached the host.
    inject(TopmostLayer).escaped.subscribe(() => this.dialog.close());
  }
}

/**
 * The promise carries no value, because the choices were made through the selection object while
 * the dialog was open.
 */
export function browseHpo(dialogs: DialogService, selection: HpoSelection): Promise<undefined> {
  return dialogs.open(HpoBrowserDialog, selection, {}, { closeOnBackdrop: true, showCloseButton: true });
}
