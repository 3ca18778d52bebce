import type { ChosenFile } from '../../samples/upload/file-rows';

/** One sample of a sequencing run, with its files by read number. */
export interface FastqSampleGroup<Chosen extends ChosenFile = File> {
  readonly name: string;
  readonly r0files: Chosen[];
  readonly r1files: Chosen[];
  readonly r2files: Chosen[];
}

const NAME_IN_A_RUN = /^(.+?)(_S\d{1,3})?(_L00\d)?[_.]R(?<read>[012])(_\d+)?\.fastq\.gz$/;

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
