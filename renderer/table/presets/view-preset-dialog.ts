import { Component, computed, DestroyRef, inject, input, linkedSignal, output, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { apply, form } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideColumns3, lucidePencil, lucideTrash2 } from '@ng-icons/lucide';
import { firstValueFrom, tap } from 'rxjs';
import type { SemanticDescriptor } from '#shared/table-database';
import type { ViewPreset, ViewPresetColumn } from '#shared/view-preset';
import { action } from '../../frame/loading/action';
import { LoadState } from '../../frame/loading/load-state';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { namespaceOf, presetIdentity, SHORT_NAME_MESSAGES } from '../../query/presets/preset-name';
import { PresetDialogFrame } from '../../query/presets/preset-dialog-frame';
import { PresetNameField, presetNameRules } from '../../query/presets/preset-name-field';
import { PresetSaving, savingFailed } from '../../query/presets/preset-saving';
import { TableTypeBinding } from '../../query/presets/table-type-binding';
import { toViewPresetColumns } from '../columns/column-layout';
import { ColumnChips } from './column-chips';
import { DefaultViewStar } from './default-view-star';
import { SavedColumnsService } from './saved-columns-service';
import { UserSettingsService } from './user-settings-service';

interface ViewDraft {
  /** Absent for a new view. */
  edited?: ViewPreset;
  namespace: string;
  name: string;
  columns: ViewPresetColumn[];
  semanticDescriptor?: SemanticDescriptor;
}

const NAME_MESSAGES = { ...SHORT_NAME_MESSAGES, required: 'View name is required' };

/** Lists, saves, edits and deletes view presets. An overlay that its host removes when asked to. */
@Component({
  selector: 'app-view-preset-dialog',
  imports: [
    ColumnChips,
    DefaultViewStar,
    LoadState,
    NgIcon,
    PresetDialogFrame,
    PresetNameField,
    ScreenState,
    TableTypeBinding,
  ],
  viewProviders: [provideIcons({ lucideColumns3, lucidePencil, lucideTrash2 })],
  templateUrl: './view-preset-dialog.component.html',
  host: { class: 'contents' },
})
export class ViewPresetDialog {
  private readonly client = inject(SavedColumnsService);
  private readonly user = inject(AppSignalStateService).user;
  private readonly destroyRef = inject(DestroyRef);
  private readonly saving = new PresetSaving<ViewPreset>((view) =>
    view.seen ? this.client.updateSelectedColumns(view) : this.client.createSelectedColumns(view),
  );
  private readonly userSettingsService = inject(UserSettingsService);

  readonly mode = input<'browse' | 'save'>('browse');
  readonly currentColumns = input.required<readonly ViewPresetColumn[]>();
  readonly currentSemanticDescriptor = input<SemanticDescriptor | null>();
  readonly editPreset = input<ViewPreset | null>();

  readonly closeDialog = output();
  readonly loadView = output<ViewPreset>();
  readonly viewSaved = output();
  readonly viewSavedWithName = output<string>();
  readonly viewDeleted = output();

  protected readonly isEditing = linkedSignal(() => this.mode() === 'save' || Boolean(this.editPreset()));
  protected readonly draft = linkedSignal(() => {
    const preset = this.editPreset();
    return preset ? draftOf(preset) : untracked(() => this.newDraft());
  });
  protected readonly form = form(this.draft, (draft) => apply(draft, presetNameRules(NAME_MESSAGES)));
  protected readonly savedViews = rxResource({
    params: () => (this.isEditing() ? undefined : 'browsing'),
    stream: () =>
      this.client.getEveryViewPreset().pipe(tap({ error: (error) => console.error('Error loading views:', error) })),
  });
  protected readonly deletingView = signal<ViewPreset | null>(null);

  protected readonly title = computed(() => {
    if (!this.isEditing()) return 'Manage View Presets';
    return this.draft().edited ? 'Update View Preset' : 'Save View Preset';
  });
  protected readonly defaultPresetFullName = computed(() =>
    this.userSettingsService.defaultViewPresetFor(this.currentSemanticDescriptor()),
  );

  protected readonly handleSave = action(async () => {
    const { edited, namespace, name, columns, semanticDescriptor } = this.draft();
    const view = { ...presetIdentity(namespace, name), columns, ...(semanticDescriptor && { semanticDescriptor }) };
    await this.saving.save(view, edited);
    if (this.destroyRef.destroyed) return;
    this.viewSaved.emit();
    this.viewSavedWithName.emit(name);
    if (this.isEditing()) this.cancelEdit();
    else reloadAfresh(this.savedViews);
  }, savingFailed('Error saving view:'));

  protected readonly handleDelete = action(async ({ id }: ViewPreset) => {
    if (!id) return;
    await firstValueFrom(this.client.deleteSelectedColumns(id)).finally(() => this.deletingView.set(null));
    if (this.destroyRef.destroyed) return;
    reloadAfresh(this.savedViews);
    this.viewDeleted.emit();
  }, 'Error deleting view:');

  constructor() {
    this.userSettingsService.ensureLoaded().subscribe();
  }

  protected switchToSaveMode(): void {
    this.switchTo(this.newDraft());
  }

  protected editView(preset: ViewPreset): void {
    this.switchTo(draftOf(preset));
  }

  protected cancelEdit(): void {
    this.switchTo(undefined);
  }

  protected edit(change: Partial<ViewDraft>): void {
    this.draft.update((draft) => ({ ...draft, ...change }));
  }

  protected countVisible({ columns = [] }: Partial<ViewPreset>): string {
    return `${columns.filter(({ visible }) => visible).length} visible / ${columns.length} total columns`;
  }

  private switchTo(draft: ViewDraft | undefined): void {
    this.handleSave.clearFailure();
    this.handleDelete.clearFailure();
    this.saving.forget();
    this.form().reset(draft);
    this.isEditing.set(draft !== undefined);
  }

  private newDraft(): ViewDraft {
    return {
      namespace: this.user()?.login ?? '',
      name: '',
      columns: toViewPresetColumns(this.currentColumns()),
      semanticDescriptor: this.currentSemanticDescriptor() ?? undefined,
    };
  }
}

function draftOf(edited: ViewPreset): ViewDraft {
  const { fullName, name, columns, semanticDescriptor } = edited;
  return {
    edited,
    namespace: namespaceOf(fullName),
    name,
    columns: toViewPresetColumns(columns),
    semanticDescriptor,
  };
}
