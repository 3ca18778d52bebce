import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Component, computed, effect, inject, input, linkedSignal, output, signal, untracked } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePencil, lucideTrash2, lucideX } from '@ng-icons/lucide';
import { finalize } from 'rxjs';
import type { FilterPreset } from '#shared/filter-preset';
import { semanticDescriptorText } from '#shared/semantic-descriptor';
import type { SemanticDescriptor } from '#shared/table-database';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { BuilderColumn } from '../builder-columns';
import { QueryBuilderGraphical } from '../builder/query-builder-graphical';
import { conditionsOf, topMembers, type WhereQueryExtended } from '../query-model';
import { FilterPresetList } from './filter-preset-list';
import { draftOf, type PresetDraft, presetOf } from './preset-draft';
import { presetNameFaults, SHORT_NAME_MESSAGES } from './preset-name';
import { PresetNameField } from './preset-name-field';
import { SavedSqlQueryService } from './saved-sql-query-service';

/** Lists, saves, edits and deletes filter presets. An overlay that its host removes when asked to. */
@Component({
  selector: 'app-filter-preset-dialog',
  imports: [CdkTrapFocus, NgIcon, PresetNameField, QueryBuilderGraphical, ScreenState],
  providers: [FilterPresetList],
  viewProviders: [provideIcons({ lucidePencil, lucideTrash2, lucideX })],
  host: {
    class: 'fixed inset-0 z-999 flex items-center justify-center p-3',
    '(document:keydown.escape)': 'onEscape($event)',
  },
  templateUrl: './filter-preset-dialog.html',
})
export class FilterPresetDialog {
  private readonly client = inject(SavedSqlQueryService);
  private readonly user = inject(AppSignalStateService).user;
  protected readonly savedFilters = inject(FilterPresetList);

  readonly mode = input<'browse' | 'save'>('browse');
  readonly currentConditions = input.required<WhereQueryExtended>();
  readonly currentSemanticDescriptor = input<SemanticDescriptor | null>();
  readonly editPreset = input<FilterPreset | null>();
  readonly availableColumns = input<readonly BuilderColumn[]>([]);
  readonly sampleId = input<string | null>();
  readonly databaseId = input<string | null>();
  readonly closeDialog = output();
  readonly loadFilter = output<FilterPreset>();
  readonly filterSaved = output();
  readonly filterSavedWithName = output<string>();

  /** The form of save mode; none in browse mode. */
  protected readonly draft = linkedSignal(() => {
    const preset = this.editPreset();
    if (preset) return draftOf(preset);
    return this.mode() === 'save' ? untracked(() => this.newDraft()) : undefined;
  });
  private readonly isBrowsing = computed(() => !this.draft());
  protected readonly title = computed(() => {
    if (this.isBrowsing()) return 'Manage Filter Presets';
    return this.draft()?.editingFilterId ? 'Update Filter Preset' : 'Save Filter Preset';
  });
  protected readonly record = computed(() => {
    const draft = this.draft();
    return draft && presetOf(draft);
  });
  protected readonly nameFaults = computed(() => {
    const draft = this.draft();
    return draft?.isNameTouched ? presetNameFaults(draft.name, SHORT_NAME_MESSAGES) : [];
  });
  protected readonly deletingFilter = signal<FilterPreset | undefined>(undefined);
  protected readonly descriptorText = semanticDescriptorText;

  constructor() {
    effect(() => {
      if (this.isBrowsing()) untracked(() => this.loadSavedFilters());
    });
  }

  protected loadSavedFilters(): void {
    this.savedFilters.load('Error loading filters:');
  }

  protected switchToSaveMode(): void {
    this.draft.set(this.newDraft());
  }

  protected editFilter(preset: FilterPreset): void {
    this.draft.set(draftOf(preset));
  }

  protected cancelEdit(): void {
    this.draft.set(undefined);
  }

  protected edit(change: Partial<PresetDraft>): void {
    this.draft.update((draft) => draft && { ...draft, ...change });
  }

  protected toggleSemanticDescriptor(isBound: boolean): void {
    this.edit({ semanticDescriptor: (isBound && this.currentSemanticDescriptor()) || undefined });
  }

  protected handleSave(): void {
    const record = this.record();
    if (!record) return;
    const isUpdate = this.draft()?.editingFilterId !== undefined;
    (isUpdate ? this.client.updateSqlQuery(record) : this.client.createSqlQuery(record)).subscribe({
      next: () => {
        this.filterSaved.emit();
        this.filterSavedWithName.emit(record.name);
        if (this.isBrowsing()) this.loadSavedFilters();
        else this.cancelEdit();
      },
      error: (error: unknown) => console.error('Error saving filter:', error),
    });
  }

  protected handleDelete({ id }: FilterPreset): void {
    if (!id) return;
    this.client
      .deleteSqlQuery(id)
      .pipe(finalize(() => this.deletingFilter.set(undefined)))
      .subscribe({
        next: () => this.loadSavedFilters(),
        error: (error: unknown) => console.error('Error deleting filter:', error),
      });
  }

  protected getFilterConditionCount({ conditions }: FilterPreset): number {
    return topMembers(conditionsOf(conditions)).length;
  }

  protected onEscape(event: Event): void {
    if (event.defaultPrevented) return;
    event.preventDefault();
    event.stopPropagation();
    if (this.deletingFilter()) this.deletingFilter.set(undefined);
    else this.closeDialog.emit();
  }

  private newDraft(): PresetDraft {
    return {
      namespace: this.user()?.login ?? '',
      name: '',
      query: this.currentConditions(),
      description: '',
      tagsInput: '',
      semanticDescriptor: this.currentSemanticDescriptor() ?? undefined,
    };
  }
}
