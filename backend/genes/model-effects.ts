// What the built-in gene models tell of a variant in hg38. They claim nothing that would take the sequence to know.
import { CONSEQUENCE_TERMS } from '#shared/consequence-terms';
import { geneticCodeOf } from '#shared/genetic-code';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { TranscriptEffect } from '#shared/variant-record';
import type { KnownBases, ReferenceSequence } from './browser-data/reference-sequence.ts';
import { CLINVARS_BASES, type PathogenicVariant } from './clinvar.ts';
import { codonChange, type CodonChange } from './codon-change.ts';
import { genesIn, type Gene } from './genes.ts';
import { indelTerms, START_CODON, termByLength } from './indel-terms.ts';
import { namingRank, PROMOTER_BASES } from './naming-order.ts';
import { codingNameOf, onStrand } from './notations/coding-name.ts';
import { acrossRepeat } from './notations/left-align.ts';
import { BESIDE_BASES } from './notations/transcript-position.ts';
import { holds, touch, type Span } from './span-index.ts';
import { countedBases, genomicPosition, placeInTranscript, type PlaceInTranscript } from './transcript-model.ts';
import {
  firstTranscriptOf,
  mainTranscriptsIn,
  transcriptNamed,
  transcriptsIn,
  type Transcript,
} from './transcripts.ts';
import { rangeOf, trimmed, utmostSpellings } from './variant-alleles.ts';

export interface ModelContext {
  /** Of this very variant. */
  clinvar?: PathogenicVariant;
  sequence?: ReferenceSequence;
  /** Any name of a transcript to take in place of its gene's first. */
  transcript?: string;
}

interface OwnContext extends ModelContext {
  /** With the unchanged bases that it was written with. */
  variant: GenomicVariant;
  /** From `acrossRepeat`. */
  inRepeat: GenomicVariant;
  /** The sequence, or else what ClinVar's alleles tell of it. */
  bases: KnownBases;
}

const CODING = 'coding_sequence_variant';

const REGION_TERMS: Record<PlaceInTranscript['region'], string> = {
  coding: CODING,
  '5-utr': '5_prime_UTR_variant',
  '3-utr': '3_prime_UTR_variant',
  'noncoding-exon': 'non_coding_transcript_exon_variant',
  intron: 'intron_variant',
  'splice-donor': 'splice_donor_variant',
  'splice-acceptor': 'splice_acceptor_variant',
};

interface Told {
  effect: TranscriptEffect;
  /** A gene without transcripts is only named. */
  model?: Transcript;
}

/** One for each gene, on its first transcript: the gene that names the variant leads. */
export async function modelEffects(variant: GenomicVariant, given: ModelContext = {}): Promise<TranscriptEffect[]> {
  return (await effectOnEachGene(await contextOf(variant, given))).map(({ effect }) => effect);
}

/**
 * One for each transcript that is touched. Those that stand for their gene lead, then MANE's, and what Ensembl calls one
 * of MANE's follows it. A gene can have hundreds, so this is for the variant's own page.
 */
export async function effectsOnAll(variant: GenomicVariant, given: ModelContext = {}): Promise<TranscriptEffect[]> {
  const context = await contextOf(variant, given);
  const change = trimmed(variant);
  const leading = await effectOnEachGene(context);
  const isNew = ({ name }: Transcript) => !leading.some(({ model }) => model?.name === name);
  const others = (await transcriptsIn({ chr: change.chr, ...touchedBy(change) })).filter(isNew);
  const genes = [...leading.map(({ effect }) => effect.geneSymbol), ...others.map(({ gene }) => gene.symbol)];
  const place = ({ gene, mane }: Transcript) => (mane ? -1 : genes.indexOf(gene.symbol));
  const following = await Promise.all(
    others
      .sort((a, b) => place(a) - place(b))
      .map(async (model): Promise<Told> => ({ model, effect: await effectOn(model, context) })),
  );
  return [...leading, ...following].flatMap(({ model, effect }) =>
    model?.ensemblId ? [effect, { ...effect, transcript: model.ensemblId, proteinId: model.ensemblProteinId }] : effect,
  );
}

async function contextOf(variant: GenomicVariant, given: ModelContext): Promise<OwnContext> {
  const sequence = given.sequence && readingOnce(given.sequence);
  const bases = sequence ?? readingOnce(CLINVARS_BASES);
  return { ...given, sequence, bases, variant, inRepeat: await acrossRepeat(variant, sequence) };
}

