import type { GenomicVariant } from '#shared/genome-records';
import { isSameChange } from '../genes/variant-alleles.ts';

/**
 * Null variants that more than 5% of a population have, by gnomAD: that of KMT2C comes of a pseudogene, and the two of RAI1
 * keep the frame together. Those below that share include causes of disease, as in HEXA and CFTR.
 */
const COMMON: GenomicVariant[] = [
  { chr: '7', pos: 152_247_986, ref: 'G', alt: 'GT' },
  { chr: '17', pos: 17_793_784, ref: 'AGC', alt: 'A' },
  { chr: '17', pos: 17_793_787, ref: 'AG', alt: 'A' },
  { chr: '7', pos: 21_543_345, ref: 'G', alt: 'T' },
  { chr: '8', pos: 99_832_368, ref: 'G', alt: 'T' },
  { chr: '2', pos: 26_477_421, ref: 'C', alt: 'A' },
  { chr: '11', pos: 124_880_556, ref: 'GT', alt: 'G' },
];

export const isCommon = (variant: GenomicVariant) => COMMON.some((one) => isSameChange(one, variant));
