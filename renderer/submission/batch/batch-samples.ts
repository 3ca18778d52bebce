import {
  type ChosenFile,
  classifyDataFile,
  isAligned,
  type SampleDataType,
  type UploadFileRow,
  uploadFileRow,
  withFiles,
} from '../../samples/upload/file-rows';
import { belongTogether, stemOf, suggestSampleId } from '../file-names';

export interface BatchSampleRow<Chosen extends ChosenFile = File> {
  readonly id: string;
  readonly sampleId: string;
  readonly labels: readonly string[];
  readonly files: readonly UploadFileRow<Chosen>[];
  readonly status: 'pending' | 'creating' | 'uploading' | 'completed' | 'error';
  readonly rowError?: string;
  readonly analysisPublicId?: string;
}

const DOCUMENT_ENDING = /\.(pdf|docx?|txt|png|jpe?g)$/i;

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
