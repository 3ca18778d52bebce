/*
 * Tells the kinds of overlapped records apart by the keys they have, and sifts a list of them by
 * type, relative size, frequency and clinical significance. A region must pass all the filters
 * that are set, and a filter passes records of a kind it does not apply to.
 */
import type { ClinvarSvEntry, CnvOverlapRegion, GnomadSvEntry, RangePair } from '#shared/cnv-record';

export const isGnomadSv = (region: CnvOverlapRegion): region is GnomadSvEntry =>
  'af' in region && 'ac' in region && 'an' in region;

export const isClinvarSv = (region: CnvOverlapRegion): region is ClinvarSvEntry =>
  'variationId' in region && 'alleleId' in region;

/**
 * The key `svType` wins wherever it exists, whatever its value; `type` is read only without it.
 */
export const getSvType = (region: CnvOverlapRegion) => ('svType' in region ? region.svType : region.type);

export interface RegionFilters {
  type?: string;
  /** How many times longer or shorter than the CNV a region may be; 0 for any size. */
  size?: number;
  frequency?: string;
  pathogenicity?: string;
}

/**
 * A frequency of exactly 0.01 is common and not rare. A word with no entry here, such as the
 * default ALL, finds no test and so filters nothing.
 */
const FREQUENCY_TESTS: Partial<Record<string, (af: number) => boolean>> = {
  RARE: (af) => af < 0.01,
  VERY_RARE: (af) => af < 0.001,
  COMMON: (af) => af >= 0.01,
};

const SIGNIFICANCE_WORDS: Partial<Record<string, RegExp>> = {
  PATHOGENIC_ONLY: /pathogenic/i,
  VUS_ONLY: /uncertain|vus/i,
  BENIGN_ONLY: /benign/i,
};

/** Frequency only sifts gnomAD's records, and pathogenicity only ClinVar's. */
export function filterRegions<Region extends CnvOverlapRegion>(
  regions: readonly Region[],
  cnvRange: RangePair | undefined,
  { type = 'ALL', size = 10, frequency = 'ALL', pathogenicity = 'ALL' }: RegionFilters = {},
): Region[] {
  const [hasFrequency, words] = [FREQUENCY_TESTS[frequency], SIGNIFICANCE_WORDS[pathogenicity]];
  return regions.filter((region) => {
    if (type !== 'ALL' && getSvType(region) !== type) return false;
    // A length of 500 against a CNV of 1000 gives 0.5, which passes at a size of 2, since both
    // bounds are inclusive. Without a CNV the ratio is 1.
    const ratio = cnvRange ? (region.end - region.start) / (cnvRange.end - cnvRange.start) : 1;
    if (size > 0 && (ratio < 1 / size || ratio > size)) return false;
    // A gnomAD record with no frequency counts as 0, so it passes as rare and fails as common.
    if (hasFrequency && isGnomadSv(region) && !hasFrequency(region.af ?? 0)) return false;
    return !words || !isClinvarSv(region) || words.test(region.clinicalSignificance ?? '');
  });
}
