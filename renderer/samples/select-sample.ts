import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, DestroyRef, DOCUMENT, inject, linkedSignal, model, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCpu, lucideSearch, lucideSearchX, lucideTriangleAlert, lucideX } from '@ng-icons/lucide';
import type { SampleSuggestion } from '#shared/sample';
import { ApiService } from '../frame/api/api-service';
import { ANCHORED_BELOW } from '../frame/widgets/anchored-below';
import { stepHighlight } from '../frame/widgets/suggestion-list';

const TYPING_PAUSE_MS = 300;

/** Finds one sample by a part of its name, and then shows it in the field's place. */
@Component({
  selector: 'app-select-sample',
  imports: [CdkConnectedOverlay, NgIcon, NgTemplateOutlet],
  viewProviders: [provideIcons({ lucideCpu, lucideSearch, lucideSearchX, lucideTriangleAlert, lucideX })],
  host: { class: 'block min-w-0' },
  templateUrl: './select-sample.component.html',
})
export class SelectSampleComponent {
  private readonly api = inject(ApiService);
  private readonly document = inject(DOCUMENT);

  readonly selectedSample = model<SampleSuggestion | null>(null);
  readonly emitSample = output<SampleSuggestion>();

  protected readonly positions = ANCHORED_BELOW;
  protected readonly searchInput = signal('');
  protected readonly isDropdownOpen = signal(false);
  private readonly debouncedQuery = signal('');
  private pause?: ReturnType<typeof setTimeout>;

  private readonly answer = rxResource({
    params: () => this.debouncedQuery() || undefined,
    stream: ({ params }) => this.api.samplesSuggest(params),
  });
  protected readonly suggestions = computed(() => (this.answer.hasValue() ? this.answer.value().samples : []));
  protected readonly isLoading = computed(
    () => this.searchInput().trim() !== this.debouncedQuery() || this.answer.isLoading(),
  );
  protected readonly hasError = computed(() => this.answer.status() === 'error');
  /** Cleared with each new list, in which the same place would be another sample's. */
  protected readonly activeIndex = linkedSignal({ source: this.suggestions, computation: () => -1 });

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.pause));
  }

  protected type(text: string): void {
    this.searchInput.set(text);
    this.activeIndex.set(-1);
    this.openIfFilled();
    clearTimeout(this.pause);
    this.pause = setTimeout(() => this.debouncedQuery.set(text.trim()), TYPING_PAUSE_MS);
  }

  protected openIfFilled(): void {
    this.isDropdownOpen.set(this.searchInput().trim() !== '');
  }

  protected clear(): void {
    this.type('');
    this.debouncedQuery.set('');
  }

  protected choose(sample: SampleSuggestion): void {
    this.clear();
    this.selectedSample.set(sample);
    this.emitSample.emit(sample);
  }

  protected pressKey(event: KeyboardEvent): void {
    const suggestions = this.suggestions();
    if (!this.isDropdownOpen()) return;
    if (event.key === 'Escape') {
      // A dialog around the field stays open.
      event.preventDefault();
      event.stopPropagation();
      this.isDropdownOpen.set(false);
    } else if (suggestions.length > 0 && event.key === 'Enter') {
      event.preventDefault();
      const active = suggestions[this.activeIndex()];
      if (active) this.choose(active);
    } else if (suggestions.length > 0 && (event.key === 'ArrowDown' || event.key === 'ArrowUp')) {
      event.preventDefault();
      this.activeIndex.update((index) => stepHighlight(index, event.key === 'ArrowDown' ? 1 : -1, suggestions.length));
      this.document.getElementById(this.optionId(this.activeIndex()))?.scrollIntoView?.({ block: 'nearest' });
    }
  }

  protected optionId(index: number): string {
    return `select-sample-suggestion-${index}`;
  }
}
