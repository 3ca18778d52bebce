/*
 * Builds a line of links for the gene of a transcript effect: first the application's own gene
 * page, then outside databases searched by symbol. An effect without a gene symbol shows nothing
 * at all.
 */
import { Component, computed, input } from '@angular/core';
import type { TranscriptEffect } from '#shared/variant-record';
import { InternalLink } from '../../notebook/layout/internal-link';
import { LinkList } from './link-list';
import { outside } from './outside-address';

@Component({
  selector: 'app-gene-links',
  imports: [InternalLink, LinkList],
  host: { class: 'block' },
  template: `
    @if (geneEff().geneSymbol; as symbol) {
      <app-link-list [label]="symbol + ' links:'" [links]="links()">
        <span><a class="link link-primary link-hover" [appInternalLink]="['/gene', 'hg38', symbol]">Mirevo</a></span>
      </app-link-list>
    }
  `,
})
export class GeneLinksComponent {
  readonly geneEff = input.required<TranscriptEffect>();

  /**
   * The empty default for the symbol only satisfies the types, as the template reads `links` only
   * once a symbol exists. GenCC is found by its HGNC number instead of the symbol and is left out
   * without one. `LinkList` tracks by label, so each label has to stay unique.
   */
  protected readonly links = computed(() => {
    const { geneSymbol: symbol = '', hgncId } = this.geneEff();
    return [
      {
        label: 'OMIM',
        href: outside('omim')`/search?index=entry&sort=score+desc%2C+prefix_sort+desc&limit=10&search=${symbol}`,
      },
      { label: 'Decipher', href: outside('decipher')`/gene/${symbol}/overview/protein-genomic-info` },
      { label: 'PubMed', href: outside('pubmed')`/?term=${symbol}` },
      { label: 'NCBI', href: outside('ncbi')`/gene/?term=${symbol}` },
      { label: 'JAX', href: outside('mgi')`/searchtool/Search.do?query=${symbol}&submit=Quick+Search` },
      { label: 'SFARI', href: outside('sfari')`/database/human-gene/${symbol}` },
      { label: 'GnomAD', href: outside('gnomad')`/gene/${symbol}` },
      ...(hgncId ? [{ label: 'GenCC', href: outside('genCc')`/genes/HGNC:${hgncId}` }] : []),
      { label: 'oncoKB', href: outside('oncoKb')`/gene/${symbol}` },
    ];
  });
}
