/*
 * Turns a sample's files into records for the page, either one folder level at a time or as flat
 * lists of inputs and results. Both ways go through recordOf, which asks the disk for size and
 * date on each call, so a listing costs one stat for every file that it shows.
 */
import { stat } from 'node:fs/promises';
import type { AnalysisFiles, FolderListing } from '#shared/api/sample-files';
import type { FileRef } from '#shared/file-ref';
import type { AnalysisFileRecord } from '#shared/sample';
import { fileRefsOf, namedLocation } from './file-locations.ts';
import { extensionOf } from './file-types.ts';
import { isInput, nameOf, placeIn } from './file-places.ts';
import type { LocalSample, SampleFile } from './local-sample.ts';

/** One level of an opened folder. A file that was opened alone is an input, so its sample has no results. */
export async function folderListing(sample: LocalSample, folder = ''): Promise<FolderListing> {
  // The slash keeps the folder "qc" from taking in "qc2/a.json". At the top the prefix is empty,
  // and every place starts with it.
  const prefix = folder && `${folder}/`;
  const folders = new Set<string>();
  const files: SampleFile[] = [];
  for (const file of sample.files) {
    const place = placeIn(sample, file);
    if (isInput(sample, file) || !place.startsWith(prefix)) continue;
    const [name = '', ...below] = place.slice(prefix.length).split('/');
    // Below "qc/", the place "qc/plots/a.png" leaves "plots/a.png" and adds the folder "plots",
    // while "qc/b.json" is a file of this level. The set keeps a folder from appearing once for
    // each of its files.
    if (below.length > 0) folders.add(name);
    else files.push(file);
  }
  const refOf = fileRefsOf(sample);
  return { folders: [...folders], files: await Promise.all(files.map((file) => recordOf(file, refOf(file)))) };
}

export async function flatListing(sample: LocalSample): Promise<AnalysisFiles> {
  const listed = await flatRecords(sample);
  const recordsOf = (inputs: boolean) =>
    listed.filter(({ file }) => isInput(sample, file) === inputs).map(({ record }) => record);
  return { inputFiles: recordsOf(true), files: recordsOf(false) };
}

/** Without folders around them, files go by the labels that tell namesakes apart. */
export function flatRecords(sample: LocalSample) {
  const refOf = fileRefsOf(sample);
  return Promise.all(
    sample.files.map(async (file) => {
      const fileRef = refOf(file);
      // The label has to come after the spread, or the bare name from recordOf would win.
      return { file, record: { ...(await recordOf(file, fileRef)), name: fileRef.displayName } };
    }),
  );
}

async function recordOf(file: SampleFile, fileRef: FileRef): Promise<AnalysisFileRecord> {
  // A file that is gone or cannot be read stays in the list, only without its size and date.
  const facts = await stat(file.path).catch(() => undefined);
  return {
    id: file.id,
    name: nameOf(file),
    link: namedLocation(file),
    extension: extensionOf(nameOf(file)),
    length: facts?.size,
    modifiedDate: facts?.mtime.toISOString(),
    fileRef,
    fault: file.fault,
  };
}
