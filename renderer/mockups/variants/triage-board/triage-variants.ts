// The case that the triage board works through, and what its buttons do to it.
import { getTypeClass } from '../../../workspace/overview/triage-colors';
import type { TriageFacts } from '../../../workspace/overview/triage-entry';
import type { TriageFilter } from '../../../workspace/overview/triage-list';
import { formatAF, type TierNumber } from '../../../workspace/overview/variant-facts';

/**
 * One note on a variant. The sheet tracks notes by id, so ids must differ within a variant, and it
 * prints the time in the viewer's time zone.
 */
export interface TriageComment {
  id: string;
  author: string;
  text: string;
  timestamp: Date;
}

export interface TriageVariant {
  /**
   * Serves both as the key of the entry and as the text it displays, since toTriageFacts uses it
   * for id and display alike.
   */
  id: string;
  gene: string;
  type: string;
  transcript: string;
  hgvsc: string;
  hgvsp: string;
  consequence: string;
  /** From 0 to 100. The most urgent comes first. */
  priorityScore: number;
  /**
   * Null means that nobody has assigned a tier yet. toTriageFacts turns it into undefined, and the
   * board counts such a variant under UNASSIGNED: three of the five built-in ones.
   */
  tier: TierNumber | null;
  hypothesis: string;
  hypothesisAuthor: string;
  /**
   * A fraction, not a percentage. Null is kept apart from 0 in the data: DMD has null for both
   * gnomAD values, but a localAf of 0.
   */
  gnomadAf: number | null;
  gnomadGenomesAf: number | null;
  localAf: number | null;
  /**
   * Goes with gnomadAf alone. The genomes get no homozygote count, because there is no field to
   * take one from.
   */
  gnomadHom: number;
  clinvar: string | null;
  clinvarPhenotype: string | null;
  acmg: string | null;
  acmgCriteria: readonly string[];
  revel: number | null;
  cadd: number | null;
  spliceAi: number | null;
  polyphen: string | null;
  sift: string | null;
  zygosity: string;
  /**
   * A fraction from 0 to 1, which toTriageFacts shows as a percentage.
   */
  vaf: number;
  gq: number;
  depth: number;
  exon: string;
  /**
   * Independent of the tier: CFTR is in the report while its tier is still null.
   */
  includedInReport: boolean;
  /**
   * Expected oldest first, since toTriageFacts takes the last one as the latest note without
   * looking at the timestamps.
   */
  comments: readonly TriageComment[];
  /**
   * Marks a variant as removed without taking it out of the list. Missing and false mean the same.
   */
  deleted?: boolean;
}

/**
 * The Record type demands a text for every filter, so a filter added to TriageFilter without one
 * here fails to compile.
 */
export const FILTER_SUBTITLES: Record<TriageFilter, string> = {
  ALL: 'All analyzed patient genomic variants requiring evaluation across pathogenicity categories.',
  UNASSIGNED: 'Variants requiring active diagnosis, review, and tier classification mapping.',
  1: 'Tier 1 - Pathogenic & clinically important variants (known therapeutics impact).',
  2: 'Tier 2 - Highly suspicious variant elements / Likely Pathogenic profile catalog.',
  3: 'Tier 3 - Variants of uncertain significance (VUS) require research segregation analysis.',
  4: 'Tier 4 - Benign phenotypes, structural artifacts, and clinical non-relevant diagnostic sequences.',
};

const HOUR_MS = 3_600_000;

/**
 * Builds new objects at every call, so changes made to one list do not show up in the next. The
 * variants stand in the order of their genes and, at the same time, of falling priority, from 98
 * to 40. That is why sorting by gene and by priority gives the same row order in the tests; a new
 * variant that breaks this needs new expectations there.
 */
