/*
 * Turns typed text into a place id. `Typeahead` runs the search and calls back into this class to
 * ask for suggestions, to take the chosen place and to drop it again. The id in
 * `selectedGeonameId` is what counts, and the text of the field is derived from it, whether it was
 * set by a choice here or by the form.
 */
import { Component, computed, forwardRef, inject, input, model, signal, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideMapPin } from '@ng-icons/lucide';
import type { PlaceSuggestion } from '#shared/api/places';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import { Suggestion, SuggestionField } from '../suggestion-field';
import { Typeahead } from '../typeahead';
import { GeoNamesService } from './geo-names-service';
import { Picker } from './picker';

const MINIMUM_QUERY_LENGTH = 3;
const SUGGESTION_COUNT = 10;

/** Empty for a country, unless its name in another language was typed. */
function regionAndCountry({ matchedName, admin1Name, countryName }: PlaceSuggestion): string {
  // Without a region, Italy found as "Italy" gives an empty text, but found as "Italia" it gives
  // "Italy".
  if (admin1Name) return `${admin1Name}, ${countryName}`;
  return countryName === matchedName ? '' : countryName;
}

/** Finds a place by the beginning of its name, and yields its GeoNames id. */
@Component({
  selector: 'app-origin-location-input',
  imports: [NgIcon, Suggestion, SuggestionField],
  providers: [{ provide: Picker, useExisting: forwardRef(() => OriginLocationInput) }],
  viewProviders: [provideIcons({ lucideMapPin })],
  host: { class: 'flex min-w-0 flex-col gap-1' },
  templateUrl: './origin-location-input.component.html',
})
export class OriginLocationInput extends Picker {
  private readonly field = viewChild.required(SuggestionField);
  private readonly geoNames = inject(GeoNamesService);

  /** The text of a place that was not chosen here. */
  readonly initialDisplayValue = input<string | null>();
  /**
   * Null when no place is chosen, which is also the case as soon as a chosen one is edited.
   */
  readonly selectedGeonameId = model<number | null>(null);

  protected readonly caption = SAMPLE_FACTS.reportedGeographicOrigin.control;
  protected readonly regionAndCountry = regionAndCountry;

  /**
   * Kept for its names only. It is not cleared when the id changes, so it counts only while its
   * own id equals the selected one.
   */
  private readonly selectedPlace = signal<PlaceSuggestion | undefined>(undefined);
  protected readonly search = new Typeahead<PlaceSuggestion>({
    idPrefix: 'origin-location-suggestion',
    canAsk: (query) => query.length >= MINIMUM_QUERY_LENGTH,
    suggest: (query) => this.geoNames.autocomplete(query, SUGGESTION_COUNT),
    // The place is stored along with its id, because the id alone could not yield the text.
    choose: (place) => {
      this.selectedPlace.set(place);
      this.selectedGeonameId.set(place.geonameId);
    },
    chosen: { text: () => this.chosenText(), drop: () => this.selectedGeonameId.set(null) },
  });
  /**
   * The order matters: a query that is too short comes first, and while loading nothing is said,
   * or "No matching location found." would show before the answer.
   */
  protected readonly note = computed(() => {
    if (!this.search.canSearch()) return `Type at least ${MINIMUM_QUERY_LENGTH} characters to search.`;
    if (this.search.isLoading()) return '';
    return this.search.hasError() ? 'Location suggestions are temporarily unavailable.' : 'No matching location found.';
  });

  override refusesUnusedText(): boolean {
    return this.field().refusesUnusedText();
  }

  /** It follows the id, whoever sets it: the form never holds a place that the field does not show. */
  private chosenText(): string | undefined {
    const [id, place] = [this.selectedGeonameId(), this.selectedPlace()];
    // Only null and undefined mean that there is no place; an id of 0 would still count as one.
    if (id == null) return undefined;
    // Empty parts are left out, so a country found by its own name gets no trailing comma.
    if (place?.geonameId === id) return [place.matchedName, regionAndCountry(place)].filter(Boolean).join(', ');
    // An empty display text also falls back to the number.
    return this.initialDisplayValue() || String(id);
  }
}
