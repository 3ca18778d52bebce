/**
 * Of a change that a file gives by its alleles, with the position of the base before it. Counted in, that base would shift
 * the reading frame of a deletion within an exon.
 */
export function firstChangedBase(pos: number, end: number): number {
  return pos === end ? pos : pos + 1;
}
