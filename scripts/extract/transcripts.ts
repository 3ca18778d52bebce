import { holds, lengthOf, type Span } from '../../backend/genes/span-index.ts';
import {
  codingLength,
  placeInTranscript,
  type CountedBases,
  type TranscriptModel,
} from '../../backend/genes/transcript-model.ts';
import { withoutVersion } from '../../backend/genes/transcripts.ts';
import type { SourceVariant } from './clinvar.ts';
import { countingBy } from './counted-bases.ts';
import type { SourceGene } from './genes.ts';
import type { ManeTranscript } from './mane.ts';
import type { Row } from './output.ts';
import type { RefSeqTranscript } from './refseq.ts';

export interface SourceTranscript extends TranscriptModel, Span {
  id: string;
  mane?: ManeTranscript;
}

/** Predictions, which no laboratory names, are left out. */
const REVIEWED = /^(NM|NR|YP)_/;
/** What is shorter is a gap in the alignment with the reference. */
const SHORTEST_INTRON = 20;
/** Transcripts with the same introns that begin and end farther apart are made on purpose. */
const NEAR_ENDS = 500;

/**
 * The gene's first is MANE Select, then comes MANE Plus Clinical, then the longest coding part, along which positions can
 * be counted.
 */
export function transcriptsByGene(
  refSeq: readonly RefSeqTranscript[],
  repaired: ReadonlyMap<string, RefSeqTranscript>,
  mane: readonly ManeTranscript[],
  geneNamed: (symbol: string, chr: string) => SourceGene | undefined,
): Map<SourceGene, SourceTranscript[]> {
  const maneById = new Map(mane.map((one) => [withoutVersion(one.id), one]));
  const rows = Map.groupBy(
    refSeq.filter(({ id }) => REVIEWED.test(id)),
    ({ symbol, chr }) => geneNamed(symbol, chr),
  );
  const byGene = new Map<SourceGene, SourceTranscript[]>();
  for (const [gene, ofGene] of rows) {
    if (!gene) continue;
    const maneOf = ({ id }: RefSeqTranscript) => maneById.get(withoutVersion(id));
    const isRepaired = ofGene.some((one) => maneOf(one)?.isOnMainChromosome === false);
    const transcripts = ofGene.map((transcript) => {
      const mane = maneOf(transcript);
      const isOther = !mane && ofGene.some((one) => isNamesake(transcript, one));
      const counting = isRepaired || isOther ? repaired.get(transcript.id) : undefined;
      return { ...modelOf(transcript, counting, isOther), mane };
    });
    byGene.set(gene, transcripts);
  }

  const rank = ({ mane: listed, coding, uncountedFrom }: SourceTranscript) => {
    if (listed) return listed.isSelect ? 0 : 1;
    return coding ? (uncountedFrom === undefined ? 2 : 3) : 4;
  };
  const bases = ({ exons }: SourceTranscript) => exons.reduce((sum, exon) => sum + lengthOf(exon), 0);
  for (const transcripts of byGene.values()) {
    transcripts.sort(
      (a, b) =>
        rank(a) - rank(b) ||
        codingLength(b) - codingLength(a) ||
        bases(b) - bases(a) ||
        a.id.localeCompare(b.id, 'en', { numeric: true }),
    );
  }
  return byGene;
}

/** NCBI gives two numbers to what is spliced and read alike only where the bases differ, as in ALMS1 and HTT. */
function isNamesake(one: RefSeqTranscript, other: RefSeqTranscript): boolean {
  const [first, second] = [rangeOf(one), rangeOf(other)];
  const introns = ({ exons }: RefSeqTranscript) =>
    exons
      .flatMap(({ start, end }) => [start, end])
      .slice(1, -1)
      .join();
  return (
    one.id !== other.id &&
    !!one.coding &&
    one.coding.start === other.coding?.start &&
    one.coding.end === other.coding.end &&
    Math.abs(first.start - second.start) + Math.abs(first.end - second.end) < NEAR_ENDS &&
    introns(one) === introns(other)
  );
}

const rangeOf = ({ exons }: RefSeqTranscript): Span => ({ start: exons[0]?.start ?? 0, end: exons.at(-1)?.end ?? 0 });

