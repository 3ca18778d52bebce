import { existsSync } from 'node:fs';
import { basename } from 'node:path';
import { getFileContent, getFileIndex } from '#shared/api/local-files';
import { fileIdOf } from '../files/imports/file-identity.ts';
import type { Caller } from '../http/caller.ts';
import { attachment, fileResponse } from '../http/file-response.ts';
import { found, HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { mediaTypeOf } from './file-types.ts';
import type { SampleFile, Samples } from './samples.ts';
import { readTrackHeader } from './track-header.ts';

/** The bytes of the files that the user has opened, by their ids: no request ever names a path. */
export function contentRoutes(samples: Samples): Route[] {
  async function unreplacedFile(caller: Caller, id: string): Promise<SampleFile> {
    const file = found(samples.findFile(caller, id), 'The file');
    if (isAlignment(file) && fileIdOf(file.path, (await readTrackHeader(file.path))?.sampleNames) !== id) {
      throw new HttpError(409, `"${basename(file.path)}" has been replaced by another file. Open it again.`);
    }
    return file;
  }

  return [
    route(getFileContent, 'signed-in', async ({ caller, params, headers }) => {
      const { path, fileType } = await unreplacedFile(caller, params.id);
      const mediaType = found(mediaTypeOf(fileType), 'A viewer for this file');
      return attachment(await fileResponse(path, mediaType, headers.range), basename(path));
    }),
    route(getFileIndex, 'signed-in', async ({ caller, params, headers }) => {
      const file = await unreplacedFile(caller, params.id);
      const index = found(indexPaths(file).find(existsSync), `An index beside "${basename(file.path)}"`);
      return fileResponse(index, 'application/octet-stream', headers.range);
    }),
  ];
}

const isAlignment = ({ fileType }: SampleFile) => fileType === 'BAM' || fileType === 'CRAM';

/** Tools write both "x.bam.bai" and "x.bai". */
function indexPaths(file: SampleFile): string[] {
  if (!isAlignment(file)) return [];
  const endings = file.fileType === 'BAM' ? ['.bai', '.csi'] : ['.crai'];
  return endings.flatMap((ending) => [file.path + ending, file.path.replace(/\.(bam|cram)$/i, '') + ending]);
}
