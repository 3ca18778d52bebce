/*
 * Lists the genes named by the variant's effects, each with its description, GenCC diseases and
 * links. The effects decide which genes appear; gene data and GenCC lists are only joined to them,
 * so a gene found in those alone is not shown. When no gene results, missingData decides what is
 * said: not looked up, none among the installed genes, or nothing below the heading.
 */
import { Component, computed, input } from '@angular/core';
import type { VariantSearchResult } from '#shared/variant-record';
import { Mark } from '../../frame/genetics/mark';
import { InternalLink } from '../../notebook/layout/internal-link';
import { GeneLinksComponent } from '../links/gene-links';
import { missingData } from '../missing-data';
import { distinctGenes } from '../record-facts';
import { GenccCarrierListComponent } from './gencc-carrier-list';

@Component({
  selector: 'app-genes-affected',
  imports: [GenccCarrierListComponent, GeneLinksComponent, InternalLink, Mark],
  template: `
    <h3>Genes affected</h3>
    <ul class="space-y-2">
      @for (gene of genes(); track $index) {
        @let symbol = gene.effect.geneSymbol;
        <li>
          <p>
            <a class="link link-primary link-hover" [appInternalLink]="['/gene/hg38', symbol]"
              ><app-mark kind="gene" [value]="symbol"
            /></a>
            @if (gene.effect.hgncId; as number) {
              <span class="text-muted"> (HGNC:{{ number }}){{ gene.data ? ':' : '' }}</span>
            }
            @if (gene.data?.description; as description) {
              ({{ description }})
            }
            {{ gene.data?.summary }}
          </p>
          @if (gene.carriers.length > 0) {
            <p class="mt-1 font-medium">{{ symbol }} Gene-Disease associations (from GenCC):</p>
            <app-gencc-carrier-list class="mb-1" [carriers]="gene.carriers" />
          }
          <app-gene-links class="text-xs" [geneEff]="gene.effect" />
        </li>
      } @empty {
        @if (missingData(variant(), 'genes'); as dataSet) {
          <li class="text-faint" [title]="dataSet.note">
            {{ dataSet.state === 'none' ? 'Not looked up' : 'None of the installed genes lies here.' }}
          </li>
        }
      }
    </ul>
  `,
})
export class GenesAffected {
  readonly variant = input.required<VariantSearchResult>();

  /**
   * A template can call only members of its class, so the imported function is held in a field.
   */
  protected readonly missingData = missingData;
  protected readonly genes = computed(() => {
    const { details, genes, model } = this.variant();
    // Gene data is matched by HGNC id if the effect has one, and by symbol only if it has none; a
    // failed id is not tried again by symbol. An effect with id 5 and symbol A thus takes the data
    // with id 5 even if that is filed under symbol B. GenCC is matched by id alone, and the test
    // for a present id keeps two missing ids from counting as equal. The fallback to an empty
    // array lets the template read the length directly.
    return distinctGenes(details?.effects ?? []).map((effect) => ({
      effect,
      data: genes?.find(({ hgnc, symbol }) => (effect.hgncId ? hgnc === effect.hgncId : symbol === effect.geneSymbol)),
      carriers: model?.geneCcs?.filter(({ hgncId }) => hgncId && hgncId === effect.hgncId) ?? [],
    }));
  });
}
