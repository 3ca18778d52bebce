/*
 * Narrows the saved filters in two steps, first by the open table's type and then by the tags that
 * are switched on. The tags on offer come from the first step's result, so switching one on does
 * not take the others away. Loading, deleting and dialogs are left to the host through outputs.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import type { FilterPreset } from '#shared/filter-preset';
import { sameSemanticDescriptor } from '#shared/semantic-descriptor';
import type { SemanticDescriptor } from '#shared/table-database';
import { toggled } from '../toggled';
import { PresetMenuRow } from './preset-menu-row';

/**
 * The optional `preset` of the first member lets a reader take `request.preset` without checking
 * `action` first.
 */
export type PresetDialogRequest<Preset = FilterPreset> =
  | { action: 'save' | 'browse'; preset?: undefined }
  | { action: 'edit'; preset: Preset };

/** The saved filters in the table's sidebar. */
@Component({
  selector: 'app-variants-table-filter-presets',
  imports: [PresetMenuRow],
  host: { class: 'flex flex-col gap-2' },
  templateUrl: './variants-table-filter-presets.component.html',
})
export class VariantsTableFilterPresets {
  readonly filterPresets = input<readonly FilterPreset[]>([]);
  readonly hasFailed = input(false);
  readonly semanticDescriptor = input<SemanticDescriptor | null | undefined>(null);
  readonly loadFilterPreset = output<FilterPreset>();
  readonly deleteFilterPreset = output<string>();
  readonly openFilterPresetDialog = output<PresetDialogRequest>();

  protected readonly activeTags = signal<readonly string[]>([]);
  protected readonly semanticFilterActive = signal(true);

  /**
   * Without a known table type there is nothing to compare with, so the whole list passes, as it
   * does with the switch off.
   */
  private readonly semanticFilteredPresets = computed(() => {
    const tableType = this.semanticDescriptor();
    if (!tableType || !this.semanticFilterActive()) return this.filterPresets();
    return this.filterPresets().filter((preset) => sameSemanticDescriptor(preset.semanticDescriptor, tableType));
  });
  protected readonly availableTags = computed(() =>
    [...new Set(this.semanticFilteredPresets().flatMap(({ tags }) => tags ?? []))].sort(),
  );
  /**
   * One shared tag is enough: with b and c active, a preset tagged a and b stays. A preset without
   * tags drops out once a tag is active.
   */
  protected readonly filteredPresets = computed(() => {
    const active = this.activeTags();
    return this.semanticFilteredPresets().filter(
      ({ tags }) => active.length === 0 || tags?.some((tag) => active.includes(tag)),
    );
  });

  protected toggleTag(tag: string): void {
    this.activeTags.update((tags) => toggled(tags, tag));
  }
}
