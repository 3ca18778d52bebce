/*
 * Writes BED lines to disk as a BigBed file, for which it supplies the chromosome lengths.
 */
import { writeFileSync } from 'node:fs';
import { chromosomeLength } from '#shared/genome-build';
import { bigBedBytes, type BedLine } from './big-bed-writer.ts';

/** On hg38. Returns the path. */
export function writeBigBed(path: string, lines: readonly BedLine[], autoSql = ''): string {
  // A name without a known length gets 250 million.
  const lengthOf = (name: string) => chromosomeLength('hg38', name.replace(/^chr/, '')) ?? 250_000_000;
  writeFileSync(path, bigBedBytes(lines, lengthOf, autoSql));
  return path;
}
