// Adding annotation columns to a cached VCF. Declarations only.

export interface AnnotationCatalogColumn {
  name: string;
  category?: string;
  description?: string;
  /** The value is nested data. */
  nested: boolean;
  /** The parts of a nested column, which are chosen one by one. */
  children?: { name: string; description?: string }[];
}

export interface AnnotationCatalogEntry {
  sourceId: string;
  label: string;
  description: string;
  available: boolean;
  unavailableReason?: string;
  note?: string;
  columns: AnnotationCatalogColumn[];
}

export interface AnnotationSourceSelection {
  sourceId: string;
  /** A plain column by its name; a part of a nested one as "column.part". */
  columns: string[];
}

export interface AnnotationJob {
  jobId: string;
  state: 'QUEUED' | 'RUNNING' | 'READY' | 'QUOTA_EXCEEDED' | 'FAILED';
  message?: string;
  /** The progress of each requested source. */
  sources: { percent?: number }[];
}

/** A source that has been applied to an import. */
export interface AnnotationLayer {
  sourceId: string;
}
