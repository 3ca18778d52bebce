import type { AcmgStrength, ClassificationType, PathogenicityLevel } from '#shared/enumerations';

export interface CriterionAssessment {
  rule: string;
  type?: ClassificationType;
  level?: AcmgStrength;
  comment?: string;
}

/** The transcript that a classification was made for. */
export interface TranscriptDetails {
  geneName?: string;
  hgncId?: number;
  transcript?: string;
  hgvsCoding?: string;
  hgvsProtein?: string;
  effectTypes?: string[];
}

export interface VariantClassification {
  verdict?: PathogenicityLevel;
  points?: number;
  /** The probability that the variant is pathogenic. */
  score?: number;
  summary?: string;
  details?: CriterionAssessment[];
  /** The codes of the met criteria. */
  classification?: string[];
  classificationLabel?: string;
  classificationTree?: string;
  classificationVersion?: string;
  transcriptDetails?: TranscriptDetails;
}

export interface SavedAcmgClassification {
  id: number;
  user?: { name?: string };
  classificationResultSummaryCarrier?: { verdict?: PathogenicityLevel };
}
