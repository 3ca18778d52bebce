import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, computed, ErrorHandler, inject, input, output, signal } from '@angular/core';
import type { ViewPreset } from '#shared/view-preset';
import { explainedFailure } from '../../frame/api/failure-text';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { ScreenState } from '../../frame/widgets/screen-state';
import { LONG_NAME_MESSAGES, namespaceOf, presetIdentity, presetNameFaults } from '../../query/presets/preset-name';
import { PresetNameField } from '../../query/presets/preset-name-field';
import { SavedColumnsService } from '../presets/saved-columns-service';
import { columnsToSave } from './column-layouts';
import type { DataframeColumn } from './dataframe-column';

interface SavedViewForm {
  namespace: string;
  name: string;
  isTouched?: boolean;
}

/** Chooses, saves and manages the column layouts of a dataframe page. */
@Component({
  selector: 'app-dataframe-saved-views',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, DialogGeneralComponent, PresetNameField, ScreenState],
  host: { class: 'flex gap-2' },
  templateUrl: './dataframe-saved-views.component.html',
})
export class DataframeSavedViews {
  private readonly client = inject(SavedColumnsService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly user = inject(AppSignalStateService).user;

  readonly columnsAvailable = input.required<readonly DataframeColumn[]>();
  readonly columnsVisible = input.required<readonly DataframeColumn[]>();
  readonly viewLoaded = output<ViewPreset>();

  protected readonly positions = ANCHORED_BELOW;
  protected readonly savedViews = signal<readonly ViewPreset[]>([]);
  private readonly selectedViewId = signal<string | undefined>(undefined);
  protected readonly selectedView = computed(() =>
    this.savedViews().find(({ fullName }) => fullName === this.selectedViewId()),
  );
  protected readonly showManageViewsDialog = signal(false);
  /** Set exactly while the save dialog is open. */
  protected readonly savedViewForm = signal<SavedViewForm | undefined>(undefined);
  protected readonly faults = computed(() => {
    const { name = '', namespace } = this.savedViewForm() ?? {};
    return [...presetNameFaults(name, LONG_NAME_MESSAGES), ...(namespace ? [] : ['Namespace is required.'])];
  });
  protected readonly namesInNamespace = computed(() =>
    this.savedViews().flatMap(({ namespace, name }) => (namespace === this.savedViewForm()?.namespace ? name : [])),
  );

  constructor() {
    this.loadViews();
  }

  /** The user changed the layout by hand, so it no longer is the selected view. */
  forgetSelection(): void {
    if (!this.savedViewForm()) this.selectedViewId.set(undefined);
  }

  protected loadSavedView(view: ViewPreset | undefined): void {
    this.showManageViewsDialog.set(false);
    this.selectedViewId.set(view?.fullName);
    if (view) this.viewLoaded.emit(view);
  }

  protected createNewView(): void {
    this.selectedViewId.set(undefined);
    this.savedViewForm.set({ namespace: this.user()?.login ?? '', name: '' });
  }

  protected editView({ fullName, name }: ViewPreset): void {
    this.showManageViewsDialog.set(false);
    this.selectedViewId.set(fullName);
    this.savedViewForm.set({ namespace: namespaceOf(fullName), name });
  }

  protected edit(change: Partial<SavedViewForm> = {}): void {
    this.savedViewForm.update((form) => form && { ...form, ...change, isTouched: true });
  }

  protected closeDialog(): void {
    this.savedViewForm.set(undefined);
  }

  protected saveView(): void {
    const form = this.savedViewForm();
    if (!form) return;
    const stored = this.selectedView();
    const columns = columnsToSave(this.columnsAvailable(), this.columnsVisible(), stored?.columns);
    // The server replaces the whole record: a table type given elsewhere must survive.
    const view = { ...stored, ...presetIdentity(form.namespace, form.name), columns };
    (stored ? this.client.updateSelectedColumns(view) : this.client.createSelectedColumns(view)).subscribe({
      next: () => {
        if (!stored) this.selectedViewId.set(view.id);
        this.closeDialog();
        this.loadViews();
      },
      error: (error: unknown) => this.errorHandler.handleError(explainedFailure('The view was not saved.', error)),
    });
  }

  protected deleteView({ id, fullName }: ViewPreset): void {
    if (!confirm(`Are you sure you want to delete the view "${fullName}"?`) || !id) return;
    this.client.deleteSelectedColumns(id).subscribe({
      next: () => {
        if (this.selectedViewId() === fullName) this.selectedViewId.set(undefined);
        this.loadViews();
      },
      error: (error: unknown) => this.errorHandler.handleError(explainedFailure('The view was not deleted.', error)),
    });
  }

  private loadViews(): void {
    this.client.getEveryViewPreset().subscribe({
      next: (views) => this.savedViews.set(views),
      error: (error: unknown) => console.error('Error loading views:', error),
    });
  }
}
