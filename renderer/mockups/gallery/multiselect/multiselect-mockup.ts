/*
 * Lets the user build a list of people from suggestions or free text. Typed text goes two ways: at
 * once into inputValue, and through the texts subject, which waits, searches and fills
 * serverSuggestions. Those already chosen are left out of filteredOptions, which the keyboard
 * handling works on. A pressed row and the Enter key both end in add, which appends the person and
 * resets the field for the next one.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePlus, lucideX } from '@ng-icons/lucide';
import { debounceTime, distinctUntilChanged, map, of, Subject, switchMap, tap, timer } from 'rxjs';
import { stepHighlight } from '../../../frame/widgets/suggestion-list';
import { choiceOnEnter, exactMatch, type MultiselectOption, newPerson, searchPeople } from './people';

const TYPING_PAUSE_MS = 300;
/**
 * Stands for the directory's answering time. Together with the typing pause, suggestions appear
 * about 800 ms after the last key.
 */
const SEARCH_MS = 500;
const LEAVING_MS = 200;

const MODES = [
  { id: 'inline', label: 'Inline' },
  { id: 'button-trigger', label: 'Button Add' },
  { id: 'readonly', label: 'Readonly' },
] as const;

type WidgetMode = (typeof MODES)[number]['id'];

/** Chooses several people: from a directory that takes its time to answer, or by any other name. */
@Component({
  selector: 'app-multiselect-mockup',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucidePlus, lucideX })],
  host: { class: 'mx-auto block max-w-xl p-4' },
  templateUrl: './multiselect-mockup.component.html',
})
export class MultiselectMockup {
  private readonly injector = inject(Injector);
  private readonly inputElement = viewChild<ElementRef<HTMLInputElement>>('inputField');
  private readonly texts = new Subject<string>();
  /**
   * Kept so that a returning focus, a second blur or the end of the component can cancel the
   * pending close.
   */
  private leaving?: ReturnType<typeof setTimeout>;

  protected readonly modes = MODES;
  protected readonly widgetMode = signal<WidgetMode>('inline');
  protected readonly isAdding = signal(false);
  protected readonly selectedItems = signal<readonly MultiselectOption[]>([]);
  protected readonly inputValue = signal('');
  protected readonly showDropdown = signal(false);
  /**
   * -1 means no row. The index just past the last person means the row that adds the typed text.
   */
  protected readonly highlightedIndex = signal(-1);
  protected readonly isLoading = signal(false);
  private readonly serverSuggestions = signal<readonly MultiselectOption[]>([]);

  protected readonly isInputShown = computed(
    () => this.widgetMode() === 'inline' || (this.widgetMode() === 'button-trigger' && this.isAdding()),
  );
  protected readonly isListShown = computed(() => this.showDropdown() && this.inputValue() !== '');
  protected readonly filteredOptions = computed(() => {
    const chosen = new Set(this.selectedItems().map(({ id }) => id));
    return this.serverSuggestions().filter(({ id }) => !chosen.has(id));
  });
  protected readonly isExactMatch = computed(() => !!exactMatch(this.filteredOptions(), this.inputValue()));

  constructor() {
    // switchMap drops a search still under way when newer text arrives, so a late answer cannot
    // replace a later one. Empty text skips the wait and answers with nobody. takeUntilDestroyed
    // without an argument needs the injection context of the constructor.
    this.texts
      .pipe(
        debounceTime(TYPING_PAUSE_MS),
        distinctUntilChanged(),
        tap((text) => this.isLoading.set(text !== '')),
        switchMap((text) => (text ? timer(SEARCH_MS).pipe(map(() => searchPeople(text))) : of([]))),
        takeUntilDestroyed(),
      )
      .subscribe((people) => {
        this.isLoading.set(false);
        this.serverSuggestions.set(people);
        // The list has changed, so the old index could point at a different person.
        this.highlightedIndex.set(-1);
      });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.leaving));
  }

  protected setMode(mode: WidgetMode): void {
    this.widgetMode.set(mode);
    this.isAdding.set(false);
    // This also asks for the focus, which has no effect when the new mode shows no field.
    this.resetInput();
  }

  /** The field may only come with the next drawing. */
  protected focusInput(): void {
    afterNextRender(() => this.inputElement()?.nativeElement.focus(), { injector: this.injector });
  }

  protected enableAddMode(click: Event): void {
    click.stopPropagation();
    this.isAdding.set(true);
    this.focusInput();
  }

  protected onInput(text: string): void {
    this.inputValue.set(text);
    this.texts.next(text);
    this.showDropdown.set(true);
    this.highlightedIndex.set(-1);
  }

  protected onFocus(): void {
    // Coming back within the 200 ms cancels the close that onBlur has planned.
    clearTimeout(this.leaving);
  }

  protected onBlur(): void {
    clearTimeout(this.leaving);
    this.leaving = setTimeout(() => {
      this.showDropdown.set(false);
      // Text left in the field keeps it on screen, so an unfinished entry is not lost.
      if (!this.inputValue()) this.isAdding.set(false);
    }, LEAVING_MS);
  }

  protected onKeyDown(event: KeyboardEvent): void {
    const { key } = event;
    if (key === 'ArrowDown' || key === 'ArrowUp') {
      event.preventDefault();
      this.showDropdown.set(true);
      // While a search runs or a person bears exactly this name, there is no row for adding the
      // text, so the arrows must not count it.
      const hasAddRow = this.inputValue() !== '' && !this.isExactMatch() && !this.isLoading();
      // Three people and the add row make 4, with the add row at index 3. Enter finds no person at
      // that index and falls through to the typed text.
      const count = this.filteredOptions().length + (hasAddRow ? 1 : 0);
      if (count > 0) this.highlightedIndex.update((index) => stepHighlight(index, key === 'ArrowDown' ? 1 : -1, count));
    } else if (key === 'Enter') {
      event.preventDefault();
      // Blank text with no row highlighted gives undefined, which add ignores.
      this.add(choiceOnEnter(this.filteredOptions(), this.highlightedIndex(), this.inputValue()));
    } else if (key === 'Backspace' && !this.inputValue()) {
      // Only in an empty field, where Backspace has no character to delete. With nobody chosen the
      // list stays empty.
      this.selectedItems.update((items) => items.slice(0, -1));
    } else if (key === 'Escape') {
      this.showDropdown.set(false);
      // The blur starts the timer of onBlur, which also ends the adding mode if the field is
      // empty.
      this.inputElement()?.nativeElement.blur();
    }
  }

  /** Rows act on the press of the button, which must not take the focus from the field. */
  protected pressOption(press: Event, person: MultiselectOption | undefined): void {
    press.preventDefault();
    this.add(person);
  }

  protected pressAddRow(press: Event): void {
    this.pressOption(press, newPerson(this.inputValue()));
  }

  protected removeItem(click: Event, { id }: MultiselectOption): void {
    click.stopPropagation();
    this.selectedItems.update((items) => items.filter((item) => item.id !== id));
  }

  private add(person: MultiselectOption | undefined): void {
    if (!person) return;
    this.selectedItems.update((items) => [...items, person]);
    this.resetInput();
  }

  private resetInput(): void {
    this.inputValue.set('');
    // Replaces text still waiting in the typing pause and ends a running search, which would
    // otherwise fill the list again after the choice.
    this.texts.next('');
    this.showDropdown.set(false);
    this.highlightedIndex.set(-1);
    // Emptied here as well, because the empty text takes the typing pause to get through.
    this.serverSuggestions.set([]);
    this.isLoading.set(false);
    this.focusInput();
  }
}
