// Which of a row's own annotation entries it shows: the gene with the gravest effect, on the transcript that reports use.
import { CONSEQUENCE_TERMS, IMPACTS } from '#shared/consequence-terms';
import { readManeNames } from '../../genes/mane-names.ts';
import { CONSEQUENCE_PARTS, IMPACT_PARTS, partIndex } from './annotation-fields.ts';
import type { EntryParts } from './entry-parts.ts';
import { AMPERSAND, DOT, find, KeyTable, STAR } from './vcf-line.ts';

const IMPACT_NAMES = new KeyTable(IMPACTS);
const MODIFIER = IMPACTS.indexOf('MODIFIER');
const TERM_NAMES = new KeyTable(CONSEQUENCE_TERMS.flatMap(({ spellings }) => spellings));
const TERM_RANKS = CONSEQUENCE_TERMS.flatMap(({ spellings }, rank) => spellings.map(() => rank));
const UNKNOWN_TERM = CONSEQUENCE_TERMS.length;
const NON_CODING_TERM = CONSEQUENCE_TERMS.findIndex(({ spellings }) =>
  spellings.includes('non_coding_transcript_variant'),
);

/**
 * SnpEff notes that a variant lies in a known stretch of a protein, even from an intron, and rates that up to HIGH. Such
 * an entry has no protein change and may name no transcript, so the one beside it that tells the effect is shown.
 */
const SITE_NOTES = new KeyTable(['sequence_feature', 'structural_interaction_variant', 'protein_protein_contact']);

/** Transcripts of a protein's gene that make none. What is lost in them is lost to nobody. */
const WITHOUT_PROTEIN = new KeyTable([
  'nonsense_mediated_decay',
  'NMD',
  'non_stop_decay',
  'retained_intron',
  'processed_transcript',
  'protein_coding_CDS_not_defined',
]);

const [SELECT, PLUS_CLINICAL, CANONICAL, PICK] = ['MANE_SELECT', 'MANE_PLUS_CLINICAL', 'CANONICAL', 'PICK'];
const MANE = [SELECT, 'MANE', PLUS_CLINICAL];
/** Between equally severe entries, the gene is that of the one which has the earliest of these parts filled in. */
const MARKS_OF_GENE = [PICK, ...MANE, CANONICAL];
/** And of the gene's entries that one is shown. On GRCh37 the last two stand for its longest protein. */
const MARKS_OF_TRANSCRIPT = [...MANE, PICK, CANONICAL];

export class ShownEntry {
  /** Of each entry: a place in `IMPACTS`, or the one after the last when it tells none. */
  readonly impacts: number[] = [];
  /** The same, as the entry counts against others. */
  readonly weights: number[] = [];
  readonly #terms: number[] = [];
  readonly #entries: EntryParts;
  readonly #parts;

