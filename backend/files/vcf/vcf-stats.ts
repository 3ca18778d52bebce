// The statistics are counted while the lines are split, over the file's records and not over the table's rows.
import type { HistogramBucket, VcfStats } from '#shared/local-import';
import type { RowWriter } from '../../tables/row-writer.ts';
import { CallTally } from './call-stats.ts';
import { CHROM, formatSlot, infoSlot, QUAL, REF, sameBytes, type LineLayout, type VcfLine } from './vcf-line.ts';
import { carries, wholePart } from './vcf-values.ts';

/**
 * With more samples than this none is rated, not even the first hundred. The tally and vcfStats
 * both test this limit and have to agree: with 101 samples there are neither counters nor entries.
 */
const MAX_RATED_SAMPLES = 100;

/** Where each bucket starts. */
const QUAL_BUCKETS = [0, 10, 20, 30, 50, 100, 500, 1000];
/**
 * The starts must rise, since addToBucket searches them from the end. They are also part of the
 * counters' names, such as "depth 20", by which vcfStats finds the counts again.
 */
const DP_BUCKETS = [0, 10, 20, 30, 40, 50, 100, 200];

/**
 * Sets the chromosomes apart from the other names in the one map of counts. vcfStats picks them
 * out by this prefix and cuts it off.
 */
const CHROMOSOME_COUNT = 'chromosome ';

type Change = 'transition' | 'transversion' | 'indel' | 'other';

function counter(name: string) {
  return { name, count: 0 };
}

/**
 * Counts in memory, line by line, and hands named totals to the row writer. The count of a
 * chromosome is handed over as soon as another one begins, everything else in finish.
 */
export class VcfTally {
  readonly #records = counter('records');
  readonly #snps = counter('snps');
  readonly #indels = counter('indels');
  readonly #multiallelic = counter('multiallelic');
  readonly #changes = { transition: counter('transition'), transversion: counter('transversion') };
  readonly #qual = QUAL_BUCKETS.map((from) => counter(`qual ${from}`));
  readonly #depth = DP_BUCKETS.map((from) => counter(`depth ${from}`));
  readonly #samples;
  readonly #calls: CallTally;
  /** The site's depth, else the first sample's. */
  readonly #depthSlots: number[];
  /**
   * The run of lines that is being counted. As its count is 0 at first, the first line hands
   * nothing over.
   */
  #chromosome = { bytes: Buffer.alloc(0), count: 0 };

  constructor(layout: LineLayout) {
    const { infoKeys, formatKeys, sampleCount } = layout;
    // The counters carry the sample's index and not its name, so two samples of one name are still
    // counted apart.
    this.#samples = Array.from({ length: sampleCount > MAX_RATED_SAMPLES ? 0 : sampleCount }, (_, sample) => ({
      transition: counter(`transition ${sample}`),
      transversion: counter(`transversion ${sample}`),
    }));
    this.#calls = new CallTally(sampleCount);
    // The order is the order of preference: add takes the first of these slots that has a value.
    this.#depthSlots = [
      ...(infoKeys.includes('DP') ? [infoSlot(infoKeys.indexOf('DP'))] : []),
      ...(sampleCount > 0 && formatKeys.includes('DP') ? [formatSlot(layout, 0, formatKeys.indexOf('DP'))] : []),
    ];
  }

  add(line: VcfLine, rows: RowWriter): void {
    const { text, values, alleles } = line;
    const { bytes } = this.#chromosome;
    // Bytes are compared, so lines of the same chromosome need no new text. Where a chromosome
    // comes back after another one, its second run is handed over as a further count under the
    // same name.
    if (!sameBytes(text, values.start(CHROM), values.end(CHROM), bytes, 0, bytes.length)) {
      this.#finishChromosome(rows);
      this.#chromosome.bytes = Buffer.from(values.text(text, CHROM));
    }
    this.#chromosome.count++;
    this.#records.count++;
    if (alleles.count > 1) this.#multiallelic.count++;
    this.#addAlleles(line);
    this.#calls.add(line);

    addToBucket(this.#qual, QUAL_BUCKETS, wholePart(text, values.start(QUAL), values.end(QUAL)));
    for (const slot of this.#depthSlots) {
      // Only a missing value leads on to the sample's depth. One that is there but is no number
      // ends the search too, and addToBucket then drops it.
      if (values.isMissing(text, slot)) continue;
      addToBucket(this.#depth, DP_BUCKETS, wholePart(text, values.start(slot), values.end(slot)));
      break;
    }
  }

  /** Hands the counts over and starts again from zero. */
  finish(rows: RowWriter): void {
    // The last chromosome has no successor whose first line would hand it over.
    this.#finishChromosome(rows);
    this.#calls.finish(rows);
    const changes = [this.#changes, ...this.#samples].flatMap((both) => Object.values(both));
    for (const one of [
      this.#records,
      this.#snps,
      this.#indels,
      this.#multiallelic,
      ...this.#qual,
      ...this.#depth,
      ...changes,
    ]) {
      rows.count(one.name, one.count);
      one.count = 0;
    }
  }

  /**
   * Changes are counted for each allele, but SNPs and indels once for each record. A to G,T gives
   * one SNP, one transition and one transversion; a record with a SNP and an indel among its
   * alleles counts as both.
   */
  #addAlleles({ text, values, alleles, genotypes }: VcfLine): void {
    let snp = false;
    let indel = false;
    for (let allele = 0; allele < alleles.count; allele++) {
      const change = changeOf(text, values.start(REF), values.end(REF), alleles.start(allele), alleles.end(allele));
      indel ||= change === 'indel';
      if (change === 'indel' || change === 'other') continue;
      snp = true;
      this.#changes[change].count++;
      let sample = 0;
      for (const own of this.#samples) {
        // A sample counts once for an allele, whether its genotype has it once or twice.
        if (carries(text, genotypes.start(sample), genotypes.end(sample), allele)) own[change].count++;
        sample++;
      }
    }
    if (snp) this.#snps.count++;
    if (indel) this.#indels.count++;
  }

  #finishChromosome(rows: RowWriter): void {
    const { bytes, count } = this.#chromosome;
    if (count > 0) rows.count(CHROMOSOME_COUNT + bytes.toString(), count);
    // The name stays, so that a next line of the same chromosome goes on counting under it.
    this.#chromosome.count = 0;
  }
}

