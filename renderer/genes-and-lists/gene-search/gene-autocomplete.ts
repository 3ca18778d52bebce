/*
 * Suggests genes while the user types and reports the one chosen. Input goes through onInput into
 * the typed stream, which waits for a pause, skips texts that need no search and replaces a
 * running request with the newer one. The answers fill the suggestions, from which choose makes a
 * selection. Suggestions and dropdown are separate signals, so a list can be closed and opened
 * again without a new request. lastSearched is set when a search starts and reset after a failure
 * or a clearing.
 */
import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleX, lucideSearch } from '@ng-icons/lucide';
import { catchError, debounceTime, filter, type Observable, of, Subject, switchMap } from 'rxjs';
import type { GeneSuggestion } from '#shared/genome-records';
import { ApiService } from '../../frame/api/api-service';
import { ClickOutsideDirective } from '../../frame/directives/click-outside';
import { Mark } from '../../frame/genetics/mark';
import { randomElementId } from '../../frame/widgets/random-element-id';
import { stepHighlight } from '../../frame/widgets/suggestion-list';

const TYPING_PAUSE_MS = 300;

@Component({
  selector: 'app-gene-autocomplete',
  imports: [ClickOutsideDirective, Mark, NgIcon],
  viewProviders: [provideIcons({ lucideCircleX, lucideSearch })],
  host: { class: 'block' },
  templateUrl: './gene-autocomplete.component.html',
})
export class GeneAutocomplete {
  private readonly api = inject(ApiService);

  readonly initialValue = input<GeneSuggestion | null>(null);
  readonly selectionChange = output<GeneSuggestion | null>();
  readonly symbolSelected = output<string>();

  protected readonly id = randomElementId();
  /**
   * A new initialValue replaces the text, but a change to null keeps what was there: after BRCA1,
   * null leaves "BRCA1".
   */
  protected readonly text = linkedSignal<GeneSuggestion | null, string>({
    source: this.initialValue,
    computation: (gene, last) => gene?.symbol ?? last?.value ?? '',
  });
  protected readonly suggestions = signal<GeneSuggestion[]>([]);
  protected readonly hasFailed = signal(false);
  protected readonly isLoading = signal(false);
  protected readonly showDropdown = signal(false);
  protected readonly activeIndex = signal(-1);
  /**
   * Also true after a failure, whose list is empty too, which lets the dropdown open for the
   * failure text.
   */
  protected readonly hasNoResults = computed(
    () => !this.isLoading() && this.suggestions().length === 0 && this.text() !== '',
  );
  protected readonly isOpen = computed(
    () => this.showDropdown() && (this.suggestions().length > 0 || this.hasNoResults()),
  );

  private readonly options = viewChildren<ElementRef<HTMLElement>>('option');
  private readonly typed = new Subject<string>();
  private lastSearched: string | undefined;

  constructor() {
    // takeUntilDestroyed without an argument needs an injection context, so the stream is set up
    // in the constructor.
    this.typed
      .pipe(
        debounceTime(TYPING_PAUSE_MS),
        // A choice has replaced the text meanwhile, or the answer is already here.
        filter((text) => text === this.text() && text !== this.lastSearched),
        switchMap((text) => this.search(text)),
        takeUntilDestroyed(),
      )
      .subscribe((genes) => {
        // Otherwise the same text would be filtered out and could not be tried again.
        if (!genes) this.lastSearched = undefined;
        this.suggestions.set(genes ?? []);
        this.activeIndex.set(-1);
        this.hasFailed.set(!genes);
        this.isLoading.set(false);
      });
  }

  protected onInput(text: string): void {
    // Or "No genes found" would be said of a text that has not been searched yet.
    if (this.suggestions().length === 0 && text !== this.lastSearched) this.showDropdown.set(false);
    this.text.set(text);
    this.typed.next(text);
  }

  protected onFocus(): void {
    if (this.text() && this.suggestions().length > 0) this.showDropdown.set(true);
  }

  protected onKeydown(event: KeyboardEvent): void {
    const genes = this.suggestions();
    if (event.key === 'Escape') {
      this.showDropdown.set(false);
    } else if (!this.showDropdown() || genes.length === 0) {
      // With the list closed, Enter keeps its usual effect and the down arrow opens the last
      // result.
      if (event.key === 'ArrowDown' && this.text()) this.showDropdown.set(true);
    } else if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault();
      this.activeIndex.update((index) => stepHighlight(index, event.key === 'ArrowDown' ? 1 : -1, genes.length));
      this.options()[this.activeIndex()]?.nativeElement.scrollIntoView({ block: 'nearest' });
    } else if (event.key === 'Enter') {
      event.preventDefault();
      // Nothing is highlighted at -1, so the gene is undefined and Enter chooses nothing.
      const gene = genes[this.activeIndex()];
      if (gene) this.choose(gene);
    }
  }

  protected choose(gene: GeneSuggestion): void {
    // Set directly rather than through onInput, so the chosen symbol is not searched in turn.
    this.text.set(gene.symbol);
    this.showDropdown.set(false);
    this.activeIndex.set(-1);
    this.selectionChange.emit(gene);
    this.symbolSelected.emit(gene.symbol);
  }

  protected clear(): void {
    this.lastSearched = undefined;
    this.suggestions.set([]);
    // Runs after the two resets so that it closes the dropdown; the empty text then passes the
    // filter and, after the pause, cancels a request still running.
    this.onInput('');
    this.selectionChange.emit(null);
  }

  /** Undefined for a failure. */
  private search(text: string): Observable<GeneSuggestion[] | undefined> {
    this.lastSearched = text;
    this.isLoading.set(true);
    this.showDropdown.set(true);
    this.activeIndex.set(-1);
    // Caught inside the inner stream, since an error reaching the outer one would end it and stop
    // later searches.
    return text ? this.api.geneAutocomplete(text).pipe(catchError(() => of(undefined))) : of([]);
  }
}
