// What the built-in gene models tell of a variant in hg38. They claim nothing that would take the sequence to know.
import { CONSEQUENCE_TERMS } from '#shared/consequence-terms';
import { geneticCodeOf } from '#shared/genetic-code';
import type { GenomicVariant } from '#shared/genome-records';
import type { TranscriptEffect } from '#shared/variant-record';
import type { ReferenceSequence } from './browser-data/reference-sequence.ts';
import type { PathogenicVariant } from './clinvar.ts';
import { codonChange } from './codon-change.ts';
import { genesIn } from './genes.ts';
import { lostCodons, START_CODON } from './lost-codons.ts';
import { codingNameOf, onStrand } from './notations/coding-name.ts';
import { holds, type Span } from './span-index.ts';
import { codingLength, placeInTranscript, type PlaceInTranscript } from './transcript-model.ts';
import { transcriptsIn, transcriptsOf, type Transcript } from './transcripts.ts';
import { rangeOf, trimmed } from './variant-alleles.ts';

export interface ModelContext {
  /** Of this very variant. */
  clinvar?: PathogenicVariant;
  sequence?: ReferenceSequence;
  /** The name of a model to take in place of its gene's first. */
  transcript?: string;
}

interface OwnContext extends ModelContext {
  /** With the unchanged bases that it was written with. */
  variant: GenomicVariant;
}

const CODING = 'coding_sequence_variant';
/** How far from a transcript its promoter is looked for, as annotators do. */
const BESIDE_BASES = 5000;

const REGION_TERMS: Record<PlaceInTranscript['region'], string> = {
  coding: CODING,
  '5-utr': '5_prime_UTR_variant',
  '3-utr': '3_prime_UTR_variant',
  'noncoding-exon': 'non_coding_transcript_exon_variant',
  intron: 'intron_variant',
  'splice-donor': 'splice_donor_variant',
  'splice-acceptor': 'splice_acceptor_variant',
};

/** One for each gene: the gene that ClinVar names first, then the most severe. A gene without models is only named. */
export async function modelEffects(variant: GenomicVariant, given: ModelContext = {}): Promise<TranscriptEffect[]> {
  const context = { ...given, variant };
  const change = trimmed(variant);
  const genes = await genesIn({ chr: change.chr, ...touchedBy(change) });
  const clinvarsGene = genes.find(({ symbol }) => symbol === context.clinvar?.geneSymbol)?.symbol;
  const effects = await Promise.all(
    [...Map.groupBy(genes, ({ symbol }) => symbol)].map(async ([symbol, records]): Promise<TranscriptEffect> => {
      const gene = records.find(({ isMain }) => isMain);
      const models = gene ? await transcriptsOf(gene) : [];
      const model = models.find(({ name }) => name.toUpperCase() === context.transcript?.toUpperCase()) ?? models[0];
      // ClinVar's consequence is that of the gene which it names, and a model that was asked for may read another frame.
      const clinvar = symbol === clinvarsGene && model?.isFirst ? context.clinvar : undefined;
      const effect = model && (await effectOn(model, change, { ...context, clinvar }));
      return { geneSymbol: symbol, hgncId: gene?.hgncId, ...effect };
    }),
  );
  if (effects.length === 0) effects.push(...(await effectBeside(change, context)));
  const rank = ({ geneSymbol, effectTypes = [] }: TranscriptEffect) =>
    geneSymbol === clinvarsGene ? -1 : Math.min(CONSEQUENCE_TERMS.length, ...effectTypes.map(severityRank));
  return effects.sort((a, b) => rank(a) - rank(b));
}

/** On the nearest transcript, for a promoter's variants lie in front of it. */
async function effectBeside(change: GenomicVariant, context: OwnContext): Promise<TranscriptEffect[]> {
  const { start, end } = touchedBy(change);
  const distanceOf = (model: Span) => Math.max(model.start - end, start - model.end);
  const near = await transcriptsIn({ chr: change.chr, start: start - BESIDE_BASES, end: end + BESIDE_BASES });
  const [model] = near.filter(({ isFirst }) => isFirst).sort((a, b) => distanceOf(a) - distanceOf(b));
  if (!model) return [];
  const { symbol, hgncId } = model.gene;
  return [{ geneSymbol: symbol, hgncId, ...(await effectOn(model, change, context)) }];
}

/** The lower, the more severe. */
const severityRank = (term: string) => CONSEQUENCE_TERMS.findIndex(({ spellings }) => spellings.includes(term));

/** Of an insertion, the bases on either side. */
function touchedBy(change: GenomicVariant): Span {
  const { start, end } = rangeOf(change);
  return { start: Math.min(start, end), end: Math.max(start, end) };
}

