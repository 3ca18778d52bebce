import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count, filledText } from '#shared/api/fields';
import type { CnvAnnotation, CnvMatchGroup, SampleReference } from '#shared/cnv-record';
import type { GenomicVariant } from '#shared/genome-records';

const range = { chr: filledText, start: count, end: count };
const svtype = v.optional(v.picklist(['DEL', 'DUP']));

/** The 400 for a range whose ends cannot be lifted over names what can, if anything, as the range text `placedPart`. */
export const annotateCnv = endpoint('GET', '/api-x/cnv/annotate', {
  query: v.object({ ...range, genome: v.optional(v.string(), 'hg38'), svtype }),
  answer: answers<CnvAnnotation>(),
});

/** The calls with exactly these bounds, on hg38. */
export const findCnvs = endpoint('GET', '/api-x/cnv/find', {
  query: v.object({ ...range, svtype }),
  answer: answers<CnvMatchGroup[]>(),
});

export const findOverlappingCnvs = endpoint('GET', '/api-x/cnv/overlapping', {
  query: v.object({ ...range, svtype }),
  answer: answers<CnvMatchGroup[]>(),
});

export interface RegionVariantRow extends GenomicVariant {
  /** Only of an allele like "<DEL>", whose name does not tell its length. */
  end?: number;
  myHomSamples: SampleReference[];
  myHetSamples: SampleReference[];
}

/** On hg38. The base at `end` is not part of the region. */
export const listVariantsInSamples = endpoint('GET', '/api-x/variants-in-samples', {
  query: v.object(range),
  answer: answers<RegionVariantRow[]>(),
});
