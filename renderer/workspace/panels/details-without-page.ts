/*
 * Lays out a variant that has no page of its own: the reason, a table of its places with the genes
 * at each, and the properties that have a value. The genes come from one annotation request per
 * place and are matched to the table rows by index. The place and the properties show at once,
 * while the gene cells go from a spinner to links, to a note that none is known, or to an error
 * text.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { assemblyName } from '../../notebook/record/variant-origins';
import type { DetailLine } from '../../notebook/view/detail-lines';
import { InternalLink } from '../../notebook/layout/internal-link';
import type { VariantWithoutPage } from '../../table/rows/without-page';
import { symbolOf } from '../../variant/cnv/gene-urgency';
import { CnvService } from '../../variant/cnv/cnv-service';
import { PropertiesTable } from './properties-table';

/** What is known of a variant that no page can describe: why, where it lies, in which genes, and what its row says. */
@Component({
  selector: 'app-details-without-page',
  imports: [InternalLink, PropertiesTable],
  host: { class: 'flex flex-col gap-3 pt-3' },
  template: `
    <p class="px-4">{{ variant().reason }}</p>
    <table class="list-table dense">
      <thead>
        <tr>
          <th class="w-2/5">Place</th>
          <th>Coding genes on {{ assemblyName(genome()) }}</th>
        </tr>
      </thead>
      <tbody>
        @for (place of variant().places; track $index) {
          <tr>
            <td class="font-mono text-xs">{{ place.chr }}:{{ place.pos }}</td>
            <td>
              @if (genes.hasValue()) {
                @for (symbol of genes.value()[$index]; track symbol) {
                  <a class="mr-2 link link-primary link-hover" [appInternalLink]="['/gene', genome(), symbol]">{{
                    symbol
                  }}</a>
                } @empty {
                  <span class="text-muted">None known</span>
                }
              } @else if (genes.error()) {
                <span class="text-muted">Could not be looked up</span>
              } @else {
                <span class="loading loading-xs loading-spinner text-muted"></span>
              }
            </td>
          </tr>
        }
      </tbody>
    </table>
    <app-properties-table [properties]="filled()" />
  `,
})
export class DetailsWithoutPage {
  readonly variant = input.required<VariantWithoutPage>();
  readonly genome = input.required<string>();
  readonly properties = input.required<readonly DetailLine[]>();

  /**
   * Imported functions are out of a template's reach, so this one is handed on as a member.
   */
  protected readonly assemblyName = assemblyName;
  /**
   * Drops lines without a value, so PropertiesTable shows its empty message when nothing is left.
   */
  protected readonly filled = computed(() => this.properties().filter(({ value }) => value));

  private readonly cnvService = inject(CnvService);

  /** Of each place. */
  protected readonly genes = resource({
    // A change of variant or genome starts the lookup again, and the cells show the spinner until
    // the new answer is there.
    params: () => ({ places: this.variant().places, genome: this.genome() }),
    // Promise.all keeps the order of the places whichever answer comes first, and the template
    // relies on that when it reads the genes by $index. One failed request fails the whole
    // resource, so each row then says that the lookup failed.
    loader: ({ params: { places, genome } }) =>
      Promise.all(
        places.map(async ({ chr, pos }) => {
          // A place is a single position, so it is asked for as a range that starts and ends
          // there: 2:29223528 becomes start 29223528 and end 29223528.
          const { annotations } = await this.cnvService.annotate({ chr, start: pos, end: pos, genome });
          // An answer without annotations or without genes counts as an empty list, which the
          // template words as none known and not as an error.
          return (annotations?.overlappedGenes ?? []).map(symbolOf);
        }),
      ),
  });
}
