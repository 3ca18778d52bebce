import type { FactValues } from '#shared/api/sample-facts';
import type { ExperimentType, SampleEventType } from '#shared/enumerations';
import type { FileRef } from '#shared/file-ref';
import type { WorkspaceHistoryEvent } from '#shared/workspace';

/** A file of a sample as the server lists it. */
export interface AnalysisFileRecord {
  id?: string | number;
  name: string;
  length?: number;
  extension?: string;
  link?: string;
  modifiedDate?: string;
  fileRef?: FileRef;
  /** What was wrong with it when it arrived. */
  fault?: string;
}

export interface OrganizationRef {
  id: number;
  name: string;
  publicId?: string;
}

export interface Assignee {
  id: number;
  name: string;
}

export interface SampleRef {
  id: number;
  publicId: string;
  name: string;
}

/** Why an analysis cannot count on one of its members. */
export type MemberLack = 'removed' | 'no file' | 'not shared';

/** What a report says of a patient, beside the name. */
export interface PatientFacts<Term = SampleTerm> extends Pick<FactValues, 'sex' | 'diagnosis' | 'dateOfCollection'> {
  phenotypeHO?: readonly Term[];
  /** The name of the sample that tells the rest, where the user may not open it. */
  closedSample?: string;
}

/** One that the user may not open has only its name. */
export interface MemberRef extends Partial<SampleRef> {
  name: string;
  lack?: MemberLack;
  /** Only of a mother who is recorded as male, or a father as female: two samples may be mixed up. */
  recordedSex?: string;
  /** Only of the patient: a trio's child, or a pair's tumour. */
  facts?: PatientFacts;
}

/** A local sample has little more than its ids and its name. */
export interface SampleSummary {
  id?: number;
  publicId: string;
  name: string;
  project?: string;
  owner?: { name: string };
  analysisStatus?: string;
  computationalStatus?: string;
  sequencingId?: string;
  experimentType?: ExperimentType;
  labels?: string[];
  assignment?: Assignee;
  reviewAssignment?: Assignee;
  deletedDate?: string;
}

export interface SampleSuggestion {
  id: number;
  name: string;
  path?: string;
  project: string;
  experimentType?: string;
  computationalStatus?: string;
  analysisStatus?: string;
  /** It has no file, and none is on its way. */
  isEmpty?: boolean;
}

export type ComputationalStatus =
  | 'OK'
  | 'NO_MDB'
  | 'NO_MITO'
  | 'NO_CNV'
  | 'READY'
  | 'IN_COMPUTE'
  | 'QC_FAILED'
  | 'ARCHIVED'
  | 'RESOLVED';

/** A row of the list of samples. What has no true value is absent. */
export interface AnalysisListItem extends SampleRef {
  /** Of the file or folder that it was opened from. */
  path?: string;
  project?: string;
  sequencingId?: string;
  status?: ComputationalStatus;
  experimentType?: ExperimentType;
  labels?: string[];
  organizations?: { name: string }[];
  assignment?: Assignee;
  reviewAssignment?: { name: string };
  statistics?: Partial<Record<'reads' | 'meanCov' | 'ge10' | 'ge20' | 'ge50' | 'pctMapped', number>>;
  deletedDate?: string;
}

export interface AnalysesListPage {
  analysis: AnalysisListItem[];
  /** Over all pages. */
  size: number;
  page: number;
}

/** A phenotype, a disease, a panel or a gene. */
export interface SampleTerm {
  id: string;
  name: string;
  definition?: string;
}

type OtherwiseTold = keyof SampleSummary | 'phenotypeHO' | 'reportedGeographicOrigin';

export interface SampleDetails extends Partial<Omit<FactValues, OtherwiseTold>> {
  summary: SampleSummary;
  createdDate?: string;
  phenotypeHO?: SampleTerm[];
  targetManagedFileName?: string;
  /** These two override the summary's. */
  assignment?: Assignee;
  reviewAssignment?: Assignee;
  organizations?: OrganizationRef[];
  path?: string;
  reportedGeographicOrigin?: { geonameId: number; canonicalName?: string; countryName?: string };
  statistics?: Record<string, unknown>;
  reads?: { sequencingId: string; projectName: string; name: string; target: string; deduplicate: boolean }[];
  tags?: unknown;
  /** The members of a trio. */
  child?: MemberRef;
  mother?: MemberRef;
  father?: MemberRef;
  /** The members of a pair. */
  wild?: MemberRef;
  modified?: MemberRef;
  /** Below which folders the files of such members are listed. */
  lackingFolders?: Record<string, MemberLack>;
  /** Why it is "Failed", a sentence or two each. */
  failures?: string[];
}

/** An event of a workspace also carries the fields of its history entry. */
export interface SampleEvent extends Partial<WorkspaceHistoryEvent> {
  type: SampleEventType;
  comment?: string;
  user?: { displayName?: string; publicId?: string };
  date: string;
}