  constructor(entries: EntryParts) {
    this.#entries = entries;
    const part = (...names: string[]) => partIndex(entries.field.parts, names);
    const present = (names: string[]) => names.map((name) => part(name)).filter((index) => index >= 0);
    this.#parts = {
      consequence: part(...CONSEQUENCE_PARTS),
      impact: part(...IMPACT_PARTS),
      symbol: part('SYMBOL', 'Gene_Name', 'gene', 'HGNC'),
      geneId: part('Gene', 'Gene_ID'),
      transcript: part('Feature', 'Feature_ID', 'transcript'),
      biotype: part('BIOTYPE', 'Transcript_BioType', 'biotype'),
      mane: present(MANE),
      standard: present([...MANE, CANONICAL]),
      marksOfGene: present(MARKS_OF_GENE),
      marksOfTranscript: MARKS_OF_TRANSCRIPT.map((name) => part(name)),
    };
  }

  /** -1 where there is none. */
  among(own: readonly number[]): number {
    const entries = this.#entries;
    const { marksOfGene, symbol, geneId } = this.#parts;
    for (const entry of own) this.#weigh(entry);
    const leading = leastOf(own, (entry) => {
      let rank = (this.weights[entry] ?? 0) * (UNKNOWN_TERM + 1) + (this.#terms[entry] ?? 0);
      for (const part of marksOfGene) rank = 2 * rank + Number(!entries.isFilled(entry, part));
      return rank;
    });
    if (own.length < 2) return leading;
    const gene = entries.isFilled(leading, symbol) ? symbol : geneId;
    const ofGene = own.filter((entry) => entries.areAlike(entry, leading, gene));
    const gravest = ofGene.filter((entry) => this.weights[entry] === this.weights[leading]);
    return gravest.length < 2 ? leading : this.#onStandardTranscript(gravest, ofGene);
  }

  #weigh(entry: number): void {
    const entries = this.#entries;
    const { text } = entries;
    const { consequence, impact: impactPart, biotype, standard } = this.#parts;
    let term = UNKNOWN_TERM;
    for (let from = entries.start(entry, consequence), end = entries.end(entry, consequence), to; from < end;) {
      to = find(text, AMPERSAND, from, end);
      const known = TERM_NAMES.indexOf(text, text[from] === STAR ? from + 1 : from, to);
      if (known >= 0) term = Math.min(term, TERM_RANKS[known] ?? term);
      from = to + 1;
    }
    const stated = entries.indexIn(IMPACT_NAMES, entry, impactPart);
    const impact = stated >= 0 ? stated : (CONSEQUENCE_TERMS[term]?.impact ?? IMPACTS.length);
    const isNote = term === UNKNOWN_TERM && entries.indexIn(SITE_NOTES, entry, consequence) >= 0;
    const makesNoProtein =
      impact < MODIFIER &&
      entries.indexIn(WITHOUT_PROTEIN, entry, biotype) >= 0 &&
      !standard.some((part) => entries.isFilled(entry, part));
    this.impacts[entry] = impact;
    this.weights[entry] = isNote ? IMPACTS.length : makesNoProtein ? MODIFIER : impact;
    this.#terms[entry] = makesNoProtein ? NON_CODING_TERM : term;
  }

  #onStandardTranscript(gravest: readonly number[], ofGene: readonly number[]): number {
    const entries = this.#entries;
    const { mane, marksOfTranscript } = this.#parts;
    const isMarked = ofGene.some((entry) => mane.some((part) => entries.isFilled(entry, part)));
    return leastOf(gravest, (entry) => {
      const known = isMarked ? undefined : this.#maneMark(entry);
      let rank = 0;
      for (let mark = 0; mark < marksOfTranscript.length; mark++) {
        const has = entries.isFilled(entry, marksOfTranscript[mark] ?? -1) || known === mark;
        rank = 2 * rank + Number(!has);
      }
      return rank * (UNKNOWN_TERM + 1) + (this.#terms[entry] ?? 0);
    });
  }

  /** For files without MANE's own marks: SnpEff knows none, nor does VEP on GRCh37. */
  #maneMark(entry: number): number | undefined {
    const entries = this.#entries;
    const start = entries.start(entry, this.#parts.transcript);
    const end = find(entries.text, DOT, start, entries.end(entry, this.#parts.transcript));
    if (start === end) return undefined;
    const { names, selectCount } = (maneKeys ??= readManeKeys());
    const known = names.indexOf(entries.text, start, end);
    return known < 0 ? undefined : MARKS_OF_TRANSCRIPT.indexOf(known < selectCount ? SELECT : PLUS_CLINICAL);
  }
}

let maneKeys: ReturnType<typeof readManeKeys> | undefined;

function readManeKeys() {
  const { select, plusClinical } = readManeNames();
  return { names: new KeyTable([...select, ...plusClinical]), selectCount: select.length };
}

/** The first of those with the lowest rank; -1 for none. */
function leastOf(entries: readonly number[], rankOf: (entry: number) => number): number {
  let [found, least] = [-1, Infinity];
  for (const entry of entries) {
    const rank = rankOf(entry);
    if (rank < least) [found, least] = [entry, rank];
  }
  return found;
}
