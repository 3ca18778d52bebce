// The rules of the variant and CNV pages that need no screen.
import type { ClinvarSvEntry, CnvOverlapRegion, CnvRange, GnomadSvEntry, RangePair } from '#shared/cnv-record';
import type { PathogenicityLevel } from '#shared/enumerations';
import { residueName } from '#shared/genetic-code';
import type { ClinvarRaw, MavedbScoreDistribution } from '#shared/variant-record';

// Numbers and scores

/** With `precision` significant digits, trailing zeros included; without one, in plain form. */
export function numericText(value: number | null | undefined, precision?: number): string {
  if (value === undefined) return '';
  if (value === null) return 'N/A';
  return precision && precision > 0 ? value.toPrecision(precision) : String(value);
}

export type NumericMark = 'benign' | 'pathogenic' | 'uncertain';

export interface NumericReading {
  value?: number | null;
  /** Benign beyond this threshold. */
  benign?: number;
  /** Pathogenic up to this one. */
  pathogenic?: number;
  type?: PathogenicityLevel;
  /** -1 where higher is more pathogenic. */
  multiplier?: number;
}

export function numericMarks({ value, benign, pathogenic, type, multiplier = 1 }: NumericReading): NumericMark[] {
  const directed = (value ?? 0) * multiplier;
  const marks: NumericMark[] = [];
  if ((benign != null && directed > benign * multiplier) || type === 'Benign' || type === 'Likely_benign')
    marks.push('benign');
  if (
    (pathogenic != null && directed <= pathogenic * multiplier) ||
    type === 'Pathogenic' ||
    type === 'Likely_pathogenic'
  )
    marks.push('pathogenic');
  if (type === 'Uncertain_significance') marks.push('uncertain');
  return marks;
}

export const SCORE_PRECISION = 2;

/** Predictors write "." for a transcript that they have no score for, and ";" between transcripts. */
export function isEmptyScore(score: unknown): boolean {
  return typeof score === 'string' ? /^[.;]+$/.test(score) : typeof score !== 'number';
}

/** The number that a score is, or that its text begins with. */
export function scoreNumber(score: unknown): number | undefined {
  const number = typeof score === 'string' ? parseFloat(score) : score;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}

export function scoreText(score: unknown): string {
  const number = scoreNumber(score);
  if (number !== undefined) return numericText(number, SCORE_PRECISION);
  if (typeof score !== 'string') return '';
  return /^[\d.;]+$/.test(score) ? scoreList(score).join(', ') : score;
}

/** What `scoreText` leaves out of "0.2;0.9". Another transcript's score may be the one that matters. */
export function furtherScores(score: unknown): string[] {
  return typeof score === 'string' && scoreNumber(score) !== undefined ? scoreList(score).slice(1) : [];
}

function scoreList(text: string): string[] {
  const distinct = new Set(text.split(';').flatMap((part) => scoreNumber(part) ?? []));
  return [...distinct].map((one) => numericText(one, SCORE_PRECISION));
}

/** The share of an assay's variants that score lower, in percent, between the quantiles that are known. */
export function scorePercentile(distribution: MavedbScoreDistribution, score: number): number | undefined {
  const { min, p01, p05, p25, median, p75, p95, p99, max } = distribution;
  const quantiles = { 0: min, 1: p01, 5: p05, 25: p25, 50: median, 75: p75, 95: p95, 99: p99, 100: max };
  const anchors = Object.entries(quantiles).flatMap(([percentile, value]) =>
    value == null ? [] : { value, percentile: Number(percentile) },
  );
  const [first, last] = [anchors[0], anchors.at(-1)];
  if (!first || !last || first === last) return undefined;
  if (score <= first.value) return first.percentile;
  if (score >= last.value) return last.percentile;

  const index = anchors.findIndex(({ value }) => value >= score);
  const [lower = first, upper = last] = anchors.slice(index - 1);
  const share = (score - lower.value) / (upper.value - lower.value);
  return lower.percentile + share * (upper.percentile - lower.percentile);
}

// Histograms of carriers

/** A count for each bin: a list, or a text with "|" between them. */
export type CountSeries = string | readonly number[];

export function binCounts(series: CountSeries): readonly number[] {
  if (typeof series !== 'string') return series;
  return series
    .split('|')
    .map(Number)
    .filter((count) => !Number.isNaN(count));
}

export const ALLELE_BALANCE_BINS = 20;