/** `repaired` is the same one where it has all of its bases. It `isOther` if the reference is known to have others. */
function modelOf(
  transcript: RefSeqTranscript,
  repaired: RefSeqTranscript | undefined,
  isOther: boolean,
): SourceTranscript {
  const { id, chr, strand, coding } = transcript;
  const { exons, gaps } = withoutGaps(transcript);
  const model = { id, ...rangeOf(transcript), strand, exons, coding };
  const counting = repaired && countingBy(model, gaps, { ...repaired, exons: withoutGaps(repaired).exons });
  if (counting) return { ...model, ...counting };

  const firstGap = strand === '+' ? gaps[0]?.start : gaps.at(-1)?.end;
  // Several mitochondrial stop codons are completed only by the poly-A tail.
  const isBroken = chr !== 'M' && codingLength(model) % 3 !== 0;
  return {
    ...model,
    uncountedFrom: firstGap ?? (isBroken || isOther ? (strand === '+' ? model.start : model.end) : undefined),
  };
}

function withoutGaps({ exons: blocks }: RefSeqTranscript): { exons: Span[]; gaps: Span[] } {
  const exons: Span[] = [];
  const gaps: Span[] = [];
  for (const block of blocks) {
    const last = exons.at(-1);
    const gap = last && { start: last.end + 1, end: block.start - 1 };
    if (gap && lengthOf(gap) < SHORTEST_INTRON) {
      last.end = block.end;
      gaps.push(gap);
    } else exons.push({ ...block });
  }
  return { exons, gaps };
}

/**
 * Its id, the gene's id and chromosome, MANE's mark, its ids at MANE without their versions, the versions of all four,
 * and its structure: strand, lowest and highest coding base, the base from which its codons are others, then the first
 * exon's start and the lengths of exons and introns in turn. A few end with their counted bases.
 */
export function transcriptRow({ ensemblId, chr }: SourceGene, transcript: SourceTranscript): Row {
  const { id, mane, strand, coding, uncountedFrom, counted, exons } = transcript;
  const steps = exons.flatMap((exon, index) => [exon.start - (exons[index - 1]?.end ?? -1) - 1, lengthOf(exon)]);
  const otherIds = mane ? [mane.proteinId, mane.ensemblId, mane.ensemblProteinId] : ['', '', ''];
  return [
    withoutVersion(id),
    ensemblId,
    chr,
    mane ? (mane.isSelect ? 'S' : 'P') : '',
    ...otherIds.map(withoutVersion),
    // MANE's ids are equal in the version that it lists.
    [id, ...otherIds].map((one) => (one === id || mane?.id === id ? one.split('.')[1] : '')).join(),
    [strand, coding?.start, coding?.end, uncountedFrom, ...steps].join(),
    ...(counted ? [countedText(counted)] : []),
  ];
}

function countedText({ bases, basesBeforeCoding, codingBases, stretches }: CountedBases): string {
  const spans = stretches.flatMap(({ start, end, before }) => [start, end, before]);
  return [bases, basesBeforeCoding, codingBases, ...spans].join();
}

const SPLICE_SITE = ['splice-donor', 'splice-acceptor'];
const REGIONS_OF_CONSEQUENCE: Record<string, string[]> = {
  missense_variant: ['coding'],
  nonsense: ['coding'],
  splice_donor_variant: SPLICE_SITE,
  splice_acceptor_variant: SPLICE_SITE,
};
const SHARE_TO_PASS = 0.995;

/** The share of ClinVar's substitutions that lie where their consequence says. Throws when it is low. */
export function checkTranscripts(
  transcripts: ReadonlyMap<SourceGene, readonly SourceTranscript[]>,
  variantsIn: (gene: SourceGene) => SourceVariant[],
): number {
  const [covered, right] = [new Set<SourceVariant>(), new Set<SourceVariant>()];
  for (const [gene, [first]] of transcripts) {
    if (!first?.coding) continue;
    for (const variant of variantsIn(gene)) {
      const regions = variant.consequences.flatMap((consequence) => REGIONS_OF_CONSEQUENCE[consequence] ?? []);
      const isSubstitution = variant.ref.length === 1 && variant.alt.length === 1;
      if (!isSubstitution || regions.length === 0 || !holds(first, variant.start)) continue;
      covered.add(variant);
      // In an intron of one gene it may well lie right in another.
      if (regions.includes(placeInTranscript(first, variant.start)?.region ?? '')) right.add(variant);
    }
  }
  const share = right.size / covered.size;
  if (!(share >= SHARE_TO_PASS)) throw new Error(`Only ${right.size} of ${covered.size} substitutions fall right.`);
  return share;
}