export function builtInVariants(): TriageVariant[] {
  // Read once, so that the notes are dated from the same moment: one lies a day back and the other
  // an hour, whenever the mockup is opened.
  const now = Date.now();
  return [
    {
      id: 'chr17:41242962:A:G',
      gene: 'BRCA1',
      type: 'SNP',
      transcript: 'NM_007294.3',
      hgvsc: 'c.100G>A',
      hgvsp: 'p.Val34Met',
      consequence: 'missense_variant',
      priorityScore: 98,
      tier: null,
      hypothesis:
        'Autosomal dominant. The early breast cancer in the family fits hereditary breast and ovarian cancer syndrome; the evidence is strong.',
      hypothesisAuthor: 'System Generated',
      gnomadAf: 0.000012,
      gnomadGenomesAf: 0.00001,
      localAf: 0.00005,
      gnomadHom: 0,
      clinvar: 'Pathogenic',
      clinvarPhenotype: 'Hereditary breast and ovarian cancer syndrome',
      acmg: 'Class 5',
      acmgCriteria: ['PVS1', 'PS4', 'PM2'],
      revel: 0.92,
      cadd: 28.5,
      spliceAi: 0.02,
      polyphen: 'Probably Damaging',
      sift: 'Deleterious',
      zygosity: 'Het',
      vaf: 0.48,
      gq: 99,
      depth: 145,
      exon: 'Exon 3/24',
      includedInReport: false,
      comments: [
        {
          id: 'c1',
          author: 'Dr. Mara Lindqvist',
          text: 'Two affected aunts on the maternal side; please test the mother before we report.',
          timestamp: new Date(now - 24 * HOUR_MS),
        },
      ],
    },
    {
      id: 'chr7:117199646:DEL',
      gene: 'CFTR',
      type: 'INDEL',
      transcript: 'NM_000492.3',
      hgvsc: 'c.1521_1523delCTT',
      hgvsp: 'p.Phe508del',
      consequence: 'inframe_deletion',
      priorityScore: 95,
      tier: null,
      hypothesis:
        'Autosomal recessive. One known allele explains a carrier, not the lung phenotype; a second variant would have to be found.',
      hypothesisAuthor: 'System Engine',
      gnomadAf: 0.021,
      gnomadGenomesAf: 0.022,
      localAf: 0.031,
      gnomadHom: 124,
      clinvar: 'Pathogenic',
      clinvarPhenotype: 'Cystic Fibrosis',
      acmg: 'Class 5',
      acmgCriteria: ['PM1', 'PM2', 'PM4', 'PP3'],
      revel: null,
      cadd: 25.1,
      spliceAi: 0,
      polyphen: null,
      sift: null,
      zygosity: 'Het',
      vaf: 0.51,
      gq: 99,
      depth: 210,
      exon: 'Exon 11/27',
      includedInReport: true,
      comments: [],
    },
    {
      id: 'chrX:31138883:DUP',
      gene: 'DMD',
      type: 'CNV',
      transcript: 'NM_004006.2',
      hgvsc: 'Exon 45-50 dup',
      hgvsp: '',
      consequence: 'transcript_amplification',
      priorityScore: 88,
      tier: null,
      hypothesis:
        'X-linked recessive. The muscle weakness and the raised creatine kinase fit a dystrophinopathy; the reading frame is still to be confirmed.',
      hypothesisAuthor: 'System Generated',
      gnomadAf: null,
      gnomadGenomesAf: null,
      localAf: 0,
      gnomadHom: 0,
      clinvar: null,
      clinvarPhenotype: null,
      acmg: 'Likely Pathogenic',
      acmgCriteria: ['PVS1_Strong', 'PM2'],
      revel: null,
      cadd: null,
      spliceAi: null,
      polyphen: null,
      sift: null,
      zygosity: 'Hemi',
      vaf: 1,
      gq: 85,
      depth: 45,
      exon: 'Exon 45-50/79',
      includedInReport: false,
      comments: [
        {
          id: 'c2',
          author: 'Dr. Jonas Okafor',
          text: 'MLPA is ordered, to confirm that the duplication lies in tandem.',
          timestamp: new Date(now - HOUR_MS),
        },
      ],
    },
    {
      id: 'chr2:47641560:G:T',
      gene: 'MSH2',
      type: 'SNP',
      transcript: 'NM_000251.2',
      hgvsc: 'c.2006G>T',
      hgvsp: 'p.Gly669Val',
      consequence: 'missense_variant',
      priorityScore: 65,
      tier: 3,
      hypothesis:
        'Autosomal dominant. Lynch syndrome would match the family history, but the predictions disagree and the evidence is weak.',
      hypothesisAuthor: 'System Engine',
      gnomadAf: 0.004,
      gnomadGenomesAf: 0.0045,
      localAf: 0.005,
      gnomadHom: 2,
      clinvar: 'Conflicting',
      clinvarPhenotype: 'Lynch Syndrome',
      acmg: 'Class 3 (VUS)',
      acmgCriteria: ['PM2', 'BP4'],
      revel: 0.45,
      cadd: 15.2,
      spliceAi: 0.1,
      polyphen: 'Benign',
      sift: 'Tolerated',
      zygosity: 'Het',
      vaf: 0.49,
      gq: 99,
      depth: 180,
      exon: 'Exon 12/16',
      includedInReport: false,
      comments: [],
    },
    {
      id: 'chr1:1234567:C:T',
      gene: 'TTN',
      type: 'SNP',
      transcript: 'NM_001267550.2',
      hgvsc: 'c.10000C>T',
      hgvsp: 'p.Arg3334Trp',
      consequence: 'missense_variant',
      priorityScore: 40,
      tier: 4,
      hypothesis:
        'Autosomal dominant. Too common for a cardiomyopathy, and the patient has no heart findings: most likely benign.',
      hypothesisAuthor: 'System Engine',
      gnomadAf: 0.05,
      gnomadGenomesAf: 0.051,
      localAf: 0.06,
      gnomadHom: 450,
      clinvar: 'Benign',
      clinvarPhenotype: 'Cardiomyopathy',
      acmg: 'Class 1 (Benign)',
      acmgCriteria: ['BA1'],
      revel: 0.12,
      cadd: 5.1,
      spliceAi: 0,
      polyphen: 'Benign',
      sift: 'Tolerated',
      zygosity: 'Het',
      vaf: 0.52,
      gq: 99,
      depth: 312,
      exon: 'Exon 45/363',
      includedInReport: false,
      comments: [],
    },
  ];
}

