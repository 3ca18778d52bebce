// What the names of chosen files say: whose they are, and which belong together.
import type { SampleDataType } from '../samples/upload/file-rows';

const INDEX_ENDING = /\.(bai|crai)$/i;
const DATA_ENDING = /\.(fastq|fq|vcf|bam|cram)(\.gz)?$/i;
export const READ_AND_LANE = /(_S\d+)?(_L\d{3})?(_R[12]|[_.][12])(_\d{3})?$/i;

/** Both "x.bam.bai" and "x.bai" are the index of "x.bam". */
const withoutEnding = (name: string) => name.replace(INDEX_ENDING, '').replace(DATA_ENDING, '');

export const belongTogether = (one: string, other: string) =>
  INDEX_ENDING.test(one) !== INDEX_ENDING.test(other) && withoutEnding(one) === withoutEnding(other);

/** What the files of one sample have in common: their names without ending, read and lane. */
export function stemOf(name: string, dataType: SampleDataType): string {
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
