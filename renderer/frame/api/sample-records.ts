import type { ExperimentType, SampleSexType, SampleSourceType } from '#shared/enumerations';

export type FileCategory = 'input' | 'result';

interface ClinicalFacts {
  sequencingId?: string;
  affected?: boolean;
  dateOfBirth?: string;
  dateOfBirthNotApplicable?: boolean;
  dateOfCollection?: string;
  labels?: string[];
  reportedGeographicOrigin?: { geonameId: number };
  targetManagedFileId?: string;
}

export interface AnalysisRequest extends ClinicalFacts {
  projectName?: string;
  analysisName?: string;
  experimentType: ExperimentType;
  sampleSexType?: SampleSexType;
  sampleSourceType?: SampleSourceType;
  samplePhenotype?: string;
  organizationIds?: number[];
  enrichment?: string;
}

export interface AnalysisDetails extends ClinicalFacts {
  sex?: SampleSexType;
  useInReferenceSet?: boolean;
  phenotype?: string;
  diagnosis?: string;
  phenotypeHO?: string[];
}
