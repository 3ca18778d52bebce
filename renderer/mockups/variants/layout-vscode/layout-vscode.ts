/*
 * Drives a mockup with the panels of a code editor around a table of variants. Search text and
 * sort order are signals, and the visible rows are computed from them, so a change to either is
 * enough to refresh the table. Column widths are kept apart from the rows: dragging a column edge
 * changes the total width without filtering or sorting again. Panel sizes and visibility are
 * separate signals, so a hidden panel keeps its size.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChartColumn,
  lucideChevronLeft,
  lucideChevronRight,
  lucideDna,
  lucidePanelRight,
  lucidePanelsTopLeft,
  lucideSearch,
  lucideX,
} from '@ng-icons/lucide';
import { TippyDirective } from '@ngneat/helipopper';
import { followDrag } from '../../../frame/browser/follow-drag';
import type { EditorTab } from '../../../notebook/layout/editor-tab';
import { PanelTabBar } from '../../../workspace/bars/panel-tab-bar';
import { ResizeHandle } from '../../../workspace/bars/resize-handle';
import { TabBar } from '../../../workspace/tabs/tab-bar';
import { COHORT_COLUMNS, cohortRows, type CohortColumn, type CohortSort, consequenceColor } from './cohort-table';

const LEAST_COLUMN_WIDTH = 40;

const ACTIVITIES = [
  { id: 'explorer', label: 'Project', icon: 'lucidePanelsTopLeft' },
  { id: 'search', label: 'Search', icon: 'lucideSearch' },
  { id: 'stats', label: 'Statistics', icon: 'lucideChartColumn' },
] as const;

/** How files of variants could be browsed in a window that is laid out like a code editor. */
@Component({
  selector: 'app-layout-vscode',
  imports: [DecimalPipe, NgIcon, PanelTabBar, ResizeHandle, TabBar, TippyDirective],
  viewProviders: [
    provideIcons({
      lucideChartColumn,
      lucideChevronLeft,
      lucideChevronRight,
      lucideDna,
      lucidePanelRight,
      lucidePanelsTopLeft,
      lucideSearch,
      lucideX,
    }),
  ],
  host: { class: 'flex h-dvh flex-col overflow-hidden border bg-base-100 select-none' },
  templateUrl: './layout-vscode.component.html',
})
export class LayoutVscodeComponent {
  protected readonly activities = ACTIVITIES;
  /**
   * The title doubles as the id, so the active tab below has to be one of these file names.
   */
  protected readonly tabs = ['cohort_a.vcf', 'cohort_b.vcf'].map((title): EditorTab => ({
    id: title,
    title,
    icon: '🧬',
    editorType: 'vcf',
    closable: true,
  }));
  protected readonly bottomTabs = [
    { id: 'LOGS', label: 'Data Logs' },
    { id: 'STATS', label: 'Quality Metrics' },
  ] as const;

  protected readonly leftWidth = signal(250);
  protected readonly rightWidth = signal(300);
  protected readonly bottomHeight = signal(180);
  protected readonly leftPanelVisible = signal(true);
  protected readonly rightPanelVisible = signal(true);
  protected readonly bottomPanelVisible = signal(true);

  /**
   * Holds the entry itself and not its id, because the left panel's toggle compares entries by
   * identity.
   */
  protected readonly activeActivity = signal<(typeof ACTIVITIES)[number]>(ACTIVITIES[0]);
  protected readonly activeTab = signal('cohort_a.vcf');
  protected readonly activeBottomTab = signal<'LOGS' | 'STATS'>('LOGS');
  protected readonly projectExpanded = signal(true);

  protected readonly filterQuery = signal('');
  protected readonly sortConfig = signal<CohortSort>({ col: 'pos', dir: 'asc' });
  protected readonly columns = signal(COHORT_COLUMNS);
  protected readonly activeColumnResize = signal<CohortColumn['key'] | undefined>(undefined);
  protected readonly filteredVariants = computed(() => cohortRows(this.filterQuery(), this.sortConfig()));
  /**
   * The sum of the column widths, 900 pixels before any column is resized.
   */
  protected readonly tableWidth = computed(() => this.columns().reduce((sum, { width }) => sum + width, 0));
  /**
   * A template reaches members of its class but not imported functions, hence this field.
   */
  protected readonly consequenceColor = consequenceColor;

  protected sort(col: CohortColumn['key']): void {
    // Choosing the sorted column again turns ascending into descending and back. Another column
    // starts ascending, whatever the direction was before.
    this.sortConfig.update((sort) => ({ col, dir: sort.col === col && sort.dir === 'asc' ? 'desc' : 'asc' }));
  }

  protected toggleLeftPanel(activity: (typeof ACTIVITIES)[number]): void {
    // Must run before the active activity is replaced, since it compares the pressed one with the
    // old one. Pressing the active activity hides or shows the panel; pressing another always
    // shows it. In the reverse order the two would always be equal, and switching would hide an
    // open panel.
    this.leftPanelVisible.update((visible) => activity !== this.activeActivity() || !visible);
    this.activeActivity.set(activity);
  }

  protected maximizeBottomPanel(): void {
    // Anything above 300 goes back to 180, anything else grows to 500. A panel dragged to 260 is
    // therefore enlarged, one dragged to 320 made small.
    this.bottomHeight.update((height) => (height > 300 ? 180 : 500));
  }

  protected startColumnResize(press: PointerEvent, { key, width: startWidth }: CohortColumn): void {
    this.activeColumnResize.set(key);
    followDrag(
      press,
      (dx) => {
        // The start width is the one at the press, so the distance has to be counted from there
        // and not from the last move. A column of 60 pixels dragged by 25 becomes 85; dragged by
        // -30 it stops at 40.
        const width = Math.max(LEAST_COLUMN_WIDTH, startWidth + dx);
        // Builds new columns instead of changing them, because the signal starts out with the
        // shared constant.
        this.columns.update((columns) => columns.map((column) => (column.key === key ? { ...column, width } : column)));
      },
      () => this.activeColumnResize.set(undefined),
    );
  }
}
