// The demonstration's record, and its report as a plain text.
import type { ReportPhenotype } from '../../../workspace/report/report-rows.ts';
import type { ViewStatus } from '../../../workspace/report/report-status.ts';
import { toTierGroups } from '../../../workspace/report/tier-groups.ts';

/**
 * Several facts are stored twice and none is derived from the other: `coordinate` repeats `chrom`
 * and `pos`, and `hgvs` mostly joins `hgvsc` and `hgvsp`. An edit to one has to be made in the
 * other too.
 */
export interface MockWorkspaceVariant {
  id: string;
  gene: string;
  type: 'SNV' | 'INDEL' | 'CNV';
  coordinate: string;
  chrom: string;
  pos: string;
  ref: string;
  /**
   * May be a symbolic allele: the deletion has '<DEL>', with 'N' as its `ref`.
   */
  alt: string;
  transcriptId: string;
  hgvsc: string;
  /**
   * 'p.?' is the HGVS form for an unknown effect on the protein, and the text leaves it out.
   */
  hgvsp: string;
  /**
   * A fraction, not a percentage: 0.0012 stands for 0.12%. The text writes it as the fraction.
   */
  gnomadAf: number;
  /**
   * A fraction as well, but the text writes it as a whole percentage.
   */
  vaf: number;
  hgvs: string;
  /** "1" to "4". */
  tier: string;
  classification: string;
  /**
   * Equal to `vaf` in each of the demonstration's variants; the text reads `vaf`.
   */
  af: number;
  comment: string;
}

export interface MockWorkspace {
  id: string;
  status: ViewStatus;
  phenotype: ReportPhenotype;
  globalComment: string;
  variants: readonly MockWorkspaceVariant[];
}

export interface TierGroup {
  /**
   * The label alone, such as '1', and not the key 'TIER_1' that is used while grouping.
   */
  tier: string;
  desc: string;
  items: MockWorkspaceVariant[];
}

/** The tiers that have variants, each ordered by gene. A variant of no known tier is left out. */
export function tierGroups({ variants }: MockWorkspace): TierGroup[] {
  // The prefix turns '1' into the key 'TIER_1' that the grouping works with. The whole variant
  // travels along in its row and is unpacked again afterwards.
  const rows = variants.map((variant) => ({ gene: variant.gene, tier: `TIER_${variant.tier}`, variant }));
  return toTierGroups(rows)
    .filter(({ tier }) => tier !== 'TIER_NA')
    .map((group) => ({
      tier: group.label,
      desc: group.description,
      items: group.rows.map(({ variant }) => variant),
    }));
}

/**
 * Expects the groups in the order in which they should appear and does no sorting of its own. The
 * parts are joined without a separator because each variant's text already ends with a blank line,
 * which also sets it apart from the next tier's heading.
 */
export function textModeContent(groups: readonly TierGroup[]): string {
  // Polish for "No variants to report". It is also the answer for a workspace that has variants
  // but none of a known tier.
  if (groups.length === 0) return 'Brak wariantów do raportowania.';
  return groups
    .map(({ tier, desc, items }) => `--- TIER ${tier} - ${desc} ---\n\n${items.map(toText).join('')}`)
    .join('');
}

/**
 * The BRAF variant gives 7:140453136-T>A.
 */
export function toPosition({ chrom, pos, ref, alt }: MockWorkspaceVariant): string {
  return `${chrom}:${pos}-${ref}>${alt}`;
}

function toText(variant: MockWorkspaceVariant): string {
  const { gene, transcriptId, hgvsc, hgvsp, gnomadAf, vaf, comment } = variant;
  // The protein change is added in brackets only where it is known: 'c.1799T>A (p.Val600Glu)' for
  // BRAF, but plain 'c.1_471del' for CDKN2A, whose `hgvsp` is 'p.?'.
  const change = hgvsp && hgvsp !== 'p.?' ? `${hgvsc} (${hgvsp})` : hgvsc;
  // The frequency gets a decimal comma, as Polish writes it, so 0.00005 becomes 0,00005;
  // JavaScript would switch to exponent form below 0.000001. The share is rounded to a whole
  // percentage, 0.47 giving 47%. The comment's line is left out when there is none, and line
  // breaks within a comment are kept.
  const lines = [
    gene,
    `Pozycja chromosomowa: ${toPosition(variant)}`,
    `Zapis wariantu wg HGVS: ${transcriptId}(${gene}): ${change}`,
    `Częstość w bazie gnomAD: ${String(gnomadAf).replace('.', ',')}`,
    `VAF: ${Math.round(vaf * 100)}%`,
    ...(comment ? [`Komentarz: ${comment}`] : []),
  ];
  return `${lines.join('\n')}\n\n`;
}

/**
 * Builds a new object on each call, so callers don't share one record. The variants are
 * deliberately usable for checking the order: they start with DNMT3A before BRAF and have BRCA1 of
 * tier 1 after two variants of tier 2, while all four tiers occur. The tests expect these genes,
 * tiers and texts.
 */
