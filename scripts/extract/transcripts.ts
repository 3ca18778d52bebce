import { holds, lengthOf, type Span } from '../../backend/genes/span-index.ts';
import { codingLength, placeInTranscript, type TranscriptModel } from '../../backend/genes/transcript-model.ts';
import { withoutVersion } from '../../backend/genes/transcripts.ts';
import type { SourceVariant } from './clinvar.ts';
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

/**
 * The gene's first is MANE Select, then comes MANE Plus Clinical, then the longest coding part, along which positions can
 * be counted.
 */
export function transcriptsByGene(
  refSeq: readonly RefSeqTranscript[],
  mane: readonly ManeTranscript[],
  geneNamed: (symbol: string, chr: string) => SourceGene | undefined,
): Map<SourceGene, SourceTranscript[]> {
  const maneById = new Map(mane.map((one) => [withoutVersion(one.id), one]));
  const byGene = new Map<SourceGene, SourceTranscript[]>();
  for (const transcript of refSeq.filter(({ id }) => REVIEWED.test(id))) {
    const gene = geneNamed(transcript.symbol, transcript.chr);
    if (!gene) continue;
    const known = byGene.get(gene) ?? [];
    byGene.set(gene, known);
    known.push({ ...modelOf(transcript), mane: maneById.get(withoutVersion(transcript.id)) });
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

function modelOf({ id, chr, strand, exons: blocks, coding }: RefSeqTranscript): SourceTranscript {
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
  const [start, end] = [exons[0]?.start ?? 0, exons.at(-1)?.end ?? 0];
  const model = { id, start, end, strand, exons, coding };
  const firstGap = strand === '+' ? gaps[0]?.start : gaps.at(-1)?.end;
  // Several mitochondrial stop codons are completed only by the poly-A tail.
  const isBroken = chr !== 'M' && codingLength(model) % 3 !== 0;
  return { ...model, uncountedFrom: firstGap ?? (isBroken ? (strand === '+' ? start : end) : undefined) };
}

/**
 * Its id, the gene's id and chromosome, MANE's mark, its ids at MANE without their versions, the versions of all four,
 * and its structure: strand, lowest and highest coding base, the base from which it cannot be counted, then the first
 * exon's start and the lengths of exons and introns in turn.
 */
export function transcriptRow({ ensemblId, chr }: SourceGene, transcript: SourceTranscript): Row {
  const { id, mane, strand, coding, uncountedFrom, exons } = transcript;
  const steps = exons.flatMap((exon, index) => [exon.start - (exons[index - 1]?.end ?? -1) - 1, lengthOf(exon)]);
  const otherIds = mane ? [mane.proteinId, mane.ensemblId, mane.ensemblProteinId] : ['', '', ''];
  return [
    withoutVersion(id),
    ensemblId,
    chr,
    mane ? (mane.isSelect ? 'S' : 'P') : '',
    ...otherIds.map(withoutVersion),
    [id, ...otherIds].map((one) => one.split('.')[1]).join(),
    [strand, coding?.start, coding?.end, uncountedFrom, ...steps].join(),
  ];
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