/**
 * Goes down from the last bucket to the first one whose start is not above the value. A quality of
 * 37 passes 50 and stops at 30. A value below the first start lands in the first bucket, infinity
 * in the last, and NaN in none.
 */
function addToBucket(buckets: { count: number }[], starts: number[], value: number): void {
  if (Number.isNaN(value)) return;
  let index = starts.length - 1;
  while (index > 0 && value < (starts[index] ?? 0)) index--;
  const bucket = buckets[index];
  if (bucket) bucket.count++;
}

/**
 * The order matters: changeOf takes whatever is below PURINE for a byte that names no certain
 * base.
 */
const [OTHER_BYTE, UNKNOWN_BASE, PURINE, PYRIMIDINE] = [0, 1, 2, 3];
const BASE_KINDS = Uint8Array.from({ length: 256 }, (_, byte) => {
  const letter = String.fromCharCode(byte).toUpperCase();
  return 'AG'.includes(letter)
    ? PURINE
    : 'CT'.includes(letter)
      ? PYRIMIDINE
      : letter === 'N'
        ? UNKNOWN_BASE
        : OTHER_BYTE;
});

/** One changed base is a SNP also when it is padded to the length of a longer reference allele. */
function changeOf(text: Buffer, refStart: number, refEnd: number, altStart: number, altEnd: number): Change {
  // One byte that is neither a base nor N decides it, so "<DEL>", "*" and breakends end here
  // before any lengths are compared.
  for (let at = altStart; at < altEnd; at++) if (BASE_KINDS[text[at] ?? 0] === OTHER_BYTE) return 'other';
  if (refEnd - refStart !== altEnd - altStart) {
    // Where bases are replaced by others of another number, it is neither an insertion nor a deletion.
    const shorter = Math.min(refEnd - refStart, altEnd - altStart);
    // The common beginning is measured first, then the common end within what is left, so that no
    // base counts twice. CAG to CG has C in front and G behind, which makes up the whole shorter
    // allele: an indel. AT to GCC shares nothing: other.
    let [before, after] = [0, 0];
    while (before < shorter && sameBase(text, refStart + before, altStart + before)) before++;
    while (before + after < shorter && sameBase(text, refEnd - after - 1, altEnd - after - 1)) after++;
    return shorter > 0 && before + after === shorter ? 'indel' : 'other';
  }

  let change: Change = 'other';
  for (let offset = 0; offset < refEnd - refStart; offset++) {
    // Setting this bit makes a capital letter small, so a difference in case alone is no change.
    const from = (text[refStart + offset] ?? 0) | 32;
    const to = (text[altStart + offset] ?? 0) | 32;
    if (from === to) continue;
    // A second difference ends it, as does a base that is not certain. ACG to ATG stays a
    // transition, AC to GT is other.
    if (change !== 'other' || (BASE_KINDS[from] ?? 0) < PURINE || (BASE_KINDS[to] ?? 0) < PURINE) return 'other';
    change = BASE_KINDS[from] === BASE_KINDS[to] ? 'transition' : 'transversion';
  }
  return change;
}

function sameBase(text: Buffer, one: number, other: number): boolean {
  return ((text[one] ?? 0) | 32) === ((text[other] ?? 0) | 32);
}

/**
 * Turns the named counts back into the answer. A name that was never handed over counts as 0.
 */
export function vcfStats(
  { counts, rows, partial }: { counts: ReadonlyMap<string, number>; rows: number; partial: boolean },
  samples: string[],
): VcfStats {
  const count = (name: string) => counts.get(name) ?? 0;
  // The suffix is empty for the whole file and a blank with the index for a sample. 30 transitions
  // and 15 transversions give 2; without a transversion there is no ratio but null.
  const ratio = (suffix: string) =>
    count(`transversion${suffix}`) > 0 ? count(`transition${suffix}`) / count(`transversion${suffix}`) : null;

  function histogram(name: string, starts: number[]): HistogramBucket[] {
    // The upper number of a label belongs to the next bucket: a depth of 20 is counted under
    // "20–30". If all buckets are empty, the list is empty too.
    const buckets = starts.map((from, index) => ({
      label: index + 1 < starts.length ? `${from}–${starts[index + 1]}` : `${from}+`,
      count: count(`${name} ${from}`),
    }));
    return buckets.some((bucket) => bucket.count > 0) ? buckets : [];
  }

  return {
    partial,
    basedOnRows: rows,
    totalVariants: count('records'),
    snpCount: count('snps'),
    indelCount: count('indels'),
    tiTvRatio: ratio(''),
    multiallelicSites: count('multiallelic'),
    sampleTiTv:
      samples.length > MAX_RATED_SAMPLES
        ? []
        : samples.map((sample, index) => ({ sample, tiTvRatio: ratio(` ${index}`) })),
    chromosomes: [...counts]
      .filter(([name]) => name.startsWith(CHROMOSOME_COUNT))
      .map(([name, own]) => ({ name: name.slice(CHROMOSOME_COUNT.length), count: own })),
    qualDistribution: histogram('qual', QUAL_BUCKETS),
    dpDistribution: histogram('depth', DP_BUCKETS),
  };
}
