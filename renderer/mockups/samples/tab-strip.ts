/*
 * Draws a row of tabs and writes the id of the clicked one to a two-way model, so the parent holds
 * the choice. Ids must be unique, since they both track the buttons and decide which is active.
 */
import { Component, input, model } from '@angular/core';
import { NgIcon } from '@ng-icons/core';
import { RovingFocus } from '../../frame/widgets/roving-focus';

export interface StripTab {
  id: string;
  label: string;
  /**
   * Zero is shown too; only a missing count hides the tag.
   */
  count?: number;
  /** Its picture, not its name: the strip itself provides none. */
  icon?: string;
}

@Component({
  selector: 'app-tab-strip',
  imports: [NgIcon],
  hostDirectives: [RovingFocus],
  host: { class: 'tab-row', 'aria-label': 'Tabs' },
  template: `
    @for (tab of tabs(); track tab.id) {
      @let isActive = tab.id === active();
      <button type="button" role="tab" [attr.aria-selected]="isActive" (click)="active.set(tab.id)">
        @if (tab.icon) {
          <ng-icon [svg]="tab.icon" />
        }
        {{ tab.label }}
        @if (tab.count !== undefined) {
          <span class="tag" [class]="isActive ? 'text-primary' : 'text-muted'">{{ tab.count }}</span>
        }
      </button>
    }
  `,
})
export class TabStrip {
  readonly tabs = input.required<readonly StripTab[]>();
  /**
   * An id that no tab has leaves them all unselected.
   */
  readonly active = model.required<string>();
}
