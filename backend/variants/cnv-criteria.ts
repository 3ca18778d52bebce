// Section 2 of the ACMG/ClinGen standard for copy-number variants: the genes and regions whose dosage ClinGen has judged.
import type { CnvRange } from '#shared/cnv-record';
import type { DosageSensitivityEvidence } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';
import type { Dosage } from '../genes/dosage.ts';
import { lostWith, strengthOfLoss } from '../genes/lost-protein.ts';
import { contains, holds, lengthOf, sharedBases, touch, type Span } from '../genes/span-index.ts';
import { codingParts, codingPartsIn, type TranscriptModel } from '../genes/transcript-model.ts';

export type CnvType = NonNullable<CnvRange['svtype']>;

/** A gene is its first transcript. */
export interface JudgedGene extends Span {
  symbol: string;
  model: TranscriptModel;
  dosage: Dosage;
  /** Its known variants. They matter where the CNV takes only a part of it. */
  pathogenic: readonly GenomicVariant[];
}

export interface JudgedRegion extends Span, Dosage {
  name: string;
}

/** In the standard's order. */
const POINTS = {
  LOSS_2A: 1,
  LOSS_2B: 0,
  LOSS_2C_1: 0.9,
  LOSS_2D_4: 0.9,
  LOSS_2D_2: 0.9,
  LOSS_2D_3: 0.3,
  LOSS_2C_2: 0,
  LOSS_2D_1: 0,
  LOSS_2E_1: 0.9,
  LOSS_2E_2: 0.45,
  LOSS_2E_3: 0.3,
  LOSS_2F: -1,
  LOSS_2G: 0,
  GAIN_2A: 1,
  GAIN_2B: 0,
  GAIN_2C: -1,
  GAIN_2D: -1,
  GAIN_2E: 0,
  GAIN_2F: 0,
  GAIN_2G: 0,
};
type Code = keyof typeof POINTS;
const CODES = Object.keys(POINTS).filter((code): code is Code => code in POINTS);

const OF_DELETED_EXONS = { VERY_STRONG: 'LOSS_2E_1', STRONG: 'LOSS_2E_2', MODERATE: 'LOSS_2E_3' } as const;

export interface MetCriterion {
  code: Code;
  points: number;
  regions: readonly JudgedRegion[];
  genes: readonly JudgedGene[];
}

/**
 * Losses inside these places are no sign of disease in the gene, though ClinGen's score says that its loss is. Healthy
 * people seem to have them, by gnomAD and ClinVar: the first exons of KANSL1 are duplicated on many chromosomes, and beside
 * one without the copy looks like a loss. The others are rich in G and C, where few reads look like one.
 */
const SEEMING_LOSSES: readonly (Span & { symbol: string })[] = [
  { symbol: 'KANSL1', start: 46_061_000, end: 46_800_000 },
  { symbol: 'GNAS', start: 58_887_945, end: 58_894_018 },
  { symbol: 'LMX1B', start: 126_610_721, end: 126_615_771 },
  { symbol: 'FOXC1', start: 1_608_765, end: 1_615_765 },
  { symbol: 'GATA3', start: 8_049_037, end: 8_056_637 },
  { symbol: 'BCL11A', start: 60_549_865, end: 60_555_865 },
  { symbol: 'SHANK3', start: 50_679_022, end: 50_685_572 },
];

function isSeeming(type: CnvType, cnv: Span, { symbol }: JudgedGene): boolean {
  const place = SEEMING_LOSSES.find((one) => type === 'DEL' && one.symbol === symbol);
  return place !== undefined && contains({ start: place.start - SHIFTED_BASES, end: place.end + SHIFTED_BASES }, cnv);
}

/** What a CNV would count for a gene if healthy people did not seem to have it. */
export function seemingLosses(
  type: CnvType,
  cnv: Span,
  genes: readonly JudgedGene[],
): { code: Code; symbol: string }[] {
  return genes.flatMap((gene) => {
    const code = isSeeming(type, cnv, gene) ? codeOfGene(type, cnv, gene) : undefined;
    return code ? { code, symbol: gene.symbol } : [];
  });
}

