import type { MutationEffectEngine } from '../mutation-effect-engine.ts';

/** The columns of the middle base of each of the reference's codons, from the left. */
export function codonMiddles(
  { wildStructure, geneStrand }: MutationEffectEngine,
  columnOf: (position: number) => number | undefined,
): Uint32Array {
  const exons = wildStructure.filter(({ type }) => type === 'exon');
  if (!geneStrand) exons.reverse();
  const middles: number[] = [];
  let codingBases = 0;
  for (const { start, end } of exons) {
    // The second, fifth, eighth coding base and so on.
    for (let base = (4 - (codingBases % 3)) % 3; base < end - start; base += 3) {
      const column = columnOf(geneStrand ? start + base : end - 1 - base);
      if (column !== undefined) middles.push(column);
    }
    codingBases += end - start;
  }
  return Uint32Array.from(middles).sort();
}
