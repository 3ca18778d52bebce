// What the criteria of a copy-number variant add up to, in points and in words.
import type { CnvClassification } from '#shared/cnv-record';
import type { PathogenicityLevel } from '#shared/enumerations';
import type { GenomicRange } from '#shared/genome-records';
import { BUILT_IN } from '../genes/data-sets.ts';
import { lostWith } from '../genes/lost-protein.ts';
import { contains, lengthOf, sharedBases, type Span } from '../genes/span-index.ts';
import {
  atExonEnds,
  type CnvType,
  type JudgedGene,
  type MetCriterion,
  type seemingLosses,
  takenGenes,
} from './cnv-criteria.ts';

type Criterion = NonNullable<CnvClassification['criteriaData']>[number] & { points: number };

type TouchedGene = JudgedGene & { isCoding: boolean };

export interface CnvFindings {
  /** The criterion of section 2 that counts. */
  dosage?: MetCriterion;
  seeming: ReturnType<typeof seemingLosses>;
  /** Regions whose loss harms nobody, or whose gain. */
  harmless: readonly Span[];
  /** The lost genes whose loss causes disease by ClinVar's variants alone. */
  shownByClinvar: readonly string[];
}

/** `genes` are those that it touches. */
export function classifyCnv(
  type: CnvType | undefined,
  cnv: GenomicRange,
  genes: readonly TouchedGene[],
  { dosage, seeming, harmless, shownByClinvar }: CnvFindings,
): CnvClassification {
  if (!type) {
    return { report: 'The range is named neither a deletion nor a duplication, so no criterion was evaluated.' };
  }
  if (cnv.chr.startsWith('M')) {
    return { report: 'The standard is not about the mitochondrion, so no criterion was evaluated.' };
  }
  const coding = genes.filter(({ isCoding }) => isCoding);
  const [content, count] = byGeneCount(type, coding.length, countedGenes(coding, harmless));
  const ofDosage = dosage && met(dosage.code, dosage.points, dosageText(cnv, dosage, genes));
  const uncounted = seeming.map(({ code, symbol }) => ({
    ...met(code, 0, `Not counted for ${symbol}: many healthy people seem to have this loss.`),
    met: false,
  }));
  const criteriaData = [content, ofDosage, ...uncounted, count].filter((criterion) => criterion !== undefined);
  // Sums such as 0.9 - 1 are a little off.
  const score = Math.round(100 * criteriaData.reduce((sum, { points }) => sum + points, 0)) / 100;
  const recessive = type === 'DEL' ? genes.filter((gene) => isRecessive(gene) && isLost(gene, cnv)) : [];
  const report = limitsText(type, dosage, recessive, shownByClinvar);
  return { pathogenicityLevel: verdictOf(score), score, report, criteriaData };
}

const met = (criterium: string, points: number, report: string): Criterion => ({
  criterium,
  met: true,
  points,
  report,
});

/** From how many coding genes on 3B and 3C hold. */
const GENE_COUNTS = {
  DEL: { prefix: 'LOSS', many: 25, most: 35 },
  DUP: { prefix: 'GAIN', many: 35, most: 50 },
};

const MOSTLY_HARMLESS = 0.8;

/**
 * Clusters of alike genes, such as the defensins, are lost and gained without harm. Only where nearly all genes lie in such
 * regions: many large losses that cause disease hold one of them, too.
 */
export function countedGenes(genes: readonly Span[], harmless: readonly Span[]): number {
  const others = genes.filter((gene) => !harmless.some((region) => contains(region, gene)));
  return genes.length - others.length >= MOSTLY_HARMLESS * genes.length ? others.length : genes.length;
}

/** Sections 1 and 3. Never 1B: that a range holds no important element at all, a list of coding genes cannot tell. */
export function byGeneCount(
  type: CnvType,
  all: number,
  counted = all,
): [content: Criterion | undefined, count: Criterion] {
  const { prefix, many, most } = GENE_COUNTS[type];
  const touched = `The range touches ${all} protein-coding ${all === 1 ? 'gene' : 'genes'}`;
  const report =
    counted === all ? `${touched}.` : `${touched}, of which ${counted} ${counted === 1 ? 'counts' : 'count'}.`;
  const [letter, points] =
    counted >= most ? (['C', 0.9] as const) : counted >= many ? (['B', 0.45] as const) : (['A', 0] as const);
  return [all > 0 ? met(`${prefix}_1A`, 0, report) : undefined, met(`${prefix}_3${letter}`, points, report)];
}

export function verdictOf(score: number): PathogenicityLevel {
  if (score >= 0.99) return 'Pathogenic';
  if (score >= 0.9) return 'Likely_pathogenic';
  if (score <= -0.99) return 'Benign';
  return score <= -0.9 ? 'Likely_benign' : 'Uncertain_significance';
}

const isRecessive = ({ dosage }: JudgedGene) => dosage.haploinsufficiency?.evidence === 'AUTOSOMAL_RECESSIVE_PHENOTYPE';
export const isLost = (gene: JudgedGene, cnv: Span) =>
  gene.model.coding ? !!lostWith(gene.model, atExonEnds(gene.model, cnv)) : contains(cnv, gene);

/** What a deletion within a gene leaves of its protein. */
const WITHIN_GENE: Partial<Record<MetCriterion['code'], string>> = {
  LOSS_2E_1: 'The reading frame is lost, and the transcript with it.',
  LOSS_2E_2: 'More than a tenth of the protein is lost, or a part with known pathogenic variants.',
  LOSS_2E_3: 'A tenth of the protein is lost at most.',
};

function dosageText(cnv: Span, { code, regions, genes }: MetCriterion, touched: readonly JudgedGene[]): string {
  const isPart = code === 'LOSS_2B' || code === 'GAIN_2B';
  const names = [
    ...regions.map((region) => {
      const taken = takenGenes(cnv, region, touched).join(' and ');
      return isPart ? `${region.name}, ${shareText(cnv, region)} of it${taken && `, with ${taken}`}` : region.name;
    }),
    ...genes.map(({ symbol }) => symbol),
  ];
  return [`ClinGen, ${BUILT_IN.dosage.version}: ${names.join('; ')}.`, WITHIN_GENE[code]].filter(Boolean).join(' ');
}

function shareText(cnv: Span, region: Span): string {
  // Not up: the limit of a criterion would seem to be reached.
  const percent = Math.floor((100 * sharedBases(cnv, region)) / lengthOf(region));
  return percent === 0 ? 'less than 1%' : `${percent}%`;
}

/** What the score can't say. */
function limitsText(
  type: CnvType,
  dosage: MetCriterion | undefined,
  recessive: readonly JudgedGene[],
  shownByClinvar: readonly string[],
): string {
  const gain = type === 'DUP' ? ' Nor is it weighed whether the gain breaks a gene (2H to 2L).' : '';
  const lines = [
    `The literature, the family and the CNVs of the population are not weighed (sections 4 and 5).${gain}`,
    dosage && dosage.points > 0 && "ClinGen's score of 3 does not tell how many carriers fall ill.",
    recessive.length > 0 &&
      `Lost genes with ClinGen's score of 30: ${recessive.map(({ symbol }) => symbol).join(', ')}. The loss of both copies causes disease.`,
    shownByClinvar.length > 0 &&
      `By ClinVar's variants, the loss of these genes causes disease: ${shownByClinvar.join(', ')}. Check whether one copy is enough.`,
  ];
  return lines.filter(Boolean).join('\n');
}
