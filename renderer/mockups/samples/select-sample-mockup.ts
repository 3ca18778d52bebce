/*
 * Suggests samples while a text is typed, with two ways to an answer. Typed texts go through a
 * stream that waits for a pause before it asks, while entering an empty field with nothing to show
 * asks directly. Both end in one subscription method, which stores what was found and lowers the
 * loading flag that the asking has raised.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch, lucideSearchX, lucideX } from '@ng-icons/lucide';
import { debounceTime, distinctUntilChanged, map, type Observable, Subject, switchMap, tap, timer } from 'rxjs';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { SuggestionBox } from '../../samples/suggestion-box';
import { Suggestion, SuggestionField } from '../../samples/suggestion-field';
import { findPickerSamples, type MockSample, SAMPLES, statusBadge } from './picker-samples';

const TYPING_PAUSE_MS = 250;
const ANSWER_MS = 400;

/** Asks once the typing rests, and takes the newest answer only. */
class SampleSearch extends SuggestionBox<MockSample> {
  private readonly destroyed = inject(DestroyRef);
  private readonly typed = new Subject<string>();

  readonly suggestions = signal<readonly MockSample[]>([]);
  readonly isLoading = signal(false);
  /**
   * Starts with a sample already chosen, the first of the list.
   */
  readonly selected = signal(SAMPLES[0]);

  constructor() {
    super({ idPrefix: 'sample-option', closedBy: 'clicks only', stopsAtEnds: true });
    // Each key restarts the pause, so an answer comes about 250 + 400 = 650 ms after the last one.
    // A text equal to the last one asked for, as after a letter typed and quickly removed, is not
    // asked again. switchMap drops an answer that is still pending when a newer text is asked.
    const answers = this.typed.pipe(
      debounceTime(TYPING_PAUSE_MS),
      distinctUntilChanged(),
      tap(() => this.isOpen.set(true)),
      switchMap((text) => this.ask(text)),
    );
    this.show(answers);
  }

  type(text: string): void {
    this.text.set(text);
    this.typed.next(text);
  }

  enter(): void {
    this.isOpen.set(true);
    // Goes past the stream, so the first list comes without the typing pause.
    if (this.suggestions().length === 0 && this.text() === '') this.show(this.ask(''));
  }

  choose(sample: MockSample): void {
    this.selected.set(sample);
    this.isOpen.set(false);
    // Clears the field without telling the stream, which would otherwise search for the empty text
    // and open the box again.
    this.text.set('');
  }

  private ask(text: string): Observable<MockSample[]> {
    // Raised by the call itself and not on subscribing, so the result must be handed to show(),
    // which lowers it again.
    this.isLoading.set(true);
    return timer(ANSWER_MS).pipe(map(() => findPickerSamples(text)));
  }

  private show(answers: Observable<MockSample[]>): void {
    answers.pipe(takeUntilDestroyed(this.destroyed)).subscribe((found) => {
      this.suggestions.set(found);
      this.isLoading.set(false);
    });
  }
}

/** Finds one sample among ten, and then shows it in the field's place. */
@Component({
  selector: 'app-select-sample-mockup',
  imports: [NgIcon, NgTemplateOutlet, Suggestion, SuggestionField],
  viewProviders: [provideIcons({ lucideSearch, lucideSearchX, lucideX })],
  hostDirectives: [KeepFocus],
  host: { class: 'mx-auto block max-w-2xl sm:p-4' },
  templateUrl: './select-sample-mockup.component.html',
})
export class SelectSampleMockupComponent {
  protected readonly search = new SampleSearch();
  protected readonly statusBadge = statusBadge;
}