/** Places and sizes are percentages of the plot. */
export function alleleBalance(data: CountSeries) {
  const counts = binCounts(data);
  const yMax = Math.ceil(Math.max(0, ...counts) * 1.1) || 10;
  const chartBars = counts
    .map((value, index) => ({
      index,
      value,
      heightPercentage: (value / yMax) * 100,
      widthPercentage: 4,
      leftPercentage: 5 * index + 0.5,
      rangeStart: (0.05 * index).toFixed(2),
      rangeEnd: (0.05 * (index + 1)).toFixed(2),
    }))
    .filter(({ value }) => value > 0);
  const carriers = chartBars.reduce((sum, { value }) => sum + value, 0);
  const weighted = chartBars.reduce((sum, { index, value }) => sum + (index + 0.5) * 0.05 * value, 0);
  const averageAlleleBalance = (carriers && weighted / carriers).toFixed(3);
  return { yMax, averageAlleleBalance, averageLinePosition: Number(averageAlleleBalance) * 100, chartBars };
}

// Copy-number variants

/** A contig keeps its whole name: "chr6_GL000250v2_alt:100-200" is not chr6 from 250 on. */
const RANGE_TEXT =
  /^(del|dup)?[\s:_-]*([a-z\d]+(?:_[a-z\d]+_(?:random|alt|fix|hap\d))?).*?(\d+).*?(\d+)\s*(del|dup)?$/is;
/** Tried first: on a long run of digits, `RANGE_TEXT` takes minutes to find that the end is wrong. */
const RANGE_ENDING = /\d\s*(del|dup)?$/i;

/** "del 7-72846244-74187855", "chr7:72,846,244-74,187,855 dup". Whether there is such a place, the service says. */
export function parseRangeString(text: string, genome: string): CnvRange | undefined {
  const bare = text.replace(/[,.]/g, '').trim();
  if (!RANGE_ENDING.test(bare)) return undefined;
  const [, prefix, chr, start, end, suffix] = RANGE_TEXT.exec(bare) ?? [];
  if (!chr) return undefined;
  const range = { chr, start: Number(start), end: Number(end), genome };
  const svtype = (prefix ?? suffix)?.toUpperCase();
  return svtype === 'DEL' || svtype === 'DUP' ? { ...range, svtype } : range;
}

export type OverlapMetrics = ReturnType<typeof overlapMetrics>;

/** The first range runs from `a` to `b`, the second from `c` to `d`. Either may be given end first. */
export function overlapMetrics(first: RangePair, second: RangePair) {
  const [a, b] = [Math.min(first.start, first.end), Math.max(first.start, first.end)];
  const [c, d] = [Math.min(second.start, second.end), Math.max(second.start, second.end)];
  const [globalMin, globalMax] = [Math.min(a, c), Math.max(b, d)];
  const [overlapStart, overlapEnd] = [Math.max(a, c), Math.min(b, d)];
  const overlapLength = Math.max(0, overlapEnd - overlapStart);
  return {
    a,
    b,
    c,
    d,
    globalMin,
    globalMax,
    span: globalMax - globalMin || 1,
    overlapStart,
    overlapEnd,
    overlapLength,
  };
}

export function formatSize(length: number): string {
  if (length >= 1e6) return `${(length / 1e6).toFixed(1)} Mb`;
  return length >= 1e3 ? `${(length / 1e3).toFixed(1)} kb` : `${length} bp`;
}

export const isGnomadSv = (region: CnvOverlapRegion): region is GnomadSvEntry =>
  'af' in region && 'ac' in region && 'an' in region;

export const isClinvarSv = (region: CnvOverlapRegion): region is ClinvarSvEntry =>
  'variationId' in region && 'alleleId' in region;

export const getSvType = (region: CnvOverlapRegion) => ('svType' in region ? region.svType : region.type);

export interface RegionFilters {
  type?: string;
  /** How many times longer or shorter than the CNV a region may be; 0 for any size. */
  size?: number;
  frequency?: string;
  pathogenicity?: string;
}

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
    const ratio = cnvRange ? (region.end - region.start) / (cnvRange.end - cnvRange.start) : 1;
    if (size > 0 && (ratio < 1 / size || ratio > size)) return false;
    if (hasFrequency && isGnomadSv(region) && !hasFrequency(region.af ?? 0)) return false;
    return !words || !isClinvarSv(region) || words.test(region.clinicalSignificance ?? '');
  });
}

// ClinVar's submissions

export interface ClinvarEntry {
  interpretation?: string;
  condition?: string;
  reviewStatus?: string;
  /** 0 to 4. */
  reviewStars?: number;
  submitter?: string;
  accession?: string;
  lastEvaluated?: string;
  comment?: string;
}

