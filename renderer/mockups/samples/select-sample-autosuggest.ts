/*
 * Suggests cases while a text is typed and holds the chosen one. Each text starts a timer of its
 * own, whose end fills the suggestions. Choosing a case closes the box and clears the text, and
 * dropping it leads back to the search. The component creates the search while its own fields are
 * set, where inject is allowed, so pending timers end with the component.
 */
import { Component, DestroyRef, ElementRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch, lucideX } from '@ng-icons/lucide';
import { timer } from 'rxjs';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { SuggestionBox } from '../../samples/suggestion-box';
import { Suggestion, SuggestionField } from '../../samples/suggestion-field';
import { findCases, type GeneticCase, typeColor } from './genetic-cases';

const ANSWER_MS = 350;

/** Looks every text up at once. All answers take equally long, so they come in the order of typing. */
class CaseSearch extends SuggestionBox<GeneticCase> {
  private readonly destroyed = inject(DestroyRef);

  readonly suggestions = signal<readonly GeneticCase[]>([]);
  readonly isLoading = signal(false);
  readonly selected = signal<GeneticCase | undefined>(undefined);

  constructor() {
    super({ idPrefix: 'option', closedBy: 'Tab', highlightsFirst: true, arrowDownOpens: true });
  }

  type(text: string): void {
    this.text.set(text);
    this.isOpen.set(true);
    this.isLoading.set(true);
    timer(ANSWER_MS)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe(() => {
        // Looks up the text of the call that started this timer, not what the field holds by now.
        this.suggestions.set(findCases(text));
        this.isLoading.set(false);
      });
  }

  enter(): void {
    // Asks only if there is nothing to show and no answer on its way. Otherwise the box opens on
    // the suggestions it already has.
    if (this.suggestions().length === 0 && !this.isLoading()) this.type(this.text());
    this.isOpen.set(true);
  }

  choose(item: GeneticCase): void {
    this.selected.set(item);
    this.isOpen.set(false);
    this.text.set('');
  }

  dropChoice(): void {
    this.selected.set(undefined);
    // Choosing leaves the old suggestions in place. Emptying them here makes the next enter() look
    // the current text up instead of showing the old list.
    this.suggestions.set([]);
  }
}

/** Finds one case among six, and then shows it in the field's place. */
@Component({
  selector: 'app-select-sample-autosuggest',
  imports: [NgIcon, Suggestion, SuggestionField],
  viewProviders: [provideIcons({ lucideSearch, lucideX })],
  hostDirectives: [KeepFocus],
  host: { class: 'flex min-h-96 flex-col items-center gap-4 px-4 pt-12' },
  templateUrl: './select-sample-autosuggest.component.html',
})
export class SelectSampleAutosuggestComponent {
  protected readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly search = new CaseSearch();
  protected readonly typeColor = typeColor;
}
