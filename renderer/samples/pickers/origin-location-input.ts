import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import { Component, computed, inject, input, model, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideMapPin, lucideX } from '@ng-icons/lucide';
import type { PlaceSuggestion } from '#shared/api/places';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { Typeahead } from '../typeahead';
import { GeoNamesService } from './geo-names-service';

const MINIMUM_QUERY_LENGTH = 3;
const SUGGESTION_COUNT = 10;

function regionAndCountry({ admin1Name, countryName }: PlaceSuggestion): string {
  return admin1Name ? `${admin1Name}, ${countryName}` : countryName;
}

/** Finds a place by the beginning of its name, and yields its GeoNames id. */
@Component({
  selector: 'app-origin-location-input',
  imports: [CdkConnectedOverlay, NgIcon],
  viewProviders: [provideIcons({ lucideMapPin, lucideX })],
  host: { class: 'flex min-w-0 flex-col gap-1' },
  templateUrl: './origin-location-input.component.html',
})
export class OriginLocationInput {
  private readonly geoNames = inject(GeoNamesService);

  /** The text of a place that was not chosen here. */
  readonly initialDisplayValue = input<string | null>();
  readonly selectedGeonameId = model<number | null>(null);

  protected readonly positions = ANCHORED_BELOW;
  protected readonly minimumQueryLength = MINIMUM_QUERY_LENGTH;
  protected readonly regionAndCountry = regionAndCountry;

  private readonly selectedPlace = signal<PlaceSuggestion | undefined>(undefined);
  protected readonly isChosen = computed(() => this.selectedGeonameId() != null);
  protected readonly search = new Typeahead<PlaceSuggestion>({
    idPrefix: 'origin-location-suggestion',
    canAsk: (query) => this.canAsk(query),
    suggest: (query) => this.geoNames.autocomplete(query, SUGGESTION_COUNT),
    choose: (place) => {
      this.selectedPlace.set(place);
      this.selectedGeonameId.set(place.geonameId);
    },
  });
  protected readonly canSearch = computed(() => this.canAsk(this.search.text().trim()));
  protected readonly isLoading = computed(() => this.canSearch() && this.search.isLoading());

  /** It follows the id, whoever sets it: the form never holds a place that the field does not show. */
  protected readonly searchInput = computed(() => {
    const [id, place] = [this.selectedGeonameId(), this.selectedPlace()];
    if (id == null) return this.search.text();
    if (place?.geonameId === id) return `${place.matchedName}, ${regionAndCountry(place)}`;
    return this.initialDisplayValue() || String(id);
  });

  protected type(text: string): void {
    this.selectedGeonameId.set(null);
    this.search.type(text);
  }

  protected clear(): void {
    this.selectedGeonameId.set(null);
    this.search.clear();
  }

  private canAsk(query: string): boolean {
    return query.length >= MINIMUM_QUERY_LENGTH && !this.isChosen();
  }
}
