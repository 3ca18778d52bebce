import { stat } from 'node:fs/promises';
import { basename, relative } from 'node:path';
import type { FolderListing } from '#shared/api/sample-files';
import type { AnalysisFileRecord } from '#shared/sample';
import { fileRefOf } from './file-locations.ts';
import { extensionOf } from './file-types.ts';
import type { LocalSample, SampleFile } from './samples.ts';

/** One level of an opened folder. A file that was opened alone is an input, so its sample has no results. */
export async function folderListing(sample: LocalSample, folder = ''): Promise<FolderListing> {
  const prefix = folder && `${folder}/`;
  const folders = new Set<string>();
  const files: SampleFile[] = [];
  for (const file of sample.files) {
    const place = relative(sample.path, file.path);
    if (!place || !place.startsWith(prefix)) continue;
    const [name = '', ...below] = place.slice(prefix.length).split('/');
    if (below.length > 0) folders.add(name);
    else files.push(file);
  }
  return { folders: [...folders], files: await Promise.all(files.map((file) => recordOf(sample, file))) };
}

async function recordOf({ publicId }: LocalSample, file: SampleFile): Promise<AnalysisFileRecord> {
  const facts = await stat(file.path).catch(() => undefined);
  return {
    name: basename(file.path),
    extension: extensionOf(file.path),
    length: facts?.size,
    modifiedDate: facts?.mtime.toISOString(),
    fileRef: fileRefOf(publicId, file),
  };
}
