/** A `File`, or anything else that has its name and size. */
export interface ChosenFile {
  readonly name: string;
  readonly size: number;
}

/** "fastq" stands for all reads, BAM files too. */
export type SampleDataType = 'vcf' | 'fastq';
export type DataFileType = SampleDataType | AlignmentFileType;
type AlignmentFileType = (typeof ALIGNMENT_FILE_TYPES)[number];

export interface TransferRow {
  readonly name: string;
  readonly size: number;
  readonly type: DataFileType | 'doc';
  /** In whole per cent. */
  readonly progress: number;
  readonly status: 'pending' | 'uploading' | 'completed' | 'error';
  readonly transferLabel?: string;
}

/** It holds the file itself: a laboratory gives the files of many patients the same name. */
export interface UploadFileRow<Chosen extends ChosenFile = File> extends TransferRow {
  readonly file: Chosen;
}

const ALIGNMENT_FILE_TYPES = ['bam', 'cram', 'bai', 'crai'] as const;

export function classifyDataFile(name: string): DataFileType {
  const alignment = ALIGNMENT_FILE_TYPES.find((type) => name.toLowerCase().endsWith(`.${type}`));
  return alignment ?? (/fastq|fq/i.test(name) ? 'fastq' : 'vcf');
}

export const isAligned = (type: TransferRow['type']) => ALIGNMENT_FILE_TYPES.some((one) => one === type);

/** Pipelines write one beside every file, so that a folder's files come with theirs. */
export const isIndex = (name: string) => /\.(tbi|csi|idx|bai|crai)$/i.test(name);

export function uploadFileRow<Chosen extends ChosenFile>(
  file: Chosen,
  type: TransferRow['type'] = classifyDataFile(file.name),
): UploadFileRow<Chosen> {
  return { name: file.name, size: file.size, type, progress: 0, status: 'pending', file };
}

/** A sample has one file of each name, the newest, and only one VCF file: the first of a choice that is no index. */
export function withFiles<Chosen extends ChosenFile>(
  rows: readonly UploadFileRow<Chosen>[],
  files: readonly Chosen[],
  dataType: SampleDataType,
): UploadFileRow<Chosen>[] {
  const added = files.map((file) => uploadFileRow(file));
  if (dataType === 'vcf') {
    return added.toSorted((one, other) => Number(isIndex(one.name)) - Number(isIndex(other.name))).slice(0, 1);
  }
  return newestOfEachName([...rows, ...added]);
}

export function newestOfEachName<Row extends { readonly name: string }>(rows: readonly Row[]): Row[] {
  return [...new Map(rows.map((row) => [row.name, row])).values()];
}
