import type { CriterionAssessment } from '#shared/acmg';
import type { PathogenicityLevel } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';

/** What a user saves of a variant in hg38. */
export interface CuratedClassification extends Omit<GenomicVariant, 'genome'> {
  variantId: string;
  sampleIds: number[];
  phenotype: string;
  classificationResult: {
    /** The curator's comment. */
    summary: string;
    details: CriterionAssessment[];
    /** May be picked by hand, against the points. */
    verdict: PathogenicityLevel;
    transcriptDetails: { geneName: string; inheritanceMode: string };
  };
}

export interface SavedAcmgClassification extends CuratedClassification {
  id: number;
  createdDate: string;
  deletedDate?: string;
  user: { name: string };
  classificationResultSummaryCarrier: {
    verdict: PathogenicityLevel;
    /** Absent for a record without criteria. */
    points?: number;
    transcriptDetails: { geneName: string };
  };
}
