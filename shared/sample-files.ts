// What the names of chosen files say: what each one is, whose it is, and whether it is taken.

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

export interface BatchSampleRow<Chosen extends ChosenFile = File> {
  readonly id: string;
  readonly sampleId: string;
  readonly labels: readonly string[];
  readonly files: readonly UploadFileRow<Chosen>[];
  readonly status: 'pending' | 'creating' | 'uploading' | 'completed' | 'error';
  readonly rowError?: string;
  readonly analysisPublicId?: string;
}

/** One sample of a sequencing run, with its files by read number. */
export interface FastqSampleGroup<Chosen extends ChosenFile = File> {
  readonly name: string;
  readonly r0files: Chosen[];
  readonly r1files: Chosen[];
  readonly r2files: Chosen[];
}

const ALIGNMENT_FILE_TYPES = ['bam', 'cram', 'bai', 'crai'] as const;
const INDEX_ENDING = /\.(bai|crai)$/i;
const GENOMIC_NAME = /\.((gvcf|vcf|bcf|bam|cram|sam|fastq|fq|bed)(\.b?gz)?|tbi|csi|bai|crai|fai)$/i;
const DATA_ENDING = /\.(fastq|fq|vcf|bam|cram)(\.gz)?$/i;
const DOCUMENT_ENDING = /\.(pdf|docx?|txt|png|jpe?g)$/i;
export const READ_AND_LANE = /(_S\d+)?(_L\d{3})?(_R[12]|[_.][12])(_\d{3})?$/i;
const NAME_IN_A_RUN = /^(.+?)(_S\d{1,3})?(_L00\d)?[_.]R(?<read>[012])(_\d+)?\.fastq\.gz$/;

/** Why a file of this name is not taken, or null. Genomic files are handed to tools that bear fewer characters. */
export function validateUploadFileName(name: string): string | null {
  if (GENOMIC_NAME.test(name)) {
    return /^[\w.-]+$/.test(name) ? null : 'genomic files (VCF/BAM/FASTQ) may contain only letters, digits, _ - and .';
  }
  // oxlint-disable-next-line no-control-regex
  const isUsable = name.trim() !== '' && name !== '.' && name !== '..' && !/[/\\\x00-\x1f\x7f]/.test(name);
  return isUsable ? null : 'file name contains an invalid character (no / \\ or control characters)';
}

/** Why a sample is not taken into a trio or the like, whose making would look as if its data were in it. */
export const noFileText = (name: string) => `"${name}" has no file yet. Send it first, then try again.`;

export function classifyDataFile(name: string): DataFileType {
  const alignment = ALIGNMENT_FILE_TYPES.find((type) => name.toLowerCase().endsWith(`.${type}`));
  return alignment ?? (/fastq|fq/i.test(name) ? 'fastq' : 'vcf');
}

const isAligned = (type: TransferRow['type']) => ALIGNMENT_FILE_TYPES.some((one) => one === type);

/** Both "x.bam.bai" and "x.bai" are the index of "x.bam". */
const withoutEnding = (name: string) => name.replace(INDEX_ENDING, '').replace(DATA_ENDING, '');

const belongTogether = (one: string, other: string) =>
  INDEX_ENDING.test(one) !== INDEX_ENDING.test(other) && withoutEnding(one) === withoutEnding(other);

/** What the files of one sample have in common: their names without ending, read and lane. */
function stemOf(name: string, dataType: SampleDataType): string {
  const stem = withoutEnding(name);
  return dataType === 'fastq' ? stem.replace(READ_AND_LANE, '') : stem;
}

/** Like "Sample_NA12878". It is always a valid name, so that files of two patients can yield the same one. */
export function suggestSampleId(name: string, dataType: SampleDataType): string {
  const plain = stemOf(name, dataType)
    .replaceAll('ł', 'l')
    .replaceAll('Ł', 'L')
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^a-z\d]+/gi, '_')
    .replace(/^_|_$/g, '');
  return `Sample_${plain || 'sample'}`;
}

/** Of byte counts. The total can be unknown at first. */
export function driveTransferLabel(done = 0, total = 0): string {
  const megabytes = (bytes: number) => `${(bytes / 1024 ** 2).toFixed(1)} MB`;
  return `${megabytes(done)}${total ? ` of ${megabytes(total)}` : ''} copied from Google Drive`;
}

export function uploadFileRow<Chosen extends ChosenFile>(
  file: Chosen,
  type: TransferRow['type'] = classifyDataFile(file.name),
): UploadFileRow<Chosen> {
  return { name: file.name, size: file.size, type, progress: 0, status: 'pending', file };
}

