// What a server knows of a sample's analyses. Every list may be absent and then counts as empty.
import type { FileType, TrackFileType, WorkspaceVariantType } from '#shared/enumerations';
import type { FileRef } from '#shared/file-ref';
import type { SemanticDescriptor } from '#shared/table-database';

export interface SampleAnalysisContext {
  samples?: AnalyzedSample[];
  dataSources?: { sourceId: string; fileRef?: FileRef }[];
  evidenceSources?: EvidenceSource[];
  analysisRuns?: AnalysisRun[];
}

export interface AnalyzedSample {
  samplePublicId: string;
  sampleName?: string;
  /** Of the file or folder that it was opened from. */
  path?: string;
  /** Stands beside the name while another sample bears it too. */
  folder?: string;
}

/** An alignment or track file. */
export interface EvidenceSource {
  sourceId?: string;
  type?: TrackFileType;
  fileType?: FileType;
  fileRef?: FileRef;
}

export interface AnalysisRun {
  id: string;
  tool: string;
  label?: string;
  variantType?: WorkspaceVariantType;
  artifacts?: AnalysisArtifact[];
}

export interface AnalysisArtifact {
  id: string;
  file?: FileRef;
  fileType?: FileType;
  variantType?: WorkspaceVariantType;
  artifactRole?: string;
  semanticDescriptor?: SemanticDescriptor;
  sampleRoles?: string[];
  metadata?: ArtifactMetadata;
}

export interface ArtifactMetadata {
  statusUrl?: string;
  originalFileName?: string;
  /** False for a file that no editor can show. */
  viewable?: boolean;
}
