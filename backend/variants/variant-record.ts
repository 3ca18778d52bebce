// The answer to the variant search.
import type { searchVariant } from '#shared/api/variants';
import type { QueryOf } from '#shared/api/outgoing';
import { DEFAULT_ACMG_TREE } from '#shared/acmg';
import { CLASSIFICATION_TREES } from '#shared/acmg-trees';
import { GENOME_BUILDS } from '#shared/genome-build';
import type { GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import type { SavedAcmgClassification } from '#shared/saved-classification';
import type { GeneDescription, ListPresence, TranscriptEffect, VariantSearchResult } from '#shared/variant-record';
import { variantText } from '#shared/variant-text';
import { detailsOf, type TreeChoice } from '../acmg/classify-variant.ts';
import { searchOpenFiles } from '../files/imports/search-open-files.ts';
import type { BrowserData } from '../genes/browser-data/browser-data.ts';
import { notInstalled } from '../genes/data-sets.ts';
import { findGene } from '../genes/gene-lookup.ts';
import { liftVariant } from '../genes/lift-over.ts';
import { convertNotation, NoNotation, type NameSearch } from '../genes/notations/convert-notation.ts';
import { acrossRepeat } from '../genes/notations/left-align.ts';
import { readNotation } from '../genes/notations/read-notation.ts';
import { touch } from '../genes/span-index.ts';
import { firstTranscriptOf, transcriptNamed, withoutVersion, type FoundTranscript } from '../genes/transcripts.ts';
import { rangeOf } from '../genes/variant-alleles.ts';
import { HttpError } from '../http/http-error.ts';
import { clinvarDetails } from './clinvar-details.ts';
import { classifyFacts } from './classify-facts.ts';
import { conservationAt } from './conservation.ts';
import { scoresIn } from './file-facts.ts';
import { fileScores, PHYLOP } from './file-scores.ts';
import { queryTypeOf } from './query-type.ts';
import { recordDataSets, UNPLACED_NOTE } from './record-data-sets.ts';
import { spliceContext } from './splice-context.ts';
import { variantFacts, type Sources } from './variant-facts.ts';

/**
 * Adds to the files, sequence and signal what belongs to the asker's own page. The presence and
 * saved lookups are functions, so `variantRecord` can hold back those that need a place in hg38
 * when there is none.
 */
export interface RecordSources extends Sources {
  browserData: BrowserData;
  /** Both take the variant in hg38, from `acrossRepeat`. */
  savedClassifications(inHg38: GenomicVariant): SavedAcmgClassification[];
  variantPresence(listIds: readonly number[] | undefined, inHg38: GenomicVariant): ListPresence | undefined;
  /**
   * Unlike the two above, this is asked even without a place in hg38. Both the symbol and the
   * number may then be undefined.
   */
  genePresence(
    listIds: readonly number[] | undefined,
    gene: { symbol?: string; hgncId?: number },
  ): ListPresence | undefined;
}

type Question = QueryOf<typeof searchVariant>;

const SPANNING_DELETION =
  'The allele "*" is no change of its own: it says that a deletion which begins earlier covers this place.';

/**
 * Only a missing genome falls back to hg38; an empty text does not, and ends in the 400.
 */
export function buildNamed(genome = 'hg38'): GenomeBuild {
  // This stands before the search of the builds, so that hs1 is answered as data that isn't
  // installed and not as a wrong name.
  if (genome === 'hs1') throw notInstalled('hs1');
  const build = GENOME_BUILDS.find((one) => one === genome);
  if (!build) throw new HttpError(400, 'The genome must be hg38 or hg19.');
  return build;
}

/** A text that names its own build, as "NC_000017.10:g.7578406C>T" does, is read in that one. */
export async function readVariants(text: string, genome: GenomeBuild, { browserData, files, signal }: RecordSources) {
  const notation = readNotation(text.trim(), genome);
  if (!notation) throw text.trim().endsWith('-*') ? new HttpError(404, SPANNING_DELETION) : new NoNotation(text);
  // Not each kind of notation has a build, hence the check by `in`. Without one of its own the
  // text is read in the build that was asked for.
  const build = ('build' in notation && notation.build) || genome;
  // Binds the asker's files and signal, so that a name is looked up only in files that the asker
  // may read.
  const search = (wanted: NameSearch) => searchOpenFiles(files, wanted, signal);
  const conversion = await convertNotation(text, { genome: build, browserData, searchOpenFiles: search });
  return { ...conversion, build, notation };
}

/**
 * Reads the text, gathers the facts, lets `classifyFacts` pick the main effect and then collects
 * what hangs on it. The order matters: title, scores, drawing and gene lists follow `main`, which
 * isn't known before the classification.
 */
export async function variantRecord(question: Question, sources: RecordSources): Promise<VariantSearchResult> {
  const { q, variantsListsToCheck, genesListsToCheck } = question;
  const { variants, note, build, notation } = await readVariants(q, buildNamed(question.genome), sources);
  // The record is about the first variant alone. The others are only listed, in hg38, under
  // `possibleMappings`.
  const [variant] = variants;
  if (!variant) throw new NoNotation(q);

  const facts = await variantFacts(variant, build, sources, true);
  const { places, file, clinvar, possibleClinvar, rsNumber } = facts;
  const { hg38, hg19 } = places;
  // The address wins over the transcript that the conversion found, and that over the sequence
  // which the text itself names. An empty text means that none was asked for.
  const wanted = question.transcript || variant.transcript || (notation.kind === 'named' ? notation.sequence : '');
  const known = await transcriptNamed(wanted);
  const choice = { wanted, known: known?.transcript, tree: treeOf(question) };
  const { classification, effects, main, judgedTranscript } = await classifyFacts(facts, choice, sources.sequence);

  // A file may score each transcript differently, so the scores are those of the main one.
  const scores = fileScores(file ? scoresIn(file, main?.transcript) : []);
  // None of these waits for another. The conservation track is read only where the file brings no
  // phyloP of its own, and the splice context needs both the place in hg38 and the sequence.
  const [genes, drawableTranscript, track, splicing, mappings] = await Promise.all([
    descriptionsOf(effects),
    drawableTranscriptOf(hg38, main),
    hg38 && !(PHYLOP in scores.annotations) ? conservationAt(hg38, sources.browserData) : undefined,
    hg38 && sources.sequence ? spliceContext(hg38, sources.sequence, main?.geneSymbol) : undefined,
    Promise.all(variants.map(async (one) => (build === 'hg38' ? one : liftVariant(one, 'hg38', sources.sequence)))),
  ]);
  // Saved classifications and lists are searched by the whole repeat, since the same indel may
  // have been saved under another spelling. Without a place in hg38 neither is asked.
  const inRepeat = hg38 && (await acrossRepeat(hg38, sources.sequence));
  const saved = inRepeat ? sources.savedClassifications(inRepeat) : [];
  const notes = [
    note,
    question.transcript && otherTranscriptNote(question.transcript, main, known),
    !hg38 && UNPLACED_NOTE,
  ];
  const warning = notes.filter(Boolean).join(' ');
  // Without a place in hg38 the build can only be hg19, because a variant that was asked in hg38
  // is its own place there.
  const place = hg38 ? `${variantText(hg38)} (hg38)` : `${variantText(variant)} (hg19)`;
  const transcriptDetails = main ? detailsOf(main) : classification.transcriptDetails;
  const isOfFile = file?.effects.some(({ effect }) => effect.transcript === main?.transcript);
  // A name from the gene models rests on a lifted place whose reference base nobody compared, as
  // the sequence is missing. A name that the file gives doesn't depend on that.
  const hasUncheckedName = build === 'hg19' && !sources.sequence && !isOfFile && !!main?.hgvsCoding;
  const hasUnreadCodon = !sources.sequence && !isOfFile && !!main?.effectTypes?.includes('coding_sequence_variant');

  return {
    title: titleOf(main) ?? place,
    description: `The variant ${place}${main?.geneSymbol ? ` in ${main.geneSymbol}` : ''}: its consequence and what is known of it.`,
    userQuery: q,
    userQueryType: queryTypeOf(q, notation),
    userQueryWarning: warning ? { message: warning } : undefined,
    // It stands after the query, whose numbers are still those of hg19.
    lifted: hg38 && build === 'hg19' ? build : undefined,
    possibleMappings: hg38 && { variants: mappings.flatMap((one) => (one ? variantText(one) : [])) },
    canonicalChange: hg38 && variantText(hg38),
    position: hg38 && { ...hg38, genome: 'hg38' },
    positionHg19: hg19,
    genes,
    userClassifications: saved.length > 0 ? saved : undefined,
    model: {
      computationalScores: scores.predictors,
      localPopulations: file?.populations,
      maxEntScanVariantData: splicing,
      variantsListsVariantPresence: inRepeat && sources.variantPresence(variantsListsToCheck, inRepeat),
      genesListsGenePresence: sources.genePresence(genesListsToCheck, {
        symbol: transcriptDetails?.geneName,
        hgncId: transcriptDetails?.hgncId,
      }),
    },
    details: {
      standardAnnotations: { [PHYLOP]: track?.phyloP, ...scores.annotations, rs_dbsnp: rsNumber },
      classification: { ...classification, transcriptDetails },
      effects,
      judgedTranscript,
      drawableTranscript,
      ...clinvarDetails(clinvar, file),
      possibleClinvar: possibleClinvar && {
        variant: variantText(possibleClinvar),
        clinicalSignificance: possibleClinvar.classification,
      },
      dbnsfp: { ...scores.dbnsfp, exAC_AF: clinvar?.exacFrequency },
    },
    dataSets: recordDataSets({ facts, scores, track, classification, hasUncheckedName, hasUnreadCodon }),
  };
}

/** A tree that is named without a version is meant in the one that there is. */
function treeOf({ mode, classificationTree, classificationVersion }: Question): TreeChoice {
  // A named tree beats the mode, so `mode=cancer` counts only without one. An unknown tree passes
  // here with no version.
  const tree = classificationTree || (mode === 'cancer' ? 'oncogenicity' : DEFAULT_ACMG_TREE);
  return {
    tree,
    version: classificationVersion || CLASSIFICATION_TREES.find(({ treeId }) => treeId === tree)?.version,
  };
}

/** For an address that names a transcript, such as a bookmark. */
function otherTranscriptNote(
  wanted: string,
  { transcript }: TranscriptEffect = {},
  known: FoundTranscript | undefined,
): string | undefined {
  // The name counts as the same in either case of letters and without its version: "nm_001126112"
  // fits NM_001126112.3. With another version it doesn't, so "NM_000546.5" gets a note beside
  // NM_000546.6.
  if (!transcript || [transcript, withoutVersion(transcript)].includes(wanted.toUpperCase())) return undefined;
  return known?.match === 'stand-in'
    ? `${wanted} is the former name of a transcript. Shown is the effect on ${transcript}.`
    : `No effect on ${wanted} is known here. Shown is the one on ${transcript}.`;
}

/**
 * With all three parts it reads "TP53 c.524G>A (p.Arg175His)". Without a gene or a coding name
 * there is no title, and the place stands in.
 */
function titleOf({ geneSymbol, hgvsCoding, hgvsProtein }: TranscriptEffect = {}): string | undefined {
  return geneSymbol && hgvsCoding && `${geneSymbol} ${hgvsCoding}${hgvsProtein ? ` (${hgvsProtein})` : ''}`;
}

/**
 * Only built-in transcripts have a structure, so the gene's first one stands in for another that a file names. A change
 * beside it cannot be drawn there.
 */
async function drawableTranscriptOf(hg38: GenomicVariant | undefined, main: TranscriptEffect | undefined) {
  const own = await transcriptNamed(main?.transcript ?? '');
  const gene = own ? undefined : await geneNamed(main?.geneSymbol);
  const model = own?.transcript ?? (gene && (await firstTranscriptOf(gene)));
  // A gene such as SHOX lies on X and on Y, so a model that was found by the symbol may be on the
  // other chromosome.
  if (!hg38 || !model || model.chr !== hg38.chr) return undefined;
  return touch(model, rangeOf(hg38)) ? model.name : undefined;
}

/** Also by an older symbol, which an older file has. */
const geneNamed = (symbol = '') => findGene(symbol).catch(() => undefined);

async function descriptionsOf(effects: readonly TranscriptEffect[]): Promise<GeneDescription[]> {
  // Keyed by symbol, so the many transcripts of one gene cost a single lookup. Effects without a
  // symbol are left out.
  const numbers = new Map(effects.flatMap(({ geneSymbol, hgncId }) => (geneSymbol ? [[geneSymbol, hgncId]] : [])));
  const described = await Promise.all(
    [...numbers].map(async ([symbol, hgnc]) => ({ hgnc, symbol, description: (await geneNamed(symbol))?.name })),
  );
  // `geneNamed` turns a failed lookup into undefined, so a gene that isn't found is dropped here
  // and the rest of the page stands.
  return described.filter(({ description }) => description);
}
