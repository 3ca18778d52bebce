const INDEX_ENDINGS = [
  ['.bam', '.bai'],
  ['.cram', '.crai'],
  ['.vcf.gz', '.tbi'],
  ['.bcf', '.csi'],
] as const;

const GENOME_MARKS = [
  ['hg38', 'hg38_1kg'],
  ['hg19', 'hg19'],
  ['.mito.', 'hg38_1kg'],
  ['.marked.', 'hg19'],
] as const;

/** The location of an opened file does not end as the file does: there its `name` tells the kind. */
export function getIndexFilepath(path: string, name = path): string | undefined {
  const indexEnding = (text: string) => INDEX_ENDINGS.find(([ending]) => text.endsWith(ending))?.[1];
  const ending = indexEnding(path) ?? indexEnding(name);
  return ending && path + ending;
}

export function determineGenome(fileName: string): string {
  return GENOME_MARKS.find(([mark]) => fileName.includes(mark))?.[1] ?? 'hg38_1kg';
}
