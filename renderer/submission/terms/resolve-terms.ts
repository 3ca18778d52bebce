// Turns a pasted text into terms, and accounts for every piece of it. Only what a text names in full becomes a term:
// a finding that nobody stated harms a patient more than one that is left for the user to add.
import type { PhenotypeTerm, PhenotypeTermType, TermSuggestion } from '#shared/phenotype-terms';
import { withoutEnd } from '#shared/without-end';
import { linesOfRecord } from './record-lines';

export interface Resolution {
  terms: PhenotypeTerm[];
  /** The pieces that are no term of the wanted kinds, and whole lines that deny something. */
  notFound: string[];
  failed: { piece: string; cause: unknown }[];
}

type Suggest = (text: string) => Promise<TermSuggestion[]>;

interface Line {
  text: string;
  /** As it stood, with its end. */
  raw: string;
  followsGap: boolean;
}

interface ReadLine extends Line {
  codes: Piece[];
  /** What stands beside the codes and is not their name. */
  texts: Piece[];
}

interface ResolvedLine extends Resolution {
  isDenied: boolean;
}

/** A stretch of a line. Its terms are of any kind: those that are called so, or that the code stands for. */
interface Piece {
  text: string;
  terms: TermSuggestion[];
  cause?: unknown;
}

/** Also as other programs write them: "HP_0001250", "HP 0001250", "HP0001250", or at the end of an address. */
const ANY_CODE =
  /(?:https?:\/\/[^\s,;]{0,200}\/)?\b(HP|MONDO|PANEL|HGNC)(?:[ \t]*[:_][ \t]*|[ \t]*(?=\d{7}\b))(\d+)\b/gi;
