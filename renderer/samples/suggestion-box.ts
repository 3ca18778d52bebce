import { computed, DOCUMENT, inject, linkedSignal, signal, type Signal } from '@angular/core';
import { stepHighlight } from '../frame/widgets/suggestion-list';

export interface SuggestionRules {
  /** Of the options' element ids. */
  idPrefix: string;
  /** What closes the list as the user leaves the field. A click elsewhere always does. */
  closedBy?: 'blur' | 'Tab' | 'clicks only';
  /** Enter then takes the first item of an answer. */
  highlightsFirst?: boolean;
  /** The arrows don't go round at the list's ends. */
  stopsAtEnds?: boolean;
  arrowDownOpens?: boolean;
}

/** What is typed into a field, and the list under it with its keys. How the items are found is the subclass's. */
export abstract class SuggestionBox<Item> {
  private readonly document = inject(DOCUMENT);
  protected readonly rules: SuggestionRules;

  readonly text = signal('');
  readonly isOpen = signal(false);
  abstract readonly suggestions: Signal<readonly Item[]>;
  abstract readonly isLoading: Signal<boolean>;
  /** What stands in the field. */
  readonly shownText: Signal<string> = this.text;

  /** Set anew with each new list, in which the same place would be another item's. */
  readonly activeIndex = linkedSignal({
    source: () => this.suggestions(),
    computation: (items): number => (this.rules.highlightsFirst && items.length > 0 ? 0 : -1),
  });
  readonly activeId = computed(() =>
    this.isOpen() && this.activeIndex() >= 0 ? this.optionId(this.activeIndex()) : null,
  );

  constructor(rules: SuggestionRules) {
    this.rules = rules;
  }

  abstract type(text: string): void;
  /** The field has the focus. */
  abstract enter(): void;
  abstract choose(item: Item): void;

  clear(): void {
    this.type('');
  }

  leave(): void {
    if ((this.rules.closedBy ?? 'blur') === 'blur') this.isOpen.set(false);
  }

  pressKey(event: KeyboardEvent): void {
    const { key } = event;
    const suggestions = this.suggestions();
    if (!this.isOpen()) {
      if (key === 'ArrowDown' && this.rules.arrowDownOpens) this.isOpen.set(true);
      return;
    }
    if (key === 'Tab' && this.rules.closedBy === 'Tab') this.isOpen.set(false);
    const isOfList = suggestions.length > 0 && ['ArrowDown', 'ArrowUp'].includes(key);
    if (!(isOfList || key === 'Enter' || key === 'Escape')) return;
    // A form around the field is not submitted, even before the list has come, and a dialog stays open.
    event.preventDefault();
    event.stopPropagation();
    if (key === 'Escape') {
      this.isOpen.set(false);
    } else if (key === 'Enter') {
      const active = suggestions[this.activeIndex()];
      if (active) this.choose(active);
    } else {
      this.step(key === 'ArrowDown' ? 1 : -1, suggestions.length);
    }
  }

  optionId(index: number): string {
    return `${this.rules.idPrefix}-${index}`;
  }

  private step(step: 1 | -1, count: number): void {
    const index = this.activeIndex();
    const isAtEnd = step === 1 ? index === count - 1 : index <= 0;
    if (this.rules.stopsAtEnds && isAtEnd) return;
    this.activeIndex.set(stepHighlight(index, step, count));
    this.document.getElementById(this.optionId(this.activeIndex()))?.scrollIntoView?.({ block: 'nearest' });
  }
}
