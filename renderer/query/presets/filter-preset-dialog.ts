import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePencil, lucideTrash2 } from '@ng-icons/lucide';
import { finalize } from 'rxjs';
import type { FilterPreset } from '#shared/filter-preset';
import { conditionsOf, topMembers, type WhereQueryExtended } from '#shared/query-model';
import type { SemanticDescriptor } from '#shared/table-database';
import { failureText } from '../../frame/api/failure-text';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { BuilderColumn } from '../builder-columns';
import { QueryBuilderGraphical } from '../builder/query-builder-graphical';
import { FilterPresetList } from './filter-preset-list';
import { PresetDialogFrame } from './preset-dialog-frame';
import { draftOf, type PresetDraft, presetOf } from './preset-draft';
import { presetNameFaults, SHORT_NAME_MESSAGES } from './preset-name';
import { PresetNameField } from './preset-name-field';
import { SavedSqlQueryService } from './saved-sql-query-service';
import { TableTypeBinding } from './table-type-binding';

/** Lists, saves, edits and deletes filter presets. An overlay that its host removes when asked to. */
@Component({
  selector: 'app-filter-preset-dialog',
  imports: [NgIcon, PresetDialogFrame, PresetNameField, QueryBuilderGraphical, ScreenState, TableTypeBinding],
  providers: [FilterPresetList],
  viewProviders: [provideIcons({ lucidePencil, lucideTrash2 })],
  host: { class: 'contents' },
  templateUrl: './filter-preset-dialog.component.html',
})
export class FilterPresetDialog {
  private readonly client = inject(SavedSqlQueryService);
  private readonly builder = viewChild(QueryBuilderGraphical);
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
  readonly filterDeleted = output();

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
  protected readonly deletingFilter = signal<FilterPreset | null>(null);
  /** Of the last request; it goes with the mode that it happened in. */
  protected readonly failure = linkedSignal({ source: this.isBrowsing, computation: () => '' });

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

  protected handleSave(): void {
    if (this.builder()?.applyDraft() === false) return;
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
      error: (error: unknown) => this.report('Error saving filter:', error),
    });
  }

  protected handleDelete({ id }: FilterPreset): void {
    if (!id) return;
    this.failure.set('');
    this.client
      .deleteSqlQuery(id)
      .pipe(finalize(() => this.deletingFilter.set(null)))
      .subscribe({
        next: () => {
          this.loadSavedFilters();
          this.filterDeleted.emit();
        },
        error: (error: unknown) => this.report('Error deleting filter:', error),
      });
  }

  protected getFilterConditionCount({ conditions }: FilterPreset): number {
    return topMembers(conditionsOf(conditions)).length;
  }

  private report(label: string, error: unknown): void {
    console.error(label, error);
    this.failure.set(`${label} ${failureText(error, 'please try again.')}`);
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
