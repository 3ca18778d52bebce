import { Component, computed, ErrorHandler, inject, input, linkedSignal, untracked } from '@angular/core';
import type { FilterPreset } from '#shared/filter-preset';
import type { QueryNode } from '#shared/query-model';
import { explainedFailure } from '../../frame/api/failure-text';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { parseFilterText, writeConditions } from '../filter-text';
import { FilterPresetList } from '../presets/filter-preset-list';
import { LONG_NAME_MESSAGES, namespaceOf, presetIdentity, presetNameFaults } from '../presets/preset-name';
import { PresetNameField } from '../presets/preset-name-field';
import { SavedSqlQueryService } from '../presets/saved-sql-query-service';

interface QueryForm {
  /** Absent for a new query. */
  edited?: FilterPreset;
  namespace: string;
  name: string;
  text: string;
  isTouched?: boolean;
}

/** The plain editor of filter presets: a list, and a form with the conditions as text. */
@Component({
  selector: 'app-saved-sql-query-browser',
  imports: [PresetNameField, ScreenState],
  providers: [FilterPresetList],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './saved-sql-query-browser.component.html',
})
export class SavedSqlQueryBrowserComponent {
  private readonly client = inject(SavedSqlQueryService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly user = inject(AppSignalStateService).user;
  protected readonly sqlQueries = inject(FilterPresetList);

  readonly conditions = input<QueryNode>();
  readonly showCreateForm = input(false);

  protected readonly form = linkedSignal<QueryForm | undefined>(() =>
    this.showCreateForm() ? untracked(() => this.newForm()) : undefined,
  );
  protected readonly faults = computed(() => {
    const { name = '', text } = this.form() ?? {};
    return [...presetNameFaults(name, LONG_NAME_MESSAGES), ...(text ? [] : ['Conditions are required.'])];
  });
  protected readonly isValid = computed(() => Boolean(this.form()?.namespace) && this.faults().length === 0);

  constructor() {
    this.loadSqlQueries();
  }

  protected loadSqlQueries(): void {
    this.sqlQueries.load('Error loading SQL queries');
  }

  protected createNewQuery(): void {
    this.form.set(this.newForm());
  }

  protected editQuery(edited: FilterPreset): void {
    const { fullName, name, conditions } = edited;
    this.form.set({ edited, namespace: namespaceOf(fullName), name, text: writeConditions(conditions, true) });
  }

  protected edit(change: Partial<QueryForm> = {}): void {
    this.form.update((form) => form && { ...form, ...change, isTouched: true });
  }

  protected cancelEdit(): void {
    this.form.set(undefined);
  }

  protected saveQuery(): void {
    const form = this.form();
    const parsed = form && parseFilterText(form.text);
    if (!parsed) return;
    const { edited, namespace, name } = form;
    // The server replaces the whole record, so what the form does not show is sent back as it was.
    const sort = edited?.conditions?.sort;
    const preset = { ...edited, ...presetIdentity(namespace, name), conditions: { ...(sort && { sort }), ...parsed } };
    (edited ? this.client.updateSqlQuery(preset) : this.client.createSqlQuery(preset)).subscribe({
      next: () => {
        this.loadSqlQueries();
        this.cancelEdit();
      },
      error: (error: unknown) =>
        this.errorHandler.handleError(
          explainedFailure(edited ? 'Error saving SQL query.' : 'Error creating SQL query.', error),
        ),
    });
  }

  protected deleteQuery({ id, fullName }: FilterPreset): void {
    this.client.deleteSqlQuery(id ?? fullName).subscribe({
      next: () => this.loadSqlQueries(),
      error: (error: unknown) => this.errorHandler.handleError(error),
    });
  }

  private newForm(): QueryForm {
    return { namespace: this.user()?.login ?? '', name: '', text: writeConditions(this.conditions(), true) };
  }
}