/**
 * Of the criteria that are met, the one with the most points, or with the fewest where none has any above 0. `genes` are
 * all that touch the CNV or one of the regions.
 */
export function sectionTwo(
  type: CnvType,
  cnv: Span,
  genes: readonly JudgedGene[],
  regions: readonly JudgedRegion[],
): MetCriterion | undefined {
  const touched = regions.filter((region) => touch(region, cnv));
  const byRegions = Map.groupBy(touched, (region) => codeOfRegion(type, cnv, region, genes));
  const counted = genes.filter((gene) => !isSeeming(type, cnv, gene));
  const byGenes = Map.groupBy(counted, (gene) => codeOfGene(type, cnv, gene));
  const met = CODES.filter((code) => byRegions.has(code) || byGenes.has(code));
  const allPoints = met.map((code) => POINTS[code]);
  const most = Math.max(...allPoints);
  const points = most > 0 ? most : Math.min(...allPoints);
  const code = met.find((one) => POINTS[one] === points);
  return code && { code, points, regions: byRegions.get(code) ?? [], genes: byGenes.get(code) ?? [] };
}

/** What a CNV of this type does to a gene or a region. */
export function evidenceOf(type: CnvType, dosage: Dosage): DosageSensitivityEvidence | undefined {
  return (type === 'DEL' ? dosage.haploinsufficiency : dosage.triplosensitivity)?.evidence;
}

/** A call may miss the ends of what it is about: an exome's ends at exons, and an array's at probes. */
const [NEARLY_ALL, MOST, HALF] = [0.9, 0.75, 0.5];

function takesRegion(cnv: Span, region: NamedRegion, genes: readonly NamedGene[]): boolean {
  const place = withoutLaterEnd(region);
  const share = sharedBases(cnv, place) / lengthOf(place);
  if (share < HALF) return false;
  const coding = genes.flatMap(({ model }) => codingPartsIn(model, place));
  const named = namedIn(region);
  return (
    share >= MOST ||
    (coding.length > 0 && coding.every((part) => contains(cnv, part))) ||
    (named.length > 0 && named.length === takenGenes(cnv, region, genes).length)
  );
}

type NamedRegion = Span & { name: string };
type NamedGene = Pick<JudgedGene, 'symbol' | 'model'>;

/** "D-E/F" ends at either of two repeats. ClinGen gives the later one, and what matters lies before the first. */
const E_ON_22Q = 22_776_924;
const withoutLaterEnd = (region: NamedRegion): Span =>
  region.name.includes('D-E/F') ? { start: region.start, end: E_ON_22Q } : region;

/** As in "17p13.3 region (includes YWHAE and PAFAH1B1)". */
const namedIn = ({ name }: NamedRegion) => /\(includes ([^)]+)\)/.exec(name)?.[1]?.split(/, | and /) ?? [];

/** Of the genes that the region's name includes, those that the CNV takes whole. */
export function takenGenes(cnv: Span, region: NamedRegion, genes: readonly NamedGene[]): string[] {
  return namedIn(region).filter((symbol) => {
    const model = genes.find((gene) => gene.symbol === symbol)?.model;
    return model?.coding && codingParts(model).every((part) => contains(cnv, part));
  });
}

function codeOfRegion(type: CnvType, cnv: Span, region: JudgedRegion, genes: readonly JudgedGene[]): Code | undefined {
  const evidence = evidenceOf(type, region);
  if (evidence === 'SUFFICIENT_EVIDENCE') {
    const isTaken = takesRegion(cnv, region, genes);
    return type === 'DEL' ? (isTaken ? 'LOSS_2A' : 'LOSS_2B') : isTaken ? 'GAIN_2A' : 'GAIN_2B';
  }
  if (evidence !== 'DOSAGE_SENSITIVITY_UNLIKELY') return undefined;
  return type === 'DEL' ? benignLoss(cnv, region, genes) : benignGain(cnv, region, genes);
}

