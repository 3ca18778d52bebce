import type { FileImport } from '../files/imports/file-import.ts';
import type { Imports } from '../files/imports/imports.ts';
import type { Caller } from '../http/caller.ts';
import type { LocalSample } from './local-sample.ts';
import type { Samples } from './samples.ts';

/** The open files, each with the sample under which it was opened. */
export type SampleFiles = ReadonlyMap<FileImport, LocalSample | undefined>;

/** Those in which carriers are counted. A removed sample, often a mix-up or a duplicate, is nobody's evidence. */
export function sampleFiles(imports: Imports, samples: Samples, caller: Caller | undefined): SampleFiles {
  if (!caller) return new Map();
  const open = imports.readableBy(caller).map((file) => [file, samples.holding(caller, file.fileId)] as const);
  return new Map(open.filter(([, sample]) => !sample?.deletedDate));
}
