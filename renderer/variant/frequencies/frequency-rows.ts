// Which populations the frequency section shows, and where the record keeps their numbers.
import { StandardAnnotationField as Field } from '#shared/standard-annotation-field';
import type { VariantSearchResult } from '#shared/variant-record';
import { outside } from '../links/outside-address';
import { missingData } from '../missing-data';
import { annotatedNumber, annotatedText, isMitochondrial } from '../record-facts';
import type { CountSeries } from './carrier-counts';

/**
 * A figure that is missing or null is unknown, which is not the same as 0.
 */
type Figure = 'AF' | 'AC' | 'AN' | 'AF_XY' | 'AC_XY' | 'AN_XY' | 'hom' | 'coverage';

export interface FrequencyRow extends Partial<Record<Figure, number | null>> {
  name: string;
  helpmsg?: string;
  filter?: string;
  precision?: number;
  /**
   * Keeps the row even when it has no number to show.
   */
  displayAlways?: boolean;
}

export interface GnomadBlock {
  main: FrequencyRow;
  subpopulations: FrequencyRow[];
  /** Of version 4 alone. */
  carriers?: Gnomad4Carriers;
}

interface Gnomad4Carriers {
  /**
   * Also part of the field names that `gnomad4` reads, so the spelling matters.
   */
  set: 'exomes' | 'genomes';
  /** Null warns as well: gnomAD gives the key only to skewed variants. */
  skewPValue?: number | null;
  alleleBalance?: CountSeries;
  hetAges?: CountSeries;
  homAges?: CountSeries;
}

/**
 * `kind` tells which other key is there. An uncovered entry has no numbers, just the set that
 * lacks them.
 */
export type FrequencyEntry =
  | { kind: 'row'; row: FrequencyRow }
  | { kind: 'block'; block: GnomadBlock }
  | { kind: 'uncovered'; set: Gnomad4Carriers['set'] };

const GNOMAD_HELP = 'Genome Aggregation Database, over 76,156 genomes';
const REGENERON_HELP = `Regeneron Genetics Center Million Exome Variant, v1.1.2, ${outside('bioRxiv')`/content/10.1101/2023.05.09.539329v2`}`;

/**
 * These codes go into the names of the record's fields as they are, and in capitals into the
 * labels. A changed spelling would find no number, and the order is that of the rows.
 */
const GNOMAD2_GROUPS = ['afr', 'amr', 'asj', 'eas', 'fin', 'nfe', 'oth'] as const;
const GNOMAD3_GROUPS = ['afr', 'ami', 'amr', 'asj', 'eas', 'sas', 'fin', 'mid', 'nfe', 'oth'] as const;
/**
 * The code finds the field and the text beside it is the label. The two can differ, as "remaining"
 * does from OTH.
 */
const GNOMAD4_GROUPS = [
  ['afr', 'African (AFR)'],
  ['amr', 'American (AMR)'],
  ['asj', 'Ashkenazi Jewish (ASJ)'],
  ['eas', 'East Asian (EAS)'],
  ['sas', 'South Asian (SAS)'],
  ['fin', 'European-Finnish (FIN)'],
  ['mid', 'Middle Eastern (MID)'],
  ['nfe', 'European-Non Finnish (NFE)'],
  ['remaining', 'Other (OTH)'],
] as const;

/** All but the local populations, in their order. */
export function frequencyEntries(record: VariantSearchResult, kwt: boolean): FrequencyEntry[] {
  // A record without details leaves all three undefined, and `rows` then drops the KWT row.
  const { af, ac, an } = record.details?.kwtAlleleFrequency ?? {};
  // Drops the rows that have nothing to show and wraps the rest as entries. The gnomAD blocks
  // don't pass through here, as each decides for itself whether it appears.
  const rows = (all: FrequencyRow[]) => all.filter(isShown).map((row): FrequencyEntry => ({ kind: 'row', row }));
  const number = numbersOf(record);
  const mnv = {
    name: 'GnomAD MNV',
    AF: number(Field.AfGnomadMnvCodingHg38),
    AC: number(Field.AcGnomadMnvCodingHg38),
    hom: number(Field.HomGnomadMnvCodingHg38),
  };
  const regeneron = {
    name: 'Regeneron ME',
    helpmsg: REGENERON_HELP,
    AF: number(Field.AfRgc),
    AC: number(Field.AcRgc),
    AN: number(Field.AnRgc),
  };
  // The order of this list is the order of the entries. `kwt` switches the Regeneron row as well
  // as the KWT one. Mitochondrial variants skip both version 4 blocks and get rows of their own
  // instead.
  return [
    ...rows(kwt ? [{ name: 'KWT', AF: af, AC: ac, AN: an }] : []),
    ...gnomad3(record),
    ...gnomad2(record),
    ...(isMitochondrial(record) ? [] : [...gnomad4(record, 'exomes'), ...gnomad4(record, 'genomes')]),
    ...rows([mnv, ...mitochondrialRows(record), ...(kwt ? [regeneron] : []), ...cohortRows(record)]),
  ];
}

