/*
 * Prepares one gene's page from the fixed PAGE_MODEL and hands it to the template. What depends on
 * the gene is computed from the pageModel signal, so a new model would renew the facts,
 * transcripts, phenotypes, identifiers and validity together. Variants, constraint, populations,
 * organisms and pathways are constants beside it and would stay. The only state a user changes
 * here is the transcript filter.
 */
import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucideExternalLink, lucideRefreshCw } from '@ng-icons/lucide';
import { Section } from '../../../frame/widgets/section';
import {
  isEnsemblTranscriptId,
  type TranscriptSource,
  transcriptsFrom,
} from '../../../genes-and-lists/gene/transcript-source';
import { ClinicalValidity } from '../../../genes-and-lists/second-gene-page/clinical-validity';
import { ModelOrganisms } from '../../../genes-and-lists/second-gene-page/model-organisms';
import { TranscriptSourceButtons } from '../../../genes-and-lists/second-gene-page/transcript-source-buttons';
import { ToTop } from '../../parts/to-top';
import {
  clinvarPhenotypes,
  CONSTRAINT,
  identifiers,
  MOCK_VARIANTS,
  ORGANISMS,
  PAGE_MODEL,
  pathogenicityBadge,
  PATHWAYS,
  POPULATIONS,
  VARIANT_SELECTS,
} from './gene-details';

export { EvidenceClassification, InheritanceMode } from '#shared/enumerations';

/** Fills the bar of a population. */
const HIGHEST_FREQUENCY = 0.0012;

/** A gene's page that sums the gene up in four facts, each of which leads to its section. */
@Component({
  selector: 'app-gene-details-mockup',
  imports: [ClinicalValidity, ModelOrganisms, NgIcon, Section, ToTop, TranscriptSourceButtons],
  viewProviders: [provideIcons({ lucideCheck, lucideExternalLink, lucideRefreshCw })],
  host: { class: '@container block' },
  templateUrl: './gene-details-mockup.component.html',
})
export class GeneDetailsMockupComponent {
  /**
   * Sections are looked up below this element, so an equal id elsewhere in the document is not
   * hit.
   */
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly pageModel = signal(PAGE_MODEL);
  protected readonly gene = computed(() => this.pageModel().gene);
  protected readonly transcriptFilter = signal<TranscriptSource>('both');
  protected readonly filteredTranscripts = computed(() =>
    transcriptsFrom(this.transcriptFilter(), this.pageModel().transcripts ?? []),
  );
  protected readonly clinvarPhenotypes = computed(() => clinvarPhenotypes(this.pageModel()));
  protected readonly identifiers = computed(() => identifiers(this.gene()));
  /**
   * Reshapes the GenCC entries for display. An empty list of modes joins to '', which "||" turns
   * into "Unknown"; "??" would let the empty text through.
   */
  protected readonly validity = computed(() =>
    (this.pageModel().genCcData?.entries ?? []).map(({ classificationTitles, inheritanceModes, ...entry }) => ({
      ...entry,
      inheritance: `Inheritance: ${inheritanceModes.join(', ') || 'Unknown'}`,
      classifications: classificationTitles,
    })),
  );
  /**
   * Each section is an id for scrollTo. With PAGE_MODEL the location reads
   * chr13:113777123-113803509. The first transcript flagged maneSelect wins, here NM_000504.4,
   * although a second one has the flag too. The ClinVar figure counts annotations, not distinct
   * phenotypes: 3 found, for two names.
   */
  protected readonly quickFacts = computed(() => {
    const { gene, transcripts, genCcData, clinvarAnnotations } = this.pageModel();
    return [
      {
        caption: 'Location',
        value: `chr${gene.chromosome}:${gene.start}-${gene.end}`,
        section: 'genome-browser',
      },
      {
        caption: 'MANE Transcript',
        value: transcripts?.find(({ maneSelect }) => maneSelect)?.id ?? 'N/A',
        section: 'transcripts',
      },
      { caption: 'ClinVar Variants', value: `${clinvarAnnotations?.length ?? 0} found`, section: 'variants' },
      {
        caption: 'Top Phenotype',
        value: genCcData?.entries?.[0]?.diseaseTitle ?? 'Multiple Phenotypes',
        section: 'phenotypes',
        isCut: true,
      },
    ];
  });

  protected readonly mockVariants = MOCK_VARIANTS;
  protected readonly variantSelects = VARIANT_SELECTS;
  protected readonly constraintData = CONSTRAINT;
  protected readonly populationData = POPULATIONS;
  protected readonly modelOrganisms = ORGANISMS;
  protected readonly pathways = PATHWAYS;
  /**
   * A template reaches only members of its class, so the imported functions are made fields.
   */
  protected readonly isEnsemblTranscriptId = isEnsemblTranscriptId;
  protected readonly pathogenicityBadge = pathogenicityBadge;

  /**
   * The id goes into a CSS selector unescaped, so it has to be a plain identifier. If no element
   * has it, nothing happens.
   */
  protected scrollTo(id: string): void {
    this.host.querySelector(`#${id}`)?.scrollIntoView({ behavior: 'smooth' });
  }

  /**
   * A percentage of the highest frequency: 0.0012 gives 100 and 0.00045 about 37.5. A frequency
   * above that constant would give more than 100.
   */
  protected barWidth(frequency: number): number {
    return (frequency / HIGHEST_FREQUENCY) * 100;
  }
}
