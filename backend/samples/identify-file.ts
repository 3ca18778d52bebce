/*
 * Finds out what a file is and builds the entry under which a sample lists it. Content is checked
 * for a track header first and for a table after that, and what is neither is a fault. Files of a
 * folder take the same way only if their names suggest it, and fall back to the name when they are
 * damaged. Entries come from two builders: tableFile points at a database, servedFile at an
 * address for the bytes.
 */
import type { ImportKind } from '#shared/api/imports';
import type { FileType } from '#shared/enumerations';
import { FileFault, inspectFile, isDamage } from '../files/compression/source-file.ts';
import { databaseIdOf, fileIdOf, statusUrlOf } from '../files/imports/file-identity.ts';
import type { FileVersion, Whose } from '../files/imports/file-patients.ts';
import type { IdentifiedFile, Imports } from '../files/imports/imports.ts';
import type { Caller } from '../http/caller.ts';
import { contentLocation, namedLocation } from './file-locations.ts';
import { nameOf } from './file-places.ts';
import { documentTypeOf, isAlignment, mayBeGenomic, tableKindByName } from './file-types.ts';
import type { SampleFile } from './local-sample.ts';
import { trackHeaders } from './track-header.ts';

const TABLE_FILE_TYPES = { vcf: 'VCF', bed: 'BED', parquet: 'PARQUET' } as const;

type Placed = Pick<SampleFile, 'path' | 'place'>;

export interface GenomicFile {
  file: SampleFile;
  /** Absent for a track, which is only ever read by range. */
  table?: IdentifiedFile;
  standing: Whose['standing'];
  version: FileVersion;
}

/** Judges by content. */
export async function identifyGenomicFile(caller: Caller, at: Placed, imports: Imports): Promise<GenomicFile> {
  const source = await inspectFile(at.path, nameOf(at));
  const track = await trackHeaders.find(source, imports.jobsOf(caller));
  if (track) {
    const { fileType, sampleNames } = track;
    const version = { ...source, sampleNames };
    // The id is the one that the patients store settles on for these sample names, so it is handed
    // to servedFile instead of letting its default work one out.
    const { fileId, standing } = imports.patients.whose(version);
    return { file: servedFile(at, fileType, sampleNames, fileId), standing, version };
  }

  const table = await imports.identify(caller, at.path, nameOf(at));
  if (!table) {
    throw new FileFault(`"${nameOf(at)}" is not a VCF, BCF, BED, BigBed, BigWig, BAM, CRAM or Parquet file.`);
  }
  const { standing, fileId, opened } = table;
  const { kind, format, sampleNames, calls } = opened;
  const file = tableFile(at, kind, sampleNames, fileId);
  const version = { ...opened.file, sampleNames, calls };
  // A BigBed comes back as kind "bed", so tableFile calls it BED. Only the type is changed here:
  // the location still names the table, and trackLocationOf needs BIGBED to offer the bytes
  // instead.
  return { file: format === 'bigbed' ? { ...file, fileType: 'BIGBED' } : file, table, standing, version };
}

/**
 * Refuses only what the disk cannot read. A damaged table is listed as what its name says, and tells what is wrong with it
 * when it is opened.
 */
export async function identifyFolderFile(
  caller: Caller,
  at: Placed,
  imports: Imports,
): Promise<GenomicFile | { file: SampleFile; standing?: undefined }> {
  const name = nameOf(at);
  // The name spares other files a look inside: "report.html" is listed as HTML at once, and
  // without a standing.
  if (!mayBeGenomic(name)) return { file: servedFile(at, documentTypeOf(name)) };
  try {
    return await identifyGenomicFile(caller, at, imports);
  } catch (error) {
    // Errors that isDamage does not recognise go on to the caller. For the rest the name decides:
    // "calls.vcf.gz" becomes a VCF without sample names, while "reads.bam" has no table kind and
    // becomes OTHER.
    if (!isDamage(error)) throw error;
    const kind = tableKindByName(name);
    return { file: kind ? tableFile(at, kind) : servedFile(at, 'OTHER') };
  }
}

export function tableFile(
  at: Placed,
  kind: ImportKind,
  sampleNames: string[] = [],
  id = fileIdOf(at.path, sampleNames),
): SampleFile {
  const fileType = TABLE_FILE_TYPES[kind];
  return { id, ...at, fileType, location: databaseIdOf(kind, id), statusUrl: statusUrlOf(kind, id), sampleNames };
}

function servedFile(
  at: Placed,
  fileType: FileType,
  sampleNames: string[] = [],
  id = fileIdOf(at.path, sampleNames),
): SampleFile {
  // Reads go by an address made from the id alone, beside which the page expects an index. Other
  // files get one that carries their name.
  const location = isAlignment(fileType) ? contentLocation(id) : namedLocation({ id, ...at });
  return { id, ...at, fileType, location, sampleNames };
}
