// Turns a pasted text into terms, and accounts for every piece of it.
import type { PhenotypeTerm, PhenotypeTermType, TermSuggestion } from '#shared/phenotype-terms';
import { withoutEnd } from '#shared/without-end';

export interface Resolution {
  terms: PhenotypeTerm[];
  /** The pieces that are no term of the wanted kinds. */
  notFound: string[];
  failed: { piece: string; cause: unknown }[];
}

type Suggest = (text: string) => Promise<TermSuggestion[]>;

/** Also as other programs write them: "HP_0001250", "HP 0001250", "HP0001250". */
const ANY_CODE = /\b(HP|MONDO|PANEL|HGNC)(?:[ \t]*[:_][ \t]*|[ \t]+|(?=\d{7}\b))(\d+)\b/gi;
const CODE = /\b((?:HP|MONDO|PANEL|HGNC):\d+)\b/i;
/** The bullets and numbers of a list, and what stood around a code. */
const LEADING_MARKS = /^(?:\d+[.)]\s+|[\s\-–—*•·▪◦‣●○>"'“”„:.,|/\])}]+)+/;
const TRAILING_MARK = /[\s\-–—"'“”:.,|/([{]/;

const NOTHING: Resolution = { terms: [], notFound: [], failed: [] };

function distinct(texts: string[]): string[] {
  const tidy = texts.map((text) =>
    withoutEnd(text.replace(LEADING_MARKS, ''), TRAILING_MARK).replace(/^\((.*)\)$/, '$1'),
  );
  return [...new Set(tidy.filter(Boolean))];
}

/** Undefined when the text holds nothing to look for. */
export async function resolveTerms(
  text: string,
  kinds: readonly PhenotypeTermType[],
  suggest: Suggest,
): Promise<Resolution | undefined> {
  const answers = new Map<string, Promise<TermSuggestion[]>>();
  const lines = distinct(text.replace(ANY_CODE, '$1:$2').split(/[;\r\n]/));
  return lines.length > 0 ? all(lines, resolveLine) : undefined;

  /** Some names hold a comma: "Intellectual disability, mild" is one term. */
  async function resolveLine(line: string): Promise<Resolution> {
    const pieces = distinct(line.split(','));
    if (pieces.length > 1 && !CODE.test(line)) {
      const named = exactTerms(await ask(line).catch(() => []));
      if (named.length > 0) return { ...NOTHING, terms: named };
    }
    return all(pieces, resolvePiece);
  }

  /** What stands beside a code mostly explains it, and what stands in a phrase may mean anything. */
  function resolvePiece(piece: string): Promise<Resolution> {
    if (CODE.test(piece)) return all(distinct(piece.split(CODE)), resolveExactly);
    return accountFor(piece, async () => {
      const answer = await ask(piece);
      const words = distinct(piece.split(/\s/));
      if (answer.length === 0 && words.length > 1) return all(words, resolveWord);
      return answer.some(({ fullMatch }) => fullMatch) ? exactTerms(answer) : answer.filter(isWanted);
    });
  }

  function resolveExactly(piece: string): Promise<Resolution> {
    return accountFor(piece, async () => exactTerms(await ask(piece)));
  }

  /** A symbol of a gene is written in capitals or with a digit: "of" and "was" are other names of genes too. */
  function resolveWord(word: string): Promise<Resolution> {
    const isSymbol = /[\p{Lu}\d]/u.test(word);
    return accountFor(word, async () => exactTerms(await ask(word)).filter(({ type }) => type !== 'GENE' || isSymbol));
  }

  function ask(piece: string): Promise<TermSuggestion[]> {
    const answer = answers.get(piece) ?? suggest(piece);
    answers.set(piece, answer);
    return answer;
  }

  function isWanted({ type }: PhenotypeTerm): boolean {
    return kinds.includes(type);
  }

  /** The first of that very name, else all that are also called so. */
  function exactTerms(answer: TermSuggestion[]): PhenotypeTerm[] {
    const exact = answer.filter((term) => term.fullMatch && isWanted(term));
    const named = exact.find(({ fullMatch }) => fullMatch === 'name');
    return named ? [named] : exact;
  }
}

async function accountFor(piece: string, find: () => Promise<PhenotypeTerm[] | Resolution>): Promise<Resolution> {
  try {
    const found = await find();
    if (!Array.isArray(found)) return found;
    return { ...NOTHING, terms: found, notFound: found.length > 0 ? [] : [piece] };
  } catch (cause) {
    return { ...NOTHING, failed: [{ piece, cause }] };
  }
}

async function all(texts: string[], resolve: (text: string) => Promise<Resolution>): Promise<Resolution> {
  const resolved = await Promise.all(texts.map(resolve));
  return {
    terms: resolved.flatMap(({ terms }) => terms),
    notFound: [...new Set(resolved.flatMap(({ notFound }) => notFound))],
    failed: resolved.flatMap(({ failed }) => failed),
  };
}
