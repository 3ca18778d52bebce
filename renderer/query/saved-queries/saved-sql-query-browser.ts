import { Component, inject, input, linkedSignal } from '@angular/core';
import { provideIcons } from '@ng-icons/core';
import { lucideListFilter } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import type { FilterPreset } from '#shared/filter-preset';
import type { QueryNode } from '#shared/query-model';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import type { CallColumn } from '../presets/asked-person';
import { presetList } from '../presets/preset-list';
import { SavedSqlQueryService } from '../presets/saved-sql-query-service';
import { SavedQueryForm } from './saved-query-form';

/** The plain editor of filter presets: a list, and in its place a form with the conditions as text. */
@Component({
  selector: 'app-saved-sql-query-browser',
  imports: [InlineError, LoadState, Page, SavedQueryForm, ScreenState, Section],
  viewProviders: [provideIcons({ lucideListFilter })],
  templateUrl: './saved-sql-query-browser.component.html',
})
export class SavedSqlQueryBrowserComponent {
  private readonly client = inject(SavedSqlQueryService);

  /** What a new query starts from. */
  readonly conditions = input<QueryNode>();
  /** Of the table that is open beside it. */
  readonly columns = input<readonly CallColumn[]>([]);
  readonly showCreateForm = input(false);

  /** Set while the form is open; without a preset for a new query. */
  protected readonly editing = linkedSignal<{ preset?: FilterPreset } | undefined>(() =>
    this.showCreateForm() ? {} : undefined,
  );
  protected readonly sqlQueries = presetList(
    () => this.client.getAllSqlQueries(),
    () => !this.editing(),
    'Error loading SQL queries',
  );

  protected readonly deleteQuery = action(async ({ id, fullName }: FilterPreset) => {
    await firstValueFrom(this.client.deleteSqlQuery(id ?? fullName));
    reloadAfresh(this.sqlQueries);
  }, 'The query was not deleted.');

  protected editQuery(preset?: FilterPreset): void {
    this.deleteQuery.clearFailure();
    this.editing.set({ preset });
  }
}
