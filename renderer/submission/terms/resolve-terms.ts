// Turns a pasted text into terms, and accounts for every piece of it.
import type { PhenotypeTerm, PhenotypeTermType } from '#shared/phenotype-terms';

export interface Resolution {
  terms: PhenotypeTerm[];
  /** The pieces that are no term of the wanted kinds. */
  notFound: string[];
  failed: { piece: string; cause: unknown }[];
}

type Suggest = (text: string) => Promise<PhenotypeTerm[]>;

const distinct = (texts: string[]) => [...new Set(texts.map((text) => text.trim()).filter(Boolean))];

export const piecesOf = (text: string) => distinct(text.split(/[,;\r\n]/));

export async function resolveTerms(
  pieces: string[],
  kinds: readonly PhenotypeTermType[],
  suggest: Suggest,
): Promise<Resolution> {
  const resolved = await Promise.all(pieces.map((piece) => resolvePiece(piece, kinds, suggest)));
  return {
    terms: resolved.flatMap(({ terms }) => terms),
    notFound: resolved.flatMap(({ notFound }) => notFound),
    failed: resolved.flatMap(({ failed }) => failed),
  };
}

async function resolvePiece(piece: string, kinds: readonly PhenotypeTermType[], suggest: Suggest): Promise<Resolution> {
  try {
    const answer = await suggest(piece);
    if (answer.length === 0 && /\s/.test(piece)) return await resolveTerms(distinct(piece.split(/\s/)), kinds, suggest);

    const isWanted = ({ type }: PhenotypeTerm) => kinds.includes(type);
    const exact = answer.filter(({ id, name }) => [id, name].some((one) => one.toLowerCase() === piece.toLowerCase()));
    const terms = exact.length > 0 ? exact.filter(isWanted).slice(0, 1) : answer.filter(isWanted);
    return { terms, notFound: terms.length > 0 ? [] : [piece], failed: [] };
  } catch (cause) {
    return { terms: [], notFound: [], failed: [{ piece, cause }] };
  }
}
