import type { HttpErrorResponse } from '@angular/common/http';
import { computed, inject, Injectable, signal } from '@angular/core';
import type { Subscription } from 'rxjs';
import type { AnalysesListPage } from '#shared/sample';
import { CommandRun } from '../command-run';
import { clickRow, type RangeSelection, shownSelected, toggleShown } from '../range-selection';
import { type BulkCommand, SampleCommandExecutorApiService } from '../sample-command-executor-api-service';
import { SamplesService } from '../samples-service';
import { listQueryOf, type MySamplesSearch } from './my-samples-search';

const REFRESH = 'Refreshing the page (press F5) might help.';

const FAILURES: Record<number, string> = {
  500: 'Something went wrong. Please try again.',
  403: `You are probably not logged in, please log in and try again. ${REFRESH}`,
  401: `You are probably not logged in (error 401), please log in and try again. ${REFRESH}`,
};
const OTHER_FAILURE = `Are you logged in? If not, visit the login page please. ${REFRESH}`;

/** The list of "My samples". It outlives the page, so that a command runs to its end and its failure is not lost. */
@Injectable({ providedIn: 'root' })
export class MysamplesState {
  private readonly samplesService = inject(SamplesService);
  private readonly executor = inject(SampleCommandExecutorApiService);

  private readonly outcome = signal<{ samples?: AnalysesListPage; error?: string; loading?: true }>({});
  private readonly selection = signal<RangeSelection<number>>({ keys: new Set() });
  private readonly run = signal<CommandRun | undefined>(undefined);
  private search?: MySamplesSearch;
  private load?: Subscription;

  /** Absent while a load runs, and after a failed one. */
  readonly samples = computed(() => this.outcome().samples);
  readonly loading = computed(() => this.outcome().loading ?? false);
  readonly error = computed(() => this.outcome().error);
  /** In the order in which they were selected. */
  readonly selectedIds = computed(() => this.selection().keys);
  /** The command that is under way, or the last one if it failed. */
  readonly commandRun = this.run.asReadonly();

  private readonly shownIds = computed(() => this.samples()?.analysis.map(({ id }) => id) ?? []);
  readonly ticked = computed(() => shownSelected(this.selection(), this.shownIds()));

  /** Of `tickedIds`, those that the answer shows are selected. */
  fetchSamples(search: MySamplesSearch, tickedIds: readonly number[] = []): void {
    this.search = search;
    this.load?.unsubscribe();
    this.outcome.set({ loading: true });
    this.selection.set({ keys: new Set() });
    this.load = this.samplesService.listAnalyses(listQueryOf(search)).subscribe({
      next: (samples) => {
        this.outcome.set({ samples });
        this.selection.set({ keys: new Set(tickedIds.filter((id) => this.shownIds().includes(id))) });
      },
      error: ({ status }: HttpErrorResponse) => {
        console.error(`Backend returned code ${status}, `);
        this.outcome.set({ error: FAILURES[status] ?? OTHER_FAILURE });
      },
    });
  }

  clickSample(id: number, withShift: boolean): void {
    this.selection.update((selection) => clickRow(selection, this.shownIds(), id, withShift));
  }

  toggleAllSamples(): void {
    this.selection.update((selection) => ({ keys: toggleShown(selection, this.shownIds()).keys }));
  }

  /** Stops at the first failure. The samples that are not done are then selected again. */
  async executeSampleCommand(command: BulkCommand): Promise<void> {
    const rows = this.samples()?.analysis ?? [];
    const targets = [...this.selectedIds()].flatMap((id) => rows.filter((row) => row.id === id));
    if (targets.length === 0 || this.run()?.isRunning()) return;
    const run = new CommandRun(this.executor, targets);
    this.run.set(run);
    await run.send(command, 'stop');
    const notDone = run.pending().map(({ id }) => id);
    if (notDone.length === 0) this.run.set(undefined);
    if (this.search) this.fetchSamples(this.search, notDone);
  }

  dismissFailure(): void {
    this.run.set(undefined);
  }
}
