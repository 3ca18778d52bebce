/*
 * Forms the root of the second gene page: it turns a query and a genome into a search and shares
 * the result with the sections. The search reads the two inputs as signals, and the transcripts
 * and identifiers are computed from the gene that it yields. State that should outlast a single
 * gene is kept in fields here and not in the sections, which are torn down between genes.
 */
import { JsonPipe } from '@angular/common';
import { Component, computed, input, signal } from '@angular/core';
import { environment } from '../../frame/boot/environment';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { JsonLdComponent } from '../../frame/widgets/json-ld';
import { Section } from '../../frame/widgets/section';
import { ClinvarFilters } from '../gene-clinvar/clinvar-filters';
import { GeneClinvarStatistics } from '../gene-clinvar/gene-clinvar-statistics';
import { geneAddresses } from '../gene/gene-addresses';
import { GeneDbnsfp } from '../gene/gene-dbnsfp';
import { GeneGnomad } from '../gene/gene-gnomad';
import { GeneMutationViewer } from '../gene/gene-mutation-viewer';
import { GeneSearch } from '../gene/gene-search';
import { GeneSearchState } from '../gene/gene-search-state';
import { geneSubtitle } from '../gene/gene-subtitle';
import { GenePenetranceEditor } from '../penetrance/gene-penetrance-editor';
import { ClinvarPhenotypes } from './clinvar-phenotypes';
import { DiseaseEvidence } from './disease-evidence';
import { GeneOntology } from './gene-ontology';
import { sortTranscripts } from './gene-summary';
import { PopulationLof } from './population-lof';
import { SummaryTiles } from './summary-tiles';
import { TranscriptsPanel } from './transcripts-panel';

/** The second design of the gene page, which sums the gene up before it goes into detail. */
@Component({
  selector: 'app-page-gene',
  imports: [
    ClinvarPhenotypes,
    DiseaseEvidence,
    ExternalLinkComponent,
    GeneClinvarStatistics,
    GeneDbnsfp,
    GeneGnomad,
    GeneMutationViewer,
    GeneOntology,
    GenePenetranceEditor,
    GeneSearchState,
    JsonLdComponent,
    JsonPipe,
    PopulationLof,
    Section,
    SummaryTiles,
    TranscriptsPanel,
  ],
  host: { class: '@container block' },
  templateUrl: './page-gene.component.html',
})
export class PageGeneComponent {
  readonly query = input('');
  readonly genome = input('hg38');

  protected readonly kwt = environment.kwt;
  /**
   * Takes the input signals themselves, not their current values, so the search can follow later
   * changes. Field initializers run from top to bottom, so query and genome have to be declared
   * above this line.
   */
  protected readonly search = new GeneSearch(this.query, this.genome);
  protected readonly geneAddresses = geneAddresses;
  protected readonly geneSubtitle = geneSubtitle;

  // Held here, since the sections go away between one gene and the next.
  protected readonly filters = new ClinvarFilters();
  /**
   * A choice made for one gene holds for the next: a list that was opened stays open until this is
   * set back.
   */
  protected readonly showAllClinvarPhenotypes = signal(false);
  protected readonly showAllGoEntries = signal(false);

  /**
   * Sorted once here, so whoever reads it gets the same order and the same leading transcript.
   * Without a gene, or without transcripts, the list is empty.
   */
  protected readonly transcripts = computed(() => sortTranscripts(this.search.gene()?.transcripts ?? []));

  protected readonly identifiers = computed(() => {
    const gene = this.search.gene()?.gene;
    // While no gene is there, no links are offered, so the addresses below are built from a real
    // record.
    if (!gene) return [];
    // This calls the imported function, not the field of the same name, which would need "this.".
    const to = geneAddresses(gene);
    const hgnc = `HGNC:${gene.hgncId}`;
    // Each entry pairs a visible id with an address. Several sites share one id, such as UniProt
    // and AlphaFold, and OMIM shows the symbol when the gene has no OMIM id.
    return [
      { label: 'Ensembl', text: gene.ensemblId, href: to.ensembl },
      { label: 'NCBI', text: gene.ncbiId, href: to.ncbi },
      { label: 'OMIM', text: gene.omimId || gene.symbol, href: to.omim },
      { label: 'HGNC', text: hgnc, href: to.hgnc },
      { label: 'UniProt', text: gene.uniprotId, href: to.uniprot },
      { label: 'AlphaFold', text: gene.uniprotId, href: to.alphaFold },
      { label: 'GenCC', text: hgnc, href: to.genCc },
      { label: 'JAX', text: gene.symbol, href: to.mgi },
      { label: 'SFARI', text: gene.symbol, href: to.sfari },
      { label: 'GnomAD', text: gene.symbol, href: to.gnomad },
      { label: 'PubMed', text: gene.symbol, href: to.pubmed },
      { label: 'ClinVar', text: gene.symbol, href: to.clinvar },
    ];
  });
}
