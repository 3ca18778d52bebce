// Which of the paths that come from outside the page are opened.
import { existsSync, statSync } from 'node:fs';
import { basename, extname, resolve } from 'node:path';

export interface LocalOpenTarget {
  kind: 'file' | 'folder' | 'missing';
  path: string;
}

const COMPOUND_ENDINGS =
  '.vcf.gz .vcf.bgz .vcf.bgzip .bcf.gz .bed.gz .bed.bgz .bed.bgzip .narrowpeak.gz .broadpeak.gz .bedgraph.gz .bedpe.gz'.split(
    ' ',
  );
const EXTENSIONS =
  '.vcf .bcf .bed .bw .bigwig .bam .cram .narrowpeak .broadpeak .bedgraph .bedpe .bb .bigbed .parquet'.split(' ');

export function isSupportedLocalFilePath(path: string): boolean {
  const name = basename(path).toLowerCase();
  return EXTENSIONS.includes(extname(name)) || COMPOUND_ENDINGS.some((ending) => name.endsWith(ending));
}

/**
 * The first file's sample gets the notebook, which the others join, and it must be the one with the variants. A shell
 * lists "anna.bam" before "anna.vcf".
 */
export function readsLast(targets: LocalOpenTarget[]): LocalOpenTarget[] {
  const isTrack = ({ path }: LocalOpenTarget) => Number(/\.(bam|cram|bw|bigwig)$/i.test(path));
  return targets.toSorted((a, b) => isTrack(a) - isTrack(b));
}

/** The arguments that may be paths, made absolute against the folder of the launch that named them. */
export function localOpenPathArgumentsFromArgv(argv: string[], workingDirectory: string, appPath: string): string[] {
  // The program's own name comes first, as it was typed: it would be told as a missing file.
  return argv
    .slice(1)
    .filter((argument) => argument !== '' && !argument.startsWith('-'))
    .map((argument) => resolve(workingDirectory, argument))
    .filter((path) => path !== resolve(appPath));
}

/** A path with nothing behind it is kept, so that the user hears of a mistyped name. */
export function localOpenTargetFromPath(path: string): LocalOpenTarget | undefined {
  if (!existsSync(path)) return { kind: 'missing', path };
  const stats = statSync(path);
  if (stats.isDirectory()) return { kind: 'folder', path };
  return stats.isFile() && isSupportedLocalFilePath(path) ? { kind: 'file', path } : undefined;
}