/**
 * Unlike the rows above, these are not sifted: a local population stays even if all its numbers
 * are missing. Without a model the list is empty.
 */
export function localRows({ model }: VariantSearchResult): FrequencyRow[] {
  return (model?.localPopulations ?? []).map(({ name, af, ac, an, hom, url }) => ({
    name,
    helpmsg: url,
    AF: af,
    AC: ac,
    AN: an,
    hom,
  }));
}

/**
 * The loose `!= null` matters: a frequency or count of 0 is a finding and shows the row, while
 * null and undefined do not. A filter or the XY figures alone are not enough.
 */
function isShown({ AF, AC, AN, hom, coverage, displayAlways }: FrequencyRow): boolean {
  return displayAlways || [AF, AC, AN, hom, coverage].some((value) => value != null);
}

/**
 * Binds the record once, so that the builders below need to name only the field.
 */
const numbersOf = (record: VariantSearchResult) => (key: Field) => annotatedNumber(record, key);

function gnomad3(record: VariantSearchResult): FrequencyEntry[] {
  const number = numbersOf(record);
  const main = {
    name: 'GnomAD3 genomes',
    helpmsg: GNOMAD_HELP,
    AF: number(Field.AfGnomadGenomes3),
    AC: number(Field.AcGnomadGenomes3),
    AN: number(Field.AnGnomadGenomes3),
    hom: number(Field.NhomaltGnomadGenomes3),
    coverage: number(Field.GnomadMedianDepth),
  };
  const subpopulations = GNOMAD3_GROUPS.map((group) => ({
    name: `Gnomad ${group.toUpperCase()}`,
    AF: number(`AF_${group}_gnomad_genomes3`),
  }));
  // The allele number decides, or the coverage where that is null. A site with a median depth but
  // no allele number therefore still gets its block, with the missing figures null.
  return (main.AN ?? main.coverage) == null ? [] : [{ kind: 'block', block: { main, subpopulations } }];
}

function gnomad2(record: VariantSearchResult): FrequencyEntry[] {
  const number = numbersOf(record);
  const main = {
    name: 'GnomAD2 exomes',
    AF: number(Field.AfGnomadExomes2),
    AC: number(Field.AcGnomadExomes2),
    AN: number(Field.AnGnomadExomes2),
    AF_XY: number(Field.AfMaleGnomadExomes2),
  };
  const subpopulations = GNOMAD2_GROUPS.map((group) => ({
    name: `Gnomad ${group.toUpperCase()} exome`,
    AF: number(`AF_${group}_gnomad_exomes2_hg38`),
  }));
  // Only the frequency counts here: 0 keeps the block, null drops it even if there are
  // subpopulation figures.
  return main.AF == null ? [] : [{ kind: 'block', block: { main, subpopulations } }];
}

