/*
 * Draws one row of the table of counts, with a cell for each significance class and a sum at the
 * end. The counts come from the histogram input, and the fullest cell sets the scale for shading
 * the others. Opening a cell offers a ClinVar search, if there is one, and a button that emits the
 * class code. That code is in upper case, whereas filterClinvarVariants compares with lower-case
 * ones.
 */
import { Component, computed, input, output } from '@angular/core';
import type { SignificanceCounts } from '#shared/gene-page';
import { environment } from '../../frame/boot/environment';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { bg, clinvar_link } from './counts-by-type';
import { SIGNIFICANCE_CLASSES } from './significance-classes';

/** Even the fullest cell is only tinted, so that its count and links stay legible. */
const tint = (colour: string) => `color-mix(in srgb, ${colour} 24%, transparent)`;

/**
 * The component sits on a native tr, so its th and td are direct children of the row, as a table
 * requires.
 */
@Component({
  selector: 'tr[app-pathogenicity-table-row]',
  imports: [ExternalLinkComponent, HelpIconComponent],
  template: `
    <th scope="row" class="align-top font-medium">
      {{ name() }}
      @if (help()) {
        <sup><app-help-icon>{{ help() }}</app-help-icon></sup>
      }
    </th>
    @for (cell of cells(); track cell.code) {
      <td class="text-right align-top" [style.background]="cell.shade">
        <details>
          <summary class="link block min-h-5 font-medium" [attr.aria-label]="cell.spoken">
            {{ cell.count }}
          </summary>
          <div class="flex flex-col items-end text-xs leading-5">
            @if (cell.link) {
              <app-external-link [href]="ncbi + cell.link">clinvar</app-external-link>
            }
            <button type="button" class="link text-right link-primary link-hover" (click)="filterSet.emit(cell.code)">
              show in table
            </button>
          </div>
        </details>
      </td>
    }
    <td class="text-right align-top font-semibold">{{ sum() }}</td>
  `,
})
export class PathogenicityTableRow {
  readonly name = input.required<string>();
  readonly gene = input<string>();
  readonly type = input<string>();
  readonly histogram = input<SignificanceCounts>();
  readonly help = input<string>();
  /** "P", "LP", "US", "LB" or "B". */
  readonly filterSet = output<string>();

  /**
   * The link of a cell begins with a slash and is appended to this as it is.
   */
  protected readonly ncbi = environment.outsideResources.ncbi;
  /**
   * Missing counts become 0 here for the sum and the largest count. The cells read the histogram
   * again to tell a missing count from a real 0.
   */
  private readonly counts = computed(() => SIGNIFICANCE_CLASSES.map(({ member }) => this.histogram()?.[member] ?? 0));
  /**
   * Needs no starting value, because the list has one entry per class and is never empty.
   */
  protected readonly sum = computed(() => this.counts().reduce((sum, count) => sum + count));
  private readonly max = computed(() => Math.max(...this.counts()));

  protected readonly cells = computed(() =>
    SIGNIFICANCE_CLASSES.map(({ member, code, label, colour }) => {
      // Stays undefined if the class was not counted: the cell is then blank and is read out as
      // "not counted", while a real 0 is shown.
      const count = this.histogram()?.[member];
      return {
        code,
        count,
        spoken: `${label} ${this.name()}: ${count ?? 'not counted'}`,
        shade: bg(count, this.max(), tint(colour)),
        link: count ? clinvar_link(this.gene(), this.type(), code) : undefined,
      };
    }),
  );
}
