import type { SampleAnalysisContext } from '#shared/analysis-context';
import type { FileType } from '#shared/enumerations';
import type { AnalysisFileRecord, FileRef } from '#shared/sample';
import { fileNameFromLocation, flattenRunArtifacts } from '../../notebook/layout/artifact-item';
import { type IgvTrackRef, trackName } from '../../notebook/tracks/igv-track';

export interface TrackFileEntry {
  samplePublicId: string;
  sampleName: string;
  fileLocation: string;
  fileType: FileType;
  displayName: string;
}

const TYPES_BY_NAME: [FileType, RegExp][] = [
  ['BAM', /\.bam$/i],
  ['CRAM', /\.cram$/i],
  ['VCF', /\.vcf(\.gz)?$/i],
  ['BED', /\.bed(\.gz)?$/i],
  ['BIGWIG', /\.(bw|bigwig)$/i],
  ['BIGBED', /\.(bb|bigbed)$/i],
];

/** Names a table, not bytes. The file behind it is among the evidence sources if a genome browser can read it. */
const TABLE_ID = /^local-\w+:/;

export const keyOf = ({ samplePublicId, fileLocation }: TrackFileEntry) => `${samplePublicId}:${fileLocation}`;

/** What a genome browser can show of a sample. A file that is met again keeps its place and takes the later name. */
export function trackFiles(
  chosen: { publicId: string; sampleName: string },
  { samples = [], evidenceSources = [], analysisRuns = [] }: SampleAnalysisContext,
  folderFiles: readonly AnalysisFileRecord[],
): TrackFileEntry[] {
  function entry(fileType: FileType | undefined, ref: FileRef | undefined): TrackFileEntry[] {
    if (!fileType || !TYPES_BY_NAME.some(([type]) => type === fileType)) return [];
    if (!ref?.location || TABLE_ID.test(ref.location)) return [];
    const { location, samplePublicId = chosen.publicId, displayName = fileNameFromLocation(location) } = ref;
    const sampleName = samples.find((one) => one.samplePublicId === samplePublicId)?.sampleName ?? chosen.sampleName;
    return [{ samplePublicId, sampleName, fileLocation: location, fileType, displayName }];
  }

  const entries = [
    ...evidenceSources.flatMap(({ fileType, type, fileRef }) => entry(fileType ?? type, fileRef)),
    ...flattenRunArtifacts(analysisRuns).flatMap(({ fileType, fileLocation, samplePublicId, displayName }) =>
      entry(fileType, { location: fileLocation, samplePublicId, displayName }),
    ),
    ...folderFiles.flatMap(({ name, fileRef }) =>
      entry(TYPES_BY_NAME.find(([, ending]) => ending.test(name))?.[0], fileRef && { ...fileRef, displayName: name }),
    ),
  ];
  return [...new Map(entries.map((one) => [keyOf(one), one])).values()];
}

/** Two people's "reads.bam" must not stand under one label: a namesake of another sample's file says whose it is. */
export function toldApart(picked: readonly TrackFileEntry[], shown: readonly IgvTrackRef[]): TrackFileEntry[] {
  return picked.map((file) => {
    const hasNamesake = [...shown, ...picked].some(
      (other) => other.samplePublicId !== file.samplePublicId && trackName(other) === file.displayName,
    );
    return hasNamesake ? { ...file, displayName: `${file.displayName} (${file.sampleName})` } : file;
  });
}
