/*
 * Prepares the two lists of the sidebar, the built-in views in their given order and the user's
 * views narrowed to the current table type. Applying, editing and deleting are left to the host
 * through outputs. The stars on the rows read the shared user settings, which the constructor has
 * loaded.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideList } from '@ng-icons/lucide';
import { sameSemanticDescriptor } from '#shared/semantic-descriptor';
import type { BackendViewPreset, SemanticDescriptor } from '#shared/table-database';
import type { ViewPreset } from '#shared/view-preset';
import { LastSegmentPipe } from '../../query/presets/last-segment-pipe';
import { PresetMenuRow } from '../../query/presets/preset-menu-row';
import type { PresetDialogRequest } from '../../query/presets/variants-table-filter-presets';
import { DefaultViewStar } from './default-view-star';
import { UserSettingsService } from './user-settings-service';

/**
 * Stands in for a missing `order`, so such views come after those with a smaller number: -1
 * precedes an absent one.
 */
const ORDER_WHEN_ABSENT = 1000;

/** The table's built-in views and the user's, in the sidebar. */
@Component({
  selector: 'app-variants-table-view-presets',
  imports: [DefaultViewStar, LastSegmentPipe, NgIcon, PresetMenuRow],
  viewProviders: [provideIcons({ lucideList })],
  templateUrl: './view-presets-menu.component.html',
  host: { class: 'flex flex-col gap-2' },
})
export class ViewPresetsMenu {
  readonly viewPresets = input<readonly ViewPreset[]>([]);
  readonly hasFailed = input(false);
  readonly backendViewPresets = input<readonly BackendViewPreset[]>([]);
  readonly semanticDescriptor = input<SemanticDescriptor | null>();

  readonly applyViewPreset = output<ViewPreset | BackendViewPreset>();
  readonly openViewPresetDialog = output<PresetDialogRequest<ViewPreset>>();
  readonly deleteViewPreset = output<string>();

  protected readonly semanticFilterActive = signal(true);
  /**
   * `toSorted` copies, as the input must not be changed, and keeps the given sequence among equal
   * orders.
   */
  protected readonly sortedBackendViewPresets = computed(() =>
    this.backendViewPresets().toSorted((a, b) => (a.order ?? ORDER_WHEN_ABSENT) - (b.order ?? ORDER_WHEN_ABSENT)),
  );
  /**
   * With the filter on, a view bound to no table type is hidden as well. Without a table type
   * there is nothing to match, so all are listed.
   */
  protected readonly filteredViewPresets = computed(() => {
    const tableType = this.semanticDescriptor();
    if (!tableType || !this.semanticFilterActive()) return this.viewPresets();
    return this.viewPresets().filter((preset) => sameSemanticDescriptor(preset.semanticDescriptor, tableType));
  });

  constructor() {
    // Sends no request when the settings are already there.
    inject(UserSettingsService).ensureLoaded().subscribe();
  }
}
