/*
 * Shows whether a column is visible and pinned, and reports clicks on either button. It changes
 * nothing itself: the icons follow `column`, so the parent has to apply the change and pass the
 * new state in.
 */
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideEye, lucideEyeOff, lucidePin } from '@ng-icons/lucide';
import { getStickyToggleTooltip, type Pinnable } from './pinned-run';

/** The eye and the pin of one column in a list of columns. */
@Component({
  selector: 'app-column-toggles',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideEye, lucideEyeOff, lucidePin })],
  host: { class: 'flex' },
  template: `
    <button
      type="button"
      class="icon-button size-5"
      [title]="column().visible ? 'Hide column' : 'Show column'"
      (click)="visibilityToggled.emit()"
    >
      <ng-icon [name]="column().visible ? 'lucideEye' : 'lucideEyeOff'" />
    </button>
    <button
      type="button"
      class="icon-button pointer-events-auto! size-5"
      [class.text-warning]="column().sticky"
      [title]="pinTooltip()"
      [disabled]="!canTogglePin()"
      (click)="pinToggled.emit()"
    >
      <ng-icon name="lucidePin" />
    </button>
  `,
})
export class ColumnToggles {
  readonly column = input.required<Pinnable>();
  readonly canTogglePin = input.required<boolean>();
  /**
   * Neither event carries a value, so the listener has to know which column this instance stands
   * for.
   */
  readonly visibilityToggled = output();
  readonly pinToggled = output();

  /**
   * Depends on both inputs, so the tooltip can also fit a pin that is disabled.
   */
  protected readonly pinTooltip = computed(() => getStickyToggleTooltip(this.column(), this.canTogglePin()));
}
