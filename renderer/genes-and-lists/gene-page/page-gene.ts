/*
 * Turns a query and a genome into the state behind a single gene's page. Both arrive as inputs and
 * go as signals into GeneSearch, whose gene() result the links are computed from. The links draw
 * their addresses from geneAddresses and leave out resources for which the gene has no id. While
 * the search holds no gene, the list of links is empty.
 */
import { JsonPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { environment } from '../../frame/boot/environment';
import { Mark } from '../../frame/genetics/mark';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { JsonLdComponent } from '../../frame/widgets/json-ld';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { ClinvarFilters } from '../gene-clinvar/clinvar-filters';
import { GeneClinvarStatistics } from '../gene-clinvar/gene-clinvar-statistics';
import { CitedSource } from '../gene/cited-source';
import { geneAddresses } from '../gene/gene-addresses';
import { GeneDbnsfp } from '../gene/gene-dbnsfp';
import { GeneGnomad } from '../gene/gene-gnomad';
import { GeneMutationViewer } from '../gene/gene-mutation-viewer';
import { GeneSearch } from '../gene/gene-search';
import { GeneSearchState } from '../gene/gene-search-state';
import { geneSubtitle } from '../gene/gene-subtitle';
import { GenePenetranceEditor } from '../penetrance/gene-penetrance-editor';
import { GeneTranscripts } from './gene-transcripts';

@Component({
  selector: 'app-page-gene',
  imports: [
    CitedSource,
    ExternalLinkComponent,
    GeneClinvarStatistics,
    GeneDbnsfp,
    GeneGnomad,
    GeneMutationViewer,
    GenePenetranceEditor,
    GeneSearchState,
    GeneTranscripts,
    JsonLdComponent,
    JsonPipe,
    Mark,
    Page,
    Section,
  ],
  host: { class: 'block' },
  templateUrl: './page-gene.component.html',
})
export class PageGeneComponent {
  readonly query = input('');
  readonly genome = input('hg38');

  protected readonly kwt = environment.kwt;
  /**
   * The signals are passed, not their values, because the inputs still hold their defaults while
   * the class is constructed. Field initializers run in order, so query and genome must stay above
   * this.
   */
  protected readonly search = new GeneSearch(this.query, this.genome);
  protected readonly filters = new ClinvarFilters();
  /**
   * A template reaches members of its class, not imports, so the functions are held as fields.
   */
  protected readonly geneAddresses = geneAddresses;
  protected readonly geneSubtitle = geneSubtitle;

  protected readonly links = computed(() => {
    const gene = this.search.gene()?.gene;
    if (!gene) return [];
    const to = geneAddresses(gene);
    // The texts are built before anything is left out: without an ncbiId the text is
    // "NCBI:undefined", but its href is missing too, so the entry is dropped at the end.
    return [
      { text: gene.ensemblId, href: to.ensembl },
      { text: `NCBI:${gene.ncbiId}`, href: to.ncbi },
      { text: gene.omimId ? `OMIM:${gene.omimId}` : 'OMIM', href: to.omim },
      { text: `HGNC:${gene.hgncId}`, href: to.hgnc },
      { text: `Uniprot:${gene.uniprotId}`, href: to.uniprot },
      { text: 'AlphaFold', href: to.alphaFold },
      { text: 'GenCC', href: to.genCc },
      { text: 'jax', href: to.mgi },
      { text: 'Sfari', href: to.sfari },
      { text: 'GnomAD', href: to.gnomad },
      { text: 'Pubmed', href: to.pubmed },
      { text: 'ClinVar', href: to.clinvar },
    ].flatMap(({ text, href }) => (href ? { text, href } : []));
  });
}
