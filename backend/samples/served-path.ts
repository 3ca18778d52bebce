/*
 * Resolves the content or the index of a sample file to a path, and refuses where that path no
 * longer stands for the listed file. servedPath makes the id again from the path and the names now
 * found in the file, and goes on if it equals the listed one. An index is then looked for beside
 * the file, by RegionIndex for a VCF and by its ending for reads.
 */
import { existsSync } from 'node:fs';
import { basename } from 'node:path';
import { RegionIndex } from '../files/compression/region-index.ts';
import { inspectFile } from '../files/compression/source-file.ts';
import { fileIdOf } from '../files/imports/file-identity.ts';
import type { Imports } from '../files/imports/imports.ts';
import { HttpError } from '../http/http-error.ts';
import type { FilePart } from './file-locations.ts';
import { isAlignment } from './file-types.ts';
import type { SampleFile } from './samples.ts';
import { readTrackHeader } from './track-header.ts';

/** Where the bytes lie. Refuses a file that is gone, or whose place another patient's has taken. */
export async function servedPath({ file, part }: FilePart, imports: Imports): Promise<string> {
  const name = basename(file.path);
  if (!existsSync(file.path)) throw new HttpError(404, `"${name}" has been moved or deleted.`);
  if (fileIdOf(file.path, await presentSampleNames(file, imports)) !== file.id) {
    throw new HttpError(409, `"${name}" has been replaced by another file. Open it again.`);
  }
  const path = part === 'content' ? file.path : await indexPathOf(file);
  if (!path) throw new HttpError(404, `No index that fits "${name}" lies beside it.`);
  return path;
}

async function presentSampleNames({ path, fileType, sampleNames }: SampleFile, imports: Imports) {
  if (isAlignment(fileType)) return (await readTrackHeader(path))?.sampleNames;
  if (fileType !== 'VCF') return sampleNames;
  // A damaged VCF names nobody, and was listed so.
  return (await imports.identify(path).catch(() => undefined))?.opened.sampleNames;
}

async function indexPathOf({ path, fileType }: SampleFile): Promise<string | undefined> {
  if (fileType === 'VCF') return (await RegionIndex.beside(await inspectFile(path)))?.path;
  if (!isAlignment(fileType)) return undefined;
  // Tools write both "x.bam.bai" and "x.bai".
  const endings = fileType === 'BAM' ? ['.bai', '.csi'] : ['.crai'];
  // For "/x/a.bam" the order is "/x/a.bam.bai", "/x/a.bai", "/x/a.bam.csi", "/x/a.csi", and the
  // first that exists wins.
  return endings.flatMap((ending) => [path + ending, path.replace(/\.(bam|cram)$/i, '') + ending]).find(existsSync);
}
