// The figures of a variant file. None passes or fails: which ratio is good depends on the laboratory's kit.
import { chromosomeRank } from '#shared/chromosome-key';
import type { VcfStats } from '#shared/local-import';
import type { QcRule } from '#shared/qc-report';
import { callStats, MAX_COUNTED_SAMPLES } from '../../files/vcf/call-stats.ts';
import { vcfStats } from '../../files/vcf/vcf-stats.ts';

/**
 * Up to this many names each get a bar, whatever they are. Beyond it, names that chromosomeRank
 * does not know share one bar.
 */
const MAX_BARS = 26;

/**
 * The sample names matter to the last rule only. A figure that is one number stands in value, and
 * sampleStatistics relies on that to pick out what it keeps. The chart and the table have no
 * value, and neither has the Ti/Tv ratio when there is no transversion to divide by.
 */
export function variantFigures(counts: ReadonlyMap<string, number>, samples: string[]): (QcRule & { name: string })[] {
  // The partial flag is fixed here. Whether the counts cover the whole file is told by
  // variantFileFindings, which then replaces the message of each rule.
  const stats = vcfStats({ counts, rows: 0, partial: false }, []);
  return [
    {
      ruleTypeId: 'records',
      name: 'Records',
      value: stats.totalVariants,
      description:
        'The data lines of the file, whatever their FILTER says. The table has a row for each alternate allele, so it can have more.',
    },
    {
      ruleTypeId: 'snvs',
      name: 'SNVs',
      value: stats.snpCount,
      description: 'Records with an alternate allele that changes a single base.',
    },
    {
      ruleTypeId: 'indels',
      name: 'Indels',
      value: stats.indelCount,
      description:
        'Records with an alternate allele that only inserts or only deletes bases. A delins and a symbolic allele such as <DEL> count as neither SNV nor indel.',
    },
    {
      ruleTypeId: 'multiallelic',
      name: 'Multiallelic sites',
      value: stats.multiallelicSites,
      description: 'Records with more than one alternate allele.',
    },
    {
      ruleTypeId: 'ti-tv',
      name: 'Ti/Tv ratio',
      ...(stats.tiTvRatio == null ? { message: 'There is no transversion.' } : { value: stats.tiTvRatio }),
      description:
        'Transitions divided by transversions, over all alternate alleles. Which ratio to expect depends on the kit and the caller.',
    },
    { ruleTypeId: 'chromosomes', name: 'Records by chromosome', ...chromosomeChart(stats.chromosomes ?? []) },
    { ruleTypeId: 'samples', name: 'Genotypes by sample', ...sampleTable(counts, samples) },
  ];
}

/**
 * Of 30 names with 25 known to chromosomeRank, those 25 get their own bars. If the other five have
 * 3, 1, 1, 2 and 1 records, a last bar named Other shows 8. The message still says 30, as it
 * counts the names and not the bars.
 */
function chromosomeChart(all: NonNullable<VcfStats['chromosomes']>): Partial<QcRule> {
  if (all.length === 0) return { message: 'The file has no records.' };
  // Hundreds of decoys and unplaced contigs would leave no room for any name.
  const isShown = (name: string) => all.length <= MAX_BARS || chromosomeRank(name) !== undefined;
  const bars = all.filter(({ name }) => isShown(name));
  const others = all.filter(({ name }) => !isShown(name));
  if (others.length > 0) bars.push({ name: 'Other', count: others.reduce((sum, { count }) => sum + count, 0) });
  // Labels and data are both made from bars, so they stay in step. The label of chr1 is 1, and a
  // name without that prefix is kept as it is.
  return {
    message: all.length === 1 ? 'On 1 chromosome.' : `On ${all.length} chromosomes or contigs.`,
    chart: {
      type: 'bar',
      title: 'Records',
      labels: bars.map(({ name }) => name.replace(/^chr/i, '')),
      datasets: [{ label: 'Records', data: bars.map(({ count }) => count) }],
    },
  };
}

/**
 * With more samples than the limit, the message says that only the first ones are shown, followed
 * by the full number. The mean depth becomes text with one decimal, so 30.46 reads 30.5, and a
 * sample without a depth keeps an empty cell.
 */
function sampleTable(counts: ReadonlyMap<string, number>, samples: string[]): Partial<QcRule> {
  if (samples.length === 0) return { message: 'The file has no samples.' };
  const shown = samples.length > MAX_COUNTED_SAMPLES ? `The first ${MAX_COUNTED_SAMPLES} of ` : '';
  return {
    message: samples.length === 1 ? '1 sample.' : `${shown}${samples.length} samples.`,
    description:
      'One call for each record. A haploid alternate call counts as homozygous, and a half call such as ./1 as missing. The depth is the mean of the DP values at these records, not the coverage of the target.',
    table: {
      title: 'Genotypes',
      columns: [
        { key: 'sample', label: 'Sample' },
        { key: 'heterozygous', label: 'Heterozygous', align: 'right' },
        { key: 'homozygous', label: 'Homozygous alternate', align: 'right' },
        { key: 'missing', label: 'Missing', align: 'right' },
        { key: 'meanDepth', label: 'Mean depth', align: 'right' },
      ],
      data: callStats(counts, samples).map((calls) => ({ ...calls, meanDepth: calls.meanDepth?.toFixed(1) })),
    },
  };
}
