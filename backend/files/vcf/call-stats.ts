// What each sample was called, counted by record while the lines are split.
import type { RowWriter } from '../../tables/row-writer.ts';
import { BAR, isDigit, SLASH, wholeNumber, type VcfLine } from './vcf-line.ts';

/** Every batch carries the counts of each, which for a whole biobank would outweigh its rows. */
export const MAX_COUNTED_SAMPLES = 3000;

const FIGURES = ['reference', 'heterozygous', 'homozygous', 'missing', 'depth sum', 'depth count'] as const;
const [REFERENCE, HETEROZYGOUS, HOMOZYGOUS, MISSING, DEPTH_SUM, DEPTH_COUNT] = [0, 1, 2, 3, 4, 5];

const countName = (figure: (typeof FIGURES)[number], sample: number) => `calls ${figure} ${sample}`;

export class CallTally {
  readonly #sampleCount: number;
  readonly #names: string[];
  /** By sample, then by figure. */
  readonly #counts: Float64Array;

  constructor(sampleCount: number) {
    this.#sampleCount = Math.min(sampleCount, MAX_COUNTED_SAMPLES);
    const namesOf = (_: unknown, sample: number) => FIGURES.map((figure) => countName(figure, sample));
    this.#names = Array.from({ length: this.#sampleCount }, namesOf).flat();
    this.#counts = new Float64Array(this.#names.length);
  }

  add({ text, genotypes, depths }: VcfLine): void {
    for (let sample = 0; sample < this.#sampleCount; sample++) {
      this.#add(sample, kindOfCall(text, genotypes.start(sample), genotypes.end(sample)), 1);
      const depth = wholeNumber(text, depths.start(sample), depths.end(sample));
      if (depth < 0) continue;
      this.#add(sample, DEPTH_SUM, depth);
      this.#add(sample, DEPTH_COUNT, 1);
    }
  }

  /** Hands the counts over and starts again from zero. */
  finish(rows: RowWriter): void {
    for (const [index, name] of this.#names.entries()) if (this.#counts[index]) rows.count(name, this.#counts[index]);
    this.#counts.fill(0);
  }

  #add(sample: number, figure: number, amount: number): void {
    const index = sample * FIGURES.length + figure;
    this.#counts[index] = (this.#counts[index] ?? 0) + amount;
  }
}

/** A call of one allele is homozygous, and one with any unknown allele is missing. */
function kindOfCall(text: Buffer, start: number, end: number): number {
  let first = -1;
  let differs = false;
  for (let at = start; at < end; at++) {
    let byte = text[at];
    if (byte === SLASH || byte === BAR) continue;
    if (!isDigit(byte)) return MISSING;
    let allele = 0;
    for (; at < end && isDigit(byte); byte = text[++at]) allele = 10 * allele + byte - 48;
    if (first < 0) first = allele;
    else if (allele !== first) differs = true;
  }
  if (first < 0) return MISSING;
  return differs ? HETEROZYGOUS : first > 0 ? HOMOZYGOUS : REFERENCE;
}

/** Some callers of tumours and of structural variants write no genotypes. */
export function hasCalls(counts: ReadonlyMap<string, number>): boolean {
  const called = [REFERENCE, HETEROZYGOUS, HOMOZYGOUS].map((figure) => `calls ${FIGURES[figure]} `);
  return counts.keys().some((name) => called.some((start) => name.startsWith(start)));
}

export function callStats(counts: ReadonlyMap<string, number>, samples: string[]) {
  return samples.slice(0, MAX_COUNTED_SAMPLES).map((sample, index) => {
    const count = (figure: (typeof FIGURES)[number]) => counts.get(countName(figure, index)) ?? 0;
    return {
      sample,
      heterozygous: count('heterozygous'),
      homozygous: count('homozygous'),
      missing: count('missing'),
      meanDepth: count('depth count') > 0 ? count('depth sum') / count('depth count') : undefined,
    };
  });
}
