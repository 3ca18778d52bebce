// What the criteria of a copy-number variant add up to, in points and in words.
import type { CnvClassification } from '#shared/cnv-record';
import type { PathogenicityLevel } from '#shared/enumerations';
import type { GenomicRange } from '#shared/genome-records';
import { BUILT_IN } from '../genes/data-sets.ts';
import { lostWith } from '../genes/lost-protein.ts';
import { contains, lengthOf, sharedBases, type Span } from '../genes/span-index.ts';
import { atExonEnds, type CnvType, type JudgedGene, type MetCriterion } from './cnv-criteria.ts';

type Criterion = NonNullable<CnvClassification['criteriaData']>[number] & { points: number };

/** `genes` are those that it touches, and `dosage` is the criterion of section 2 that counts. */
export function classifyCnv(
  type: CnvType | undefined,
  cnv: GenomicRange,
  genes: readonly (JudgedGene & { isCoding: boolean })[],
  dosage: MetCriterion | undefined,
): CnvClassification {
  if (!type) {
    return { report: 'The range is named neither a deletion nor a duplication, so no criterion was evaluated.' };
  }
  if (cnv.chr.startsWith('M')) {
    return { report: 'The standard is not about the mitochondrion, so no criterion was evaluated.' };
  }
  const [content, count] = byGeneCount(type, genes.filter(({ isCoding }) => isCoding).length);
  const ofDosage = dosage && met(dosage.code, dosage.points, dosageText(cnv, dosage));
  const criteriaData = [content, ofDosage, count].filter((criterion) => criterion !== undefined);
  // Sums such as 0.9 - 1 are a little off.
  const score = Math.round(100 * criteriaData.reduce((sum, { points }) => sum + points, 0)) / 100;
  const recessive = type === 'DEL' ? genes.filter((gene) => isRecessive(gene) && isLost(gene, cnv)) : [];
  return { pathogenicityLevel: verdictOf(score), score, report: limitsText(type, dosage, recessive), criteriaData };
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

/** Sections 1 and 3. Never 1B: that a range holds no important element at all, a list of coding genes cannot tell. */
export function byGeneCount(type: CnvType, count: number): [content: Criterion | undefined, count: Criterion] {
  const { prefix, many, most } = GENE_COUNTS[type];
  const report = `The range touches ${count} protein-coding ${count === 1 ? 'gene' : 'genes'}.`;
  const [letter, points] =
    count >= most ? (['C', 0.9] as const) : count >= many ? (['B', 0.45] as const) : (['A', 0] as const);
  return [count > 0 ? met(`${prefix}_1A`, 0, report) : undefined, met(`${prefix}_3${letter}`, points, report)];
}

export function verdictOf(score: number): PathogenicityLevel {
  if (score >= 0.99) return 'Pathogenic';
  if (score >= 0.9) return 'Likely_pathogenic';
  if (score <= -0.99) return 'Benign';
  return score <= -0.9 ? 'Likely_benign' : 'Uncertain_significance';
}

const isRecessive = ({ dosage }: JudgedGene) => dosage.haploinsufficiency?.evidence === 'AUTOSOMAL_RECESSIVE_PHENOTYPE';
const isLost = (gene: JudgedGene, cnv: Span) =>
  gene.model.coding ? !!lostWith(gene.model, atExonEnds(gene.model, cnv)) : contains(cnv, gene);

/** What a deletion within a gene leaves of its protein. */
const WITHIN_GENE: Partial<Record<MetCriterion['code'], string>> = {
  LOSS_2E_1: 'The reading frame is lost, and the transcript with it.',
  LOSS_2E_2: 'More than a tenth of the protein is lost, or a part with known pathogenic variants.',
  LOSS_2E_3: 'A tenth of the protein is lost at most.',
};

function dosageText(cnv: Span, { code, regions, genes }: MetCriterion): string {
  const isPart = code === 'LOSS_2B' || code === 'GAIN_2B';
  const names = [
    ...regions.map((region) => (isPart ? `${region.name}, ${shareText(cnv, region)} of it` : region.name)),
    ...genes.map(({ symbol }) => symbol),
  ];
  return [`ClinGen, ${BUILT_IN.dosage.version}: ${names.join('; ')}.`, WITHIN_GENE[code]].filter(Boolean).join(' ');
}

function shareText(cnv: Span, region: Span): string {
  const percent = Math.round((100 * sharedBases(cnv, region)) / lengthOf(region));
  return percent === 0 ? 'less than 1%' : `${percent}%`;
}

/** What the score can't say. */
function limitsText(type: CnvType, dosage: MetCriterion | undefined, recessive: readonly JudgedGene[]): string {
  const gain = type === 'DUP' ? ' Nor is it weighed whether the gain breaks a gene (2H to 2L).' : '';
  const lines = [
    `The literature, the family and the CNVs of the population are not weighed (sections 4 and 5).${gain}`,
    dosage && dosage.points > 0 && "ClinGen's score of 3 does not tell how many carriers fall ill.",
    recessive.length > 0 &&
      `Lost genes with ClinGen's score of 30: ${recessive.map(({ symbol }) => symbol).join(', ')}. The loss of both copies causes disease.`,
  ];
  return lines.filter(Boolean).join('\n');
}
