/*
 * Lays a modal panel over the page, with projected content in the middle, projected buttons and
 * the failure text in the footer, and a second panel that asks before a deletion. It deletes
 * nothing itself. The parent puts a preset into `deleting`, the question appears, and Delete hands
 * that same preset back. Escape works on the topmost layer first.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Component, input, model, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { InlineError } from '../../frame/loading/inline-error';

/** The overlay around the filter and view preset dialogs, with their question before deleting. */
@Component({
  selector: 'app-preset-dialog-frame',
  imports: [CdkTrapFocus, InlineError, NgIcon],
  viewProviders: [provideIcons({ lucideX })],
  host: {
    class: 'fixed inset-0 z-999 flex items-center justify-center p-3',
    '(document:keydown.escape)': 'onEscape($event)',
  },
  template: `
    <div class="absolute inset-0 bg-black/40" (click)="closed.emit()"></div>
    <div
      role="dialog"
      aria-modal="true"
      cdkTrapFocus
      cdkTrapFocusAutoCapture
      class="dialog-surface relative flex max-h-[80vh] w-3xl max-w-full flex-col overflow-hidden"
      [attr.aria-label]="heading()"
    >
      <div class="dialog-header flex items-center justify-between pr-4">
        <h2 class="dialog-title">{{ heading() }}</h2>
        <button type="button" class="icon-button" aria-label="Close dialog" (click)="closed.emit()">
          <ng-icon name="lucideX" size="16" />
        </button>
      </div>
      <ng-content />
      <footer class="dialog-footer">
        <app-inline-error class="flex-1" [text]="failure()" />
        <ng-content select="button" />
      </footer>

      @if (deleting(); as preset) {
        <div class="fixed inset-0 flex items-center justify-center bg-black/40 p-3">
          <div
            role="alertdialog"
            cdkTrapFocus
            cdkTrapFocusAutoCapture
            class="dialog-surface dialog-body max-w-md"
            [attr.aria-label]="deleteHeading()"
          >
            <h3 class="dialog-title mb-2">{{ deleteHeading() }}</h3>
            <p class="wrap-anywhere">
              Are you sure you want to delete "<strong>{{ preset.fullName }}</strong>"? This action cannot be undone.
            </p>
            <div class="dialog-actions">
              <button type="button" class="btn" (click)="deleting.set(null)">Cancel</button>
              <button type="button" class="btn btn-error" (click)="deleteConfirmed.emit(preset)">Delete</button>
            </div>
          </div>
        </div>
      }
    </div>
  `,
})
export class PresetDialogFrame<Preset extends { fullName: string }> {
  readonly heading = input.required<string>();
  readonly failure = input('');
  /**
   * Both the visible title of the question and its accessible name. It must be bound even while
   * nothing awaits deletion.
   */
  readonly deleteHeading = input.required<string>();
  /** The preset whose deletion awaits confirmation. */
  readonly deleting = model.required<Preset | null>();
  /**
   * Emitting leaves `deleting` as it is, so the question stays open until the parent clears the
   * model.
   */
  readonly deleteConfirmed = output<Preset>();
  /**
   * Emitted by the X button and by a click on the backdrop. Escape has its own output, so a parent
   * can treat the two differently.
   */
  readonly closed = output();
  /** Escape, when nothing inside the dialog took it. It never reaches what lies underneath. */
  readonly escaped = output();

  protected onEscape(event: Event): void {
    // The listener sits on the document, so elements inside the dialog get the key first. One that
    // used it says so with preventDefault.
    if (event.defaultPrevented) return;
    event.preventDefault();
    event.stopPropagation();
    // One press closes one layer: with a question open, the first Escape drops the question and
    // the second one emits `escaped`.
    if (this.deleting()) this.deleting.set(null);
    else this.escaped.emit();
  }
}
