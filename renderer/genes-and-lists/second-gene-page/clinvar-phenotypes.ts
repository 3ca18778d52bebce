/*
 * Lists the phenotypes that a gene's ClinVar summary names, each with its count. The summary is
 * turned into a full list, of which the first few are shown until the reader asks for all. The
 * button that switches between the two appears only if the list is longer than the limit.
 */
import { Component, computed, input, model } from '@angular/core';
import type { ClinvarGeneSummary } from '#shared/gene-page';
import { Section } from '../../frame/widgets/section';
import { phenotypesByCount } from './gene-summary';

const clinvarPhenotypesInitialLimit = 8;

@Component({
  selector: 'app-clinvar-phenotypes',
  imports: [Section],
  host: { class: 'block' },
  template: `
    <app-section heading="ClinVar Phenotypes" [subtitle]="summary()?.scope && 'Of the installed part of ClinVar.'">
      <ul class="space-y-1">
        @for (one of visibleClinvarPhenotypes(); track one.phenotype) {
          <li class="flex justify-between gap-2">
            <span class="truncate" [title]="one.phenotype">{{ one.phenotype }}</span>
            <span class="tag text-muted">{{ one.count }}</span>
          </li>
        } @empty {
          <li class="text-muted">No annotated ClinVar phenotypes.</li>
        }
      </ul>
      @let count = computedClinvarPhenotypes().length;
      @if (count > limit) {
        <footer>
          <button type="button" class="btn btn-sm" (click)="showAll.set(!showAll())">
            {{ showAll() ? 'Show less' : 'Some entries hidden for brevity. Show all (' + count + ')' }}
          </button>
        </footer>
      }
    </app-section>
  `,
})
export class ClinvarPhenotypes {
  readonly summary = input<ClinvarGeneSummary>();
  /**
   * A model, so that a parent can bind it and keep or set the state from outside.
   */
  readonly showAll = model(false);

  protected readonly limit = clinvarPhenotypesInitialLimit;
  protected readonly computedClinvarPhenotypes = computed(() => phenotypesByCount(this.summary()));
  /**
   * An end of `undefined` makes `slice` take everything. With 9 phenotypes, 8 are shown beside a
   * button that offers all 9; with exactly 8, the whole list is shown and there is no button.
   */
  protected readonly visibleClinvarPhenotypes = computed(() =>
    this.computedClinvarPhenotypes().slice(0, this.showAll() ? undefined : this.limit),
  );
}
