/*
 * Prepares what a gene's record says about diseases for the sections that display it. Two computed
 * values reshape the record: one fits the GenCC entries to the clinical validity list, the other
 * gathers mouse and zebrafish data into one common form. Both yield an empty list if the record
 * has no such data.
 */
import { Component, computed, input } from '@angular/core';
import type { DbnsfpGeneData, GeneSearchResult } from '#shared/gene-page';
import { Section } from '../../frame/widgets/section';
import { geneAddresses } from '../gene/gene-addresses';
import { MissingSection } from '../gene/missing-section';
import { ClinicalValidity } from './clinical-validity';
import { type ModelOrganism, ModelOrganisms } from './model-organisms';

/**
 * The test is needed because splitting an empty text gives one empty tag, not none. "a|b" gives
 * two tags.
 */
const tagsOf = (text: string | undefined) => (text ? text.split('|') : []);

function organismsOf(data: DbnsfpGeneData): ModelOrganism[] {
  const organisms: ModelOrganism[] = [];
  // The gene's identifier decides whether an organism is listed. Without it, phenotypes that may
  // be present are not shown.
  if (data.mgi_mouse_gene) {
    const phenotypes = tagsOf(data.mgi_mouse_phenotype);
    organisms.push({ name: 'Mouse', geneId: data.mgi_mouse_gene, findings: [], phenotypes });
  }
  if (data.zfin_zebrafish_gene) {
    // Missing texts become empty and are then filtered out, so that no label stands without a
    // finding.
    const findings = [
      { label: 'Structure:', text: data.zfin_zebrafish_structure ?? '' },
      { label: 'Quality:', text: data.zfin_zebrafish_phenotype_quality ?? '' },
    ].filter(({ text }) => text);
    const phenotypes = tagsOf(data.zfin_zebrafish_phenotype_tag);
    organisms.push({ name: 'Zebrafish', geneId: data.zfin_zebrafish_gene, findings, phenotypes });
  }
  return organisms;
}

/** What ties a gene to diseases: GenCC, the Clinical Genomic Database and model organisms. */
@Component({
  selector: 'app-disease-evidence',
  imports: [ClinicalValidity, MissingSection, ModelOrganisms, Section],
  host: { class: 'flex min-w-0 flex-col gap-4 wrap-anywhere' },
  templateUrl: './disease-evidence.component.html',
})
export class DiseaseEvidence {
  readonly record = input.required<GeneSearchResult>();

  protected readonly geneAddresses = geneAddresses;
  /**
   * Renames the inheritance and wraps the single classification in a list, as the display takes
   * several. A missing title gives an empty list, and so no tag. The other fields pass through
   * under their own names.
   */
  protected readonly validity = computed(() =>
    (this.record().genCcData?.entries ?? []).map(({ classificationTitle, inheritanceMode, ...entry }) => ({
      ...entry,
      inheritance: inheritanceMode,
      classifications: classificationTitle ? [classificationTitle] : [],
    })),
  );
  protected readonly organisms = computed(() => organismsOf(this.record().gene.geneDbnsfpData ?? {}));
}
