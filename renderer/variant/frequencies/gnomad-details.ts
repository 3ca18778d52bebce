/*
 * Shows one gnomAD release as a collapsible block, with the main row in the summary and the
 * subpopulations, warnings and carriers' charts inside. All of it comes from the `block` input;
 * the only state kept here is whether the block is open. That state goes both ways: the signal
 * sets the element, and the element's toggle event writes back to the signal.
 */
import { Component, input, linkedSignal } from '@angular/core';
import { CustomDecimalPipe } from '../../frame/format/number-pipes';
import { Notice } from '../../frame/widgets/notice';
import { AgeDistributionChartComponent } from './age-distribution-chart';
import { AlleleBalanceChartComponent } from './allele-balance-chart';
import type { GnomadBlock } from './frequency-rows';
import { PopulationList } from './population-list';

/** One release of gnomAD, which opens to its subpopulations and its carriers. */
@Component({
  selector: 'app-gnomad-details',
  imports: [AgeDistributionChartComponent, AlleleBalanceChartComponent, CustomDecimalPipe, Notice, PopulationList],
  host: { class: 'block' },
  template: `
    @let carriers = block().carriers;
    @let isExomes = carriers?.set === 'exomes';
    <details #details [open]="isOpen()" (toggle)="isOpen.set(details.open)">
      <summary class="flex flex-wrap items-baseline gap-x-3 hover:bg-base-200" [class.bg-base-200]="isOpen()">
        <app-population-list [rows]="[block().main]" />
        @if (block().main.AF) {
          <span class="mb-0.5 rounded-field border border-line-strong px-1.5 text-xs">show subpopulations</span>
        }
        @if (carriers?.skewPValue !== undefined) {
          <app-notice tone="warning" class="my-1 w-full">
            ⚠️ The allele balance in gnomAD version 4 {{ isExomes ? 'Exomes' : 'Genomes' }} is significantly skewed from
            the expected value of 0.5.
          </app-notice>
        }
      </summary>
      <div class="space-y-2 pb-2">
        <app-population-list class="border-l pl-3" [rows]="block().subpopulations" />
        @if (carriers) {
          @if (carriers.skewPValue !== undefined) {
            <app-notice tone="warning">
              @if (isExomes) {
                ⚠️ The allele balance in gnomAD4 Exomes is highly skewed from 0.5
              } @else {
                ⚠️ The allele balance in gnomAD version 4 Genomes is significantly skewed from the expected value of
                0.5.
              }
              (p-value = {{ carriers.skewPValue | customDecimal: 6 }}), which strongly suggests a high chance of
              mosaicism in these individuals.
            </app-notice>
          }
          <div class="grid items-start gap-2 @3xl:grid-cols-2">
            @if (carriers.alleleBalance; as data) {
              <app-allele-balance-chart [data]="data" />
            }
            @if (carriers.hetAges || carriers.homAges) {
              @if (isExomes) {
                <app-age-distribution-chart
                  [exomeHetData]="carriers.hetAges ?? []"
                  [exomeHomData]="carriers.homAges ?? []"
                />
              } @else {
                <app-age-distribution-chart
                  [genomeHetData]="carriers.hetAges ?? []"
                  [genomeHomData]="carriers.homAges ?? []"
                />
              }
            }
          </div>
        }
      </div>
    </details>
  `,
})
export class GnomadDetails {
  /**
   * A `skewPValue` of null still warns; only undefined means that there is no skew to report. A
   * main AF of 0 or none removes the "show subpopulations" hint, but the block can still be
   * opened. Carriers whose set is not "exomes" are worded and charted as genomes, and the age
   * chart appears as soon as either the het or the hom ages exist.
   */
  readonly block = input.required<GnomadBlock>();

  /**
   * Falls back to closed whenever another block object arrives. The parent reuses this component
   * by index, so with a plain signal a block opened for one variant would stay open for the next.
   */
  protected readonly isOpen = linkedSignal({ source: this.block, computation: () => false });
}
