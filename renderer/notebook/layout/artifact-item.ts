import type { AnalysisRun, ArtifactMetadata } from '#shared/analysis-context';
import type { FileType, WorkspaceVariantType } from '#shared/enumerations';
import type { SemanticDescriptor } from '#shared/table-database';
import type { WorkspaceFile } from '#shared/workspace';

/** One file that the sidebar offers. */
export interface ArtifactItem {
  sourceId: string;
  runId: string;
  tool: string;
  toolLabel?: string;
  fileType?: FileType;
  fileLocation: string;
  displayName?: string;
  /** Where a file that was opened in place lies on this computer. */
  path?: string;
  localImportStatusUrl?: string;
  samplePublicId?: string;
  variantType?: WorkspaceVariantType;
  artifactRole?: string;
  semanticDescriptor?: SemanticDescriptor;
  sampleRoles?: string[];
  metadata?: ArtifactMetadata;
}

/** A local file, listed in the sidebar while its tab is open. */
export interface LocalImportEntry {
  sourceId: string;
  importId: string;
  /** The file's own sample, which need not be the workspace's. */
  samplePublicId: string;
  fileLocation: string;
  statusUrl: string;
  displayName: string;
  path?: string;
  editorType: 'vcf' | 'bed' | 'table';
  fileType: FileType;
}

export function fileNameFromLocation(location?: string | null): string {
  if (!location) return 'Untitled';
  const name = location.slice(location.lastIndexOf('/') + 1) || location;
  try {
    // The location of a local file is an address, with the name encoded in it.
    return location.startsWith('/api-x/') ? decodeURIComponent(name) : name;
  } catch {
    return name;
  }
}

export function flattenRunArtifacts(runs: readonly AnalysisRun[]): ArtifactItem[] {
  return runs.flatMap((run) =>
    (run.artifacts ?? []).map(({ file, metadata, ...artifact }) => ({
      sourceId: artifact.id,
      runId: run.id,
      tool: run.tool,
      toolLabel: run.label ?? run.tool,
      fileType: artifact.fileType,
      fileLocation: file?.location ?? '',
      displayName: file?.displayName ?? metadata?.originalFileName ?? fileNameFromLocation(file?.location),
      path: file?.path,
      localImportStatusUrl: metadata?.statusUrl,
      samplePublicId: file?.samplePublicId,
      variantType: artifact.variantType ?? run.variantType,
      artifactRole: artifact.artifactRole,
      semanticDescriptor: artifact.semanticDescriptor,
      sampleRoles: artifact.sampleRoles,
      metadata,
    })),
  );
}

/** The runs' artifacts, then the attached files and the local imports that are not among them. */
export function listArtifacts(
  runs: readonly AnalysisRun[],
  files: readonly WorkspaceFile[],
  imports: readonly LocalImportEntry[],
): ArtifactItem[] {
  const artifacts = flattenRunArtifacts(runs);
  const locations = new Set(artifacts.map((artifact) => artifact.fileLocation));
  const sourceIds = new Set(artifacts.map((artifact) => artifact.sourceId));
  return [
    ...artifacts,
    ...files.map(attachedFileItem).filter((item) => !locations.has(item.fileLocation)),
    ...imports.map(localImportItem).filter((item) => !sourceIds.has(item.sourceId)),
  ];
}

function attachedFileItem({ id, fileRef, fileType, label }: WorkspaceFile): ArtifactItem {
  const name = label || fileNameFromLocation(fileRef?.location);
  return {
    sourceId: id,
    runId: 'workspace-files',
    tool: 'workspace-files',
    toolLabel: name,
    displayName: name,
    fileType,
    fileLocation: fileRef?.location ?? '',
  };
}

function localImportItem(entry: LocalImportEntry): ArtifactItem {
  return {
    sourceId: entry.sourceId,
    runId: 'local-imports',
    tool: 'local-imports',
    toolLabel: entry.displayName,
    displayName: entry.displayName,
    path: entry.path,
    fileType: entry.fileType,
    fileLocation: entry.fileLocation,
    // Without the role a Parquet file would open a second time, as a table of variants.
    artifactRole: entry.editorType === 'table' ? 'DATAFRAME_TABLE' : undefined,
    localImportStatusUrl: entry.statusUrl,
    samplePublicId: entry.samplePublicId,
  };
}
