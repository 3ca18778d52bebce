import { existsSync } from 'node:fs';
import { basename } from 'node:path';
import { RegionIndex } from '../files/compression/region-index.ts';
import { inspectFile } from '../files/compression/source-file.ts';
import { fileIdOf } from '../files/imports/file-identity.ts';
import type { Imports } from '../files/imports/imports.ts';
import { HttpError } from '../http/http-error.ts';
import type { FilePart } from './file-locations.ts';
import { nameOf } from './file-places.ts';
import { isAlignment } from './file-types.ts';
import type { SampleFile } from './local-sample.ts';
import { readTrackHeader, servedGenome, type TrackHeader } from './track-header.ts';

/** Where the bytes lie. Refuses a file that is gone, or whose place another patient's has taken. */
export async function servedBytes({ file, part }: FilePart, imports: Imports) {
  const name = nameOf(file);
  if (!existsSync(file.path)) throw new HttpError(404, `"${name}" has been moved or deleted.`);
  const header = await presentHeader(file, imports);
  if (fileIdOf(file.path, header?.sampleNames) !== file.id) {
    throw new HttpError(409, `"${name}" has been replaced by another file. Open it again.`);
  }
  const path = part === 'content' ? file.path : await indexPathOf(file);
  if (!path) throw new HttpError(404, `No index that fits "${name}" lies beside it.`);
  return { path, name: part === 'content' ? name : basename(path), genome: header?.genome };
}

async function presentHeader(file: SampleFile, imports: Imports): Promise<Omit<TrackHeader, 'fileType'> | undefined> {
  const { path, fileType, sampleNames } = file;
  if (isAlignment(fileType)) return readTrackHeader(path);
  if (fileType !== 'VCF') return { sampleNames };
  // A damaged VCF names nobody, and was listed so.
  const opened = (await imports.identify(path, nameOf(file)).catch(() => undefined))?.opened;
  return opened && { sampleNames: opened.sampleNames, genome: servedGenome(opened.details) };
}

async function indexPathOf({ path, fileType }: SampleFile): Promise<string | undefined> {
  if (fileType === 'VCF') return (await RegionIndex.beside(await inspectFile(path)))?.path;
  if (!isAlignment(fileType)) return undefined;
  // Tools write both "x.bam.bai" and "x.bai".
  const endings = fileType === 'BAM' ? ['.bai', '.csi'] : ['.crai'];
  return endings.flatMap((ending) => [path + ending, path.replace(/\.(bam|cram)$/i, '') + ending]).find(existsSync);
}
