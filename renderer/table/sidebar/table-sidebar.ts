/*
 * Sends data one way and actions the other: the inputs feed the template, and what the user does
 * leaves as outputs that carry a preset, a string or the positions of a move. The search text for
 * columns is the one piece of state held here, and the shown column list is computed from it. A
 * section opens through the `activePanel` input or through `show()`. The width is an input too, so
 * the parent does the resizing, starting from the pointer event in `resizeStart`.
 */
import { Component, computed, input, output, signal, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch, lucideX } from '@ng-icons/lucide';
import type { FilterPreset } from '#shared/filter-preset';
import type { QueryNode, StructuredQuery } from '#shared/query-model';
import type { BackendViewPreset, SemanticDescriptor } from '#shared/table-database';
import type { ViewPreset } from '#shared/view-preset';
import { AccordionComponent, AccordionItemDirective } from '../../frame/widgets/accordion';
import { VariantsTableFilterComponent } from '../../query/column-filter/variants-table-filter';
import { mapColumnTypeToDataType, type TableColumn } from '../../query/columns/table-column';
import {
  type PresetDialogRequest,
  VariantsTableFilterPresets,
} from '../../query/presets/variants-table-filter-presets';
import { ViewPresetsMenu } from '../presets/view-presets-menu';
import { ColumnList } from './column-list';

export type SidebarPanel = 'filter-presets' | 'column-filters' | 'view-presets' | 'columns-reorder';

/**
 * Pixels. The limits match the host classes at Tailwind's 4 px a step: `min-w-50` is 50 × 4 = 200
 * and `max-w-150` is 150 × 4 = 600. Change both together, or the element stops at another width
 * than the drag does.
 */
export const SIDEBAR_WIDTH = { initial: 320, min: 200, max: 600 };

/**
 * Base sensitivity ignores case and accents. Names that count as equal keep the order of the
 * input, since the sort is stable.
 */
const byName = new Intl.Collator(undefined, { sensitivity: 'base' });

/** Presets, column filters and the column list beside a table. It keeps no table state: every action is an output. */
@Component({
  selector: 'app-variants-table-sidebar',
  imports: [
    AccordionComponent,
    AccordionItemDirective,
    ColumnList,
    NgIcon,
    VariantsTableFilterComponent,
    VariantsTableFilterPresets,
    ViewPresetsMenu,
  ],
  viewProviders: [provideIcons({ lucideSearch, lucideX })],
  templateUrl: './table-sidebar.component.html',
  host: { class: 'relative flex h-full max-w-150 min-w-50 flex-col border-r', '[style.width.px]': 'width()' },
})
export class TableSidebar {
  private readonly accordion = viewChild.required(AccordionComponent);

  readonly width = input(SIDEBAR_WIDTH.initial);
  readonly isResizing = input(false);
  readonly activePanel = input<SidebarPanel | null>();
  readonly columns = input.required<readonly TableColumn[]>();
  readonly filterPresets = input<FilterPreset[]>([]);
  readonly semanticDescriptor = input<SemanticDescriptor | null>();
  readonly viewPresets = input<ViewPreset[]>([]);
  readonly failedPresets = input({ filters: false, views: false });
  readonly backendViewPresets = input<BackendViewPreset[]>([]);
  readonly structuredQuery = input<StructuredQuery>();
  readonly sampleId = input<string>();
  readonly databaseId = input<string>();

  readonly close = output();
  readonly resizeStart = output<PointerEvent>();
  readonly loadFilterPreset = output<FilterPreset>();
  readonly deleteFilterPreset = output<string>();
  readonly openFilterPresetDialog = output<PresetDialogRequest<FilterPreset>>();
  readonly applyViewPreset = output<ViewPreset | BackendViewPreset>();
  readonly deleteViewPreset = output<string>();
  readonly openViewPresetDialog = output<PresetDialogRequest<ViewPreset>>();
  readonly toggleColumnVisibility = output<string>();
  readonly toggleColumnSticky = output<string>();
  readonly moveColumnUp = output<string>();
  readonly moveColumnDown = output<string>();
  readonly moveColumnToTop = output<string>();
  readonly moveColumnToBottom = output<string>();
  readonly columnReordered = output<{ fromIndex: number; toIndex: number }>();
  readonly columnFilter = output<{ columnKey: string; queries: QueryNode[] }>();
  readonly scrollToColumn = output<string>();

  protected readonly mapColumnTypeToDataType = mapColumnTypeToDataType;
  protected readonly columnFilterText = signal('');
  protected readonly filteredColumnsForSidebar = computed(() => {
    const wanted = this.columnFilterText().toLowerCase();
    // An empty search text keeps every column, as each string includes "". The key is searched
    // too, so "po" finds a column `pos` that is headed "DP". `filter` returns a new array, so the
    // sort leaves the readonly input in its order.
    return this.columns()
      .filter(({ name, key }) => name.toLowerCase().includes(wanted) || key.toLowerCase().includes(wanted))
      .sort((a, b) => byName.compare(a.name, b.name));
  });

  /** Opens a section alone. Unlike `activePanel`, this also works for the same section twice. */
  show(panel: SidebarPanel): void {
    // The required view child can be read only once the view has been rendered, so a call before
    // that throws.
    this.accordion().show(panel);
  }
}
