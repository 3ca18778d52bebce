import type { SampleAnalysisContext } from '#shared/analysis-context';
import type { FileType } from '#shared/enumerations';
import type { FileRef } from '#shared/file-ref';
import type { AnalysisFileRecord } from '#shared/sample';
import { fileNameFromLocation, flattenRunArtifacts } from '../../notebook/layout/artifact-item';

export interface TrackFileEntry {
  samplePublicId: string;
  sampleName: string;
  fileLocation: string;
  fileType: FileType;
  displayName: string;
  /** Of a file in a portal, its sample's name stands for the folder. */
  path: string;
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
    const path = ref.path ?? `${sampleName}/${displayName}`;
    return [{ samplePublicId, sampleName, fileLocation: location, fileType, displayName, path }];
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

/** Without an index a genome browser reads a file whole. Of a large one the service therefore offers only the table. */
export function leftOutText({ evidenceSources = [], analysisRuns = [] }: SampleAnalysisContext): string {
  const offered = new Set(evidenceSources.map(({ sourceId }) => sourceId));
  const leftOut = flattenRunArtifacts(analysisRuns).filter(({ sourceId, fileType, fileLocation, displayName = '' }) => {
    const isTrack = TYPES_BY_NAME.some(([type, ending]) => type === fileType && ending.test(displayName));
    return isTrack && TABLE_ID.test(fileLocation) && !offered.has(sourceId);
  });
  if (leftOut.length === 0) return '';
  const names = leftOut.map(({ displayName }) => displayName).join(', ');
  // Beside a copy in a portal nobody can put one.
  const canGetIndex = leftOut.some(({ path, fileType }) => path && fileType === 'VCF');
  const advice = canGetIndex ? ' A VCF file packed with bgzip is offered once its tabix index lies beside it.' : '';
  return `Too large for a genome browser, or moved: ${names}. Look at such a file in its table.${advice}`;
}
