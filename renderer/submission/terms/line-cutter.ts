import type { PhenotypeTerm, TermSuggestion } from '#shared/phenotype-terms';
import { withoutEnd } from '#shared/without-end';
import { type Answer, answerOf } from './answers';
import { CELL_END, tidied } from './pasted-lines';

/** A stretch of a line. Its terms are of any kind: those that are called so, or that the code stands for. */
export interface Piece {
  text: string;
  terms: TermSuggestion[];
  /** When it says nothing else. */
  answer?: Answer;
  /** Why it could not be looked up. */
  cause?: unknown;
  /** Of a text: the code that it stands beside. */
  code?: Piece;
  /** Nothing parts it from its code, as if it were the name. */
  isAsName?: boolean;
}

export interface CutLine {
  codes: Piece[];
  /** What stands beside the codes and is not their name: names, answers, and anything else. */
  texts: Piece[];
}

export type Suggest = (text: string) => Promise<TermSuggestion[]>;

const CODE = /\b((?:HP|MONDO|PANEL|HGNC):\d+)\b/i;
/** One that lost a digit is another term's: "HP:001250" reads like "HP:0001250" without a nought. */
const CUT_CODE = /^(?:HP|MONDO|PANEL|HGNC)[\s:_]*0(?!\d{6}$)\d+$/i;
const NAME_BEHIND_CODE = /^[\s"'\-–—:([]*\p{L}/u;
const NAME_BEFORE_CODE = /\p{L}[\s"'\-–—:([]*$/u;
const MARK_BEFORE_CODE = /[\s\-–—":.,/([{<=]/;
/** Only what stands alone is one: a "no" may end a sentence, and a "1" a disease's name. */
const BEFORE_ANSWER = /[:=(]|\s[-–—](?=\s)|\s(?=[^\p{L}\p{N}\s]$)/u;
/** Before the first finding these are a list's bullets and numbers. */
const BULLET = /^[-–−\d]*$/;

/** No term has so long a name, and no address holds a whole letter. */
const MOST_CHARACTERS = 250;
/**
 * Names hold no other signs, and none begins or ends with a plus or minus, but for "grade 2+" and "Cl-". The search
 * passes over signs, but these say something of the finding: "Seizures?", "Ataxia (-)".
 */
const NAME =
  /^(?![^\p{L}\p{N}]*[-–−+])[\p{L}\p{M}\p{N}\s\-–−+,/()[\]'":;.%<>&]+(?<!(?<!\d|\bCl)[-–−+][^\p{L}\p{N}]*)$/u;

/** The ontology has terms of these names, which a letter puts above its findings. */
const HEADING =
  /^(?:past medical history|clinical course|onset|severity|frequency|position|blood group|family history|mode of inheritance|phenotypic abnormality)$/i;

export const isGene = ({ type }: PhenotypeTerm) => type === 'GENE';

export const isSymbol = (text: string) => /\d/.test(text) || !/\p{Ll}/u.test(text);

/** Asks for each text once. */
export function lineCutter(suggest: Suggest): (line: string) => Promise<CutLine> {
  const asked = new Map<string, Promise<TermSuggestion[]>>();

  return async (line) => {
    const parts = line.split(CODE);
    const codes = await Promise.all(parts.filter((_, index) => index % 2 === 1).map(lookUp));
    const between = parts.filter((_, index) => index % 2 === 0);
    // Either every code stands before its name, or behind it.
    const shift = /[\p{L}\p{N}]/u.test(between[0] ?? '') ? 0 : 1;
    const texts = await Promise.all(
      between.map(async (part, index) => {
        const code = codes[Math.min(Math.max(index - shift, 0), codes.length - 1)];
        const pieces = await cellsOf(part, index === 0, index < codes.length);
        const name = (shift ? NAME_BEHIND_CODE : NAME_BEFORE_CODE).test(part) ? pieces.at(shift - 1) : undefined;
        return pieces.map((piece) => ({ ...piece, code, isAsName: piece === name }));
      }),
    );
    return { codes, texts: withoutNames(texts.flat(), codes) };
  };

  async function cellsOf(part: string, beginsLine: boolean, endsAtCode: boolean): Promise<Piece[]> {
    const cells = part.split(CELL_END);
    if (endsAtCode) cells.push(withoutEnd(cells.pop() ?? '', MARK_BEFORE_CODE));
    const bullet = beginsLine && BULLET.test(cells[0] ?? '') ? tidied(cells.splice(0, 1)) : [];
    const pieces = await Promise.all(withAnswers(cells).map(piecesOf));
    // Before a code it is the row's number.
    return [...(endsAtCode ? [] : bullet.map((text) => ({ text, terms: [] }))), ...pieces.flat()];
  }

  /** The whole cell if that is a term: some names hold commas, or end like an answer. */
  async function piecesOf(cell: string): Promise<Piece[]> {
    const whole = await lookUp(cell);
    if (whole.terms.length > 0 || whole.cause || whole.answer) return [whole];
    const parts = withAnswers(cell.split(','));
    if (parts.length < 2) return (await answered(cell)) ?? (await genesIn(cell)) ?? [whole];
    const longest = await Promise.all(parts.map((_, index) => longestName(parts, index)));
    const pieces: Piece[] = [];
    for (let at = 0; at < parts.length; at += longest[at]?.length ?? parts.length) {
      pieces.push(...(longest[at]?.pieces ?? []));
    }
    return pieces;
  }

  /** "Intellectual disability, mild" is one term. */
  async function longestName(parts: string[], start: number): Promise<{ pieces: Piece[]; length: number }> {
    let longest = { pieces: await piecesOf(parts[start] ?? ''), length: 1 };
    for (let length = 2; start + length <= parts.length; length++) {
      const text = parts.slice(start, start + length).join(', ');
      const piece = await lookUp(text);
      if (piece.terms.length > 0 || piece.cause) longest = { pieces: [piece], length };
      // A longer name would have been among the suggestions.
      if (piece.cause || (await ask(text)).length === 0) break;
    }
    return longest;
  }

  /** "Seizures: no", "Seizures (-)". */
  async function answered(text: string): Promise<Piece[] | undefined> {
    const answer = text.split(BEFORE_ANSWER).at(-1) ?? '';
    if (answer.length === text.length || !answerOf(answer)) return undefined;
    const [finding] = tidied([withoutEnd(text.slice(0, -answer.length), /[\s:=(\-–—]/)]);
    return [...(finding ? await piecesOf(finding) : []), await lookUp(answer)];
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
    try {
      return { text, terms: (await ask(text)).filter(({ fullMatch }) => fullMatch), answer: answerOf(text) };
    } catch (cause) {
      return { text, terms: [], cause };
    }
  }

  function ask(text: string): Promise<TermSuggestion[]> {
    const isOther = answerOf(text) || HEADING.test(text) || CUT_CODE.test(text);
    const mayBeName = text.length <= MOST_CHARACTERS && NAME.test(text) && !isOther;
    const answer = asked.get(text) ?? (mayBeName ? suggest(text) : Promise.resolve([]));
    asked.set(text, answer);
    return answer;
  }
}

/** An answer keeps its marks, which may be all of it. */
function withAnswers(texts: string[]): string[] {
  return texts.flatMap((text) => (answerOf(text) ? text.trim() : tidied([text])));
}

/** Programs write a code's name beside it, or a part of the name. */
function withoutNames(texts: Piece[], codes: Piece[]): Piece[] {
  const wordsOf = (name: string) => ` ${name.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, ' ')} `;
  const named = codes.flatMap(({ terms }) => terms);
  const ids = new Set(named.map(({ id }) => id));
  const names = [...new Set(named.map(({ name }) => wordsOf(name)))].join('\n');
  return texts.filter(
    ({ text, terms, answer }) =>
      !terms.some(({ id }) => ids.has(id)) && (answer || !NAME.test(text) || !names.includes(wordsOf(text))),
  );
}
