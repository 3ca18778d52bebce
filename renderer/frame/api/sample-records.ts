import type { ExperimentType, SampleSexType, SampleSourceType } from '#shared/enumerations';
import type { FileRef, SampleSummary } from '#shared/sample';

export type FileCategory = 'input' | 'result';

export interface StoredFile {
  name: string;
  fileRef: FileRef;
  /** Input files only. */
  rawId?: string;
}

type SampleCarrier = Pick<SampleSummary, 'id' | 'publicId' | 'name'> & { project?: string };

export interface SampleEdit {
  summary: SampleCarrier;
  target?: string;
  experimentType?: ExperimentType;
}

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
