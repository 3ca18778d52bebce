/*
 * Shows a card with the ClinVar records at a position, each with its links, effects, significance,
 * review stars, disease and further classifications. The wording comes from the functions of
 * `popup-texts`, which the class exposes to its template as fields. The only state of its own is
 * `unfolded`, the ids of the records whose effects are all shown; the button changes it through
 * `toggle`, and the template reads it again. Closing is only reported through `closeOutput`.
 */
import { Component, input, output, signal } from '@angular/core';
import type { ClinvarVcvEntry } from '#shared/region-data';
import { environment } from '../../../frame/boot/environment';
import { ExternalLinkComponent } from '../../../frame/widgets/external-link';
import { clinvarEffectText, clinvarText, foundEntries, reviewStars } from './popup-texts';
import { PositionCard, type ScreenPoint } from './position-card';
import { VariantLink } from './variant-link';

/**
 * `Partial` keeps undefined in the type of a lookup. The template answers it with a muted tone,
 * for a code that is not listed here as well as for a record without one.
 */
const CLASS_TONES: Partial<Record<string, string>> = {
  P: 'text-pathogenic',
  LP: 'text-likely-pathogenic',
  LB: 'text-likely-benign',
  B: 'text-benign',
};

@Component({
  selector: 'app-clinvar-details-popup',
  imports: [ExternalLinkComponent, PositionCard, VariantLink],
  template: `
    <app-position-card
      class="w-80 border-info"
      heading="ClinVar Details"
      [summary]="foundEntries(vcvs().length)"
      [note]="note()"
      [position]="position()"
      (closed)="closeOutput.emit()"
    >
      @for (vcv of vcvs(); track $index) {
        @let id = vcv.variationId;
        @let effects = vcv.effects ?? [];
        <li>
          <div class="flex justify-between gap-2">
            <app-popup-variant-link [variant]="vcv" />
            <app-external-link
              class="shrink-0"
              [href]="ncbi + '/clinvar/variation/' + id + '/'"
              [title]="'View variant ' + id + ' on NCBI'"
            >
              source
            </app-external-link>
          </div>
          @if (effects.length > 0) {
            <div class="text-muted capitalize">
              @for (effect of unfolded().has(id) ? effects : effects.slice(0, 1); track $index) {
                <p>{{ effectText(effect) }}</p>
              }
              @if (effects.length > 1) {
                <button
                  type="button"
                  class="link-hover link link-primary capitalize"
                  [attr.aria-expanded]="unfolded().has(id)"
                  (click)="toggle(id)"
                >
                  {{ unfolded().has(id) ? 'show less' : 'show other transcripts (+' + (effects.length - 1) + ')' }}
                </button>
              }
            </div>
          }
          <p class="flex flex-wrap items-center gap-x-2">
            <span
              class="tag whitespace-normal inset-ring inset-ring-current/25"
              [class]="classTones[vcv.clinicalSignificanceGuessed ?? ''] ?? 'text-muted'"
            >
              {{ text(vcv.clinicalSignificance) }}
            </span>
            <span role="img" class="text-sm text-amber" [title]="text(vcv.clinicalReviewStatus)">
              {{ reviewStars(vcv.clinicalReviewStatus) }}
            </span>
          </p>
          @if (vcv.clinicalDiseaseName) {
            <p><span class="text-muted">Disease:</span> {{ text(vcv.clinicalDiseaseName) }}</p>
          }
          @for (other of otherClassifications(vcv); track other.heading) {
            <div class="rounded-field bg-base-200 px-2 py-1.5">
              <h4 class="font-semibold">{{ other.heading }}</h4>
              <p><span class="text-muted">Sig: </span>{{ text(other.significance) }}</p>
              <p><span class="text-muted">Disease: </span>{{ text(other.disease) }}</p>
            </div>
          }
        </li>
      }
    </app-position-card>
  `,
})
export class ClinvarDetailsPopup {
  readonly vcvs = input.required<readonly ClinvarVcvEntry[]>();
  /** The summary's note. */
  readonly note = input<string>();
  readonly position = input<ScreenPoint>();
  readonly closeOutput = output();

  /**
   * Kept by `variationId` and not by row, so a record stays unfolded when the list is reordered.
   * Rows that share an id unfold together.
   */
  protected readonly unfolded = signal<ReadonlySet<string>>(new Set());
  /**
   * The template appends a path that begins with a slash, so this base must not end in one.
   */
  protected readonly ncbi = environment.outsideResources.ncbi;
  protected readonly classTones = CLASS_TONES;
  protected readonly foundEntries = foundEntries;
  protected readonly reviewStars = reviewStars;
  protected readonly effectText = clinvarEffectText;
  protected readonly text = clinvarText;

  protected toggle(variationId: string): void {
    // The set is copied because a signal compares by identity: changing the old set and setting it
    // again would not update the view.
    const ids = new Set(this.unfolded());
    // `delete` tells whether the id was there, so one call folds an open record or shows that a
    // closed one must be added. From {1}, toggling 2 gives {1, 2}, and toggling 1 then gives {2}.
    if (!ids.delete(variationId)) ids.add(variationId);
    this.unfolded.set(ids);
  }

  /**
   * The disease decides whether a classification is listed: a significance without one is left
   * out, whereas a disease without a significance is shown with `N/A` from `clinvarText`. The
   * headings serve as track keys and must differ.
   */
  protected otherClassifications(vcv: ClinvarVcvEntry) {
    return [
      { heading: 'Oncology Data', significance: vcv.oncology, disease: vcv.oncologyDiseaseName },
      { heading: 'Pharmacogenomics (SCI) Data', significance: vcv.sci, disease: vcv.sciDiseaseName },
    ].filter(({ disease }) => disease);
  }
}
