/*
 * Lets the user search samples and tick several of them, then hands the picks over in one go. The
 * search yields the found samples, which are grouped into sections for display, while the picks
 * are held in a signal of their own and so survive a new search. Proceeding closes the dialog with
 * the picks, or emits them where there is no dialog.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch, lucideX } from '@ng-icons/lucide';
import { DIALOG_REF, type DialogRef } from '../frame/dialogs/dialog-ref';
import { LoadState } from '../frame/loading/load-state';
import { ScreenState } from '../frame/widgets/screen-state';
import { SampleCaption } from './sample-caption';
import { sampleSearch, type SampleSelection } from './sample-search';

/** Searches the samples and picks several. Outside a dialog it emits them instead of closing. */
@Component({
  selector: 'app-multi-sample-select',
  imports: [LoadState, NgIcon, SampleCaption, ScreenState],
  viewProviders: [provideIcons({ lucideSearch, lucideX })],
  host: { class: 'flex h-144 max-h-[calc(100dvh-3.25rem)] w-3xl max-w-full flex-col' },
  templateUrl: './multi-sample-select.component.html',
})
export class MultiSampleSelect {
  /**
   * Null outside a dialog, which is what decides the way out in `proceed`.
   */
  readonly dialog = inject<DialogRef<undefined, SampleSelection[]>>(DIALOG_REF, { optional: true });

  /** Its samples are listed first, apart from the others. */
  readonly featuredProjectName = input<string>();
  readonly canCancel = input(true);
  /** A spinner in the field, beside the dimmed results. */
  readonly showSearching = input(false);
  readonly selectedSamplesOutput = output<SampleSelection[]>();

  protected readonly search = sampleSearch();
  protected readonly selectedSamples = signal<SampleSelection[]>([]);
  protected readonly selectedIds = computed(() => new Set(this.selectedSamples().map(({ publicId }) => publicId)));

  /**
   * Without a featured project there is one plain section. Sections with no samples are dropped,
   * so a search that finds nothing gives an empty list and no bare headings.
   */
  protected readonly sections = computed(() => {
    const featured = this.featuredProjectName();
    const found = this.search.results.value() ?? [];
    const sections = featured
      ? [
          { heading: `Project: ${featured}`, samples: found.filter(({ projectName }) => projectName === featured) },
          { heading: 'Other Projects', samples: found.filter(({ projectName }) => projectName !== featured) },
        ]
      : [{ heading: 'Samples', samples: found }];
    return sections.filter(({ samples }) => samples.length > 0);
  });

  protected toggle(sample: SampleSelection): void {
    this.selectedSamples.update((picks) => {
      const others = picks.filter(({ publicId }) => publicId !== sample.publicId);
      // A shorter list means that the sample was picked, so it is left out; otherwise it goes to
      // the end. Comparing by `publicId` also finds a pick that a later search returned as a new
      // object.
      return others.length < picks.length ? others : [...picks, sample];
    });
  }

  protected proceed(): void {
    if (this.dialog) this.dialog.close(this.selectedSamples());
    else this.selectedSamplesOutput.emit(this.selectedSamples());
  }
}
