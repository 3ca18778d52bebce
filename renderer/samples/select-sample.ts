/*
 * Connects a `Typeahead` to the suggestion service and passes the chosen sample on in two ways: as
 * a two-way bound value and as an event. The typeahead does the waiting, the list and the keys;
 * this class only says what to ask and what a choice does. A parent form can call
 * `refusesUnusedText` before it saves.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, model, output, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCpu, lucideSearch, lucideSearchX, lucideTriangleAlert, lucideX } from '@ng-icons/lucide';
import { map } from 'rxjs';
import type { SampleSuggestion } from '#shared/sample';
import { ApiService } from '../frame/api/api-service';
import { KeepFocus } from '../frame/directives/keep-focus';
import { randomElementId } from '../frame/widgets/random-element-id';
import { Suggestion, SuggestionField } from './suggestion-field';
import { Typeahead } from './typeahead';

/** Finds one sample by a part of its name, and then shows it in the field's place. */
@Component({
  selector: 'app-select-sample',
  imports: [NgIcon, NgTemplateOutlet, Suggestion, SuggestionField],
  viewProviders: [provideIcons({ lucideCpu, lucideSearch, lucideSearchX, lucideTriangleAlert, lucideX })],
  hostDirectives: [KeepFocus],
  host: { class: 'block min-w-0' },
  templateUrl: './select-sample.component.html',
})
export class SelectSampleComponent {
  /**
   * Undefined while the template does not render the search field.
   */
  private readonly field = viewChild(SuggestionField);
  private readonly api = inject(ApiService);

  /** The search box's name, where a page has several. */
  readonly label = input('Search samples');
  readonly selectedSample = model<SampleSuggestion | null>(null);
  readonly emitSample = output<SampleSuggestion>();

  /**
   * `Typeahead` injects its dependencies as it is built, which a field initialiser allows. No
   * `chosen` option is given, so a choice leaves the field empty instead of staying in it as text.
   */
  protected readonly search = new Typeahead<SampleSuggestion>({
    idPrefix: randomElementId(),
    closedBy: 'clicks only',
    // The query arrives trimmed, so spaces alone ask for nothing.
    canAsk: (query) => query !== '',
    suggest: (query) => this.api.samplesSuggest(query).pipe(map(({ samples }) => samples)),
    // The typeahead has already cleared its text by now. The model is set before the event, so a
    // listener that reads `selectedSample` finds the new sample.
    choose: (sample) => {
      this.selectedSample.set(sample);
      this.emitSample.emit(sample);
    },
  });

  /**
   * With no field on the page there is no text to lose, and the answer is false.
   */
  refusesUnusedText(): boolean {
    return this.field()?.refusesUnusedText() ?? false;
  }
}
