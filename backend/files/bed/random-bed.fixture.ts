// Valid, sorted interval files made from a seed.
import { writeFileSync } from 'node:fs';
import { compressBlocks, END_BLOCK } from '../compression/bgzf.ts';
import { LOCI, seededRandom } from '../vcf/random-vcf.fixture.ts';
import type { BedLine } from './big-bed-writer.ts';

/** Six columns, spread over the genes of `LOCI`; the names are "interval_1", "interval_2" and so on. */
export function randomIntervals({ count = 200, seed = 1, chrPrefix = true } = {}): BedLine[] {
  const random = seededRandom(seed);
  const below = (limit: number) => Math.floor(random() * limit);
  const perLocus = Math.ceil(count / LOCI.length);
  return LOCI.flatMap(({ chromosome, start, end }) =>
    Array.from({ length: perLocus }, () => start + below(end - start))
      .sort((a, b) => a - b)
      .map((from) => ({ chromosome: chrPrefix ? `chr${chromosome}` : chromosome, from })),
  )
    .slice(0, count)
    .map(({ chromosome, from }, index) => [
      chromosome,
      from,
      from + 1 + below(500),
      `interval_${index + 1}`,
      below(1001),
      below(2) ? '+' : '-',
    ]);
}

/** A path that ends in ".gz" is written as `bgzip` would. Returns the path. */
export function writeBed(path: string, lines: readonly BedLine[], header = ''): string {
  const text = Buffer.from(header + lines.map((line) => `${line.join('\t')}\n`).join(''));
  writeFileSync(path, path.endsWith('.gz') ? Buffer.concat([compressBlocks(text), END_BLOCK]) : text);
  return path;
}
