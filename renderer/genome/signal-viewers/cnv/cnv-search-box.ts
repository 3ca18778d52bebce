/*
 * Turns typed text or a chosen suggestion into a genomic range and emits it through `found`. Two
 * streams do the work: `typed` feeds the suggestions, `searched` the lookup and its message. Both
 * go through switchMap, so a newer text drops whatever the older one still waits for. Closing the
 * list is no separate state but an empty text sent into `typed`.
 */
import { Component, inject, linkedSignal, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, concat, map, type Observable, of, Subject, switchMap, timer } from 'rxjs';
import type { GenomicRange } from '#shared/genome-records';
import { ApiService } from '../../../frame/api/api-service';
import { PageGeneService } from '../../../frame/api/page-gene-service';
import { ListBelow, stepHighlight, SuggestionList } from '../../../frame/widgets/suggestion-list';
import { viewOfGene, viewOfLocus } from './cnv-view';

/**
 * Counted from the last keystroke, since each new text drops the running timer.
 */
const SUGGESTION_DELAY_MS = 250;
const MESSAGE_MS = 3500;

/** Finds the view of a region, a position or a gene. */
@Component({
  selector: 'app-cnv-search-box',
  imports: [ListBelow, SuggestionList],
  host: { class: 'relative block' },
  template: `
    <form role="search" class="flex gap-1" (submit)="$event.preventDefault(); onSearch(box)">
      <input
        #box
        class="input input-sm w-52 min-w-0"
        placeholder="Gene or chr1:100-200"
        aria-label="Gene or region"
        [appListBelow]="list"
        (input)="typed.next(box.value.trim())"
        (blur)="closeSuggestions()"
        (keydown.escape)="closeSuggestions()"
        (keydown.arrowdown)="step(1)"
        (keydown.arrowup)="step(-1)"
      />
      <button class="btn btn-sm">Search</button>
    </form>
    <app-suggestion-list
      #list
      [anchor]="box"
      [items]="suggestions()"
      [(highlighted)]="highlighted"
      (chosen)="onSearch(box, $event)"
    />
    @if (searchError()) {
      <p role="alert" class="popup absolute z-10 mt-1 max-w-full px-2 wrap-anywhere text-error">{{ searchError() }}</p>
    }
  `,
})
export class CnvSearchBox {
  private readonly api = inject(ApiService);
  private readonly genes = inject(PageGeneService);

  readonly found = output<GenomicRange>();

  protected readonly typed = new Subject<string>();
  protected readonly suggestions = toSignal(this.typed.pipe(switchMap((text) => this.suggest(text))), {
    initialValue: [],
  });
  /**
   * -1 means that nothing is highlighted. A new list resets it, so an index never carries over to
   * other suggestions.
   */
  protected readonly highlighted = linkedSignal({ source: this.suggestions, computation: () => -1 });

  private readonly searched = new Subject<string>();
  /**
   * This subscription also drives the search itself: without it `found` would emit nothing.
   */
  protected readonly searchError = toSignal(this.searched.pipe(switchMap((text) => this.search(text))));

  /**
   * Submitting the form takes the highlighted suggestion, a click in the list passes its own. At
   * -1 there is no such entry, and the typed text stands.
   */
  protected onSearch(box: HTMLInputElement, suggestion = this.highlighted()): void {
    box.value = this.suggestions()[suggestion]?.label ?? box.value;
    // Must follow the reading of the label, because closing empties the suggestions at once.
    this.closeSuggestions();
    if (box.value.trim()) this.searched.next(box.value.trim());
  }

  protected closeSuggestions(): void {
    // An empty text gives an empty list without delay and drops a request under way, so a late
    // answer cannot reopen the list.
    this.typed.next('');
  }

  protected step(direction: 1 | -1): void {
    const count = this.suggestions().length;
    if (count > 0) this.highlighted.update((index) => stepHighlight(index, direction, count));
  }

  private suggest(text: string): Observable<{ label: string; secondary?: string }[]> {
    // Only the lower case begins a locus here: CHRNA7 is a gene.
    if (text.length < 2 || text.startsWith('chr')) return of([]);
    // Errors are caught inside the inner stream. Were they to reach `typed`, one failed request
    // would end the suggestions for good.
    return timer(SUGGESTION_DELAY_MS).pipe(
      switchMap(() => this.api.geneAutocomplete(text, 8)),
      map((genes) => genes.map(({ symbol, name }) => ({ label: symbol, secondary: name }))),
      catchError(() => of([])),
    );
  }

  /** Answers the message that stands under the box, as it changes. */
  private search(text: string): Observable<string> {
    // A locus is read from the text alone; anything else is looked up as a gene.
    const locus = viewOfLocus(text);
    return (locus ? of(locus) : this.geneView(text)).pipe(
      switchMap((view) => {
        if (view) this.found.emit(view);
        // Success clears an older message. A failure stands for 3.5 seconds, or until the next
        // search replaces it.
        return view ? of('') : concat(of(`Not found: ${text}`), timer(MESSAGE_MS).pipe(map(() => '')));
      }),
    );
  }

  private geneView(symbol: string): Observable<GenomicRange | undefined> {
    return this.genes.geneDetails(symbol).pipe(
      map(({ gene }) => {
        // An answer without a gene leaves these undefined and ends as not found, as does a failed
        // request.
        const { chr, start, end } = gene ?? {};
        return chr && start && end ? viewOfGene({ chr, start, end }) : undefined;
      }),
      catchError(() => of(undefined)),
    );
  }
}