function gnomad4(record: VariantSearchResult, set: Gnomad4Carriers['set']): FrequencyEntry[] {
  const number = numbersOf(record);
  // `as const` keeps the exact text in the type, so that the field names built from it are checked
  // by the compiler. For exomes it is "gnomad_exomes4", and the frequency is read from
  // "AF_gnomad_exomes4".
  const ending = `gnomad_${set}4` as const;
  const main = {
    ...(set === 'exomes'
      ? { name: 'GnomAD4 exome', coverage: number(Field.Gnomad4ExomeMedianDepth) }
      : { name: 'GnomAD4 genome', coverage: number(Field.GnomadMedianDepth), helpmsg: GNOMAD_HELP }),
    filter: annotatedText(record, `FILTER_${ending}`),
    AF: number(`AF_${ending}`),
    AC: number(`AC_${ending}`),
    AN: number(`AN_${ending}`),
    AF_XY: number(`AF_XY_${ending}`),
    AC_XY: number(`AC_XY_${ending}`),
    AN_XY: number(`AN_XY_${ending}`),
    hom: number(`nhomalt_${ending}`),
  };
  // Neither a frequency nor a coverage can mean two things. If `missingData` reports the
  // frequencies as missing, nothing is said about the set; otherwise it is listed as uncovered. A
  // coverage without a frequency still makes a block.
  if ((main.AF ?? main.coverage) == null) return missingData(record, 'frequencies') ? [] : [{ kind: 'uncovered', set }];

  const subpopulations = GNOMAD4_GROUPS.map(([group, name]) => ({
    name,
    AF: number(`AF_${group}_${ending}`),
    AC: number(`AC_${group}_${ending}`),
    AN: number(`AN_${group}_${ending}`),
  }));
  // A histogram may be stored as a single number, which becomes a list of one: 3 gives [3].
  // Wrapping comes before the `||`, so a lone 0 survives as [0], while null turns into undefined
  // as the optional fields want it.
  const series = (key: Field) => {
    const value = record.details?.standardAnnotations?.[key];
    return (typeof value === 'number' ? [value] : value) || undefined;
  };
  // The p-value is passed on even when null, since a reader of the block has to tell that apart
  // from a number.
  const carriers = {
    set,
    skewPValue: number(`ab_p_value_${ending}`),
    alleleBalance: series(`ab_hist_alt_bin_freq_${ending}`),
    hetAges: series(`age_hist_het_bin_freq_${ending}`),
    homAges: series(`age_hist_hom_bin_freq_${ending}`),
  };
  return [{ kind: 'block', block: { main, subpopulations, carriers } }];
}

/**
 * Gives no rows for other variants, so the caller can spread the result without asking.
 */
function mitochondrialRows(record: VariantSearchResult): FrequencyRow[] {
  if (!isMitochondrial(record)) return [];
  const mito = record.details?.mito ?? {};
  // Shared by both gnomAD rows. As the allele number is among the figures that `isShown` looks at,
  // both rows appear once it is known, even if one has no frequency.
  const gnomad = { AN: mito.anGnomadMito, filter: mito.filterGnomadMito };
  // Mitomap's row stays without any figures unless `missingData` reports that source as missing,
  // so an absence there is shown too.
  return [
    { name: 'Mitomap GenBank', AF: mito.afMito, AC: mito.acMito, displayAlways: !missingData(record, 'mitomap') },
    { name: 'Gnomad homoplasmic', AF: mito.afGnomadHomMito, AC: mito.acGnomadHomMito, ...gnomad },
    { name: 'Gnomad heteroplasmic', AF: mito.afGnomadHetMito, AC: mito.acGnomadHetMito, ...gnomad },
  ].map((row) => ({ ...row, precision: 2 }));
}

/**
 * Lists every cohort regardless of what the record holds; `rows` in `frequencyEntries` removes
 * those without numbers. The figures come from two places, the annotated fields and the dbNSFP
 * part of the details, and an absent dbNSFP part just leaves its rows empty.
 */
function cohortRows(record: VariantSearchResult): FrequencyRow[] {
  const number = numbersOf(record);
  const dbnsfp = record.details?.dbnsfp ?? {};
  return [
    { name: 'Alfa', AF: number(Field.AfAlfa), hom: number(Field.HomAlfa) },
    { name: 'Bravo', AF: number(Field.AfFilteredTopmed) },
    { name: 'TwinsUK', AF: dbnsfp.twinsuk_AF, AC: dbnsfp.twinsuk_AC },
    { name: 'ALSPAC', AF: dbnsfp.alspac_AF, AC: dbnsfp.alspac_AC },
    { name: 'ESP6500AA', AF: dbnsfp.esp6500_AA_AF, AC: dbnsfp.esp6500_AA_AC },
    { name: 'ESP6500EA', AF: dbnsfp.esp6500_EA_AF, AC: dbnsfp.esp6500_EA_AC },
    { name: 'ExAC', AF: dbnsfp.exAC_AF, AC: dbnsfp.exAC_AC, helpmsg: 'Exome Aggregation Consortium database' },
    {
      name: 'Asia WGS',
      AF: number(Field.AfGenomeasia100k),
      AC: number(Field.AcGenomeasia100k),
      AN: number(Field.AnGenomeasia100k),
    },
    { name: 'EpiCase', AF: number(Field.AfEpicaseEpilepsy) },
    { name: 'EpiControl', AF: number(Field.AfEpictrlEpilepsy) },
  ];
}