function benignLoss(cnv: Span, region: Span, genes: readonly JudgedGene[]): Code {
  const isMostlyInside = sharedBases(cnv, region) >= NEARLY_ALL * lengthOf(cnv);
  const losesNothingElse = () =>
    genes.every(({ model }) => codingPartsIn(model, cnv).every((part) => contains(region, part)));
  return isMostlyInside && losesNothingElse() ? 'LOSS_2F' : 'LOSS_2G';
}

function benignGain(cnv: Span, region: Span, genes: readonly JudgedGene[]): Code {
  const coding = genes.filter(({ model }) => model.coding);
  const hasFurtherGenes = coding.some((gene) => touch(gene, cnv) && !touch(gene, region));
  const lacksGenes = coding.some((gene) => touch(gene, region) && !touch(gene, cnv));
  const isAlike = sharedBases(cnv, region) >= NEARLY_ALL * Math.max(lengthOf(cnv), lengthOf(region));
  if (isAlike && !hasFurtherGenes && !lacksGenes) return 'GAIN_2C';
  if (contains(region, cnv)) {
    return coding.some((gene) => holds(gene, cnv.start) || holds(gene, cnv.end)) ? 'GAIN_2E' : 'GAIN_2D';
  }
  return hasFurtherGenes ? 'GAIN_2G' : 'GAIN_2F';
}

function codeOfGene(type: CnvType, range: Span, gene: JudgedGene): Code | undefined {
  if (evidenceOf(type, gene.dosage) !== 'SUFFICIENT_EVIDENCE') return undefined;
  const { model, pathogenic } = gene;
  const cnv = atExonEnds(model, range);
  const hit = lostWith(model, cnv);
  const isWhole = model.coding ? hit?.takesStart && hit.takesStop : contains(cnv, gene);
  if (isWhole) return type === 'DEL' ? 'LOSS_2A' : 'GAIN_2A';
  if (type === 'DUP' || !model.coding) return undefined;

  if (!hit) {
    if (!model.exons.some((exon) => touch(exon, cnv))) return undefined;
    return (model.strand === '+') === cnv.end < model.coding.start ? 'LOSS_2C_2' : 'LOSS_2D_1';
  }
  const isBetweenCodons = !hit.takesStart && !hit.takesStop;
  const lost = isBetweenCodons ? withWholeExons(model, cnv) : cnv;
  const loss = lostWith(model, lost) ?? hit;
  if (loss.takesStart) return 'LOSS_2C_1';
  if (!loss.takesStop) return OF_DELETED_EXONS[strengthOfLoss(model, loss, pathogenic)];
  if (codingPartsIn(model, lost).length > 1) return 'LOSS_2D_4';
  const lastExon = codingParts(model).slice(-1);
  return pathogenic.some(({ pos }) => lastExon.some((exon) => holds(exon, pos))) ? 'LOSS_2D_2' : 'LOSS_2D_3';
}

/** The ends of an exon and of its intron are alike, so that a deletion can be written some bases further on. */
const SHIFTED_BASES = 10;

/**
 * A deletion from one exon's end to another's start, moved to just there. Without anything between them it takes an
 * intron alone, which costs the protein nothing. Callers report many of these where a person has a further copy of the
 * gene without its introns.
 */
export function atExonEnds({ exons }: TranscriptModel, cnv: Span): Span {
  const isNear = (one: number, other: number) => Math.abs(one - other) <= SHIFTED_BASES;
  const before = exons.find(({ end }) => isNear(end + 1, cnv.start));
  const behind = exons.find(({ start }) => isNear(start - 1, cnv.end));
  return before && behind && before.end < behind.start ? { start: before.end + 1, end: behind.start - 1 } : cnv;
}

/**
 * An exon that loses a splice site is lost as a whole, with the start or stop codon that it holds. An array's call ends
 * within exons, at its probes.
 */
function withWholeExons({ exons }: TranscriptModel, cnv: Span): Span {
  if (exons.some((exon) => contains(exon, cnv))) return cnv;
  const hit = exons.filter((exon) => touch(exon, cnv));
  return {
    start: Math.min(cnv.start, ...hit.map(({ start }) => start)),
    end: Math.max(cnv.end, ...hit.map(({ end }) => end)),
  };
}
