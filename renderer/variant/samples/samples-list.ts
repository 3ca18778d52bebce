/*
 * Lists one group of carriers, each linked to its sample page and, given a locus and an alignment
 * that is not null, to its reads. The input gives the full list, from which follow the part on
 * show and whether a button is needed; the button flips `showsAll`, which chooses between the
 * first five and all.
 */
import { Component, computed, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { CarrierSample, SamplesGroup } from '#shared/api/carriers';

const FIRST_SHOWN = 5;

/** One group of carriers. */
@Component({
  selector: 'app-samples-list',
  imports: [RouterLink],
  host: { class: 'block max-w-80 min-w-0', '[attr.title]': 'null' },
  template: `
    <p class="font-semibold">{{ title() }}</p>
    <ul class="space-y-1">
      @for (sample of shown(); track $index) {
        <li>
          <a class="link link-primary link-hover visited:text-hue-5" [routerLink]="['/sample', sample.id, 'details']">{{
            sample.name
          }}</a>
          @if (locus() && sample.alignment !== null) {
            ∙
            <a
              class="link link-primary link-hover"
              routerLink="/igv"
              [queryParams]="{ mztracks: trackOf(sample), mzlocus: locus() }"
              >show</a
            >
          }
          <p class="text-xs text-muted">{{ originOf(sample) }}</p>
        </li>
      } @empty {
        <li class="text-faint">empty</li>
      }
    </ul>
    @if (isLong()) {
      <button
        type="button"
        class="btn mt-1 btn-xs"
        [attr.aria-expanded]="showsAll()"
        (click)="showsAll.set(!showsAll())"
      >
        toggle show all ({{ listed().length }})
      </button>
    }
  `,
})
export class SamplesListComponent {
  readonly samples = input<SamplesGroup>();
  readonly title = input.required<string>();
  readonly locus = input<string>();

  /**
   * It belongs to the component and not to the group, so new `samples` leave it as it is.
   */
  protected readonly showsAll = signal(false);
  protected readonly listed = computed(() => this.samples()?.samples ?? []);
  /**
   * Exactly five samples fit without a button.
   */
  protected readonly isLong = computed(() => this.listed().length > FIRST_SHOWN);
  protected readonly shown = computed(() => (this.showsAll() ? this.listed() : this.listed().slice(0, FIRST_SHOWN)));

  protected trackOf({ id, name, alignment }: CarrierSample): string {
    // Sample 1 named "a" without an alignment gives "1/file/a.hg38.cram"; with "kin/b.bam" it
    // gives "1/file/kin/b.bam".
    return `${id}/file/${alignment ?? `${name}.hg38.cram`}`;
  }

  protected originOf({ project, sequencingId, id }: CarrierSample): string {
    // Parts that are missing or empty go together with their separator.
    return [project, sequencingId, id].filter(Boolean).join(' :: ');
  }
}
