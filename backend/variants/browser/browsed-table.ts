/*
 * Finds the table that the variant browser shows for a sample's file, or throws an HttpError that
 * says why there is none. A file name is first looked up in the sample. If it is the sample's
 * result file name and no such file exists, the sample's one VCF on hg38 takes its place. The
 * chosen file is then imported, and its table is handed out once it is loaded whole.
 */
import { resultFileName } from '#shared/api/variant-browser';
import type { FileImport } from '../../files/imports/file-import.ts';
import type { Imports } from '../../files/imports/imports.ts';
import type { Caller } from '../../http/caller.ts';
import { found, HttpError } from '../../http/http-error.ts';
import { fileAt } from '../../samples/file-locations.ts';
import { labelsIn } from '../../samples/file-places.ts';
import type { LocalSample, SampleFile } from '../../samples/local-sample.ts';
import type { Table } from '../../tables/table.ts';

/** Never only the first rows of a file, and never another build than hg38: the browser's links open hg38 pages. */
export async function browsedTable(
  imports: Imports,
  caller: Caller,
  sample: LocalSample,
  filename: string,
): Promise<Table> {
  const named = fileAt(sample, filename);
  const standsIn = !named && filename === resultFileName(sample.name);
  const file = standsIn ? await onlyHg38File(imports, caller, sample) : found(named, `The file "${filename}"`);
  const name = labelsIn(sample)(file);
  if (file.fileType !== 'PARQUET' && !(standsIn || (await isHg38Vcf(imports, caller, file)))) {
    throw new HttpError(404, `"${name}" is not a variant file on hg38, and the variant browser shows no other.`);
  }
  return wholeTable(await imports.get(caller, file.id), name);
}

/**
 * Goes through all files even after a match, because a second match must lead to a refusal and not
 * to a choice between them.
 */
async function onlyHg38File(imports: Imports, caller: Caller, { name, files }: LocalSample): Promise<SampleFile> {
  const fitting: SampleFile[] = [];
  for (const file of files) if (await isHg38Vcf(imports, caller, file)) fitting.push(file);
  const [only] = fitting;
  if (only && fitting.length === 1) return only;
  const has = only ? 'several variant files on hg38' : 'no variant file on hg38';
  throw new HttpError(404, `"${name}" has ${has}. Its files can be opened in a workspace.`);
}

async function isHg38Vcf(imports: Imports, caller: Caller, { fileType, path }: SampleFile): Promise<boolean> {
  // The type is tested first, so files of other types are not identified. A VCF whose build is
  // unknown counts as not on hg38.
  return fileType === 'VCF' && (await imports.identify(caller, path))?.opened.details?.genomeBuild === 'hg38';
}

async function wholeTable(file: FileImport, name: string): Promise<Table> {
  // A function, because the state has to be read again after the wait.
  const status = () => file.status(file.fileId);
  if (!status().cacheReady) await file.idle();
  const table = file.table();
  const { cacheReady, state, message } = status();
  if (cacheReady) return table;
  // The import can come to rest without a full cache and without having failed, so the two cases
  // get different advice.
  const cause = state === 'FAILED' ? message : 'Open it in a workspace and load the full file.';
  throw new HttpError(409, `"${name}" is not loaded whole. ${cause}`);
}
