// The models' offsets do not count from their gene's start: taken so, PTPN11, DMD and 1,400 other genes lie wrong.
import { holds } from '../../backend/genes/span-index.ts';
import { placeInTranscript } from '../../backend/genes/transcript-model.ts';
import type { SourceVariant } from './clinvar.ts';
import type { SourceGene } from './genes.ts';
import type { NcbiGene } from './ncbi-genes.ts';
import { extent, moved, type SourceModel } from './transcripts.ts';

const FEWEST_WITNESSES = 5;
const SHARE_TO_PLACE = 0.98;
const SHARE_TO_PASS = 0.995;

const SPLICE_SITE = ['splice-donor', 'splice-acceptor'];
const REGIONS_OF_CONSEQUENCE: Record<string, string[]> = {
  missense_variant: ['coding'],
  nonsense: ['coding'],
  splice_donor_variant: SPLICE_SITE,
  splice_acceptor_variant: SPLICE_SITE,
};

const regionsOf = ({ consequences }: SourceVariant) =>
  consequences.flatMap((consequence) => REGIONS_OF_CONSEQUENCE[consequence] ?? []);

/** A substitution whose consequence tells in which region of a transcript it lies. */
export function isWitness(variant: SourceVariant): boolean {
  return variant.ref.length === 1 && variant.alt.length === 1 && regionsOf(variant).length > 0;
}

function countRight(model: SourceModel, witnesses: SourceVariant[]): number {
  return witnesses.filter((variant) =>
    regionsOf(variant).includes(placeInTranscript(model, variant.start)?.region ?? ''),
  ).length;
}

/** The models at their true place, or none when that cannot be told. */
export function placeModels(
  gene: SourceGene,
  unplaced: SourceModel[],
  refSeq: NcbiGene['transcripts'],
  witnesses: SourceVariant[],
): SourceModel[] {
  const toGeneStart = gene.start - extent(unplaced).start;
  const models = unplaced.map((model) => moved(model, toGeneStart));
  const [first] = models;
  const room = gene.end - extent(models).end;
  if (!first || room < 0) return [];
  if (room === 0) return models;

  const withinRoom = (shifts: number[]) => [...new Set(shifts)].filter((shift) => shift >= 0 && shift <= room);
  const exact = withinRoom(
    refSeq
      .filter(({ strand, start, end }) => strand === first.strand && end - start === first.end - first.start)
      .map(({ start }) => start - first.start),
  );
  const touching = models.flatMap((model) =>
    refSeq.flatMap(({ start, end }) => [start - model.start, end - model.end]),
  );
  const shift = exact.length === 1 ? exact[0] : attestedShift(first, withinRoom([0, room, ...touching]), witnesses);
  return shift === undefined ? [] : models.map((model) => moved(model, shift));
}

function attestedShift(model: SourceModel, shifts: number[], witnesses: SourceVariant[]): number | undefined {
  const [best, second] = shifts
    .map((shift) => ({ shift, right: countRight(moved(model, shift), witnesses) }))
    .sort((a, b) => b.right - a.right);
  if (!best || witnesses.length < FEWEST_WITNESSES || best.right === second?.right) return undefined;
  return best.right >= SHARE_TO_PLACE * witnesses.length ? best.shift : undefined;
}

/** Throws unless the models lie in their genes and agree with ClinVar. Gives the share that agrees. */
export function checkPlacement(
  placed: Map<SourceGene, SourceModel[]>,
  witnessesIn: (gene: SourceGene) => SourceVariant[],
): number {
  const [covered, right] = [new Set<SourceVariant>(), new Set<SourceVariant>()];
  for (const [gene, models] of placed) {
    const outside = models.find(({ start, end }) => !holds(gene, start) || !holds(gene, end));
    if (outside) throw new Error(`${outside.name} does not lie inside its gene.`);
    const [first] = models;
    if (!first) continue;
    for (const variant of witnessesIn(gene).filter(({ start }) => holds(first, start))) {
      covered.add(variant);
      // In an intron of one gene it may well lie right in another.
      if (countRight(first, [variant]) > 0) right.add(variant);
    }
  }
  const share = right.size / covered.size;
  if (!(share >= SHARE_TO_PASS)) throw new Error(`Only ${right.size} of ${covered.size} substitutions fall right.`);
  return share;
}
