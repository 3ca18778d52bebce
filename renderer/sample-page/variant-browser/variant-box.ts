/*
 * Shows one result row as a compact card: verdict and points on the left, then gene, genotype and
 * protein or coding change, a grid of titled facts, and a closing line of text. The row arrives as
 * a signal input, and the texts are derived from it through one helper, so a new row refreshes the
 * whole card without further code.
 */
import { Component, computed, input } from '@angular/core';
import { Mark } from '../../frame/genetics/mark';
import { cellText } from '../../table/dataframe/dataframe-cells';
import type { LooseRow } from '../../table/in-memory/row-matching';
import { LOCALIZATION } from './browser-columns';
import { factText, getAbbreviation } from './row-facts';

/** One row of a result file as a card. */
@Component({
  selector: 'app-variant-box',
  imports: [Mark],
  host: { class: 'panel block p-3 wrap-anywhere' },
  template: `
    <div class="flex gap-4">
      <div class="flex w-12 shrink-0 flex-col items-center">
        <app-mark kind="significance" [value]="text('acmg_verdict')" [text]="abbreviation()" />
        {{ text('acmg_points') }}
      </div>
      <div class="flex w-48 shrink-0 flex-col items-start">
        <app-mark kind="gene" class="text-title" absent="" [value]="text('gene')" />
        <app-mark kind="genotype" absent="" [value]="text('gt')" />
        <app-mark kind="hgvs" absent="" [value]="text('hgvs_p') || text('hgvs_c')" />
      </div>
      <dl class="facts flex-1 grid-cols-3 xl:grid-cols-6">
        @for (cell of cells; track cell.title) {
          <div>
            <dt>{{ cell.title }}</dt>
            <dd>{{ cell.column && text(cell.column) }}</dd>
          </div>
        }
      </dl>
    </div>
    <p class="mt-2 text-muted">{{ bottomLine() }}</p>
  `,
})
export class VariantBox {
  readonly variant = input.required<LooseRow>();

  /**
   * The titles serve as tracking keys in the template and must stay unique. An entry without a
   * column, such as "Actions", gets its heading and an empty cell, because the template asks for
   * text only where a column is given.
   */
  protected readonly cells = [
    { title: 'Frequency', column: 'AF_gnomad4' },
    { title: 'Quality', column: 'qual' },
    { title: 'Predictions', column: 'score_cadd' },
    { title: 'Phenotype', column: 'disease_hgmd' },
    { title: 'Inheritance', column: 'acmg_inheritance' },
    { title: 'Actions' },
  ];
  /**
   * Empty parts are dropped before joining, so no separator is left dangling: with no effects, the
   * locus and the criteria give "locus | criteria".
   */
  protected readonly bottomLine = computed(() =>
    [cellText(this.variant(), LOCALIZATION), this.text('acmg_effects'), this.text('acmg_criteria')]
      .filter(Boolean)
      .join(' | '),
  );
  /**
   * The mark receives the full verdict as its value and this short form as the text to show.
   */
  protected readonly abbreviation = computed(() => getAbbreviation(this.text('acmg_verdict')));

  /**
   * Reads the input signal at each call, which makes the computed fields above depend on the row.
   */
  protected text(column: string): string {
    return factText(this.variant(), column);
  }
}
