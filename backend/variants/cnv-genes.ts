// The genes around a copy-number variant, each with its first transcript and what ClinGen says of its dosage.
import type { OverlappedGene } from '#shared/cnv-record';
import type { TranscriptOverlapKind } from '#shared/enumerations';
import type { GenomicRange } from '#shared/genome-records';
import { clinvarOfGene } from '../genes/clinvar.ts';
import { constraintOf } from '../genes/constraint.ts';
import { dosageOf, dosageRegionsIn, type Dosage, type DosageScore } from '../genes/dosage.ts';
import { genesIn, mainGene, type Gene } from '../genes/genes.ts';
import { contains, lengthOf, touch, type Span } from '../genes/span-index.ts';
import { codingLength, codingPartsIn, type TranscriptModel } from '../genes/transcript-model.ts';
import { firstTranscriptOf, mainTranscriptsIn, type Transcript } from '../genes/transcripts.ts';
import { evidenceOf, type JudgedGene } from './cnv-criteria.ts';

export interface CnvGene extends JudgedGene {
  /** May reach more than 100,000 bases beyond the transcript, or end before it. */
  record: Gene;
  /** The record that its numbers belong to. */
  main: Gene;
  /** Without one, the whole record is taken for an exon that codes for nothing. */
  transcript?: Transcript;
  isCoding: boolean;
}

/** Those that code for a protein, and any other that ClinGen has scored. */
export async function cnvGenesIn(range: GenomicRange, cnv: Span): Promise<CnvGene[]> {
  const [records, transcripts] = await Promise.all([genesIn(range), mainTranscriptsIn(range)]);
  // A few transcripts reach far beyond their gene's record.
  const all = new Set([...records, ...transcripts.filter(({ isFirst }) => isFirst).map(({ gene }) => gene)]);
  const genes = await Promise.all([...all].map((record) => cnvGene(record, cnv)));
  return genes.filter(({ isCoding, dosage }) => isCoding || dosage.haploinsufficiency || dosage.triplosensitivity);
}

async function cnvGene(record: Gene, cnv: Span): Promise<CnvGene> {
  // The pseudoautosomal genes of Y, such as SHOX, are known by their copies on X.
  const twin = record.chr === 'Y' && !record.isMain ? await mainGene(record.symbol) : undefined;
  const main = twin?.chr === 'X' ? twin : record;
  const [transcript, dosage] = await Promise.all([firstTranscriptOf(record), dosageOf(main)]);
  const model = transcript ?? { strand: '+' as const, exons: [record] };
  const { start, end } = transcript ?? record;
  const isBroken = touch({ start, end }, cnv) && !contains(cnv, { start, end });
  return {
    start,
    end,
    symbol: record.symbol,
    record,
    main,
    model,
    transcript,
    isCoding: main.type === 'protein-coding' || !!transcript?.coding,
    dosage,
    pathogenic: isBroken && evidenceOf('DEL', dosage) === 'SUFFICIENT_EVIDENCE' ? await clinvarOfGene(main.symbol) : [],
  };
}

export async function overlapWith(gene: CnvGene, range: Span): Promise<OverlappedGene> {
  const { record, main, model, transcript, isCoding } = gene;
  const { chr, start, end, symbol } = record;
  const [constraint, { haploinsufficiency, triplosensitivity }] = await Promise.all([
    constraintOf(main),
    shownDosage(gene),
  ]);
  const overlapType = overlapKind(range, gene);
  return {
    hgncId: main.hgncId,
    chr,
    start,
    end,
    transcript: transcript && { start: transcript.start, end: transcript.end },
    overlapType,
    overlappedGenePart: { overlapType, cdsFractionLost: model.coding && codingShare(model, range) },
    geneSummaryLongCarrier: {
      symbol,
      proteinCoding: isCoding,
      maneSelectEnsemblId: transcript?.mane === 'Select' ? transcript.ensemblId : undefined,
      lof_pLI: constraint?.pli === undefined ? undefined : Number(constraint.pli.toFixed(3)),
      clingenHi: haploinsufficiency?.evidence,
      clingenHiDisease: haploinsufficiency?.disease,
      clingenTs: triplosensitivity?.evidence,
      clingenTsDisease: triplosensitivity?.disease,
    },
  };
}

/** ClinGen often scores a region and not its gene: PMP22 has "no evidence" where its region's gain causes disease. */
async function shownDosage({ record, dosage }: CnvGene): Promise<Dosage> {
  const regions = await dosageRegionsIn(record);
  const shown = (kind: keyof Dosage): DosageScore | undefined => {
    const isSensitiveRegion = regions.some((region) => region[kind]?.evidence === 'SUFFICIENT_EVIDENCE');
    return isSensitiveRegion && isHarmless(dosage[kind]) ? undefined : dosage[kind];
  };
  return { haploinsufficiency: shown('haploinsufficiency'), triplosensitivity: shown('triplosensitivity') };
}

const isHarmless = (score: DosageScore | undefined) =>
  score?.evidence === 'NO_EVIDENCE_AVAILABLE' || score?.evidence === 'DOSAGE_SENSITIVITY_UNLIKELY';

/** "Internal" leaves both ends of the transcript. */
function overlapKind(range: Span, transcript: Span): TranscriptOverlapKind {
  if (!touch(range, transcript)) return 'NONE';
  if (contains(range, transcript)) return 'FULL';
  return range.start > transcript.start && range.end < transcript.end ? 'INTERNAL' : 'PARTIAL';
}

function codingShare(model: TranscriptModel, range: Span): number {
  return codingPartsIn(model, range).reduce((sum, part) => sum + lengthOf(part), 0) / codingLength(model);
}