/** `p`, `u` and `b` count its pathogenic, uncertain and benign entries. */
export interface ClinvarConditionGroup {
  name: string;
  p: number;
  u: number;
  b: number;
  entries: ClinvarEntry[];
}

/** The word that earns as many stars as its index. */
const STAR_WORDS = ['no_assertion_provided', 'single', 'multiple', 'expert', 'guideline'];

export function reviewStatusToStars(reviewStatus = ''): number {
  return Math.max(
    0,
    STAR_WORDS.findIndex((word) => reviewStatus.includes(word)),
  );
}

function substringAfterColon(text = ''): string {
  return text.includes(':') ? text.slice(text.indexOf(':') + 1).trim() : text;
}

/** The best reviewed first, then by condition, then the newest; one without a date is the oldest. */
export function clinvarEntries(clinvarRaw: ClinvarRaw | undefined): ClinvarEntry[] {
  const evaluated = ({ lastEvaluated = '' }: ClinvarEntry) => Date.parse(lastEvaluated) || Number.MIN_SAFE_INTEGER;
  return (clinvarRaw?.grouped ?? [])
    .flatMap(({ submissions }) => submissions ?? [])
    .map((submission) => ({
      interpretation: submission.clinicalSignificance,
      reviewStatus: submission.reviewStatus,
      condition: substringAfterColon(submission.reportedPhenotypeInfo),
      submitter: submission.submitter,
      lastEvaluated: submission.dateLastEvaluated,
      reviewStars: reviewStatusToStars(submission.reviewStatus),
      comment: submission.description,
      accession: submission.scv,
    }))
    .sort(
      (a, b) => b.reviewStars - a.reviewStars || a.condition.localeCompare(b.condition) || evaluated(b) - evaluated(a),
    );
}

/** By condition, the one with the most classified entries first. */
export function clinvarGroups(entries: readonly ClinvarEntry[]): ClinvarConditionGroup[] {
  const classOf = ({ interpretation }: ClinvarEntry) =>
    ['pathogenic', 'uncertain', 'benign'].find((word) => interpretation?.toLowerCase().includes(word));
  const classified = ({ p, u, b }: ClinvarConditionGroup) => p + u + b;
  return [...Map.groupBy(entries, ({ condition }) => condition || 'Not specified')]
    .map(([name, entries]) => {
      const count = (word: string) => entries.filter((entry) => classOf(entry) === word).length;
      return { name, p: count('pathogenic'), u: count('uncertain'), b: count('benign'), entries };
    })
    .sort((a, b) => classified(b) - classified(a) || a.name.localeCompare(b.name));
}

// Literature

export interface LiteratureInputs {
  chr?: string;
  pos?: number;
  ref?: string;
  alt?: string;
  aaRef?: string;
  aaAlt?: string;
  aaPos?: number;
  hgvsCoding?: string;
  hgvsProtein?: string;
  /** Without "rs". Only a text becomes a search word. */
  rs?: string | number;
}

export interface LiteratureLink {
  name: 'Google Scholar' | 'PubMed' | 'LitVar';
  /** With its query. */
  path: string;
}

const spelledOut = (residue: string) => (residue === '*' ? 'Stop' : (residueName(residue) ?? residue));

/** Searches for every name under which a paper may speak of the variant. */
export function literatureLinks(inputs: LiteratureInputs): LiteratureLink[] {
  const { chr, pos, ref, alt, aaPos, hgvsCoding, hgvsProtein, rs } = inputs;
  const joined = (parts: (string | number | undefined)[], sign = '') => (parts.every(Boolean) ? parts.join(sign) : '');
  const [from = '', to = ''] = [inputs.aaRef?.trim(), inputs.aaAlt?.trim()];
  const terms = [
    hgvsCoding,
    hgvsProtein,
    joined([from, aaPos, to]),
    joined([spelledOut(from), aaPos, spelledOut(to)]),
    rs,
    joined([chr, pos, ref, alt], '-'),
  ].filter((term) => typeof term === 'string' && term !== '');
  if (terms.length === 0) return [];

  const links: LiteratureLink[] = [
    { name: 'Google Scholar', path: `/scholar?q=${encodeURIComponent(`("${terms.join('" | "')}")`)}` },
    { name: 'PubMed', path: `/?term=${encodeURIComponent(`(${terms.join(' OR ')})`)}` },
  ];
  if (rs) links.push({ name: 'LitVar', path: `/research/litvar2/docsum?term=rs${encodeURIComponent(rs)}` });
  return links;
}
