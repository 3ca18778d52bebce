// Which of the genes at a place names a variant there: in an annotated table, on its own page and in the ClinVar list.
import type { GenomicRange } from '#shared/genome-records';
import { lengthOf, touch, type Span } from './span-index.ts';
import { codingParts, type TranscriptModel } from './transcript-model.ts';

/**
 * A promoter's variants belong to the gene behind it, as those of TERT and LDLR do. All that ClinVar has are nearer than
 * this, and farther off the next gene can be another one.
 */
export const PROMOTER_BASES = 100;

export interface NamingGene extends GenomicRange {
  /** Its changes are known to cause one. */
  hasDisease: boolean;
}

/** So near a coding part, a change may spoil its splicing. */
const SPLICE_REGION_BASES = 8;
/** In the introns of other genes lie those of small RNAs, and harm where the intron doesn't. */
const SHORT_RNA_BASES = 400;

/** How much a gene has to do with a place. The lower, the more; the halves are compared before what the gene is. */
const REACH = { own: 0, body: 2, promoter: 3, none: 4 };

export interface NamingPart extends Span {
  reach: number;
}

/** `model` is the gene's first transcript. Others may begin in front of it; what only they have behind it says little. */
export function namingParts(gene: NamingGene, model: TranscriptModel | undefined): NamingPart[] {
  const own = ownParts(gene, model).map((part) => ({ ...part, reach: REACH.own }));
  if (!model) return [...own, { start: gene.start, end: gene.end, reach: REACH.body }];
  const [first = gene, last = gene] = [model.exons[0], model.exons.at(-1)];
  const body =
    model.strand === '+'
      ? { start: Math.min(first.start, gene.start), end: last.end }
      : { start: first.start, end: Math.max(last.end, gene.end) };
  const promoter =
    model.strand === '+'
      ? { start: body.start - PROMOTER_BASES, end: body.start - 1 }
      : { start: body.end + 1, end: body.end + PROMOTER_BASES };
  return [...own, { ...body, reach: REACH.body }, { ...promoter, reach: REACH.promoter }];
}

/** What is changed here is first of all this gene. */
function ownParts(gene: NamingGene, model: TranscriptModel | undefined): Span[] {
  // Each lies right beside the next.
  if (gene.chr === 'M') return [{ start: gene.start, end: gene.end }];
  const parts = model?.coding ? codingParts(model) : shortRna(gene, model);
  return parts.map(({ start, end }) => ({ start: start - SPLICE_REGION_BASES, end: end + SPLICE_REGION_BASES }));
}

function shortRna(gene: NamingGene, model: TranscriptModel | undefined): readonly Span[] {
  const exons = model?.exons ?? [gene];
  const isShort = exons.reduce((sum, exon) => sum + lengthOf(exon), 0) < SHORT_RNA_BASES;
  return gene.hasDisease && isShort ? exons : [];
}

/** Genes with a disease come first, then those that code for a protein. The lower, the earlier. */
export function standingOf({ hasDisease }: NamingGene, model: TranscriptModel | undefined): number {
  return (hasDisease ? 0 : 2) + (model?.coding ? 0 : 1);
}

/** The lower, the earlier. Of equals, the better known gene names the variant. */
export function namingRank(touched: Span, gene: NamingGene, model: TranscriptModel | undefined): number {
  const parts = namingParts(gene, model).filter((part) => touch(part, touched));
  const reach = Math.min(REACH.none, ...parts.map((part) => part.reach));
  return 100 * Math.floor(reach / 2) + 10 * standingOf(gene, model) + reach;
}

/** SQL: the same order, of rows with the least `reach` of the parts that they touch, or none. */
export const NAMING_ORDER_SQL = `coalesce(reach, ${REACH.none}) // 2, standing, reach`;
