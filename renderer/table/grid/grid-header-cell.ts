/*
 * Draws one column's header and reports what the user does with it; sorting, the menu and resizing
 * are left to the parent that listens to its outputs. The column input feeds the computed values,
 * which the template and the host bindings read. A column tied to a sample gets a name in pieces,
 * so that a narrow header still shows the part that tells samples apart; other columns show their
 * plain name.
 */
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideChevronUp, lucideEllipsisVertical } from '@ng-icons/lucide';
import type { OrderByColumn } from '#shared/query-model';
import { isNumericColumnType, type TableColumn } from '../../query/columns/table-column';
import { figureOf } from '../columns/other-samples';
import { nameAmong } from '../columns/name-among';
import type { Point } from '../menus/point-popup';
import { getColumnHeaderTooltip } from './cell-view';

/**
 * The name, the menu button and the resize handle are siblings, so a click on one does not bubble
 * into another's handler. The last three characters of a sample's own name never shrink: "NA12878"
 * is split into "NA12", which may be cut, and "878", which may not.
 */
@Component({
  selector: 'app-grid-header-cell',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown, lucideChevronUp, lucideEllipsisVertical })],
  host: {
    role: 'columnheader',
    class: 'group relative flex min-w-0 border-r hover:z-1',
    '[title]': 'tooltip()',
    '[attr.data-column]': 'column().key',
    'aria-keyshortcuts': 'Shift+ArrowLeft Shift+ArrowRight',
    '[attr.aria-label]': 'column().name',
    '[attr.aria-sort]': 'direction()',
    '(contextmenu)': 'requestMenu($event)',
  },
  template: `
    <div
      class="flex min-w-0 flex-1 items-center gap-1 px-2 text-label"
      [class.cursor-pointer]="column().sortable"
      [class.justify-end]="isNumeric()"
      [class]="direction() ? 'text-primary' : 'text-muted'"
      (click)="nameClicked.emit()"
    >
      @if (person(); as person) {
        <!-- What all names share gives way first, or "NA1…exome" would stand over everybody's calls. -->
        <span class="flex min-w-0 whitespace-pre *:overflow-hidden *:text-ellipsis">
          <span class="shrink-999">{{ person.shared[0] }}</span>
          <span>{{ person.own.slice(0, -3) }}</span>
          <span class="shrink-0">{{ person.own.slice(-3) }}</span>
          <span class="shrink-999">{{ person.shared[1] }}</span>
          <span class="shrink-0">{{ person.figure }}</span>
        </span>
      } @else {
        <span class="truncate">{{ column().name }}</span>
      }
      @if (direction(); as direction) {
        <ng-icon [name]="direction === 'ascending' ? 'lucideChevronUp' : 'lucideChevronDown'" size="14" />
      }
    </div>
    <button
      type="button"
      tabindex="-1"
      class="icon-button -ml-1.5 mr-2 hidden w-4 self-center group-hover:inline-flex"
      aria-label="Column menu"
      (click)="requestMenu($event)"
    >
      <ng-icon name="lucideEllipsisVertical" size="14" />
    </button>
    <div
      data-resize-handle
      class="absolute inset-y-0 -right-2 hidden w-4 cursor-col-resize items-center justify-center group-hover:flex"
      (pointerdown)="resizeStarted.emit($event)"
    >
      <span class="pointer-events-none h-4 w-0.5 rounded-full bg-primary"></span>
    </div>
  `,
})
export class GridHeaderCell {
  readonly column = input.required<TableColumn>();
  /** Everybody whose calls the table shows. */
  readonly samples = input<readonly string[]>([]);
  /**
   * Only this one sort entry is compared with the column, so a column that sorts at a lower
   * priority shows no arrow.
   */
  readonly firstSort = input<OrderByColumn>();

  readonly nameClicked = output();
  readonly menuRequested = output<Point>();
  /**
   * Passes on the raw pointer event, since the drag itself is followed outside this component.
   */
  readonly resizeStarted = output<PointerEvent>();

  protected readonly tooltip = computed(() => getColumnHeaderTooltip(this.column()));
  /** A call says by its look what it is, but not whose. */
  protected readonly person = computed(() => {
    // A column without a configEntry falls back to an empty object, so that call is undefined and
    // the plain name is drawn.
    const { call, template } = this.column().configEntry ?? {};
    if (!call) return undefined;
    return {
      ...nameAmong(call.sample, this.samples()),
      figure: template === 'GENOTYPE' ? '' : ` ${figureOf(this.column())}`,
    };
  });
  protected readonly isNumeric = computed(() => isNumericColumnType(this.column().columnType));
  /**
   * Null takes the aria-sort attribute off the host and hides the arrow. Only an explicit false
   * means descending; an entry that leaves ascending out counts as ascending, as it does in the
   * in-memory sort.
   */
  protected readonly direction = computed(() => {
    const entry = this.firstSort();
    if (entry?.name !== this.column().key) return null;
    return entry.ascending === false ? 'descending' : 'ascending';
  });

  /**
   * Serves both the right click on the host and the menu button. For the right click,
   * preventDefault keeps the browser's own menu closed. The point is in viewport coordinates, not
   * relative to the header.
   */
  protected requestMenu(event: MouseEvent): void {
    event.preventDefault();
    this.menuRequested.emit({ x: event.clientX, y: event.clientY });
  }
}
