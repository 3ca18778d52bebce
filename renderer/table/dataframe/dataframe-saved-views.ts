/*
 * Loads the saved column layouts and lets the user apply, create, edit or delete them. The
 * selection is matched by full name against the loaded list, so selectedView is undefined when no
 * entry fits. createNewView and editView set the selection before they open the save dialog, and
 * saveView reads it to tell a new view from a stored one. The list is loaded again after a
 * successful save or delete.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormRoot } from '@angular/forms/signals';
import { firstValueFrom, tap } from 'rxjs';
import type { ViewPreset } from '#shared/view-preset';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { ScreenState } from '../../frame/widgets/screen-state';
import { LONG_NAME_MESSAGES, namespaceOf, presetIdentity } from '../../query/presets/preset-name';
import { PresetNameField, presetNameRules } from '../../query/presets/preset-name-field';
import { PresetSaving, savingFailed } from '../../query/presets/preset-saving';
import { SavedColumnsService } from '../presets/saved-columns-service';
import { columnsToSave } from './column-layouts';
import type { DataframeColumn } from './dataframe-column';

const NAME_MESSAGES = { ...LONG_NAME_MESSAGES, noNamespace: 'Namespace is required.' };

/** Chooses, saves and manages the column layouts of a dataframe page. */
@Component({
  selector: 'app-dataframe-saved-views',
  imports: [
    CdkMenu,
    CdkMenuItem,
    CdkMenuTrigger,
    DialogGeneralComponent,
    FormRoot,
    InlineError,
    LoadState,
    PresetNameField,
    ScreenState,
  ],
  host: { class: 'flex flex-wrap gap-2' },
  templateUrl: './dataframe-saved-views.component.html',
})
export class DataframeSavedViews {
  private readonly client = inject(SavedColumnsService);
  private readonly user = inject(AppSignalStateService).user;
  private readonly saving = new PresetSaving<ViewPreset>((view) =>
    view.seen ? this.client.updateSelectedColumns(view) : this.client.createSelectedColumns(view),
  );

  readonly columnsAvailable = input.required<readonly DataframeColumn[]>();
  readonly columnsVisible = input.required<readonly DataframeColumn[]>();
  readonly viewLoaded = output<ViewPreset>();

  protected readonly positions = ANCHORED_BELOW;
  /**
   * The tap only logs. The error still reaches the resource, which then has no value.
   */
  protected readonly views = rxResource({
    stream: () =>
      this.client.getEveryViewPreset().pipe(tap({ error: (error) => console.error('Error loading views:', error) })),
  });
  /**
   * hasValue is asked first because reading the value of a failed resource throws.
   */
  protected readonly savedViews = computed(() => (this.views.hasValue() ? this.views.value() : []));
  private readonly selectedViewId = signal<string | undefined>(undefined);
  protected readonly selectedView = computed(() =>
    this.savedViews().find(({ fullName }) => fullName === this.selectedViewId()),
  );
  protected readonly showManageViewsDialog = signal(false);
  protected readonly showSaveDialog = signal(false);
  private readonly draft = signal({ namespace: '', name: '' });
  /**
   * The arrow function puts off reading saveView until the form is submitted, since that field is
   * initialized further down.
   */
  protected readonly savedViewForm = form(this.draft, presetNameRules(NAME_MESSAGES), {
    submission: { action: () => this.saveView.run() },
  });
  /**
   * Filters and maps in one pass: an empty array adds nothing to the result. The list follows the
   * namespace in the draft as it is edited.
   */
  protected readonly namesInNamespace = computed(() =>
    this.savedViews().flatMap(({ namespace, name }) => (namespace === this.draft().namespace ? name : [])),
  );

  protected readonly saveView = action(async () => {
    // Undefined after createNewView, which cleared the selection. After editView it is the stored
    // record, whose other fields are carried over below.
    const stored = this.selectedView();
    const columns = columnsToSave(this.columnsAvailable(), this.columnsVisible(), stored?.columns);
    // The server replaces the whole record: a table type given elsewhere must survive.
    const view = { ...stored, ...presetIdentity(this.draft().namespace, this.draft().name), columns };
    // A rejected save skips the steps after it, so the dialog stays open with what was typed.
    await this.saving.save(view, stored);
    if (!stored) this.selectedViewId.set(view.id);
    this.closeDialog();
    reloadAfresh(this.views);
  }, savingFailed('The view was not saved.'));

  protected readonly deleteView = action(async ({ id, fullName }: ViewPreset) => {
    if (!confirm(`Are you sure you want to delete the view "${fullName}"?`) || !id) return;
    await firstValueFrom(this.client.deleteSelectedColumns(id));
    // Deleting some other view leaves the current selection as it is.
    if (this.selectedViewId() === fullName) this.selectedViewId.set(undefined);
    reloadAfresh(this.views);
  }, 'The view was not deleted.');

  /** The user changed the layout by hand, so it no longer is the selected view. */
  forgetSelection(): void {
    // While the save dialog is open, the selection says which record is being edited. Dropping it
    // then would make saveView treat the edit as a new view.
    if (!this.showSaveDialog()) this.selectedViewId.set(undefined);
  }

  protected loadSavedView(view: ViewPreset | undefined): void {
    this.showManageViewsDialog.set(false);
    // Without a view this only clears the selection. Nothing is emitted, so the columns stay as
    // they are.
    this.selectedViewId.set(view?.fullName);
    if (view) this.viewLoaded.emit(view);
  }

  protected createNewView(): void {
    this.selectedViewId.set(undefined);
    this.openSaveDialog({ namespace: this.user()?.login ?? '', name: '' });
  }

  protected editView({ fullName, name }: ViewPreset): void {
    this.showManageViewsDialog.set(false);
    // Selects the view without emitting viewLoaded, so the page keeps its present columns.
    // saveView builds the saved columns from those and from the ones stored in the view.
    this.selectedViewId.set(fullName);
    this.openSaveDialog({ namespace: namespaceOf(fullName), name });
  }

  protected closeDialog(): void {
    this.showSaveDialog.set(false);
  }

  private openSaveDialog(draft: { namespace: string; name: string }): void {
    // Clears what an earlier opening left behind, so that the dialog does not start with an old
    // failure or with fields already marked as touched.
    this.saveView.clearFailure();
    this.saving.forget();
    this.savedViewForm().reset(draft);
    this.showSaveDialog.set(true);
  }
}
