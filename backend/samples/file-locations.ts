// What the page calls a sample's files. A location is looked up among the listed files, and never joined to a path.
import { existsSync, statSync } from 'node:fs';
import { basename } from 'node:path';
import { getFileContent, getNamedFileContent } from '#shared/api/local-files';
import { addressOf } from '#shared/api/outgoing';
import type { FileRef } from '#shared/file-ref';
import { found, HttpError } from '../http/http-error.ts';
import { labelsIn, nameOf, placeIn } from './file-places.ts';
import { extensionOf, isAlignment } from './file-types.ts';
import type { LocalSample, SampleFile } from './local-sample.ts';

/** A genome browser reads a text file without an index whole, and into the page's memory. */
const MAX_UNINDEXED_BYTES = 16 * 1024 * 1024;
const INDEX_ENDING = /\.(bai|crai|tbi|csi)$/;

export interface FilePart {
  file: SampleFile;
  part: 'content' | 'index';
  /** Of an index that was sent as a file of its own: the one that it is for. */
  indexed?: SampleFile;
}

/** The page expects an index beside every location that ends like this. */
export const contentLocation = (id: string) => addressOf(getFileContent, { params: { id } });

export const namedLocation = (file: Pick<SampleFile, 'id' | 'place' | 'path'>) =>
  addressOf(getNamedFileContent, { params: { id: file.id, name: nameOf(file) } });

export function fileRefsOf(sample: LocalSample): (file: SampleFile) => FileRef & { displayName: string } {
  const labelOf = labelsIn(sample);
  return (file) => ({
    location: file.location,
    displayName: labelOf(file),
    samplePublicId: sample.publicId,
    path: file.place ? undefined : file.path,
  });
}

/** Where a genome browser reads the file, if it can. A table's own location names the table, not its bytes. */
export function trackLocationOf(file: SampleFile): string | undefined {
  const { id, path, fileType, location } = file;
  if (isAlignment(fileType) || fileType === 'BIGWIG') return location;
  if (fileType === 'BIGBED') return namedLocation(file);
  if (!['VCF', 'BED'].includes(fileType) || extensionOf(nameOf(file)) !== fileType.toLowerCase()) return undefined;
  if (fileType === 'VCF' && ['.tbi', '.csi'].some((ending) => existsSync(path + ending))) return contentLocation(id);
  const size = existsSync(path) ? statSync(path).size : Infinity;
  return size <= MAX_UNINDEXED_BYTES ? namedLocation(file) : undefined;
}

/**
 * By a file's location, its path in the sample's folder or its bare name. An index that is listed itself goes by these
 * too. Any other is asked for by the file that it belongs to and its own ending.
 */
export function partAt(sample: LocalSample, location: string): FilePart {
  const listed = fileAt(sample, location);
  if (listed) return { file: listed, part: 'content' };
  const indexed = INDEX_ENDING.test(location) ? fileAt(sample, location.replace(INDEX_ENDING, '')) : undefined;
  return indexOf(found(indexed, `The file "${basename(location)}"`), sample);
}

/** Beside a copy lies none: its index was sent as a file of its own. */
export function indexOf(file: SampleFile, sample: LocalSample | undefined): FilePart {
  const names = [file.place, file.place?.replace(/\.(bam|cram)$/i, '')];
  const isCram = file.fileType === 'CRAM';
  const sent = sample?.files.find(({ place = '' }) => {
    const isIndex = INDEX_ENDING.test(place) && place.endsWith('.crai') === isCram;
    return isIndex && names.includes(place.replace(INDEX_ENDING, ''));
  });
  return sent ? { file: sent, part: 'content', indexed: file } : { file, part: 'index' };
}

export function fileAt(sample: LocalSample, wanted: string): SampleFile | undefined {
  const exact = sample.files.find((file) =>
    [file.location, contentLocation(file.id), namedLocation(file), placeIn(sample, file)].includes(wanted),
  );
  return exact ?? fileNamed(sample, wanted) ?? resultByEnding(sample, wanted);
}

function fileNamed({ name, files }: LocalSample, wanted: string): SampleFile | undefined {
  const named = files.filter((file) => nameOf(file) === wanted);
  if (named.length > 1) throw new HttpError(409, `"${name}" has several files named "${wanted}".`);
  return named[0];
}

/**
 * Viewers ask for a result as the sample's name and an ending, but its files do not follow that name: a folder's keep
 * the folder's when the sample is renamed, and "S1.cnv.bw", opened alone, is asked for as "S1.cnv" and ".cnv.bw".
 */
function resultByEnding(sample: LocalSample, wanted: string): SampleFile | undefined {
  const { name, path, files } = sample;
  if (!wanted.startsWith(`${name}.`)) return undefined;
  const ending = wanted.slice(name.length);
  const alone = files.find((file) => file.path === path && path.endsWith(ending));
  return alone ?? fileNamed(sample, basename(path) + ending);
}