const CODE = /\b((?:HP|MONDO|PANEL|HGNC):\d+)\b/i;
const CELL_END = /[\t;|]/;
/** The bullets and numbers of a list, and what stood around a code. */
const LEADING_MARKS = /^(?:\(?\d+[.)]\s+|[\s\-–—*•·▪◦‣●○>"'“”„:.,/\])}]+)+/;
const TRAILING_MARK = /[\s"'“”:.,/]/;
const MARK_BEFORE_CODE = /[\s\-–—"'“”:.,|/([{<=]/;

const DENIAL =
  /\b(?:no|not|\w{2,5}n't|none|nor|never|without|w\/o|absent|absence|lack(?:s|ing)?|den(?:y|ies|ied)|neg(?:at(?:ive|ed))?|excluded|ruled? out|false)\b/i;
const ONLY_DENIAL = new RegExp(`^${DENIAL.source}$`, 'i');
/** "Seizures (-)", "Seizures: -", or a cell of a table that says no, or that nobody looked. */
const ABSENT_SIGN = /\([-–−]\)|[\s:][-–−]$|[\t;,|]["' ]?(?:n|n\/a|0|unknown|[?✗✘❌])["' ]?(?:$|[\t;,|])/i;
/** A sentence that goes on in the next line, unlike "no seizures," in a list. */
const BROKEN_SENTENCE = /\b(?:and|or|nor|of|for|any|have|has|had|with)$|^(?:\S+\s+){5}.*,$/i;

/** Of a phenopacket in YAML. They belong to the code above. */
const NEXT_FIELD = /\n[ \t]+(?=(?:label|excluded|negated): )/g;

/** No term has so long a name, and no address holds a whole letter. */
const MOST_CHARACTERS = 250;

/** Undefined when the text holds nothing to look for. */
export async function resolveTerms(
  text: string,
  kinds: readonly PhenotypeTermType[],
  suggest: Suggest,
): Promise<Resolution | undefined> {
  const answers = new Map<string, Promise<TermSuggestion[]>>();
  const lines = linesOf(text);
  if (lines.length === 0) return undefined;
  const read = await Promise.all(lines.map(readLine));
  const isGeneList = listsGenes(read.flatMap(({ codes, texts }) => [...codes, ...texts]));
  const resolved = withDenialsCarriedOn(read.map((line) => ({ line, ...resolveLine(line) })));
  return {
    terms: resolved.flatMap(({ terms }) => terms),
    notFound: [...new Set(resolved.flatMap(({ notFound }) => notFound))],
    failed: resolved.flatMap(({ failed }) => failed),
  };

  async function readLine(line: Line): Promise<ReadLine> {
    const parts = line.text.split(CODE);
    const codes = await Promise.all(parts.filter((_, index) => index % 2 === 1).map(lookUp));
    const between = parts.filter((_, index) => index % 2 === 0);
    const named = await Promise.all(
      between.map((part, index) => piecesOf(index < codes.length ? withoutEnd(part, MARK_BEFORE_CODE) : part)),
    );
    return { ...line, codes, texts: named.flat().filter((piece) => !isNameOf(codes, piece)) };
  }

  function resolveLine({ text: line, raw, codes, texts }: ReadLine): ResolvedLine {
    // What stands beside a code that could not be looked up may be its name, and another term's too.
    const nameless = codes.find(({ text: code, cause }) => cause && !/^PANEL/i.test(code));
    const isDenied =
      ABSENT_SIGN.test(raw) || texts.some((piece) => piece.terms.length === 0 && DENIAL.test(piece.text));
    const failure = texts.find(({ cause }) => cause) ?? (isDenied ? nameless : undefined);
    if (failure) return { terms: [], notFound: [], failed: [{ piece: line, cause: failure.cause }], isDenied };
    if (isDenied) return { terms: [], notFound: [line], failed: [], isDenied };

    const taken = [
      ...codes.map((code) => ({ ...code, terms: wantedOf(code.terms) })),
      ...texts.map((piece) => {
        const terms = isGeneList ? piece.terms : piece.terms.filter((term) => !isGene(term) || isSymbolOf(term, piece));
        return { ...piece, terms: nameless ? [] : wantedOf(terms) };
      }),
    ];
    return {
      terms: taken.flatMap(({ terms }) => terms),
      notFound: taken.flatMap(({ text: piece, terms, cause }) => (terms.length === 0 && !cause ? piece : [])),
      failed: taken.flatMap(({ text: piece, cause }) => (cause ? { piece, cause } : [])),
      isDenied,
    };
  }

  async function piecesOf(part: string): Promise<Piece[]> {
    return (await Promise.all(tidied(part.split(CELL_END)).map(namesIn))).flat();
  }

  async function namesIn(cell: string): Promise<Piece[]> {
    const whole = await lookUp(cell);
    if (whole.terms.length > 0 || whole.cause) return [whole];
    const parts = tidied(cell.split(','));
    if (parts.length < 2) return (await genesIn(cell)) ?? [whole];
    const longest = await Promise.all(parts.map((_, index) => longestName(parts.slice(index))));
    const pieces: Piece[] = [];
    for (let at = 0; at < parts.length;) {
      const { piece, length } = longest[at] ?? { piece: whole, length: parts.length };
      pieces.push(piece);
      at += length;
    }
    return pieces;
  }

  /** Some names hold commas: "Intellectual disability, mild" is one term. */
  async function longestName(parts: string[]): Promise<{ piece: Piece; length: number }> {
    const [first = ''] = parts;
    let longest = { piece: await lookUp(first), length: 1 };
    for (let length = 2; length <= parts.length; length++) {
      const text = parts.slice(0, length).join(', ');
      const piece = await lookUp(text);
      if (piece.terms.length > 0 || piece.cause) longest = { piece, length };
      // A longer name would have been among the suggestions.
      if (piece.cause || (await ask(text)).length === 0) break;
    }
    return longest;
  }

  /** Genes are also listed with nothing but spaces between them. */
  async function genesIn(text: string): Promise<Piece[] | undefined> {
    const words = text.split(/\s+/);
    if (words.length < 2 || !words.every(isSymbol)) return undefined;
    const pieces = await Promise.all(words.map(lookUp));
    const genes = pieces.filter(({ terms }) => terms.some(isGene));
    return genes.length * 2 > words.length ? pieces : undefined;
  }

  async function lookUp(text: string): Promise<Piece> {
    if (isOnlyDenial({ text }) || text.length > MOST_CHARACTERS) return { text, terms: [] };
    try {
      return { text, terms: (await ask(text)).filter(({ fullMatch }) => fullMatch) };
    } catch (cause) {
      return { text, terms: [], cause };
    }
  }

  function ask(text: string): Promise<TermSuggestion[]> {
    const answer = answers.get(text) ?? suggest(text);
    answers.set(text, answer);
    return answer;
  }

  /** The first of that very name, else all that are also called so. */
  function wantedOf(terms: TermSuggestion[]): TermSuggestion[] {
    const wanted = terms.filter(({ type }) => kinds.includes(type));
    const named = wanted.find(({ fullMatch }) => fullMatch === 'name');
    return named ? [named] : wanted;
  }
}

function linesOf(text: string): Line[] {
  const lines: Line[] = [];
  let followsGap = true;
  const plain = text.replace(/[‘’]/g, "'").replace(/[‐‑]/g, '-').replace(ANY_CODE, '$1:$2');
  for (const line of linesOfRecord(plain) ?? plain.replace(NEXT_FIELD, ' ').split(/\r?\n|\r/)) {
    const raw = line.trim();
    const [shown] = tidied([raw]);
    if (shown && tidied(shown.split(CELL_END)).length > 0) lines.push({ text: shown, raw, followsGap });
    followsGap = !raw;
  }
  return lines;
}

/**
 * "No history of:" also denies the list that follows, and "no history of seizures or" the rest of its sentence. A mere
 * "absent" may be either a heading or the answer to the line above, so that both are denied.
 */
function withDenialsCarriedOn(resolved: (ResolvedLine & { line: ReadLine })[]): Resolution[] {
  let denied: 'list' | 'sentence' | undefined;
  return resolved.map((resolution, index) => {
    const { line } = resolution;
    const next = resolved[index + 1]?.line;
    const isHeading = line.raw.endsWith(':') || isOnlyDenial(line) || (line.followsGap && hasColumnOfDenials(line));
    if (line.followsGap || isHeading) denied = undefined;
    const isAnsweredNo = next !== undefined && !next.followsGap && ONLY_DENIAL.test(next.raw);
    const isDenied = resolution.isDenied || denied !== undefined || isAnsweredNo;
    if (isHeading) denied = isDenied ? 'list' : undefined;
    else if (denied !== 'list') denied = isDenied && BROKEN_SENTENCE.test(line.raw) ? 'sentence' : undefined;
    return isDenied && !resolution.isDenied ? { terms: [], notFound: [line.text], failed: [] } : resolution;
  });
}

/** "HPO, name, excluded" or "Finding, yes, no": a row below it may mean the opposite of what it says. */
function hasColumnOfDenials({ codes, texts }: ReadLine): boolean {
  return codes.length === 0 && texts.every(({ terms }) => terms.every(isGene)) && texts.some(isOnlyDenial);
}

function tidied(texts: string[]): string[] {
  return texts
    .map((text) => withoutEnd(text.replace(LEADING_MARKS, ''), TRAILING_MARK).replace(/^\((.*)\)$/, '$1'))
    .filter(Boolean);
}

/** Programs write a code's name beside it, or a part of the name. */
function isNameOf(codes: Piece[], { text, terms }: Piece): boolean {
  const wordsOf = (name: string) => ` ${name.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, ' ')} `;
  return codes
    .flatMap((code) => code.terms)
    .some(
      ({ id, name }) =>
        terms.some((term) => term.id === id) || (!isOnlyDenial({ text }) && wordsOf(name).includes(wordsOf(text))),
    );
}

const isOnlyDenial = ({ text }: { text: string }) => ONLY_DENIAL.test(text);

const isGene = ({ type }: PhenotypeTerm) => type === 'GENE';

const isSymbol = (text: string) => /\d/.test(text) || !/\p{Ll}/u.test(text);

/** "was" is a gene too, and "YES", "MRI" and "type" are other names of genes. */
const isSymbolOf = (gene: TermSuggestion, { text }: Piece) => gene.fullMatch === 'name' && isSymbol(text);

/** Some of its genes may be unknown, or go by another name. */
function listsGenes(pieces: Piece[]): boolean {
  const symbols = pieces.filter(({ terms }) => terms.some((term) => isGene(term) && term.fullMatch === 'name'));
  return symbols.length * 2 >= pieces.length || pieces.every(({ terms }) => terms.some(isGene));
}