/** Most transcripts of a gene share their codons. */
function readingOnce<Known extends KnownBases>(sequence: Known): Known {
  const read = new Map<string, Promise<string>>();
  const bases = (range: GenomicRange) => {
    const key = `${range.chr}:${range.start}-${range.end}`;
    const known = read.get(key) ?? sequence.bases(range);
    read.set(key, known);
    return known;
  };
  return { ...sequence, bases };
}

async function effectOnEachGene(context: OwnContext): Promise<Told[]> {
  const change = trimmed(context.variant);
  const touched = { chr: change.chr, ...touchedBy(change) };
  const [genes, wanted] = await Promise.all([
    genesNaming(touched, context.clinvar),
    context.transcript ? transcriptNamed(context.transcript) : undefined,
  ]);
  if (genes.length === 0) return effectBeside(change, context);
  const bySymbol = Map.groupBy(genes, ({ symbol }) => symbol);
  return Promise.all(
    [...bySymbol].map(async ([geneSymbol, records]) => {
      // A pseudoautosomal gene's main record is the one on X.
      const gene = records.find(({ isMain }) => isMain) ?? records[0];
      const isWanted = gene && wanted?.transcript.gene.ensemblId === gene.ensemblId;
      const model = isWanted ? wanted.transcript : gene && (await firstTranscriptOf(gene));
      const effect = model && (await effectOn(model, context));
      return { model, effect: effect ?? { geneSymbol, hgncId: gene?.hgncId } };
    }),
  );
}

/** All that are touched, in the order in which they name a variant. One that has only its promoter there may lead them. */
async function genesNaming(touched: GenomicRange, clinvar: PathogenicVariant | undefined): Promise<Gene[]> {
  const { chr, start, end } = touched;
  const [near, transcripts] = await Promise.all([
    genesIn({ chr, start: start - PROMOTER_BASES, end: end + PROMOTER_BASES }),
    mainTranscriptsIn(touched),
  ]);
  // Transcripts can reach far beyond their gene's record, and others farther than its first.
  const reaching = [...near.filter((gene) => touch(gene, touched)), ...transcripts.map(({ gene }) => gene)];
  const named = reaching.length > 0 ? reaching : (await transcriptsIn(touched)).map(({ gene }) => gene);
  const ranked = await Promise.all(
    [...new Set([...near, ...named])].map(async (gene) => ({
      gene,
      rank: namingRank(touched, gene, await firstTranscriptOf(gene)),
      isListed: gene.symbol === clinvar?.geneSymbol,
    })),
  );
  return ranked
    .sort((a, b) => a.rank - b.rank || Number(b.isListed) - Number(a.isListed))
    .map(({ gene }) => gene)
    .filter((gene, index) => index === 0 || named.includes(gene));
}

/** On the nearest transcript, for a promoter's variants lie in front of it, unless ClinVar names another gene's. */
async function effectBeside(change: GenomicVariant, context: OwnContext): Promise<Told[]> {
  const { start, end } = touchedBy(change);
  const distanceOf = (model: Span) => Math.max(model.start - end, start - model.end);
  const near = await mainTranscriptsIn({ chr: change.chr, start: start - BESIDE_BASES, end: end + BESIDE_BASES });
  const isOther = ({ gene }: Transcript) => Number(gene.symbol !== context.clinvar?.geneSymbol);
  const [model] = near
    .filter(({ isFirst }) => isFirst)
    .sort((a, b) => isOther(a) - isOther(b) || Number(!a.coding) - Number(!b.coding) || distanceOf(a) - distanceOf(b));
  return model ? [{ model, effect: await effectOn(model, context) }] : [];
}

/** The lower, the more severe. */
const severityRank = (term: string) => CONSEQUENCE_TERMS.findIndex(({ spellings }) => spellings.includes(term));

/** Of an insertion, the bases on either side. */
function touchedBy(change: GenomicVariant): Span {
  const { start, end } = rangeOf(change);
  return { start: Math.min(start, end), end: Math.max(start, end) };
}

async function effectOn(model: Transcript, context: OwnContext): Promise<TranscriptEffect> {
  const { gene, isFirst, mane } = model;
  const { terms, exonRank, ...protein } = await changeOn(model, context);
  return {
    transcript: model.name,
    canonical: isFirst || undefined,
    geneSymbol: gene.symbol,
    hgncId: gene.hgncId,
    maneSelect: mane === 'Select' ? model.name : undefined,
    manePlusClinical: mane === 'Plus Clinical' ? model.name : undefined,
    proteinId: model.proteinId,
    hgvsCoding: codingNameOf(model, context.inRepeat),
    effectTypes: (await hidesProtein(model)) ? undefined : terms,
    exonRank,
    exonsInTranscript: model.exons.length,
    uniprot: isFirst && gene.uniprotId ? [gene.uniprotId] : undefined,
    ...protein,
  };
}

