import type { FileType, WorkspaceVariantType } from '#shared/enumerations';
import type { SemanticDescriptor } from '#shared/table-database';
import type { FileCategory } from '../../frame/api/sample-records';
import { type ArtifactItem, fileNameFromLocation } from './artifact-item';
import { editorTypeIcon, fileTypeIcon } from './editor-icons';
import { type EditorType, editorTypeFor, tabId } from './editor-type';

/** Which of a sample's stores holds a file; absent means "result". An input file is fetched by its raw id. */
export interface FileOrigin {
  fileCategory?: FileCategory;
  fileRawId?: string;
}

/** Of the place that a tab is about. It is assumed when the place comes from a file that does not name its genome. */
export interface TabGenome {
  genome?: string;
  genomeAssumed?: boolean;
}

export interface EditorTab extends FileOrigin {
  id: string;
  title: string;
  icon: string;
  editorType: EditorType;
  closable: boolean;
  sourceId?: string;
  samplePublicId?: string;
  fileLocation?: string;
  displayName?: string;
  /** Where a file that was opened in place lies on this computer. */
  path?: string;
  localImportStatusUrl?: string;
  fileType?: FileType;
  variantType?: WorkspaceVariantType;
  artifactRole?: string;
  semanticDescriptor?: SemanticDescriptor;
  toolLabel?: string;
  metadata?: TabGenome;
}

export function editorTab(editorType: EditorType, title: string, details: Partial<EditorTab> = {}): EditorTab {
  const icon = editorTypeIcon(editorType, details.variantType);
  return { id: tabId(editorType, details.sourceId), title, icon, editorType, closable: true, ...details };
}

export function artifactTab(artifact: ArtifactItem): EditorTab {
  const { sourceId, fileLocation, displayName, path, localImportStatusUrl, fileType } = artifact;
  const { variantType, artifactRole, semanticDescriptor, samplePublicId } = artifact;
  const viewable = artifact.metadata?.viewable !== false;
  return editorTab(
    viewable ? editorTypeFor(artifact) : 'unsupported',
    displayName || fileNameFromLocation(fileLocation),
    {
      sourceId,
      fileLocation,
      displayName,
      path,
      localImportStatusUrl,
      fileType,
      variantType,
      artifactRole,
      semanticDescriptor,
      samplePublicId,
      ...(!viewable && { icon: fileTypeIcon(fileType) }),
    },
  );
}

export function fileTab(fileLocation: string, fileType: FileType): EditorTab {
  const sourceId = `sfile-${fileLocation.replace(/[^A-Za-z0-9]/g, '-')}`;
  const file = { fileLocation, fileType };
  return editorTab(editorTypeFor(file), fileNameFromLocation(fileLocation), { sourceId, ...file });
}