export function createMockWorkspace(): MockWorkspace {
  return {
    id: 'WS-2023-8492',
    status: 'DRAFT',
    phenotype: {
      sampleId: 'SMP-9921-A',
      patientSex: 'Female',
      primaryDiagnosis: 'Metastatic Melanoma',
      hpoTerms: ['HP:0002861', 'HP:0000952'],
      collectionDate: '2023-10-12',
    },
    globalComment:
      'Molecular profile is consistent with the primary diagnosis. Several actionable variants identified in Tier 1.',
    variants: [
      {
        id: 'VAR-100',
        gene: 'DNMT3A',
        type: 'SNV',
        coordinate: 'chr2:25234295',
        chrom: '2',
        pos: '25234295',
        ref: 'T',
        alt: 'C',
        transcriptId: 'NM_022552.5',
        hgvsc: 'c.2723A>G',
        hgvsp: 'p.Tyr908Cys',
        gnomadAf: 0.0000328,
        vaf: 0.47,
        hgvs: 'c.2723A>G (p.Tyr908Cys)',
        tier: '1',
        classification: 'Pathogenic',
        af: 0.47,
        comment: 'Wariant potencjalnie związany z klonalną hematopoezą (CHIP).',
      },
      {
        id: 'VAR-101',
        gene: 'BRAF',
        type: 'SNV',
        coordinate: 'chr7:140453136',
        chrom: '7',
        pos: '140453136',
        ref: 'T',
        alt: 'A',
        transcriptId: 'NM_004333.4',
        hgvsc: 'c.1799T>A',
        hgvsp: 'p.Val600Glu',
        gnomadAf: 0.00001,
        vaf: 0.45,
        hgvs: 'c.1799T>A (p.Val600Glu)',
        tier: '1',
        classification: 'Pathogenic',
        af: 0.45,
        comment: 'Clinically significant mutation commonly associated with melanoma response to BRAF inhibitors.',
      },
      {
        id: 'VAR-102',
        gene: 'TP53',
        type: 'SNV',
        coordinate: 'chr17:7577120',
        chrom: '17',
        pos: '7577120',
        ref: 'C',
        alt: 'T',
        transcriptId: 'NM_000546.5',
        hgvsc: 'c.817C>T',
        hgvsp: 'p.Arg273Cys',
        gnomadAf: 0,
        vaf: 0.62,
        hgvs: 'c.817C>T (p.Arg273Cys)',
        tier: '1',
        classification: 'Pathogenic',
        af: 0.62,
        comment: 'Loss of function variant in tumor suppressor.',
      },
      {
        id: 'VAR-103',
        gene: 'CDKN2A',
        type: 'CNV',
        coordinate: 'chr9:21970800-21971200',
        chrom: '9',
        pos: '21970800',
        ref: 'N',
        alt: '<DEL>',
        transcriptId: 'NM_000077.4',
        hgvsc: 'c.1_471del',
        hgvsp: 'p.?',
        gnomadAf: 0,
        vaf: 0.9,
        hgvs: 'Deep Deletion (Exon 1-2)',
        tier: '2',
        classification: 'Likely Pathogenic',
        af: 0.9,
        comment: '',
      },
      {
        id: 'VAR-104',
        gene: 'NRAS',
        type: 'SNV',
        coordinate: 'chr1:115256529',
        chrom: '1',
        pos: '115256529',
        ref: 'G',
        alt: 'A',
        transcriptId: 'NM_002524.4',
        hgvsc: 'c.35G>A',
        hgvsp: 'p.Gly12Asp',
        gnomadAf: 0.00005,
        vaf: 0.12,
        hgvs: 'c.35G>A (p.Gly12Asp)',
        tier: '2',
        classification: 'Pathogenic',
        af: 0.12,
        comment: 'Sub-clonal population detected.',
      },
      {
        id: 'VAR-105',
        gene: 'BRCA1',
        type: 'INDEL',
        coordinate: 'chr17:41243452',
        chrom: '17',
        pos: '41243452',
        ref: 'CAG',
        alt: 'C',
        transcriptId: 'NM_007294.3',
        hgvsc: 'c.68_69delAG',
        hgvsp: 'p.Glu23Valfs*17',
        gnomadAf: 0,
        vaf: 0.48,
        hgvs: 'c.68_69delAG (p.Glu23Valfs*17)',
        tier: '1',
        classification: 'Pathogenic',
        af: 0.48,
        comment: 'Germline status should be confirmed.',
      },
      {
        id: 'VAR-106',
        gene: 'ATM',
        type: 'SNV',
        coordinate: 'chr11:108190000',
        chrom: '11',
        pos: '108190000',
        ref: 'A',
        alt: 'G',
        transcriptId: 'NM_000051.3',
        hgvsc: 'c.200A>G',
        hgvsp: 'p.Lys67Arg',
        gnomadAf: 0.0012,
        vaf: 0.5,
        hgvs: 'c.200A>G (p.Lys67Arg)',
        tier: '3',
        classification: 'Variant of Uncertain Significance',
        af: 0.5,
        comment: 'Insufficient evidence to determine pathogenicity. Monitoring recommended.',
      },
      {
        id: 'VAR-107',
        gene: 'PTEN',
        type: 'SNV',
        coordinate: 'chr10:8969290',
        chrom: '10',
        pos: '8969290',
        ref: 'C',
        alt: 'T',
        transcriptId: 'NM_000314.6',
        hgvsc: 'c.123C>T',
        hgvsp: 'p.Thr41=',
        gnomadAf: 0.45,
        vaf: 0.99,
        hgvs: 'c.123C>T (p.Thr41=)',
        tier: '4',
        classification: 'Benign',
        af: 0.99,
        comment: 'Synonymous variant observed at high frequency in population databases.',
      },
    ],
  };
}