/** What the rows, cards and sheets of the board show. A score of 0 counts as none, but for SpliceAI. */
export function toTriageFacts(variant: TriageVariant) {
  // Undefined when there are no comments. The guard at the end passes that on, so such an entry
  // has no lastNote rather than an empty one.
  const lastNote = variant.comments.at(-1);
  // Shapes one population for display. isKnown is true even for a null frequency, so a variant
  // missing from a population still has an entry there, with whatever text formatAF gives. Leaving
  // out the second argument leaves homozygotes undefined.
  const population = (af: number | null, homozygotes?: number) => ({ af: formatAF(af), homozygotes, isKnown: true });
  // Most facts are fixed at this moment as text or copied values, while variant is the same object
  // that came in. After a change to the variant this has to run again, or the facts will lag
  // behind it. For vaf, rounding to one decimal and going back through Number drops a trailing
  // zero: 0.48 becomes 48.0 and then 48%, and 0.4567 becomes 45.7%. The closing satisfies checks
  // the shape against TriageFacts but keeps the exact type, which TriageSheet takes over through
  // ReturnType.
  return {
    variant,
    id: variant.id,
    isRemoved: variant.deleted === true,
    inReport: variant.includedInReport,
    snapshot: { transcript: variant.transcript, hgvsC: variant.hgvsc, hgvsP: variant.hgvsp },
    file: undefined,
    isFileDeleted: false,
    isRange: false,
    display: variant.id,
    gene: variant.gene,
    moreGenes: '',
    type: variant.type,
    typeClass: getTypeClass(variant.type),
    tier: variant.tier ?? undefined,
    consequence: variant.consequence,
    exon: variant.exon,
    call: variant.zygosity,
    zygosity: variant.zygosity,
    zygosityLabel: variant.zygosity,
    vaf: `${Number((variant.vaf * 100).toFixed(1))}%`,
    qualityScores: `GQ ${variant.gq} | ${variant.depth}x`,
    quality: `GQ ${variant.gq}`,
    depth: `${variant.depth}x Depth`,
    clinvar: variant.clinvar ?? undefined,
    clinvarPhenotype: variant.clinvarPhenotype ?? undefined,
    acmg: variant.acmg ?? undefined,
    criteria: [...variant.acmgCriteria],
    gnomadAf: formatAF(variant.gnomadAf),
    gnomadHom: variant.gnomadHom,
    exomes: population(variant.gnomadAf, variant.gnomadHom),
    genomes: population(variant.gnomadGenomesAf),
    overall: { af: '', homozygotes: undefined, isKnown: false },
    localAf: formatAF(variant.localAf),
    score: variant.priorityScore,
    revel: variant.revel || undefined,
    cadd: variant.cadd || undefined,
    polyphen: variant.polyphen ?? undefined,
    sift: variant.sift ?? undefined,
    splice: variant.spliceAi ?? undefined,
    hypothesis: variant.hypothesis,
    lastNote: lastNote && { author: lastNote.author, text: lastNote.text, count: variant.comments.length },
  } satisfies TriageFacts & { variant: TriageVariant };
}
