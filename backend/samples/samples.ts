import { hash } from 'node:crypto';
import type { FileType } from '#shared/enumerations';
import { found } from '../http/http-error.ts';
import type { Collection, Records } from '../records/records.ts';

export interface SampleFile {
  /** Fixed for one path and one patient: notebook variants are stored under it. */
  id: string;
  path: string;
  fileType: FileType;
  /** A table's database id, or the address of any other file's content. */
  location: string;
  /** Only for a file that opens as a table. */
  statusUrl?: string;
  /** Whom the file's own header names. */
  sampleNames: string[];
}

/** One opened file, or one opened folder. */
export interface LocalSample {
  publicId: string;
  name: string;
  path: string;
  createdDate: string;
  /** Everybody whom its files have ever named. */
  sampleNames: string[];
  files: SampleFile[];
}

export class Samples {
  private readonly samples: Collection<LocalSample>;
  private readonly files: Collection<SampleFile>;

  constructor(records: Records) {
    this.samples = records.collection('sample');
    this.files = records.collection('sample-file');
  }

  get(publicId: string): LocalSample {
    return found(this.samples.get(publicId), 'The sample');
  }

  findFile(fileId: string): SampleFile | undefined {
    return this.files.get(fileId);
  }

  registerFile(name: string, file: SampleFile): LocalSample {
    return this.register(publicIdOf(name, file.id), name, file.path, [file]);
  }

  /** A folder stays the same sample while people come or go, but not once one has taken another's place. */
  registerFolder(name: string, path: string, files: SampleFile[]): LocalSample {
    const names = namesIn(files);
    const earlier = this.samples.list(path).toReversed();
    const within = (some: string[], all: string[]) => some.every((person) => all.includes(person));
    const same =
      earlier.find(({ sampleNames }) => within(names, sampleNames)) ??
      earlier.find(({ sampleNames }) => within(sampleNames, names));
    return this.register(same?.publicId ?? publicIdOf(name, JSON.stringify([path, names])), name, path, files);
  }

  private register(publicId: string, name: string, path: string, files: SampleFile[]): LocalSample {
    const known = this.samples.get(publicId);
    const createdDate = known?.createdDate ?? new Date().toISOString();
    const sampleNames = namesIn(known ? [known, ...files] : files);
    const sample = { publicId, name, path, createdDate, sampleNames, files };
    this.samples.put(publicId, sample, path);
    for (const file of files) this.files.put(file.id, file);
    return sample;
  }
}

function namesIn(holders: { sampleNames: string[] }[]): string[] {
  return [...new Set(holders.flatMap(({ sampleNames }) => sampleNames))];
}

/** The page makes a tab's title from what stands between "local-" and the eight digits. */
function publicIdOf(name: string, identity: string): string {
  const safeName = name
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .replace(/[^\w.-]+/g, '_');
  return `local-${safeName}-${hash('sha256', identity).slice(0, 8)}`;
}
