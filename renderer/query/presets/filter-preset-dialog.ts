import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { apply, form, FormField, maxLength } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideListFilter, lucidePencil, lucideTrash2 } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import type { FilterPreset } from '#shared/filter-preset';
import { conditionsOf, topMembers, type WhereQueryExtended } from '#shared/query-model';
import type { SemanticDescriptor } from '#shared/table-database';
import { action } from '../../frame/loading/action';
import { LoadState } from '../../frame/loading/load-state';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { BuilderColumn } from '../builder-columns';
import { QueryBuilderGraphical } from '../builder/query-builder-graphical';
import { filterPresetList } from './filter-preset-list';
import { PresetDialogFrame } from './preset-dialog-frame';
import { draftOf, type PresetDraft, presetOf } from './preset-draft';
import { SHORT_NAME_MESSAGES } from './preset-name';
import { PresetSaving, savingFailed } from './preset-saving';
import { PresetNameField, presetNameRules } from './preset-name-field';
import { SavedSqlQueryService } from './saved-sql-query-service';
import { TableTypeBinding } from './table-type-binding';

/** Lists, saves, edits and deletes filter presets. An overlay that its host removes when asked to. */
@Component({
  selector: 'app-filter-preset-dialog',
  imports: [
    Field,
    FormField,
    LoadState,
    NgIcon,
    PresetDialogFrame,
    PresetNameField,
    QueryBuilderGraphical,
    ScreenState,
    TableTypeBinding,
  ],
  viewProviders: [provideIcons({ lucideListFilter, lucidePencil, lucideTrash2 })],
  host: { class: 'contents' },
  templateUrl: './filter-preset-dialog.component.html',
})
export class FilterPresetDialog {
  private readonly client = inject(SavedSqlQueryService);
  private readonly builder = viewChild(QueryBuilderGraphical);
  private readonly user = inject(AppSignalStateService).user;
  private readonly destroyRef = inject(DestroyRef);
  private readonly saving = new PresetSaving<FilterPreset>((preset) =>
    preset.seen ? this.client.updateSqlQuery(preset) : this.client.createSqlQuery(preset),
  );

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

  protected readonly isEditing = linkedSignal(() => this.mode() === 'save' || Boolean(this.editPreset()));
  protected readonly draft = linkedSignal(() => {
    const preset = this.editPreset();
    return preset ? draftOf(preset) : untracked(() => this.newDraft());
  });
  protected readonly form = form(this.draft, (draft) => {
    apply(draft, presetNameRules(SHORT_NAME_MESSAGES));
    maxLength(draft.description, 200);
  });
  protected readonly title = computed(() => {
    if (!this.isEditing()) return 'Manage Filter Presets';
    return this.draft().edited ? 'Update Filter Preset' : 'Save Filter Preset';
  });
  protected readonly record = computed(() => presetOf(this.draft()));
  protected readonly savedFilters = filterPresetList(() => !this.isEditing(), 'Error loading filters:');
  protected readonly deletingFilter = signal<FilterPreset | null>(null);

  protected readonly handleSave = action(async () => {
    if (this.builder()?.applyDraft() === false) return;
    const record = this.record();
    if (!record) return;
    await this.saving.save(record, this.draft().edited);
    if (this.destroyRef.destroyed) return;
    this.filterSaved.emit();
    this.filterSavedWithName.emit(record.name);
    if (this.isEditing()) this.cancelEdit();
    else reloadAfresh(this.savedFilters);
  }, savingFailed('Error saving filter:'));

  protected readonly handleDelete = action(async ({ id }: FilterPreset) => {
    if (!id) return;
    await firstValueFrom(this.client.deleteSqlQuery(id)).finally(() => this.deletingFilter.set(null));
    if (this.destroyRef.destroyed) return;
    reloadAfresh(this.savedFilters);
    this.filterDeleted.emit();
  }, 'Error deleting filter:');

  protected switchToSaveMode(): void {
    this.switchTo(this.newDraft());
  }

  protected editFilter(preset: FilterPreset): void {
    this.switchTo(draftOf(preset));
  }

  protected cancelEdit(): void {
    this.switchTo(undefined);
  }

  protected edit(change: Partial<PresetDraft>): void {
    this.draft.update((draft) => ({ ...draft, ...change }));
  }

  protected getFilterConditionCount({ conditions }: FilterPreset): number {
    return topMembers(conditionsOf(conditions)).length;
  }

  private switchTo(draft: PresetDraft | undefined): void {
    this.handleSave.clearFailure();
    this.handleDelete.clearFailure();
    this.saving.forget();
    this.form().reset(draft);
    this.isEditing.set(draft !== undefined);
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
