/*
 * Renders the controls of a triage board: filter tabs, sort keys, the switch for deleted variants
 * and the view. It has no outputs, as it writes straight into the signals of the board it is
 * given, and whatever reads the same board follows. The tab counts are derived by the board and
 * change with `Show deleted` too.
 */
import { Component, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideLayoutGrid, lucideList } from '@ng-icons/lucide';
import { ToolbarOverflow } from '../../frame/widgets/toolbar-overflow';
import type { TriageBoard } from './triage-board';

@Component({
  selector: 'app-triage-toolbar',
  imports: [NgIcon, ToolbarOverflow],
  viewProviders: [provideIcons({ lucideLayoutGrid, lucideList })],
  host: { class: 'flex items-center' },
  template: `
    @let shown = board();
    <div class="tab-row flex-1 pl-1" role="group" aria-label="Filter by tier">
      @for (tab of shown.filterTabs(); track tab.id) {
        <button
          type="button"
          [attr.aria-pressed]="shown.activeFilter() === tab.id"
          (click)="shown.activeFilter.set(tab.id)"
        >
          {{ tab.label }} <span class="tag rounded-full">{{ tab.count }}</span>
        </button>
      }
    </div>
    <div class="flex h-9 shrink-0 items-center gap-3 border-b pr-4 pl-2 text-xs">
      <app-toolbar-overflow>
        <div class="flex items-center gap-2">
          <span class="text-muted">Sort by:</span>
          <div class="segments" role="group" aria-label="Sort by">
            @for (sort of sortKeys; track sort.key) {
              <button
                type="button"
                [attr.aria-pressed]="shown.sortBy() === sort.key"
                (click)="shown.sortBy.set(sort.key)"
              >
                {{ sort.label }}
              </button>
            }
          </div>
        </div>
        <label class="flex cursor-pointer items-center gap-1.5">
          <input
            #deleted
            type="checkbox"
            class="checkbox checkbox-xs"
            [checked]="shown.showDeleted()"
            (change)="shown.showDeleted.set(deleted.checked)"
          />
          Show deleted
        </label>
      </app-toolbar-overflow>
      <div class="segments" role="group" aria-label="View">
        @for (view of viewModes; track view.mode) {
          <button
            type="button"
            [title]="view.label"
            [attr.aria-pressed]="shown.viewMode() === view.mode"
            (click)="shown.viewMode.set(view.mode)"
          >
            <ng-icon [name]="view.icon" />
          </button>
        }
      </div>
    </div>
  `,
})
export class TriageToolbar {
  /**
   * The rows are left out because their type depends on the variants of the board, which the
   * toolbar has no need to know. A board of any kind of variant fits this way.
   */
  readonly board = input.required<Omit<TriageBoard, 'rows'>>();

  /**
   * `as const` keeps each key a literal, so that `sortBy.set` takes it as a TriageSort; a plain
   * string would not fit.
   */
  protected readonly sortKeys = [
    { key: 'TIER', label: 'Tier' },
    { key: 'PRIORITY', label: 'Priority' },
    { key: 'GENE', label: 'Gene' },
  ] as const;
  /**
   * The icon names have to be among those registered in viewProviders above.
   */
  protected readonly viewModes = [
    { mode: 'TABLE', label: 'Table view', icon: 'lucideList' },
    { mode: 'CARDS', label: 'Card view', icon: 'lucideLayoutGrid' },
  ] as const;
}
