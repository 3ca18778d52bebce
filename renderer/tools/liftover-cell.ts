/*
 * Turns one liftover result into the text of a table cell, with a link for hg38.
 */
import type { GenomeVersion } from '#shared/enumerations';
import type { GenomicRange, LiftoverEntry } from '#shared/genome-records';

export interface LiftoverCell {
  text: string;
  /** The segments of the page that shows the place. Pages show places of hg38 alone. */
  link?: string[];
}

export function liftoverCell(
  { type, ref = '', alt = '' }: LiftoverEntry,
  locus: GenomicRange | undefined,
  build: GenomeVersion,
): LiftoverCell {
  const page = type === 'VARIANT' ? '/variant' : '/position';
  // What follows chr and start: nothing for a point, the end for an interval, both alleles for a
  // variant. Undefined marks an unrecognised query, which is reported before a missing place.
  const rest = { POINT: [], INTERVAL: [locus?.end], VARIANT: [ref, alt], UNKNOWN: undefined }[type];
  if (!rest) return { text: 'QUERY NOT RECOGNIZED' };
  if (!locus) return { text: `no known place in ${build}` };
  const text = [locus.chr, locus.start, ...rest].join('-');
  return build === 'hg38' ? { text, link: [page, build, text] } : { text };
}
