/*
 * Sends typed text through a pause into `debouncedQuery`, from which a resource fetches the
 * suggestions that the base class shows and steps through. `text` follows every key while
 * `debouncedQuery` lags behind, and the difference between the two counts as loading. A choice
 * that stays in the field keeps the list closed and stops requests until it is dropped.
 */
import { computed, DestroyRef, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
import { SuggestionBox, type SuggestionRules } from './suggestion-box';

const TYPING_PAUSE_MS = 300;

interface TypeaheadOptions<Item> extends SuggestionRules {
  /** Whether a trimmed text is worth a request. */
  canAsk(query: string): boolean;
  suggest(query: string): Observable<Item[]>;
  choose(item: Item): void;
  /** The choice's text, where it stays in the field until the next key drops it. */
  chosen?: { text(): string | undefined; drop(): void };
}

/** A field that asks for suggestions when the typing pauses. Make it in an injection context. */
export class Typeahead<Item> extends SuggestionBox<Item> {
  private readonly debouncedQuery = signal('');
  private pause?: ReturnType<typeof setTimeout>;

  private readonly answer = rxResource({
    // Undefined parameters leave the resource idle, so nothing is requested.
    params: () => (this.isAsking(this.debouncedQuery()) ? this.debouncedQuery() : undefined),
    stream: ({ params }) => this.options.suggest(params),
  });
  /**
   * Reading `value()` of a failed resource throws, hence the check. A failure gives an empty list,
   * which `hasError` tells apart from an answer without matches.
   */
  readonly suggestions = computed((): Item[] => (this.answer.hasValue() ? this.answer.value() : []));
  readonly canSearch = computed(() => this.isAsking(this.text().trim()));
  readonly isLoading = computed(
    () => this.canSearch() && (this.text().trim() !== this.debouncedQuery() || this.answer.isLoading()),
  );
  readonly hasError = computed(() => this.answer.status() === 'error');
  override readonly shownText = computed(() => this.options.chosen?.text() ?? this.text());

  private readonly options: TypeaheadOptions<Item>;

  constructor(options: TypeaheadOptions<Item>) {
    super(options);
    this.options = options;
    inject(DestroyRef).onDestroy(() => clearTimeout(this.pause));
  }

  /**
   * The old choice has to go first, since `enter` keeps the list closed while there is one. The
   * highlight is removed by hand because the old list stays up during the pause, and Enter would
   * otherwise choose from it.
   */
  type(text: string): void {
    this.options.chosen?.drop();
    this.text.set(text);
    this.activeIndex.set(-1);
    this.enter();
    clearTimeout(this.pause);
    this.pause = setTimeout(() => this.debouncedQuery.set(text.trim()), TYPING_PAUSE_MS);
  }

  enter(): void {
    this.isOpen.set(!this.isChosen() && this.text().trim() !== '');
  }

  override clear(): void {
    super.clear();
    // Drops the old query at once, without the 300 ms that `type` would take.
    this.debouncedQuery.set('');
  }

  choose(item: Item): void {
    // Clearing comes first because it calls `drop`, which would otherwise discard the choice just
    // made.
    this.clear();
    this.options.choose(item);
  }

  private isChosen(): boolean {
    return this.options.chosen?.text() !== undefined;
  }

  private isAsking(query: string): boolean {
    return !this.isChosen() && this.options.canAsk(query);
  }
}
