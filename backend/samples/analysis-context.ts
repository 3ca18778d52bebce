/*
 * Turns a sample and its files into the structure that the sidebar shows. A file can stand in up
 * to three lists built from the same array: as a data source if it has a status URL, as a track if
 * it has a track location, and as an artifact in the run of its folder. They all use the reference
 * from `fileRefsOf`; a track only puts its own location in place of the one there.
 */
import { dirname } from 'node:path';
import type { AnalysisArtifact, SampleAnalysisContext } from '#shared/analysis-context';
import { memberFor, TrackFileType } from '#shared/enumerations';
import { folderBeside, type Placed } from '#shared/name-apart';
import type { FileRef } from '#shared/file-ref';
import { localSemanticDescriptor } from '#shared/semantic-descriptor';
import { fileRefsOf, trackLocationOf } from './file-locations.ts';
import { nameOf, placeIn } from './file-places.ts';
import { hasViewer, isSexCoverage } from './file-types.ts';
import type { LocalSample, SampleFile } from './local-sample.ts';

/** Lists a sample's files for the sidebar: one run for each folder that holds some. */
export function analysisContextOf(sample: LocalSample, namesakes: Placed[] = []): SampleAnalysisContext {
  const { publicId, name, files } = sample;
  const path = sample.path || undefined;
  const refOf = fileRefsOf(sample);
  // For a place such as "calls.vcf" `dirname` gives ".", which becomes the empty string, so the
  // label below falls back to the sample's name. "qc/S1.json" goes under "qc".
  const byFolder = Map.groupBy(files, (file) => dirname(placeIn(sample, file)).replace(/^\.$/, ''));

  return {
    samples: [{ samplePublicId: publicId, sampleName: name, path, folder: folderBeside({ name, path }, namesakes) }],
    dataSources: files.filter((file) => file.statusUrl).map((file) => ({ sourceId: file.id, fileRef: refOf(file) })),
    evidenceSources: files.flatMap((file) => {
      const { id: sourceId, fileType } = file;
      const location = trackLocationOf(file);
      // An empty array adds nothing to a `flatMap`, so files without a track location are left
      // out.
      if (!location) return [];
      return { sourceId, type: memberFor(TrackFileType, fileType), fileType, fileRef: { ...refOf(file), location } };
    }),
    analysisRuns: [...byFolder].map(([folder, held]) => ({
      id: `local-files/${folder}`,
      tool: `local-files/${folder}`,
      label: folder || name,
      artifacts: held.map((file) => artifactOf(file, refOf(file))),
    })),
  };
}

function artifactOf(listed: SampleFile, file: FileRef): AnalysisArtifact {
  const { id, fileType, statusUrl } = listed;
  const name = nameOf(listed);
  return {
    id,
    file,
    fileType,
    artifactRole: fileType === 'PARQUET' ? 'DATAFRAME_TABLE' : isSexCoverage(name) ? 'SEX_COVERAGE_STATS' : undefined,
    semanticDescriptor: localSemanticDescriptor(fileType),
    metadata: { statusUrl, originalFileName: name, viewable: Boolean(statusUrl) || hasViewer(fileType) },
  };
}