async function effectOn(model: Transcript, change: GenomicVariant, context: OwnContext): Promise<TranscriptEffect> {
  const { clinvar, sequence, variant } = context;
  const places = change.ref ? placesWithin(model, rangeOf(change)) : placeOfInsertion(model, change.pos);
  const [exonRank] = places.flatMap((place) => ('exon' in place ? place.exon : [])).sort((a, b) => a - b);
  const regions = [...new Set(places.map(({ region }) => REGION_TERMS[region]))];

  const isWithinCoding = regions.length === 1 && regions[0] === CODING;
  const isSubstitution = change.ref.length === change.alt.length;
  const { term: translated, ...protein } =
    (isWithinCoding && isSubstitution && sequence && (await codonChange(model, change, sequence))) || {};
  const byLength = isWithinCoding && !isSubstitution ? termByLength(change) : undefined;
  const lost = await lostCodons(model, variant, sequence);
  const shifted = byLength === 'frameshift_variant' ? [byLength] : [];
  const known = translated ? [translated] : lost.length > 0 ? [...lost, ...shifted] : undefined;
  const codingTerms = known ?? withClinvar(byLength, clinvar, model, change);

  const terms = regions.flatMap((term) => (term === CODING ? codingTerms : term));
  return {
    transcript: model.name,
    canonical: model.isFirst || undefined,
    hgvsCoding: codingNameOf(model, change),
    effectTypes: terms.length > 0 ? terms.sort((a, b) => severityRank(a) - severityRank(b)) : [beside(model, change)],
    exonRank,
    exonsInTranscript: model.exons.length,
    uniprot: model.isFirst && model.gene.uniprotId ? [model.gene.uniprotId] : undefined,
    ...protein,
  };
}

/** At least one place in each region that the span reaches. */
function placesWithin(model: Transcript, span: Span): PlaceInTranscript[] {
  const edges = [...(model.coding ? [model.coding] : []), ...model.exons].flatMap(({ start, end }) => [
    start - 1,
    start,
    end,
    end + 1,
    end + 3,
  ]);
  const positions = [span.start, span.end, ...edges.filter((edge) => holds(span, edge))];
  return positions.flatMap((position) => placeInTranscript(model, position) ?? []);
}

/** Bases that are put between two regions leave the narrower one whole: a splice site, or the coding sequence's end. */
function placeOfInsertion(model: Transcript, before: number): PlaceInTranscript[] {
  const sides = [before - 1, before].flatMap((position) => placeInTranscript(model, position) ?? []);
  const order: PlaceInTranscript['region'][] = ['5-utr', '3-utr', 'coding', 'noncoding-exon', 'intron'];
  const wider = order.flatMap((region) => sides.find((side) => side.region === region) ?? []);
  return sides.length === 2 ? [...wider, ...sides].slice(0, 1) : [];
}

function beside({ strand, start }: Transcript, { pos }: GenomicVariant): string {
  return pos <= start === (strand === '+') ? 'upstream_gene_variant' : 'downstream_gene_variant';
}

function termByLength({ ref, alt }: GenomicVariant): string {
  if ((alt.length - ref.length) % 3 !== 0) return 'frameshift_variant';
  return alt.length > ref.length ? 'inframe_insertion' : 'inframe_deletion';
}

/** ClinVar lists the consequences on all of a gene's transcripts. One counts here when it alone can be this model's. */
function withClinvar(
  byLength: string | undefined,
  clinvar: PathogenicVariant | undefined,
  model: Transcript,
  change: GenomicVariant,
): string[] {
  const listed = (term: string) => clinvar?.consequences.includes(term) ?? false;
  if (byLength) return listed('nonsense') && !listed(byLength) ? ['stop_gained', byLength] : [byLength];
  if (losesStart(model, change)) return ['start_lost'];
  const fitting = possibleTerms(model, change).filter(([clinvarTerm]) => listed(clinvarTerm));
  return fitting.length === 1 ? fitting.map(([, term]) => term) : [CODING];
}

/** A substitution in ATG leaves none. In the mitochondrion, and where another codon starts, that tells nothing. */
function losesStart(model: Transcript, { chr, pos, ref }: GenomicVariant): boolean {
  const first = model.strand === '+' ? pos : pos + ref.length - 1;
  const place = placeInTranscript(model, first);
  if (place?.region !== 'coding' || !model.isFirst || geneticCodeOf(chr) === 'mitochondrial') return false;
  return START_CODON[(place.codingPosition ?? 0) - 1] === onStrand(model, ref)[0];
}

type Renamed = [inClinvar: string, inOntology: string];

const same = (term: string): Renamed => [term, term];
const NONSENSE: Renamed = ['nonsense', 'stop_gained'];
/** The bases that a stop codon can have in its three places. */
const STOP_BASES = ['T', 'AG', 'AG'];

function possibleTerms(model: Transcript, { pos, ref, alt }: GenomicVariant): Renamed[] {
  if (ref.length !== alt.length) return [same(termByLength({ chr: model.chr, pos, ref, alt })), NONSENSE];
  const place = placeInTranscript(model, pos);
  const anywhere = [same('missense_variant'), same('synonymous_variant')];
  if (place?.region !== 'coding' || !place.codingPosition || ref.length > 1) return [...anywhere, NONSENSE];
  const { codingPosition } = place;
  if (codingPosition <= 3) return [['initiator_codon_variant', 'start_lost']];
  if (codingPosition > codingLength(model) - 3) return [same('stop_lost')];
  const mayStop = STOP_BASES[(codingPosition - 1) % 3]?.includes(onStrand(model, alt));
  return mayStop ? [...anywhere, NONSENSE] : anywhere;
}