/** The rows of a batch after more files were chosen: each file goes to the sample that its name tells. */
export function addBatchFiles<Chosen extends ChosenFile>(
  rows: readonly BatchSampleRow<Chosen>[],
  files: readonly Chosen[],
  dataType: SampleDataType,
): BatchSampleRow<Chosen>[] {
  const result = [...rows];
  for (const file of files) {
    // Where other patients' files yield the same name, its samples are numbered.
    const wanted = batchSampleId(file.name, dataType);
    const namesakes: BatchSampleRow<Chosen>[] = [];
    let sampleId = wanted;
    const taken = () => result.find((row) => row.sampleId === sampleId);
    for (let row = taken(); row; row = taken()) {
      namesakes.push(row);
      sampleId = `${wanted}_${namesakes.length + 1}`;
    }
    const row = ownRow(file, namesakes, dataType);
    if (row) {
      result[result.indexOf(row)] = { ...row, files: withFiles(row.files, [file], dataType) };
    } else {
      result.push({ id: crypto.randomUUID(), sampleId, labels: [], files: [uploadFileRow(file)], status: 'pending' });
    }
  }
  return result.sort((a, b) => a.sampleId.localeCompare(b.sampleId));
}

/** A sample has one file of each name, the newest, and only one VCF file: the first of a choice. */
export function withFiles<Chosen extends ChosenFile>(
  rows: readonly UploadFileRow<Chosen>[],
  files: readonly Chosen[],
  dataType: SampleDataType,
): UploadFileRow<Chosen>[] {
  const added = files.map((file) => uploadFileRow(file));
  if (dataType === 'vcf') return added.slice(0, 1);
  return newestOfEachName([...rows, ...added]);
}

export function newestOfEachName<Row extends { readonly name: string }>(rows: readonly Row[]): Row[] {
  return [...new Map(rows.map((row) => [row.name, row])).values()];
}

/** A document that is dropped among the data gets a row too, where the user sees it. */
function batchSampleId(name: string, dataType: SampleDataType): string {
  return suggestSampleId(name.replace(DOCUMENT_ENDING, ''), dataType);
}

/** `P-1.vcf` and `P_1.vcf` yield one name, as do `case_1.bam` and `case_2.bam`. They are two patients all the same. */
function ownRow<Chosen extends ChosenFile>(
  file: Chosen,
  namesakes: readonly BatchSampleRow<Chosen>[],
  dataType: SampleDataType,
): BatchSampleRow<Chosen> | undefined {
  const stem = stemOf(file.name, dataType);
  const isAlignment = isAligned(classifyDataFile(file.name));
  const open = namesakes.filter(({ files }) => !isAlignment || !files.some(({ type }) => isAligned(type)));
  return (
    namesakes.find(({ files }) => files.some(({ name }) => name === file.name)) ??
    namesakes.find(({ files }) => files.some(({ name }) => belongTogether(name, file.name))) ??
    open.find(({ files }) => files.some(({ name }) => stemOf(name, dataType) === stem)) ??
    open.find((row) => row.files.length === 0 || (row === namesakes[0] && isNamedByUser(row, dataType)))
  );
}

/** Reads join a row that the user gave their name. A VCF file would drive out the one that is there. */
function isNamedByUser({ sampleId, files }: BatchSampleRow<ChosenFile>, dataType: SampleDataType): boolean {
  const derived = files.map(({ name }) => batchSampleId(name, dataType));
  return dataType === 'fastq' && !derived.some((id) => sampleId.replace(id, '').match(/^(_\d+)?$/));
}

/** The samples of a sequencing run, in the order of their first files. One name that tells no read refuses them all. */
export function groupFastqFiles<Chosen extends ChosenFile>(
  files: readonly Chosen[],
): { samples: FastqSampleGroup<Chosen>[] } | { error: string } {
  const samples = new Map<string, FastqSampleGroup<Chosen>>();
  for (const file of files) {
    const [, stem, , , read] = NAME_IN_A_RUN.exec(file.name) ?? [];
    if (!stem) {
      return {
        error: `Selected files has invalid name pattern. Please name them correctly. For example: ${file.name}`,
      };
    }
    const name = stem.startsWith('Sample_') ? stem : `Sample_${stem}`;
    const sample = samples.get(name) ?? { name, r0files: [], r1files: [], r2files: [] };
    samples.set(name, sample);
    (read === '0' ? sample.r0files : read === '1' ? sample.r1files : sample.r2files).push(file);
  }
  return { samples: [...samples.values()] };
}
