/*
 * Turns the result of opening a local file into what a notebook can show. A result with an
 * importId can become an import entry, and one without it can become a track, so no result yields
 * both. Either builder answers undefined when a field it needs is missing or empty, which is how a
 * caller tells the kinds apart. An entry then goes on to localImportTab, which makes the editor
 * tab from it.
 */
import type { LocalFileOpenResult } from '#shared/desktop-api';
import { FileType, memberFor } from '#shared/enumerations';
import { localSemanticDescriptor } from '#shared/semantic-descriptor';
import { type ArtifactItem, fileNameFromLocation, type LocalImportEntry } from '../../notebook/layout/artifact-item';
import { type EditorTab, editorTab } from '../../notebook/layout/editor-tab';

const EXTENSIONS = { vcf: '.vcf', bed: '.bed', table: '.parquet' };
const FILE_TYPES = { vcf: 'VCF', bed: 'BED', table: 'PARQUET' } as const;

const LOCAL_IMPORTS = 'local-imports';

/** Reads and signals are read in place, without an import. Nothing for any other result. */
export function localTrack(result: LocalFileOpenResult): ArtifactItem | undefined {
  const { importId, sourceId, samplePublicId, fileLocation, fileName, path, format } = result;
  if (importId || !sourceId || !fileLocation) return undefined;
  return {
    sourceId,
    runId: LOCAL_IMPORTS,
    tool: LOCAL_IMPORTS,
    fileType: memberFor(FileType, format?.toUpperCase()),
    fileLocation,
    displayName: fileName,
    path,
    samplePublicId,
  };
}

/** Nothing for a result that is not an imported file. */
export function localImportEntry(result: LocalFileOpenResult): LocalImportEntry | undefined {
  const { importId, statusUrl, samplePublicId, fileLocation = '', fileName = '' } = result;
  if (!importId || !statusUrl || !samplePublicId) return undefined;
  // Whatever is neither "bed" nor "table", a missing type included, counts as "vcf", so that both
  // lookups by editorType find a value.
  const editorType = result.editorType === 'bed' || result.editorType === 'table' ? result.editorType : 'vcf';
  // "local-Anna-0a1b2c3d" becomes "Anna", and with the type "bed" the title is "Anna.bed". If
  // nothing is left of the id, the title comes from the file's location.
  const name = samplePublicId.replace(/^local-/, '').replace(/-[0-9a-f]{8}$/, '');
  // A sample id is plain ASCII: Иванов.vcf and Петров.vcf would both be titled "_.vcf".
  const lostLetters = /\P{ASCII}/u.test(fileName);
  const title = name ? name + EXTENSIONS[editorType] : fileNameFromLocation(fileLocation);
  return {
    sourceId: result.sourceId || importId,
    importId,
    samplePublicId,
    fileLocation,
    statusUrl,
    displayName: lostLetters ? fileName : title,
    path: result.path,
    editorType,
    fileType: editorType === 'bed' && result.format === 'bigbed' ? 'BIGBED' : FILE_TYPES[editorType],
  };
}

export function localImportTab(entry: LocalImportEntry): EditorTab {
  const { editorType, sourceId, samplePublicId, fileLocation, displayName, path, fileType, statusUrl } = entry;
  return editorTab(editorType, displayName, {
    sourceId,
    samplePublicId,
    fileLocation,
    displayName,
    path,
    fileType,
    localImportStatusUrl: statusUrl,
    semanticDescriptor: localSemanticDescriptor(fileType),
  });
}
