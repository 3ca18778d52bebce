import { basename } from 'node:path';
import type { ImportKind } from '#shared/api/imports';
import type { FileType } from '#shared/enumerations';
import { FileFault } from '../files/compression/source-file.ts';
import { databaseIdOf, fileIdOf, statusUrlOf } from '../files/imports/file-identity.ts';
import type { IdentifiedFile, Imports } from '../files/imports/imports.ts';
import { contentLocation, namedLocation } from './file-locations.ts';
import { documentTypeOf, isAlignment, mayBeGenomic, tableKindByName } from './file-types.ts';
import type { SampleFile } from './samples.ts';
import { readTrackHeader } from './track-header.ts';

const TABLE_FILE_TYPES = { vcf: 'VCF', bed: 'BED', parquet: 'PARQUET' } as const;

/** Judges by content. `table` is absent for a track, which is only ever read by range. */
export async function identifyGenomicFile(
  path: string,
  imports: Imports,
): Promise<{ file: SampleFile; table?: IdentifiedFile }> {
  const track = await readTrackHeader(path);
  if (track) return { file: servedFile(path, track.fileType, track.sampleNames) };

  const table = await imports.identify(path);
  if (!table) {
    throw new FileFault(`"${basename(path)}" is not a VCF, BCF, BED, BigBed, BigWig, BAM, CRAM or Parquet file.`);
  }
  const { kind, format, sampleNames } = table.opened;
  const file = tableFile(path, kind, sampleNames);
  return { file: format === 'bigbed' ? { ...file, fileType: 'BIGBED' } : file, table };
}

/** Never refuses: a damaged table is listed as what its name says, and tells what is wrong with it when it is opened. */
export async function identifyFolderFile(path: string, imports: Imports): Promise<SampleFile> {
  if (!mayBeGenomic(path)) return servedFile(path, documentTypeOf(path));
  try {
    return (await identifyGenomicFile(path, imports)).file;
  } catch (error) {
    if (!(error instanceof FileFault)) throw error;
    const kind = tableKindByName(path);
    return kind ? tableFile(path, kind) : servedFile(path, 'OTHER');
  }
}

export function tableFile(path: string, kind: ImportKind, sampleNames: string[] = []): SampleFile {
  const id = fileIdOf(path, sampleNames);
  const fileType = TABLE_FILE_TYPES[kind];
  return { id, path, fileType, location: databaseIdOf(kind, id), statusUrl: statusUrlOf(kind, id), sampleNames };
}

function servedFile(path: string, fileType: FileType, sampleNames: string[] = []): SampleFile {
  const id = fileIdOf(path, sampleNames);
  const location = isAlignment(fileType) ? contentLocation(id) : namedLocation(id, path);
  return { id, path, fileType, location, sampleNames };
}
