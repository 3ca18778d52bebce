import { writeFileSync } from 'node:fs';
import { LOCI } from '../vcf/random-vcf.fixture.ts';
import { bigBedBytes, type BedLine } from './big-bed-writer.ts';

/** Chromosomes of `LOCI` get their hg38 length. Returns the path. */
export function writeBigBed(path: string, lines: readonly BedLine[], autoSql = ''): string {
  const lengthOf = (name: string) =>
    LOCI.find(({ chromosome }) => chromosome === name.replace(/^chr/, ''))?.length ?? 250_000_000;
  writeFileSync(path, bigBedBytes(lines, lengthOf, autoSql));
  return path;
}
