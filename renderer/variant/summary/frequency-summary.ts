/*
 * Picks one of four views of how common the variant is, and the order of the tests carries
 * meaning. A Mitomap frequency on chromosome M comes first, then the local populations if
 * missingData reports a data set, then the word Absent for M, and last the gnomAD lines. Absent
 * may be claimed only after missing() has come back empty, or a data set that is not there would
 * read as a variant that was not found. Everything is derived from the one variant input.
 */
import { Component, computed, input } from '@angular/core';
import { StandardAnnotationField as Field } from '#shared/standard-annotation-field';
import type { VariantSearchResult } from '#shared/variant-record';
import { missingData } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { annotatedNumber, annotatedText } from '../record-facts';
import { FREQUENCY_THRESHOLDS } from '../values/display-frequency';
import { NumericValueComponent } from '../values/numeric-value';

/** What the Frequency box holds. */
@Component({
  selector: 'app-frequency-summary',
  imports: [NotInstalled, NumericValueComponent],
  template: `
    @let mito = variant().details?.mito;
    @let gnomad = this.gnomad();
    @if (chromosome() === 'M' && mito?.afMito !== undefined) {
      Mitomap GenBank: <b>𝑓</b>&ngsp;
      <app-numeric-value
        [value]="mito?.afMito"
        [precision]="2"
        [threshold_benign]="0.01"
        [threshold_pathogenic]="0.0001"
      />
      ( AC: <app-numeric-value [value]="mito?.acMito" [threshold_benign]="50" [threshold_pathogenic]="3" /> )
    } @else if (missing(); as dataSet) {
      @for (population of populations().slice(0, shownPopulations); track $index) {
        <p class="flex justify-between gap-2">
          <span class="truncate" [title]="population.name">{{ population.name }}</span>
          <app-numeric-value
            [value]="population.af"
            [precision]="3"
            [threshold_benign]="thresholds.benign"
            [threshold_pathogenic]="thresholds.pathogenic"
          />
        </p>
      } @empty {
        <app-not-installed [dataSet]="dataSet"
          >Population frequencies are not part of this installation.</app-not-installed
        >
      }
      @if (populations().length > shownPopulations) {
        <p class="text-xs text-faint">The highest of {{ populations().length }}</p>
      }
    } @else if (chromosome() === 'M') {
      Mitomap GenBank: <span class="text-pathogenic">Absent</span>
    } @else {
      @if (gnomad.mnv !== undefined) {
        <p>
          GnomAD MNV: <b>𝑓</b>&ngsp;
          <app-numeric-value
            [value]="gnomad.mnv"
            [precision]="2"
            [threshold_benign]="0.05"
            [threshold_pathogenic]="0.05"
          />
        </p>
      }
      @for (set of gnomad.sets; track $index; let isGenomes = $first) {
        @if (set.af !== undefined) {
          <p>
            @if (isGenomes) {
              Genomes: <b>𝑓</b>&ngsp;
            } @else {
              Exomes <b>𝑓</b>:
            }
            <app-numeric-value
              [value]="set.af"
              [precision]="2"
              [threshold_benign]="0.05"
              [threshold_pathogenic]="0.05"
            />
            ( <app-numeric-value [value]="set.hom" [threshold_benign]="4" [threshold_pathogenic]="3" />
            {{ isGenomes ? 'hom.,' : 'hom.' }}
            @if (chromosome() === 'X' || chromosome() === 'Y') {
              <app-numeric-value [value]="set.hem" [threshold_benign]="4" [threshold_pathogenic]="3" />
              {{ isGenomes ? 'hem.,' : 'hem.' }}
            }
            {{ isGenomes ? 'cov: ' + gnomad.depth : '' }})
          </p>
        } @else if (isGenomes) {
          <p>Genomes: not found (cov: {{ gnomad.depth }})</p>
        }
      }
      @if (gnomad.failed) {
        <p class="text-warning">Failed GnomAD Quality Control</p>
      }
    }
  `,
})
export class FrequencySummary {
  readonly variant = input.required<VariantSearchResult>();

  protected readonly thresholds = FREQUENCY_THRESHOLDS;
  /**
   * The cut is made in the template, not in populations(), so that the full count is still known:
   * with five populations three are listed, followed by "The highest of 5". With three or fewer
   * that line is left out.
   */
  protected readonly shownPopulations = 3;
  /**
   * Undefined when the record has no position. The tests for M, X and Y then all fail, so such a
   * record is treated like one on a numbered chromosome and shows no hemizygous counts.
   */
  protected readonly chromosome = computed(() => this.variant().position?.chr);
  /**
   * The data set in question depends on the chromosome: mitomap for M, frequencies for the rest,
   * including an unknown chromosome. The result is also handed to the not-installed note, which
   * appears when there is no population to list.
   */
  protected readonly missing = computed(() =>
    missingData(this.variant(), this.chromosome() === 'M' ? 'mitomap' : 'frequencies'),
  );

  /** The highest first: one population in which it is common speaks against a rare disease. */
  protected readonly populations = computed(() => {
    // ExAC comes from the dbNSFP details, not from the local populations, and joins them here as
    // one more entry so that it is ranked with the others.
    const { model, details } = this.variant();
    // The loose comparison drops null and undefined but keeps a frequency of 0. Dropping them
    // first also means that the sort subtracts numbers only. Populations with 0.01 and no value,
    // plus ExAC at 0.2, give ExAC 0.2 and then 0.01. The sort works in place, but on the new array
    // from flatMap, so the record keeps its order.
    return [...(model?.localPopulations ?? []), { name: 'ExAC', af: details?.dbnsfp?.exAC_AF }]
      .flatMap(({ name, af }) => (af == null ? [] : { name, af }))
      .sort((a, b) => b.af - a.af);
  });

  /**
   * The template tells the two sets apart by position alone: the first is labelled genomes, the
   * other exomes, so swapping them would swap the labels. Genomes without a frequency still get a
   * "not found" line with the coverage, while exomes without one get no line.
   */
  protected readonly gnomad = computed(() => {
    const number = (key: Field) => annotatedNumber(this.variant(), key);
    const text = (key: Field) => annotatedText(this.variant(), key);
    // A filter counts as failed only if it holds some text other than PASS. PASS for genomes with
    // no filter for exomes is no failure; PASS for one and any other text for the other is.
    return {
      mnv: number(Field.AfGnomadMnvCodingHg38),
      sets: [
        {
          af: number(Field.AfGnomadGenomes4),
          hom: number(Field.NhomaltGnomadGenomes4),
          hem: number(Field.AcXyGnomadGenomes4),
        },
        {
          af: number(Field.AfGnomadExomes4),
          hom: number(Field.NhomaltGnomadExomes4),
          hem: number(Field.AcXyGnomadExomes4),
        },
      ],
      depth: text(Field.GnomadMedianDepth),
      failed: [Field.FilterGnomadGenomes4, Field.FilterGnomadExomes4]
        .map(text)
        .some((filter) => filter && filter !== 'PASS'),
    };
  });
}
