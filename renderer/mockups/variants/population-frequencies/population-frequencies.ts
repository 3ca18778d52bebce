/*
 * Holds sample population frequencies and the rules for showing them. An entry carries a frequency
 * with the counts behind it, and a source joins an overall entry to optional entries for
 * subpopulations. The formatting functions turn a frequency or an allele count into text or
 * classes and share no changing state, so a cell's fill and its text are decided apart. Male
 * counts sit as extra fields on an entry, and maleSamples lifts them into a row with the same main
 * fields as an entry.
 */
import { environment } from '../../../frame/boot/environment';

export interface PopulationFrequencyEntry {
  name: string;
  af: number | null;
  ac: number | null;
  an: number | null;
  homozygotes: number | null;
  af_male?: number;
  ac_male?: number;
  an_male?: number;
}

export interface PopulationFrequencySource {
  name: string;
  description: string;
  link?: string;
  flags: readonly string[] | null;
  /** The mean depth of sequencing in the region. */
  coverage?: number;
  overall: PopulationFrequencyEntry;
  subpopulations: readonly PopulationFrequencyEntry[] | null;
}

/** Strictly above each frequency, from the highest down. Common is green, since a common variant is rarely harmful. */
const BANDS = [
  { above: 0.05, look: 'bg-points-cell-b3 text-white' },
  { above: 0.01, look: 'bg-splice-weakest text-white' },
  { above: 0.001, look: 'bg-amber text-black' },
  { above: 0.0001, look: 'bg-tier-2 text-white' },
  { above: 0, look: 'bg-zone-p text-white' },
];

/**
 * The first band whose bound lies below the frequency wins, so the bands must stay sorted
 * downwards: 0.021 fails 0.05 and passes 0.01. Null counts as 0, which passes no bound and gets
 * the neutral fill.
 */
export function getAfCellClasses(af: number | null | undefined): string {
  return BANDS.find(({ above }) => (af ?? 0) > above)?.look ?? 'bg-base-300 text-base-content';
}

export function formatAf(af: number | null | undefined): string {
  // Loose equality catches undefined too. 0 is a real value and must not read as missing.
  if (af == null) return 'N/A';
  if (af === 0) return '0.00';
  // Five decimals would turn 0.000012 into 0.00001, so small values use an exponent and read
  // 1.20e-5.
  return af > 0.001 ? af.toFixed(5) : af.toExponential(2);
}

/** Few alleles make a frequency that one more sample could change. */
export function getAcColorClasses(ac: number | null | undefined): string {
  return ac != null && ac >= 1 && ac <= 5 ? 'font-bold text-error' : 'font-medium';
}

export function maleSamples({ af_male, ac_male, an_male }: PopulationFrequencyEntry) {
  // The count decides whether there is a row. A count of 0 still gives one, and a missing
  // frequency or total becomes null.
  if (ac_male == null) return undefined;
  return { name: 'Male Samples', af: af_male ?? null, ac: ac_male, an: an_male ?? null, homozygotes: null };
}

/**
 * Leaves the male fields out. The source that has them spreads this result and adds them.
 */
const entry = (
  name: string,
  af: number | null,
  ac: number | null,
  an: number | null,
  homozygotes: number | null,
): PopulationFrequencyEntry => ({ name, af, ac, an, homozygotes });

export const POPULATION_DATA: readonly PopulationFrequencySource[] = [
  {
    name: 'gnomAD v4.0 (Exomes)',
    description: 'The Genome Aggregation Database (gnomAD) is a resource of aggregated genomic data.',
    link: environment.outsideResources.gnomad,
    flags: null,
    coverage: 55.2,
    overall: { ...entry('Overall', 0.000012, 12, 985204, 0), af_male: 0.000011, ac_male: 5, an_male: 450102 },
    subpopulations: [
      entry('African/African American', 0.000045, 5, 110234, 0),
      entry('Amish', 0, 0, 1452, 0),
      entry('East Asian', 0.00001, 1, 9876, 0),
      entry('European (Finnish)', 0, 0, 54320, 0),
      entry('European (Non-Finnish)', 0.000009, 6, 650123, 0),
      entry('Latino/Admixed American', 0, 0, 72345, 0),
      entry('South Asian', 0, 0, 65432, 0),
    ],
  },
  {
    name: 'gnomAD v2.1 (Genomes)',
    description: 'Older gnomAD release based on hg19.',
    link: environment.outsideResources.gnomad,
    flags: ['LOW_COVERAGE'],
    coverage: 15.5,
    overall: entry('Overall', 0.00003, 4, 152304, 0),
    subpopulations: null,
  },
  {
    name: 'ExAC',
    description: 'The Exome Aggregation Consortium (ExAC) database, predecessor to gnomAD.',
    flags: ['FILTERED'],
    overall: entry('Overall', 0.00005, 6, 121412, 0),
    subpopulations: null,
  },
  {
    name: '1000 Genomes Project (Phase 3) - A very long name to demonstrate truncation in the user interface',
    description: 'The 1000 Genomes Project.',
    flags: null,
    overall: entry('Overall', 0.065, 325, 5008, 12),
    subpopulations: [
      entry('African', 0.05, 66, 1322, 2),
      entry('American', 0.07, 48, 694, 1),
      entry('East Asian', 0.08, 81, 1008, 4),
      entry('European', 0.06, 60, 1006, 3),
      entry('South Asian', 0.07, 70, 978, 2),
    ],
  },
  {
    name: 'TOPMed',
    description: 'Trans-Omics for Precision Medicine program.',
    flags: null,
    overall: entry('Overall', null, null, null, null),
    subpopulations: null,
  },
];
