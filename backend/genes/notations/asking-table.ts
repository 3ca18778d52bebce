// What a table that asks for a variant has at its place.
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import type { ReferenceSequence } from '../browser-data/reference-sequence.ts';
import { isSameChange, placesOf, trimmed, variantIdentity } from '../variant-alleles.ts';
import { acrossRepeat } from './left-align.ts';

export interface AskingTable {
  genome: GenomeBuild;
  /** The variants that begin there. */
  rowsIn: (range: GenomicRange) => Promise<GenomicVariant[]>;
}

export interface PlaceInTable {
  /** In the table's own spelling: with another one, its filter would pass over the row. */
  row?: GenomicVariant;
  /** The genome of the table has the variant, so that the file names whoever lacks it. */
  isReference: boolean;
}

export async function findInTable(
  variant: GenomicVariant,
  { genome, rowsIn }: AskingTable,
  hg38: ReferenceSequence | undefined,
): Promise<PlaceInTable> {
  const inRepeat = await acrossRepeat(variant, genome === 'hg38' ? hg38 : undefined);
  const rows = await rowsIn(placesOf(inRepeat));
  const alike = rows.filter((row) => isSameChange(row, inRepeat));
  const row = alike.find((one) => variantIdentity(one) === variantIdentity(variant)) ?? alike[0];
  return { row, isReference: !row && isReference(variant, genome, rows) };
}

/** Factor V Leiden. Who has two copies has no row there, so no row need tell of it. */
const REFERENCE_OF_HG19 = '1-169519049-C-T';

/** By its rs number, a file of hg19 names the row of whoever lacks it. Who asks for that number means the variant. */
export function meantByRsId<Found extends GenomicVariant & { genome: GenomeBuild }>(found: Found): Found {
  const reversed = { ...found, ref: found.alt, alt: found.ref };
  return found.genome === 'hg19' && variantIdentity(reversed) === REFERENCE_OF_HG19 ? reversed : found;
}

function isReference(variant: GenomicVariant, genome: GenomeBuild, rows: readonly GenomicVariant[]): boolean {
  if (genome === 'hg19' && variantIdentity(variant) === REFERENCE_OF_HG19) return true;
  const { chr, pos, ref, alt } = trimmed(variant);
  // In a repeat, a deletion and an insertion of the same bases can both be changes.
  if (!ref || !alt) return false;
  const reversed = variantIdentity({ chr, pos, ref: alt, alt: ref });
  return rows.some((row) => variantIdentity(row) === reversed);
}

export function referenceNote({ chr, pos }: GenomicVariant): string {
  return `This file's genome has the variant itself, at ${chr}:${pos}. There, 1/1 means no copy of it, and 0/1 one. No row means two, or that nothing was read.`;
}
