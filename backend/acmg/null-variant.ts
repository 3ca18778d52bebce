// PVS1, along ClinGen's decision tree (Abou Tayoun et al. 2018), as far as the installed data can answer it.
import type { AcmgStrength } from '#shared/enumerations';
import { geneticCodeOf } from '#shared/genetic-code';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import { brokenPart } from '../genes/broken-part.ts';
import { contradicts, type ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import { clinvarIn, CLINVARS_BASES, type ClinvarMatch } from '../genes/clinvar.ts';
import type { Gene } from '../genes/genes.ts';
import { lossMechanismOf } from '../genes/loss-mechanism.ts';
import { lostFrom, lostWith, strengthOfLoss, type LostProtein } from '../genes/lost-protein.ts';
import { onStrand } from '../genes/notations/coding-name.ts';
import { acrossRepeat } from '../genes/notations/left-align.ts';
import type { Span } from '../genes/span-index.ts';
import { rangeOf } from '../genes/variant-alleles.ts';
import { codingParts, genomicPosition, isCounted, placeInTranscript } from '../genes/transcript-model.ts';
import { transcriptsOf, type Transcript } from '../genes/transcripts.ts';
import { isCommon } from './common-variants.ts';
import { unevaluated, type Evidence } from './evidence.ts';

/**
 * The transcript must lie on the variant's chromosome. Nothing below compares the two, so the
 * caller has to do it first.
 */
export interface VariantOnTranscript {
  /** In hg38. */
  variant: GenomicVariant;
  /**
   * Without it the alleles are held against the bases that ClinVar tells, and some questions end
   * with the reason that hg38.fa is needed.
   */
  sequence?: ReferenceSequence;
  clinvar: ClinvarMatch;
  transcript: Transcript;
  effectTypes: readonly string[];
  /** What the variant's page shows instead, from the user's file. */
  shownTypes?: readonly string[];
}

/** What it does to the protein. */
interface Damage {
  /** Follows the name of the transcript. */
  text: string;
  /** Absent when only the start codon is lost: the protein may begin at the next one. */
  lost?: LostProtein;
  /**
   * Set if both the start and the stop codon are deleted. The loss then counts as very strong
   * without a look at frame or junctions.
   */
  isWholeGene?: boolean;
}

/**
 * `damageBy` answers with either a damage or, as a string, the reason why none is known. A damage
 * gives a level only if the loss of the gene is also known to cause disease; otherwise the steps
 * still tell what was found, while level and summary stay empty.
 */
export async function lossBy(placed: VariantOnTranscript): Promise<Evidence> {
  const { name, gene } = placed.transcript;
  const onTranscript = (text: string) => `${name} (${gene.symbol}): ${text}.`;
  const damage = await damageBy(placed);
  if (typeof damage === 'string') {
    const reason = onTranscript(damage);
    // These reasons leave open that the variant does destroy the gene, or say why such a one is
    // not counted. They go into the summary, but only for a gene whose loss harms; the other
    // reasons appear in the steps alone. The first is compared by its beginning because each use
    // adds its own ending.
    const mayBeLoss = damage.startsWith(UNTOLD) || damage === UNKNOWN_FRAME || damage === COMMON;
    // Whoever reads the points must know what may be missing from them.
    return { ...unevaluated(reason), text: mayBeLoss && (await lossMechanismOf(gene)).shownBy ? reason : undefined };
  }
  // Such as a frameshift within the stop codon, which costs no amino acid. A lost start codon has
  // no `lost`, so it does not equal 0 here and goes on.
  if (damage.lost?.share === 0) return unevaluated(onTranscript('only the stop codon changes'));

  const mechanism = await lossMechanismOf(gene);
  // Without a known mechanism the strength is not worked out at all, which also spares the search
  // in ClinVar.
  const judged = mechanism.shownBy && (await levelOf(damage, placed));
  const what = onTranscript(damage.text);
  return {
    level: judged?.level,
    text: judged && [what, judged.text, mechanism.text].join(' '),
    // Runs when somebody asks for the steps, so a plain classification does not load the other
    // transcripts of the gene.
    steps: async () => [
      what,
      await codingShare(placed.transcript, damage),
      mechanism.text,
      ...(judged ? [judged.text] : []),
    ],
  };
}

const CODING = 'coding_sequence_variant';
/**
 * The test in effects-and-pvs1.test.ts knows this reason by its first two words, so they must
 * change together.
 */
const NO_NULL =
  'nothing shows a nonsense, frameshift or start-codon variant, or one at the splice site of a coding exon';
const OTHER_BASES = 'the reference has other bases there';
const COMMON = 'PVS1 is not evaluated: more than 5% of a population have it';
/**
 * The beginning of a sentence that each use completes. `lossBy` recognises it by this text, and
 * the tests look for its first words in the summary.
 */
const UNTOLD = 'PVS1 needs hg38.fa to tell whether';
const UNKNOWN_FRAME = "the reference has more or fewer bases than this transcript, so an exon's frame is not known";

/** Or why nothing is known of one. */
export async function damageBy(placed: VariantOnTranscript) {
  const { variant, sequence, clinvar, transcript, effectTypes, shownTypes = effectTypes } = placed;
  // Such as "<DEL>".
  if (/[^ACGTN]/.test(variant.ref + variant.alt)) return 'the alleles are not written as bases';
  // Comes before any look at the transcript: alleles that do not fit the reference belong to
  // another genome or place, and an effect worked out from them would mean nothing.
  if (await contradicts(sequence ?? CLINVARS_BASES, variant)) return OTHER_BASES;
  // Asks for the chromosome and not just for the sequence, since a sequence may lack this one.
  const isSequenceKnown = sequence?.lengthOf(variant.chr) !== undefined;
  // An indel within a repeat can be written at several places. What follows works with the whole
  // stretch, so the answer does not hang on the place that was chosen for writing it.
  const everywhere = await acrossRepeat(variant, sequence);
  if (isCommon(everywhere)) return COMMON;
  const broken = brokenPart(transcript, everywhere);
  if (!broken) return NO_NULL;
  const { ref, alt } = broken.change;
  // Looked at before the broken part, because a deletion from start to stop weighs more than
  // whichever part is named for it.
  const deleted = lostWith(transcript, rangeOf(broken.change));
  if (deleted?.takesStart && deleted.takesStop)
    return { lost: deleted, isWholeGene: true, text: 'a deletion of all codons' };

  switch (broken.part) {
    case 'exons': {
      const isSplicing = clinvar.known?.consequences.some((term) => /^splice_(donor|acceptor)_variant$/.test(term));
      // A broken splice site is certain if the sequence was read, if ClinVar calls the variant
      // one, if the exon itself is deleted, or if both alleles have bases left. With one allele
      // empty, the neighbouring bases may restore the site: "CAG" deleted from "CAGCAG" leaves
      // another "CAG".
      const isProven = isSequenceKnown || isSplicing || broken.isDeleted || (ref && alt);
      if (!isProven) return `${UNTOLD} this indel leaves the splice site whole`;
      const lost = lostWith(transcript, broken.lost);
      // Whether the frame survives depends on counting codons up to the exon. Where the reference
      // and the transcript differ in length before it, that count cannot be relied on.
      if (!lost || !isCounted(transcript, lost.from)) return UNKNOWN_FRAME;
      const exons = exonsText(transcript, broken.lost);
      return {
        lost,
        text: broken.isDeleted ? `a deletion of ${exons}` : `a changed splice site, which loses ${exons}`,
      };
    }
    case 'start codon':
      if (geneticCodeOf(variant.chr) === 'mitochondrial') {
        return 'another start codon, and the mitochondrion has several';
      }
      // ClinVar gives the term of a lost one to its neighbours, too.
      if (!isSequenceKnown && ref.length !== alt.length && !effectTypes.includes('start_lost')) {
        return `${UNTOLD} this indel leaves the start codon whole`;
      }
      // Leaves out `lost`, and by that `levelOf` knows that the next start codon has to be looked
      // for.
      return { text: 'a lost start codon' };
    case 'codons': {
      const place = placeInTranscript(transcript, broken.from);
      // Used for the wording and for finding the codon. Outside the coding region it stays
      // undefined, and the text leaves the position out.
      const position = place?.region === 'coding' ? place.codingPosition : undefined;
      // Three bases less give -3 and no remainder, so the frame is kept; one base less gives -1.
      // The sign does not matter, as the remainder is compared with zero alone.
      if ((alt.length - ref.length) % 3 !== 0) {
        const text = `a frameshift${position ? ` from c.${position} on` : ''}`;
        return { lost: lostFrom(transcript, broken.from), text };
      }
      if (effectTypes.includes('stop_gained')) {
        // The same stop codon can come from a change of any of its bases.
        const codon = position && genomicPosition(transcript, position - ((position - 1) % 3));
        // With a change at c.302 the codon begins at 302 - (301 % 3) = 301, so the loss is counted
        // from c.301 while the text still names c.302. If that place is not found, the loss begins
        // at the change itself.
        return {
          lost: lostFrom(transcript, codon ?? broken.from),
          text: `a stop codon${position ? ` at c.${position}` : ''}`,
        };
      }
      // The model could not tell what the change does to the codon. The sequence is worth asking
      // for only if the shown effects leave nonsense open; a missense variant in the user's file
      // rules it out.
      const isUntold =
        effectTypes.includes(CODING) && [CODING, 'stop_gained'].some((term) => shownTypes.includes(term));
      return isUntold ? `${UNTOLD} this is nonsense` : NO_NULL;
    }
  }
}

/**
 * The span runs by genomic position, so on the minus strand its start lies in the later exon; the
 * sorting puts the lower number first. It compares numbers because the default order is that of
 * text, which puts 10 before 9.
 */
function exonsText(transcript: Transcript, lost: Span): string {
  const places = [lost.start, lost.end].map((position) => placeInTranscript(transcript, position));
  const [first = 0, last] = places
    .flatMap((place) => (place && 'exon' in place ? place.exon : []))
    .sort((a, b) => a - b);
  return first === last ? `exon ${first}` : `exons ${first} to ${last}`;
}

/** A transcript that codes for nothing there may serve the body in its place. */
async function codingShare(transcript: Transcript, { lost }: Damage): Promise<string> {
  const { gene } = transcript;
  // If the start codon alone is lost, the place in question is c.1.
  const from = lost?.from ?? genomicPosition(transcript, 1) ?? NaN;
  // The names of RefSeq's curated messenger RNAs begin with NM_, so predicted and non-coding
  // transcripts do not count in the share.
  const all = (await transcriptsOf(gene)).filter(({ name }) => name.startsWith('NM_'));
  const coding = all.filter((one) => placeInTranscript(one, from)?.region === 'coding');
  return `The place is coding in ${coding.length} of the ${all.length} NM_ transcripts of ${gene.symbol}.`;
}

interface Judged {
  level: AcmgStrength;
  text: string;
}

/**
 * The whole gene has to be asked about first, since that damage carries a `lost`, too, and would
 * otherwise be judged as a part.
 */
function levelOf({ lost, isWholeGene }: Damage, placed: VariantOnTranscript): Promise<Judged> | Judged {
  if (isWholeGene) return { level: 'VERY_STRONG', text: 'The whole gene is lost.' };
  return lost ? levelOfLostPart(lost, placed) : levelOfLostStart(placed);
}

async function levelOfLostPart(
  lost: LostProtein,
  { variant, clinvar, transcript }: VariantOnTranscript,
): Promise<Judged> {
  const { from, keepsFrame, basesBeforeLastJunction, share } = lost;
  const percent = `${(100 * share).toFixed(1)} % of the protein is lost`;
  // Judged without known variants first. The search in ClinVar further down is needed only if
  // neither of the two higher levels comes out.
  const level = strengthOfLoss(transcript, lost, []);
  if (keepsFrame) return { level, text: `The frame is kept. ${percent}.` };
  // Here the messenger RNA is expected to be broken down. The border is exact: 51 misread bases
  // before the last junction are very strong, 50 are not.
  if (level === 'VERY_STRONG') {
    const bases = basesBeforeLastJunction.toLocaleString('en');
    return { level, text: `${bases} bases are misread before the last junction of two exons, which is more than 50.` };
  }
  const late = `No more than 50 bases are misread before the last junction of two exons. ${percent}`;
  if (level === 'STRONG') return { level, text: `${late}.` };
  // Only here can known variants count.
  const { start, end } = transcript;
  // "Further on" follows the transcript: towards higher positions on the plus strand and towards
  // lower ones on the minus strand.
  const rest = transcript.strand === '+' ? { start: from, end } : { start, end: from };
  const others = await othersIn({ chr: variant.chr, ...rest }, clinvar, transcript.gene);
  const raised = strengthOfLoss(transcript, lost, others);
  // Taken from the change of level and not from the number of variants found, so the sentence
  // always agrees with the level beside it.
  const has = raised === level ? 'no' : 'a';
  return { level: raised, text: `${late}, and ${has} built-in ClinVar variant lies further on.` };
}

/** The protein may begin at the next ATG in its frame. */
async function levelOfLostStart({ variant, sequence, clinvar, transcript }: VariantOnTranscript): Promise<Judged> {
  if (sequence?.lengthOf(variant.chr) === undefined) {
    return { level: 'SUPPORTING', text: 'Only hg38.fa can tell what comes before the next ATG in frame.' };
  }
  const codons = await codonsBeforeNextStart(transcript, sequence);
  // The codons between the two starts run from c.4 to the last base before the next ATG: with 2
  // codons, to 3 * 2 + 3 = c.9. With none the ends would cross, at c.4 and c.3, so the range is
  // then not searched.
  const ends = [4, 3 * codons + 3].map((place) => genomicPosition(transcript, place) ?? NaN);
  const between = { chr: variant.chr, start: Math.min(...ends), end: Math.max(...ends) };
  const others = codons > 0 ? await othersIn(between, clinvar, transcript.gene) : [];
  return {
    level: others.length > 0 ? 'MODERATE' : 'SUPPORTING',
    text: `Up to the next ATG in frame ${codons} more codons are lost, with ${others.length > 0 ? 'a' : 'no'} built-in ClinVar variant in them.`,
  };
}

/**
 * Counts the codons between the first and the next ATG in frame: none in "ATGATG", one in
 * "ATGAAAATG". It reads one coding part after another and stops at the first hit, so a long gene
 * is rarely read to its end.
 */
async function codonsBeforeNextStart(transcript: Transcript, sequence: ReferenceSequence): Promise<number> {
  let bases = '';
  for (const part of codingParts(transcript)) {
    bases += onStrand(transcript, await sequence.bases({ chr: transcript.chr, ...part }));
    // Cut anew from all the bases so far, because a codon may be split between two exons. An
    // incomplete one at the end is left out here and completed by the next part.
    const codons: string[] = bases.match(/.{3}/g) ?? [];
    // The search starts at the second codon, as the first is the lost start itself.
    const next = codons.indexOf('ATG', 1);
    if (next > 0) return next - 1;
  }
  // Without another ATG, every codon behind the first counts as lost.
  return Math.floor(bases.length / 3) - 1;
}

/** Without the variant's own entry, which a repeat may place further on. */
async function othersIn(range: GenomicRange, { known, possible }: ClinvarMatch, gene: Gene) {
  // Compares the entries by identity, so it needs `clinvarIn` to hand out the same objects as the
  // earlier match. The symbol keeps out variants of another gene that overlaps the range.
  return (await clinvarIn(range)).filter((one) => one !== known && one !== possible && one.geneSymbol === gene.symbol);
}
