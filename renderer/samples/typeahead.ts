import { computed, DestroyRef, DOCUMENT, inject, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
import { stepHighlight } from '../frame/widgets/suggestion-list';

const TYPING_PAUSE_MS = 300;

interface TypeaheadOptions<Item> {
  /** Of the options' element ids. */
  idPrefix: string;
  /** Whether a trimmed text is worth a request. */
  canAsk(query: string): boolean;
  suggest(query: string): Observable<Item[]>;
  choose(item: Item): void;
}

/** A field that asks for suggestions when the typing pauses, and the keys of their list. Make it in an injection context. */
export class Typeahead<Item> {
  private readonly document = inject(DOCUMENT);
  private readonly debouncedQuery = signal('');
  private pause?: ReturnType<typeof setTimeout>;

  readonly text = signal('');
  readonly isOpen = signal(false);

  private readonly answer = rxResource({
    params: () => (this.options.canAsk(this.debouncedQuery()) ? this.debouncedQuery() : undefined),
    stream: ({ params }) => this.options.suggest(params),
  });
  readonly suggestions = computed((): Item[] => (this.answer.hasValue() ? this.answer.value() : []));
  readonly isLoading = computed(() => this.text().trim() !== this.debouncedQuery() || this.answer.isLoading());
  readonly hasError = computed(() => this.answer.status() === 'error');
  /** Cleared with each new list, in which the same place would be another item's. */
  readonly activeIndex = linkedSignal({ source: this.suggestions, computation: () => -1 });
  readonly activeId = computed(() =>
    this.isOpen() && this.activeIndex() >= 0 ? this.optionId(this.activeIndex()) : null,
  );

  private readonly options: TypeaheadOptions<Item>;

  constructor(options: TypeaheadOptions<Item>) {
    this.options = options;
    inject(DestroyRef).onDestroy(() => clearTimeout(this.pause));
  }

  type(text: string): void {
    this.text.set(text);
    this.activeIndex.set(-1);
    this.openIfFilled();
    clearTimeout(this.pause);
    this.pause = setTimeout(() => this.debouncedQuery.set(text.trim()), TYPING_PAUSE_MS);
  }

  openIfFilled(): void {
    this.isOpen.set(this.text().trim() !== '');
  }

  clear(): void {
    this.type('');
    this.debouncedQuery.set('');
  }

  choose(item: Item): void {
    this.clear();
    this.options.choose(item);
  }

  pressKey(event: KeyboardEvent): void {
    const { key } = event;
    const suggestions = this.suggestions();
    const isOfList = suggestions.length > 0 && ['ArrowDown', 'ArrowUp'].includes(key);
    if (!this.isOpen() || !(isOfList || key === 'Enter' || key === 'Escape')) return;
    // A form around the field is not submitted, even before the list has come, and a dialog stays open.
    event.preventDefault();
    event.stopPropagation();
    if (key === 'Escape') {
      this.isOpen.set(false);
    } else if (key === 'Enter') {
      const active = suggestions[this.activeIndex()];
      if (active) this.choose(active);
    } else {
      this.activeIndex.update((index) => stepHighlight(index, key === 'ArrowDown' ? 1 : -1, suggestions.length));
      this.document.getElementById(this.optionId(this.activeIndex()))?.scrollIntoView?.({ block: 'nearest' });
    }
  }

  optionId(index: number): string {
    return `${this.options.idPrefix}-${index}`;
  }
}
