// The genes of a copy-number variant, and the little that their number decides.
import type { CnvAnnotation, CnvClassification, CnvRange, OverlappedGene } from '#shared/cnv-record';
import type { TranscriptOverlapKind } from '#shared/enumerations';
import type { GenomicRange } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import type { RecordDataSet } from '#shared/variant-record';
import { constraintOf } from '../genes/constraint.ts';
import { absentSet, BUILT_IN } from '../genes/data-sets.ts';
import { type Gene, genesIn, mainGene } from '../genes/genes.ts';
import { liftRange, placedPart } from '../genes/lift-over.ts';
import { lengthOf, type Span } from '../genes/span-index.ts';
import { codingLength, codingParts, type TranscriptModel } from '../genes/transcript-model.ts';
import { firstTranscriptOf } from '../genes/transcripts.ts';
import { HttpError } from '../http/http-error.ts';

/** From how many coding genes on 3B and 3C hold. */
const GENE_COUNTS = {
  DEL: { prefix: 'LOSS', many: 25, most: 35 },
  DUP: { prefix: 'GAIN', many: 35, most: 50 },
};

const DATA_SETS: RecordDataSet[] = [
  {
    id: 'genes',
    name: `${BUILT_IN.genes.version} genes`,
    state: 'part',
    note: `Only protein-coding genes of ${BUILT_IN.genes.version}. Overlap and share of coding bases are those of Ensembl's canonical transcript, where a gene has one here: "None" means that only another part of the gene is touched; MANE is not part of this installation.`,
  },
  { id: 'constraint', ...BUILT_IN.constraint },
  absentSet('scores'),
  absentSet('gene-disease'),
  { ...absentSet('structural-variants'), id: 'regions' },
  {
    id: 'classification',
    name: 'Automated classification',
    state: 'part',
    note: 'Only the number of genes is evaluated.',
  },
];

export async function cnvAnnotation(
  asked: GenomicRange,
  build: GenomeBuild,
  svType: CnvRange['svtype'],
): Promise<CnvAnnotation> {
  const range = build === 'hg38' ? asked : await liftRange(asked, 'hg38');
  if (!range) throw await unplaced(asked, svType);

  const touched = await Promise.all((await genesIn(range)).map((gene) => overlapOf(gene, range)));
  const overlappedGenes = touched.filter((gene) => gene !== undefined).sort((a, b) => a.start - b.start);
  return {
    userQuery: nameOf(asked, svType),
    liftedFrom: build === 'hg38' ? undefined : build,
    cnvChange: { ...range, svType },
    acmg: classifyByGeneCount(overlappedGenes.length, svType),
    annotations: { start: range.start, end: range.end, svType, overlappedGenes, dataSets: DATA_SETS },
  };
}

const nameOf = ({ chr, start, end }: GenomicRange, svType = '') => `${svType} chr${chr}:${start}-${end}`.trim();

/** Recurrent CNVs end in repeats, which is just where lift-over has its gaps. Whether a part will do, the user decides. */
async function unplaced(asked: GenomicRange, svType: CnvRange['svtype']): Promise<HttpError> {
  const refusal = `${nameOf(asked, svType)} has no known place in hg38.`;
  const part = await placedPart(asked, 'hg38');
  if (!part) return new HttpError(400, `${refusal} ${BUILT_IN['lift-over'].note}`);

  const lost = Object.entries({ first: part.start - asked.start, last: asked.end - part.end })
    .filter(([, bases]) => bases > 0)
    .map(([side, bases]) => `its ${side} ${bases.toLocaleString('en-US')} bp`);
  const advice = `It has one without ${lost.join(' and ')}, whose genes are then left out.`;
  return new HttpError(400, `${refusal} ${advice}`, { placedPart: nameOf(part, svType) });
}

/** Undefined for a gene that codes for no protein. */
async function overlapOf(gene: Gene, range: Span): Promise<OverlappedGene | undefined> {
  // The pseudoautosomal genes of Y, such as SHOX, are described under their copies on X.
  const twin = gene.chr === 'Y' && !gene.isMain ? await mainGene(gene.symbol) : undefined;
  const described = twin?.chr === 'X' ? twin : gene;
  const { type, hgncId } = described;
  const first = await firstTranscriptOf(gene);
  if (type !== 'protein-coding' && !first?.coding) return undefined;
  const model = first?.coding && first;
  const { pli } = (await constraintOf(described)) ?? {};

  // A gene's record may reach more than 100,000 bases beyond the transcript that counts.
  const transcript = model && { start: model.start, end: model.end };
  const overlapType = overlapKind(range, transcript ?? gene);
  const { chr, start, end, symbol } = gene;
  return {
    hgncId,
    chr,
    start,
    end,
    transcript,
    overlapType,
    overlappedGenePart: { overlapType, cdsFractionLost: model && codingShare(model, range) },
    geneSummaryLongCarrier: {
      symbol,
      proteinCoding: true,
      lof_pLI: pli === undefined ? undefined : Number(pli.toFixed(3)),
    },
  };
}

/** "Internal" leaves both ends of the transcript. */
function overlapKind(range: Span, { start, end }: Span): TranscriptOverlapKind {
  if (range.end < start || range.start > end) return 'NONE';
  if (range.start <= start && range.end >= end) return 'FULL';
  return range.start > start && range.end < end ? 'INTERNAL' : 'PARTIAL';
}

function codingShare(model: TranscriptModel, range: Span): number {
  const covered = codingParts(model)
    .map(({ start, end }) => lengthOf({ start: Math.max(start, range.start), end: Math.min(end, range.end) }))
    .reduce((sum, length) => sum + Math.max(length, 0), 0);
  return covered / codingLength(model);
}

/** Never 1B: that a range holds no important element at all, a list of coding genes cannot tell. */
export function classifyByGeneCount(count: number, svType: CnvRange['svtype']): CnvClassification {
  if (!svType)
    return { report: 'The range is named neither a deletion nor a duplication, so no criterion was evaluated.' };

  const { prefix, many, most } = GENE_COUNTS[svType];
  const report = `The range touches ${count} protein-coding ${count === 1 ? 'gene' : 'genes'}.`;
  const met = (code: string, points: number) => ({ criterium: `${prefix}_${code}`, met: true, points, report });
  const byCount = count >= most ? met('3C', 0.9) : count >= many ? met('3B', 0.45) : met('3A', 0);
  return {
    report:
      'Only the number of genes was evaluated. Dosage sensitivity, known syndromes and population data are not part of this installation, and a single gene may decide.',
    criteriaData: count > 0 ? [met('1A', 0), byCount] : [byCount],
  };
}
