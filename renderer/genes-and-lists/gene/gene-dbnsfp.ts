/*
 * Shows what dbNSFP holds on a gene, in subsections that appear only when they have something to
 * say. scoresOf and, on request, biologyOf turn the flat record into Subsection objects, each
 * pairing what to show with the raw values that decide whether it is shown. The component joins
 * the two lists and filters them by those values, and the template draws what is left as tables or
 * lists of facts. Without data, a notice with the source takes the place of the section.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { DbnsfpGeneData } from '#shared/gene-page';
import { environment } from '../../frame/boot/environment';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Section } from '../../frame/widgets/section';
import { CitedSource } from './cited-source';
import { type Figures, FigureTable } from './figure-table';
import { formatSignificant as rounded } from './gene-figures';
import { MissingSection } from './missing-section';

/**
 * Either entries or a table is given; the template looks for the table first.
 */
interface Subsection {
  /**
   * It also tracks the subsection in the template's loop, so it must be unique in the joined list.
   */
  heading: string;
  /** It is shown when one of these is present, and not 0. */
  needs: unknown[];
  /**
   * The keys are the labels, shown in the order they are written; an undefined value still gets
   * its label, with nothing beside it.
   */
  entries?: Record<string, string | number | undefined>;
  table?: Figures;
}

/**
 * rounded gives three significant digits, or '' for a missing score; values passed on without it
 * keep the form they have in the data.
 */
function scoresOf(data: DbnsfpGeneData): Subsection[] {
  const { pRec, loFtool_score, rvis_EVS, rvis_percentile_EVS, phi, hipred, hipred_score, ghis } = data;
  // Kept together since these serve twice, as needs and as entries whose keys are the labels.
  const essentials = {
    essential_gene_CRISPR: data.essential_gene_CRISPR,
    essential_gene_CRISPR2: data.essential_gene_CRISPR2,
    essential_gene_gene_trap: data.essential_gene_gene_trap,
    gene_indispensability_pred: data.gene_indispensability_pred,
  };
  // needs takes the raw scores because rounded text would not do: a pRec of 0 becomes '0.00', a
  // non-empty string that would count as present.
  return [
    { heading: 'Recessive Scores', needs: [pRec], entries: { pRec: rounded(pRec) } },
    {
      heading: 'Intolerance Scores',
      needs: [loFtool_score, rvis_EVS, rvis_percentile_EVS],
      entries: { loftool: rounded(loFtool_score), rvis_EVS, rvis_percentile_EVS },
    },
    {
      heading: 'Haploinsufficiency Scores',
      needs: [phi, hipred, hipred_score, ghis],
      entries: { pHI: rounded(phi), hipred, hipred_score: rounded(hipred_score), ghis: rounded(ghis) },
    },
    {
      heading: 'Essentials',
      needs: [...Object.values(essentials), data.gene_indispensability_score],
      entries: { ...essentials, gene_indispensability_score: rounded(data.gene_indispensability_score) },
    },
    {
      heading: 'Gene Damage Prediction',
      needs: [data.gdp_all_mnd, data.gdp_all_pid, data.gdp_all_car],
      table: {
        columns: ['', 'All', 'Recessive', 'Dominant'],
        rows: [
          ['Mendelian', data.gdp_all_mnd, data.gdp_ar_mnd, data.gdp_ad_mnd],
          ['Primary Immunodeficiency', data.gdp_all_pid, data.gdp_ar_pid, data.gdp_ad_pid],
          ['Cancer', data.gdp_all_car, data.gdp_ar_car, data.gdp_ad_car],
        ],
      },
    },
  ];
}

function biologyOf(data: DbnsfpGeneData): Subsection[] {
  // One term from any of the three is enough to show them all.
  const ontology = {
    'Biological process': data.go_biological_process,
    'Cellular component': data.go_cellular_component,
    'Molecular function': data.go_molecular_function,
  };
  // For the two animals the gene name decides alone: a phenotype without one is not shown.
  return [
    {
      heading: 'Mouse Genome Informatics',
      needs: [data.mgi_mouse_gene],
      entries: { 'Gene name': data.mgi_mouse_gene, Phenotype: data.mgi_mouse_phenotype },
    },
    {
      heading: 'Zebrafish Information Network',
      needs: [data.zfin_zebrafish_gene],
      entries: {
        'Gene name': data.zfin_zebrafish_gene,
        'Affected structure': data.zfin_zebrafish_structure,
        'Phenotype tag': data.zfin_zebrafish_phenotype_tag,
        'Phenotype quality': data.zfin_zebrafish_phenotype_quality,
      },
    },
    { heading: 'Gene ontology', needs: Object.values(ontology), entries: ontology },
  ];
}

@Component({
  selector: 'app-gene-dbnsfp',
  imports: [CitedSource, ExternalLinkComponent, FigureTable, MissingSection, Section],
  host: { class: 'block' },
  template: `
    @if (data(); as data) {
      <app-section heading="dbNSFP">
        <app-cited-source actions name="dbNSFP" [href]="hosts.dbNsfp" />
        <dl class="facts grid-cols-1">
          @if (data.function_description) {
            <div>
              <dt>Function</dt>
              <dd>{{ data.function_description }}</dd>
            </div>
          }
          @if (data.disease_description) {
            <div>
              <dt>Disease</dt>
              <dd>{{ data.disease_description }}</dd>
            </div>
          }
          @if (withBiology() && data.pathway_ConsensusPathDB) {
            <div>
              <dt>Pathway</dt>
              <dd>
                {{ data.pathway_ConsensusPathDB }}
                <cite class="not-italic"
                  ><app-external-link [href]="hosts.consensusPathDb">(Consensus)</app-external-link></cite
                >
              </dd>
            </div>
          }
        </dl>
        @for (subsection of subsections(); track subsection.heading) {
          <h3 class="mt-4 mb-2 font-semibold">{{ subsection.heading }}</h3>
          @if (subsection.table) {
            <app-figure-table [of]="subsection.table" />
          } @else {
            <dl class="facts grid-cols-[repeat(auto-fit,minmax(11rem,1fr))]">
              @for (entry of entriesOf(subsection.entries ?? {}); track entry[0]) {
                <div>
                  <dt>{{ entry[0] }}</dt>
                  <dd>{{ entry[1] }}</dd>
                </div>
              }
            </dl>
          }
        }
      </app-section>
    } @else {
      <app-missing-section heading="dbNSFP">
        dbNSFP is not part of this installation. <app-cited-source name="dbNSFP" [href]="hosts.dbNsfp" />
      </app-missing-section>
    }
  `,
})
export class GeneDbnsfp {
  readonly data = input<DbnsfpGeneData>();
  /** Also pathways, model organisms and ontology terms. */
  readonly withBiology = input(false, { transform: booleanAttribute });

  protected readonly hosts = environment.outsideResources;
  /**
   * The template has no access to the global Object.
   */
  protected readonly entriesOf = Object.entries;
  protected readonly subsections = computed(() => {
    // The empty object keeps this computable without data: the needs are then undefined and no
    // subsection is left.
    const data = this.data() ?? {};
    return [...scoresOf(data), ...(this.withBiology() ? biologyOf(data) : [])].filter(({ needs }) =>
      needs.some(Boolean),
    );
  });
}
