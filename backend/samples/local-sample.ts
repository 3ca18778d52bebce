import type { FileType } from '#shared/enumerations';

export interface SampleFile {
  /** Fixed for one path and one patient: notebook variants are stored under it. */
  id: string;
  path: string;
  /** What the sample calls it, where its path does not say that: of a copy, or of a member's file. May hold "/". */
  place?: string;
  fileType: FileType;
  /** A table's database id, or the address of any other file's content. */
  location: string;
  /** Only for a file that opens as a table. */
  statusUrl?: string;
  /** Whom the file's own header names. */
  sampleNames: string[];
  /** What was wrong with it when it arrived. */
  fault?: string;
  /** Of a file that was sent: the sender's own mark of it. */
  upload?: string;
  /** How its sender wants reads to be processed. */
  reads?: { deduplicate?: boolean; target?: string };
}

/** One opened file, one opened folder, or what a user has submitted. */
export interface LocalSample {
  /** Never given to another sample, since no sample's row is ever deleted. */
  id: number;
  publicId: string;
  name: string;
  /** Empty for one that was submitted. */
  path: string;
  createdDate: string;
  /** Of one that is removed. */
  deletedDate?: string;
  /** Everybody whom its files have ever named. */
  sampleNames: string[];
  files: SampleFile[];
}
