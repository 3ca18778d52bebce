/*
 * Holds the chosen tags in a two-way model and offers matching ones from `availableTags` while the
 * user types. The typed text is a signal from which the suggestions and the highlighting are
 * computed. Typed text and picked suggestions both end in `addTag`, which drops blanks and
 * duplicates and then resets the text, the list and the marked row.
 */
import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import { Component, computed, type ElementRef, input, model, signal, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { TopmostLayer } from '../../frame/directives/topmost-layer';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { randomElementId } from '../../frame/widgets/random-element-id';

const MAXIMUM_SUGGESTIONS = 8;

/** Free texts as chips in one line. It never grows: a form that moved would take the click on its button. */
@Component({
  selector: 'app-tags-input',
  imports: [CdkConnectedOverlay, NgIcon, TopmostLayer],
  viewProviders: [provideIcons({ lucideX })],
  hostDirectives: [KeepFocus],
  host: { class: 'block min-w-0' },
  templateUrl: './tags-input.component.html',
})
export class TagsInput {
  /**
   * Replaced by a new array at each change and not altered in place, so that the signal notices.
   */
  readonly selectedTags = model<readonly string[]>([]);
  readonly availableTags = input<readonly string[]>([]);
  readonly placeholder = input('Search or enter label...');
  readonly enableAutosuggest = input(true);
  readonly inputId = input('');

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  protected readonly listId = randomElementId();
  protected readonly positions = ANCHORED_BELOW;
  protected readonly inputValue = signal('');
  protected readonly showSuggestions = signal(false);
  /**
   * At -1 no suggestion is marked, and Enter takes the typed text.
   */
  protected readonly activeSuggestionIndex = signal(-1);

  /**
   * An empty text is part of every tag, so an empty field offers the first eight that are not
   * chosen yet.
   */
  protected readonly filteredSuggestions = computed(() => {
    if (!this.enableAutosuggest()) return [];
    const typed = this.inputValue().trim().toLowerCase();
    return this.availableTags()
      .filter((tag) => !this.selectedTags().includes(tag) && tag.toLowerCase().includes(typed))
      .slice(0, MAXIMUM_SUGGESTIONS);
  });
  protected readonly isOpen = computed(() => this.showSuggestions() && this.filteredSuggestions().length > 0);
  /**
   * The group makes `split` keep the matches, and the escaping lets signs such as "+" stand for
   * themselves. Empty text gives no pattern, since an empty one would cut a tag between all its
   * letters.
   */
  private readonly occurrence = computed(() => {
    const typed = this.inputValue().trim();
    return typed && new RegExp(`(${RegExp.escape(typed)})`, 'i');
  });

  /** Every second part is an occurrence of the typed text. */
  protected highlightMatch(tag: string): string[] {
    // With "r" typed, "R&D" becomes "", "R", "&D": the match is at index 1.
    const occurrence = this.occurrence();
    return occurrence ? tag.split(occurrence) : [tag];
  }

  protected onInput(text: string): void {
    this.inputValue.set(text);
    this.showSuggestions.set(true);
    // The rows change with the text, so an old index would mark another tag.
    this.activeSuggestionIndex.set(-1);
  }

  /** At once: the button that took the focus may send the tags. */
  protected onBlur(): void {
    this.addCurrentInput();
    // Needed here too, because an empty field never reaches `addTag`.
    this.showSuggestions.set(false);
  }

  protected onKeyDown(event: KeyboardEvent): void {
    const { key } = event;
    // A closed list counts 0, which holds the index at -1 whichever arrow is pressed.
    const count = this.isOpen() ? this.filteredSuggestions().length : 0;
    if (key === 'Backspace' && this.inputValue() === '') this.selectedTags.update((tags) => tags.slice(0, -1));
    if (!['Enter', ',', 'ArrowDown', 'ArrowUp'].includes(key)) return;
    // Keeps the comma out of the field, Enter from submitting a form around it, and the arrows
    // from moving the caret.
    event.preventDefault();
    // Stops at the last row: with three suggestions the index goes from -1 to 0, 1, 2 and stays at
    // 2.
    if (key === 'ArrowDown') this.activeSuggestionIndex.update((index) => Math.min(index + 1, count - 1));
    else if (key === 'ArrowUp')
      this.activeSuggestionIndex.update((index) => Math.min(Math.max(index - 1, 0), count - 1));
    else {
      const suggestion = this.isOpen() ? this.filteredSuggestions()[this.activeSuggestionIndex()] : undefined;
      if (suggestion === undefined) this.addCurrentInput();
      else this.addTag(suggestion);
    }
  }

  protected addTag(text: string): void {
    const tag = text.trim();
    // The comparison minds case, unlike the search. A duplicate is not added, but the field is
    // still cleared.
    if (tag && !this.selectedTags().includes(tag)) this.selectedTags.update((tags) => [...tags, tag]);
    this.inputValue.set('');
    // At once: the next key may come before the next drawing, and would join the old text.
    this.field().nativeElement.value = '';
    this.showSuggestions.set(false);
    this.activeSuggestionIndex.set(-1);
  }

  protected removeTag(position: number): void {
    this.selectedTags.update((tags) => tags.toSpliced(position, 1));
  }

  private addCurrentInput(): void {
    // Drops one comma at the end only, so "a,b," becomes the single tag "a,b".
    const text = this.inputValue().trim().replace(/,$/, '');
    if (text) this.addTag(text);
  }
}
