import { Component, computed, DestroyRef, inject, input, linkedSignal, output, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePencil, lucideTrash2 } from '@ng-icons/lucide';
import { firstValueFrom, type Observable, tap } from 'rxjs';
import { isValidPresetName } from '#shared/preset-name';
import type { SemanticDescriptor } from '#shared/table-database';
import type { ViewPreset, ViewPresetColumn } from '#shared/view-preset';
import { failureText } from '../../frame/api/failure-text';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { namespaceOf, presetIdentity, presetNameFaults, SHORT_NAME_MESSAGES } from '../../query/presets/preset-name';
import { PresetDialogFrame } from '../../query/presets/preset-dialog-frame';
import { PresetNameField } from '../../query/presets/preset-name-field';
import { TableTypeBinding } from '../../query/presets/table-type-binding';
import { toViewPresetColumns } from '../columns/column-layout';
import { ColumnChips } from './column-chips';
import { DefaultViewStar } from './default-view-star';
import { SavedColumnsService } from './saved-columns-service';
import { UserSettingsService } from './user-settings-service';

interface ViewDraft {
  editingViewId?: string;
  namespace: string;
  name: string;
  isNameTouched?: boolean;
  columns: ViewPresetColumn[];
  semanticDescriptor?: SemanticDescriptor;
}

const NAME_MESSAGES = { ...SHORT_NAME_MESSAGES, required: 'View name is required' };

/** Lists, saves, edits and deletes view presets. An overlay that its host removes when asked to. */
@Component({
  selector: 'app-view-preset-dialog',
  imports: [ColumnChips, DefaultViewStar, NgIcon, PresetDialogFrame, PresetNameField, ScreenState, TableTypeBinding],
  viewProviders: [provideIcons({ lucidePencil, lucideTrash2 })],
  templateUrl: './view-preset-dialog.component.html',
  host: { class: 'contents' },
})
export class ViewPresetDialog {
  private readonly client = inject(SavedColumnsService);
  private readonly user = inject(AppSignalStateService).user;
  private readonly destroyRef = inject(DestroyRef);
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

  /** The form of save mode; none in browse mode. */
  protected readonly draft = linkedSignal<ViewDraft | undefined>(() => {
    const preset = this.editPreset();
    if (preset) return draftOf(preset);
    return this.mode() === 'save' ? untracked(() => this.newDraft()) : undefined;
  });
  protected readonly savedViews = rxResource({
    params: () => (this.draft() ? undefined : 'browsing'),
    stream: () =>
      this.client.getEveryViewPreset().pipe(tap({ error: (error) => console.error('Error loading views:', error) })),
  });
  protected readonly deletingView = signal<ViewPreset | null>(null);
  protected readonly failure = signal('');

  protected readonly title = computed(() => {
    if (!this.draft()) return 'Manage View Presets';
    return this.draft()?.editingViewId ? 'Update View Preset' : 'Save View Preset';
  });
  protected readonly defaultPresetFullName = computed(() =>
    this.userSettingsService.defaultViewPresetFor(this.currentSemanticDescriptor()),
  );
  protected readonly nameFaults = computed(() => {
    const draft = this.draft();
    return draft?.isNameTouched ? presetNameFaults(draft.name, NAME_MESSAGES) : [];
  });
  /** What "Save" would send; nothing while the form is invalid. */
  protected readonly record = computed((): ViewPreset | undefined => {
    const draft = this.draft();
    if (!draft?.namespace || !isValidPresetName(draft.name)) return undefined;
    const { namespace, name, columns, semanticDescriptor } = draft;
    return { ...presetIdentity(namespace, name), columns, ...(semanticDescriptor && { semanticDescriptor }) };
  });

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
    this.draft.update((draft) => draft && { ...draft, ...change });
  }

  protected countVisible({ columns = [] }: Partial<ViewPreset>): string {
    return `${columns.filter(({ visible }) => visible).length} visible / ${columns.length} total columns`;
  }

  protected async handleSave(): Promise<void> {
    const record = this.record();
    if (!record) return;
    const request = this.draft()?.editingViewId
      ? this.client.updateSelectedColumns(record)
      : this.client.createSelectedColumns(record);
    if (!(await this.send(request, 'Error saving view:'))) return;
    this.viewSaved.emit();
    this.viewSavedWithName.emit(record.name);
    this.cancelEdit();
  }

  protected async handleDelete({ id }: ViewPreset): Promise<void> {
    if (!id) return;
    if (await this.send(this.client.deleteSelectedColumns(id), 'Error deleting view:')) {
      this.savedViews.reload();
      this.viewDeleted.emit();
    }
    this.deletingView.set(null);
  }

  /** Whether it worked and the dialog is still there to say so. */
  private async send(request: Observable<unknown>, failureLabel: string): Promise<boolean> {
    this.failure.set('');
    try {
      await firstValueFrom(request);
      return !this.destroyRef.destroyed;
    } catch (error) {
      console.error(failureLabel, error);
      this.failure.set(`${failureLabel} ${failureText(error, 'please try again.')}`);
      return false;
    }
  }

  private switchTo(draft: ViewDraft | undefined): void {
    this.failure.set('');
    this.draft.set(draft);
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

function draftOf({ id, fullName, name, columns, semanticDescriptor }: ViewPreset): ViewDraft {
  return {
    editingViewId: id,
    namespace: namespaceOf(fullName),
    name,
    columns: toViewPresetColumns(columns),
    semanticDescriptor,
  };
}