interface Change extends Omit<CodonChange, 'term'> {
  /** The most severe first. */
  terms: string[];
  exonRank?: number;
}

/**
 * Where its name has it, which is at the 3' end of a repeat. But if it can as well be written before the start codon, or a
 * deletion before a splice site, that is still whole.
 */
async function changeOn(model: Transcript, context: OwnContext): Promise<Change> {
  const spellings = utmostSpellings(context.inRepeat);
  const [first, last] = model.strand === '+' ? spellings : [spellings[1], spellings[0]];
  const change = await changeAt(last, model, context);
  if (first.pos === last.pos) return change;
  const other = await changeAt(first, model, context);
  const isWhole = change.terms.includes('start_lost')
    ? isOnly(other, '5_prime_UTR_variant')
    : first.ref && !change.exonRank && isOnly(other, 'intron_variant');
  return isWhole ? other : change;
}

const isOnly = ({ terms }: Change, term: string) => terms.every((one) => one === term);

async function changeAt(change: GenomicVariant, model: Transcript, context: OwnContext): Promise<Change> {
  const { sequence, variant } = context;
  const places = change.ref ? placesWithin(model, rangeOf(change)) : placeOfInsertion(model, change.pos);
  const [exonRank] = places.flatMap((place) => ('exon' in place ? place.exon : [])).sort((a, b) => a - b);
  const regions = [...new Set(places.map(({ region }) => REGION_TERMS[region]))];
  if (!regions.includes(CODING))
    return { terms: regions.length > 0 ? bySeverity(regions) : [beside(model, change)], exonRank };

  const isWithinCoding = regions.length === 1;
  const isSubstitution = change.ref.length === change.alt.length;
  const { term, ...protein } =
    (isWithinCoding && isSubstitution && (await codonChange(model, change, context.bases))) || {};
  const known = term ? [term] : await indelTerms(model, change, variant, sequence);
  const byLength = isWithinCoding && !isSubstitution ? termByLength(change) : undefined;
  const codingTerms =
    known.length > 0 ? known : withClinvar(byLength, await clinvarOf(model, change, context), model, change);
  return { terms: bySeverity(regions.flatMap((one) => (one === CODING ? codingTerms : one))), exonRank, ...protein };
}

/** Its consequence is the first transcript's, and holds for every other one that reads the same codons there. */
async function clinvarOf(model: Transcript, change: GenomicVariant, { clinvar }: OwnContext) {
  if (model.gene.symbol !== clinvar?.geneSymbol) return undefined;
  const first = model.isFirst ? undefined : await firstTranscriptOf(model.gene);
  if (!first) return clinvar;
  const { start, end } = touchedBy(change);
  const readsAlike = [start, end].every((place) => {
    const codon = codonAt(model, place);
    return codon && codon.join() === codonAt(first, place)?.join();
  });
  return readsAlike ? clinvar : undefined;
}

function codonAt(model: Transcript, position: number): (number | undefined)[] | undefined {
  const place = placeInTranscript(model, position);
  if (place?.region !== 'coding' || !place.codingPosition) return undefined;
  const last = 3 * Math.ceil(place.codingPosition / 3);
  return [last - 2, last - 1, last].map((one) => genomicPosition(model, one));
}

const bySeverity = (terms: string[]) => terms.toSorted((a, b) => severityRank(a) - severityRank(b));

/** Where the reference is broken, as in ORAI1, RefSeq has only noncoding transcripts of a protein's gene. */
async function hidesProtein({ coding, gene }: Transcript): Promise<boolean> {
  return !coding && gene.type === 'protein-coding' && !(await firstTranscriptOf(gene))?.coding;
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
  if (place?.region !== 'coding' || geneticCodeOf(chr) === 'mitochondrial') return false;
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
  if (codingPosition > countedBases(model).codingBases - 3) return [same('stop_lost')];
  const mayStop = STOP_BASES[(codingPosition - 1) % 3]?.includes(onStrand(model, alt));
  return mayStop ? [...anywhere, NONSENSE] : anywhere;
}
