/*
 * Turns typed text into term suggestions, and a picked term into a graph of its ancestors. Typing
 * changes `searchText`, which drives `found` and then `suggestions`; `pick` sets `picked`, which
 * loads details and ancestors together and hands them to `buildGraphTree`. `activeTerm` follows
 * that result.
 */
import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { provideIcons } from '@ng-icons/core';
import { lucideNetwork } from '@ng-icons/lucide';
import { forkJoin, map, switchMap, timer } from 'rxjs';
import { formatHpoId, type HpoTerm } from '#shared/phenotype-terms';
import { keepingLast } from '../../frame/loading/keeping-last';
import { LoadState } from '../../frame/loading/load-state';
import { ScreenState } from '../../frame/widgets/screen-state';
import { GenePanelBuilderService } from '../terms/gene-panel-builder-service';
import { HpoService } from './hpo-service';
import { buildGraphTree } from './hpo-tree';
import { TreeNode } from './tree-node';

const TYPING_PAUSE_MS = 300;

/** Searches the ontology and shows where a term stands in it. The selection is the host's. */
@Component({
  selector: 'app-hpo-browser',
  imports: [LoadState, ScreenState, TreeNode],
  viewProviders: [provideIcons({ lucideNetwork })],
  host: { class: 'grid h-130 min-h-0 grid-cols-3 grid-rows-[minmax(0,1fr)_auto]' },
  templateUrl: './hpo-browser.component.html',
})
export class HpoBrowser {
  private readonly hpo = inject(HpoService);
  private readonly terms = inject(GenePanelBuilderService);

  readonly isSelectedFn = input.required<(term: HpoTerm) => boolean>();
  readonly onToggleSelection = input.required<(term: HpoTerm) => void>();

  protected readonly formatHpoId = formatHpoId;
  protected readonly searchText = signal('');
  protected readonly found = keepingLast(
    rxResource({
      // Empty text becomes undefined, which leaves the resource idle, so no request goes out.
      params: () => this.searchText() || undefined,
      // A further keystroke changes `params` and drops the running stream, timer included, so a
      // search starts after 300 ms without typing.
      stream: ({ params }) => timer(TYPING_PAUSE_MS).pipe(switchMap(() => this.hpo.search(params))),
    }),
  );
  /** In `parts`, every second one is an occurrence of the search text. */
  protected readonly suggestions = computed(() => {
    // The capturing group makes `split` keep the matches: 'Short stature' searched for 'stat'
    // gives 'Short ', 'stat', 'ure'. Escaping lets a typed '(' or '.' match itself.
    const occurrence = new RegExp(`(${RegExp.escape(this.searchText())})`, 'i');
    return (this.found.value()?.results ?? []).map(({ term }) => ({ term, parts: term.name.split(occurrence) }));
  });

  /**
   * The wrapping object is new at each pick, so picking the same term again counts as a change and
   * loads its graph anew.
   */
  private readonly picked = signal<{ term: HpoTerm } | undefined>(undefined);
  protected readonly graph = rxResource({
    params: this.picked,
    stream: ({ params: { term } }) =>
      forkJoin([this.hpo.loadTermDetails(term.id), this.hpo.getAncestors(term.id)]).pipe(
        map(([details, ancestors]) => ({ details, roots: buildGraphTree(details, ancestors) })),
      ),
  });
  /**
   * Shows the picked term until its details arrive. `hasValue` comes first because `value()`
   * throws after a failed load.
   */
  protected readonly activeTerm = linkedSignal(() =>
    this.graph.hasValue() ? this.graph.value().details : this.picked()?.term,
  );

  private readonly sources = resource({ loader: () => this.terms.sources() });
  protected readonly source = computed(() =>
    this.sources.hasValue() ? this.sources.value().find(({ type }) => type === 'HPO') : undefined,
  );

  protected pick(term: HpoTerm): void {
    this.picked.set({ term });
  }
}
