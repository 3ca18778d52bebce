/*
 * Shows a card with the cBioPortal variants at one position: the change, its counts and, where an
 * entry has them, a level with its reason, allele fractions and rankings. Absent details leave no
 * gap, because `fractionsText` then returns an empty text and `rankingsOf` fewer lists, for which
 * the template draws nothing. The popup does not hide itself: it passes the card's close event on
 * through `closeOutput`, and its owner has to act on it.
 */
import { Component, input, output } from '@angular/core';
import type { CbioportalEntry } from '#shared/region-data';
import { counted } from './popup-texts';
import { PositionCard } from './position-card';

const SHOWN_OF_A_RANKING = 5;
/**
 * The keys are values of `o4Level`. `none` has no tone, since the template skips that level before
 * it looks one up.
 */
const LEVEL_TONES = {
  supporting_low: 'text-info',
  supporting: 'text-warning',
  supporting_high: 'text-likely-pathogenic',
  moderate: 'text-pathogenic',
};

@Component({
  selector: 'app-cbioportal-details-popup',
  imports: [PositionCard],
  template: `
    <app-position-card
      class="w-96 border-hue-6"
      heading="cBioPortal Variants"
      closeLabel="Close"
      [summary]="counted(entries().length, 'variant') + ' at this position'"
      (closed)="closeOutput.emit()"
    >
      @for (entry of entries(); track $index) {
        <li>
          <p class="font-mono font-medium">{{ entry.chr }}:{{ entry.pos }} {{ entry.ref }}>{{ entry.alt }}</p>
          <p class="flex flex-wrap gap-1">
            <span class="tag text-hue-6">{{ counted(entry.sampleCount, 'sample') }}</span>
            @if (entry.patientCount != null) {
              <span class="tag text-hue-6">{{ counted(entry.patientCount, 'patient') }}</span>
            }
            <span class="tag text-muted">{{ counted(entry.studyCount, 'study', 'studies') }}</span>
            <span class="tag text-muted">{{ counted(entry.cancerTypeCount, 'cancer type') }}</span>
          </p>
          @if (entry.o4Level && entry.o4Level !== 'none') {
            <p><span class="tag" [class]="levelTones[entry.o4Level]">{{ entry.o4Level }}</span> {{ entry.o4Reason }}</p>
          }
          @if (fractionsText(entry); as text) {
            <p>{{ text }}</p>
          }
          @for (ranking of rankingsOf(entry); track ranking.heading) {
            <div>
              <h4 class="eyebrow">{{ ranking.heading }}</h4>
              @for (item of ranking.items; track $index) {
                <p class="flex justify-between gap-3">
                  {{ item.name }} <span class="shrink-0 font-medium">{{ item.count }}</span>
                </p>
              }
            </div>
          }
        </li>
      }
    </app-position-card>
  `,
})
export class CbioportalDetailsPopup {
  readonly entries = input.required<readonly CbioportalEntry[]>();
  readonly closeOutput = output();

  /**
   * A template reaches only members of its class, so the imported function and the constant are
   * exposed as fields.
   */
  protected readonly counted = counted;
  protected readonly levelTones = LEVEL_TONES;

  /**
   * The comparison with null also catches undefined but lets 0 through, so an average of 0 reads
   * `Avg VAF: 0.0%`. The maximum appears only beside an average.
   */
  protected fractionsText({ avgVaf, maxVaf }: CbioportalEntry): string {
    if (avgVaf == null) return '';
    return `Avg VAF: ${percent(avgVaf)}${maxVaf == null ? '' : ` · max ${percent(maxVaf)}`}`;
  }

  protected rankingsOf({ topCancers = [], topStudies = [] }: CbioportalEntry) {
    const cancers = topCancers.map(({ cancer_type, cancer_type_detailed, sample_count }) => ({
      name: cancer_type_detailed ? `${cancer_type} · ${cancer_type_detailed}` : cancer_type,
      count: sample_count,
    }));
    // A study with an empty name falls back to its id as well, which `??` would not do.
    const studies = topStudies.map((study) => ({
      name: study.study_name || study.study_id,
      count: study.sample_count,
    }));
    // Nothing is sorted here, so the lists must arrive with the highest rank first. A ranking
    // without items is dropped, or its heading would stand alone. The headings are also the
    // template's track keys and must differ.
    return [
      { heading: 'Top cancers', items: cancers.slice(0, SHOWN_OF_A_RANKING) },
      { heading: 'Top studies', items: studies.slice(0, SHOWN_OF_A_RANKING) },
    ].filter(({ items }) => items.length > 0);
  }
}

/**
 * Takes a fraction, not a percentage: 0.1234 becomes `12.3%`.
 */
const percent = (fraction: number) => `${(fraction * 100).toFixed(1)}%`;
