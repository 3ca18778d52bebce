// Turns a pasted text into terms, and accounts for every piece of it. Only what a text names in full becomes a term:
// a finding that nobody stated harms a patient more than one that is left for the user to add.
import type { PhenotypeTerm, PhenotypeTermType, TermSuggestion } from '#shared/phenotype-terms';
import { answerOf, holdsDenial, namesOnlyKin } from './answers';
import { type CutLine, isGene, isSymbol, lineCutter, type Piece, type Suggest } from './line-cutter';
import { type PastedLine, pastedLines } from './pasted-lines';
import { personNamedBy } from './people';
import { type ReadLine, ticksOf, underHeadings, withFindingsInRows } from './tables';

/**
 * What stands beside a code that was added, and is neither its name nor an answer: it may deny in words unknown here. Or
 * what only means something like the term that was added for it.
 */
export interface Remark {
  termName: string;
  text: string;
}

export interface Resolution {
  terms: PhenotypeTerm[];
  remarks: Remark[];
  /** The pieces that are no term of the wanted kinds, and whole lines that deny something. */
  notFound: string[];
  failed: { piece: string; cause: unknown }[];
  /** Nobody can tell which of them is the patient's, so that nothing of the table was added. */
  hasSeveralTickedColumns?: boolean;
  /** Their findings were left out likewise. */
  hasSeveralPeople?: boolean;
}

interface ResolvedLine extends Resolution {
  line: PastedLine & CutLine;
  isDenied: boolean;
}

const NOTHING: Resolution = { terms: [], remarks: [], notFound: [], failed: [] };

/** A sentence that goes on in the next line, unlike "no seizures," in a list. */
const BROKEN_SENTENCE = /\b(?:and|or|nor|of|for|any|have|has|had|with)$|^(?:\S+\s+){5}.*,$/i;

/** Undefined when the text holds nothing to look for. */
export async function resolveTerms(
  text: string,
  kinds: readonly PhenotypeTermType[],
  suggest: Suggest,
): Promise<Resolution | undefined> {
  const cut = lineCutter(suggest);
  const read = (some: PastedLine[]) => Promise.all(some.map(async (line) => ({ ...line, ...(await cut(line.text)) })));
  const lines = underNames(await read(underHeadings(await read(withFindingsInRows(await read(pastedLines(text)))))));
  if (lines.length === 0) return undefined;
  const tickedBlocks = new Set(lines.filter((line) => ticksOf(line).length > 0).map(({ block }) => block));
  const hasSeveralTickedColumns = new Set(lines.flatMap(ticksOf)).size > 1;
  const isGeneList = listsGenes(lines.flatMap(({ codes, texts }) => [...codes, ...texts]));
  const hasSymbols = lines.some(({ texts }) => texts.some(({ terms }) => terms.some(isNamedGene)));
  const heard = withDenialsCarriedOn(lines.map(resolveLine));
  const people = heard.flatMap(({ isDenied, line }) => (isDenied ? [] : (line.people ?? [])));
  const hasSeveralPeople = !isGeneList && new Set(people).size > 1;
  const resolved = heard.map((resolution) => {
    const { line, isDenied } = resolution;
    const isOfNobody = tickedBlocks.has(line.block) && (hasSeveralTickedColumns || ticksOf(line).length === 0);
    const isOfSomebody = hasSeveralPeople && !!line.people?.length;
    return (isOfNobody || isOfSomebody) && !isDenied && holdsFinding(resolution)
      ? withheld(line, isDenied)
      : resolution;
  });
  return {
    terms: resolved.flatMap(({ terms }) => terms),
    remarks: resolved.flatMap(({ remarks }) => remarks),
    notFound: [...new Set(resolved.flatMap(({ notFound }) => notFound))],
    failed: resolved.flatMap(({ failed }) => failed),
    ...(hasSeveralTickedColumns && { hasSeveralTickedColumns }),
    ...(hasSeveralPeople && { hasSeveralPeople }),
  };

  function resolveLine(line: PastedLine & CutLine): ResolvedLine {
    const { codes, texts } = line;
    // What stands beside a code that could not be looked up may be its name, and another term's too.
    const nameless = codes.find(({ text: code, cause }) => cause && !/^PANEL/i.test(code));
    const isDenied = [...codes, ...texts].some(isDenial);
    const failure = texts.find(({ cause }) => cause) ?? (isDenied ? nameless : undefined);
    if (failure) return { ...NOTHING, line, isDenied, failed: [{ piece: line.text, cause: failure.cause }] };
    if (isDenied) return withheld(line, isDenied);

    const taken = [
      ...codes.map((code) => ({ ...code, terms: wantedOf(code.terms) })),
      ...texts
        .filter(({ answer }) => !answer)
        .map((piece) => ({ ...piece, terms: nameless ? [] : wantedOf(namedBy(piece)) })),
    ];
    const unknown = taken.filter(({ terms, cause }) => terms.length === 0 && !cause);
    const addedBeside = ({ code }: Piece) => wantedOf(code?.terms ?? [])[0];
    return {
      line,
      isDenied,
      terms: taken.flatMap(({ terms }) => terms),
      remarks: [
        ...unknown.flatMap((piece) => {
          const added = addedBeside(piece);
          return added ? { termName: added.name, text: piece.text } : [];
        }),
        ...taken.flatMap((piece) => {
          const added = piece.isAsName && !piece.terms.every(isGene) ? addedBeside(piece) : undefined;
          return added ? { termName: added.name, text: piece.text } : [];
        }),
        ...taken.flatMap(({ terms, text: piece }) =>
          terms.flatMap((term) => (isUnsure(term) ? { termName: term.name, text: piece } : [])),
        ),
      ],
      notFound: unknown.flatMap((piece) => (addedBeside(piece) ? [] : piece.text)),
      failed: taken.flatMap(({ text: piece, cause }) => (cause ? { piece, cause } : [])),
    };
  }

  /** Among genes alone an old name is one. Elsewhere "RP" and "MR" are what doctors call a finding. */
  function isUnsure(term: TermSuggestion): boolean {
    return term.fullMatch === 'related' || (!hasSymbols && isGene(term) && term.fullMatch === 'synonym');
  }

  /** "was" is a gene too, and "YES", "MRI" and "type" are other names of genes. */
  function namedBy(piece: Piece): TermSuggestion[] {
    const { text: name, terms } = piece;
    if (isGeneList) return isAlsoFinding(piece) ? terms.filter(isNamedGene) : terms;
    return terms.filter((term) => !isGene(term) || (term.fullMatch === 'name' && isSymbol(name)));
  }

  /** The first of that very name, else the only one that is also called so: "ASD" may be of the heart or of the mind. */
  function wantedOf(terms: TermSuggestion[]): TermSuggestion[] {
    const wanted = terms.filter(({ type, isModifier }) => !isModifier && kinds.includes(type));
    const named = wanted.find(({ fullMatch }) => fullMatch === 'name');
    const synonymous = wanted.filter(({ fullMatch }) => fullMatch === 'synonym');
    // "CP" is a gene, and stands for cerebral palsy.
    const isAmbiguous = !isGeneList && named && isGene(named) && wanted.some((term) => !isGene(term));
    if (named) return isAmbiguous ? [] : [named];
    const closest = synonymous.length > 0 ? synonymous : wanted;
    return closest.length === 1 || (isGeneList && closest.every(isGene)) ? closest : [];
  }
}

/** "Patient 1: cataract", or the same name above a list. */
function underNames(lines: ReadLine[]): ReadLine[] {
  let section: string | undefined;
  return lines.map((line) => {
    if (line.people?.length) return line;
    const [first] = line.texts;
    section = (first?.terms.every(isGene) && personNamedBy(first.text)) || section;
    return section ? { ...line, people: [section] } : line;
  });
}

function withheld(line: PastedLine & CutLine, isDenied: boolean): ResolvedLine {
  return { ...NOTHING, line, isDenied, notFound: [line.text] };
}

/** A term is one only if its own name says nothing else: "Excluded" is how often the finding beside it is seen. */
function isDenial({ text, terms, answer }: Piece): boolean {
  if (terms.length > 0) return terms.some(({ name }) => answerOf(name) === 'no');
  // "Suspected: cataract"
  return answer === 'no' || holdsDenial(text) || answerOf(/^[^:]*(?=:)/.exec(text)?.[0] ?? '') === 'no';
}

/**
 * "No history of:" also denies the list that follows, and "no history of seizures or" the rest of its sentence. A mere
 * "absent" may be either a heading or the answer to the line above, so that both are denied.
 */
function withDenialsCarriedOn(resolved: ResolvedLine[]): ResolvedLine[] {
  let denied: 'list' | 'sentence' | undefined;
  return resolved.map((resolution, index) => {
    const { line } = resolution;
    const beginsBlock = line.block !== resolved[index - 1]?.line.block;
    const next = resolved[index + 1]?.line;
    const isHeading =
      !line.isHeading &&
      (line.raw.endsWith(':') ||
        saysOnlyNo(line) ||
        namesOnlyKin(line.text) ||
        (beginsBlock && hasColumnOfDenials(line)));
    if (beginsBlock || isHeading) denied = undefined;
    const isAnsweredNo = next?.block === line.block && !next.raw.endsWith(':') && saysOnlyNo(next);
    const isDenied = resolution.isDenied || denied !== undefined || isAnsweredNo;
    if (isHeading) denied = isDenied ? 'list' : undefined;
    else if (denied !== 'list') denied = isDenied && BROKEN_SENTENCE.test(line.raw) ? 'sentence' : undefined;
    return !resolution.isDenied && isDenied ? withheld(line, isDenied) : resolution;
  });
}

const saysOnlyNo = ({ raw, isHeading }: PastedLine) => !isHeading && answerOf(raw) === 'no';

/** What could not be looked up may be one: the user tries it again, without the rows around it. */
const holdsFinding = ({ terms, failed }: Resolution) => terms.length + failed.length > 0;

/** "HPO, name, excluded" or "Finding, yes, no": a row below it may mean the opposite of what it says. */
function hasColumnOfDenials({ codes, texts }: CutLine): boolean {
  return (
    codes.length === 0 && texts.every(({ terms }) => terms.every(isGene)) && texts.some(({ answer }) => answer === 'no')
  );
}

const isNamedGene = (term: TermSuggestion) => isGene(term) && term.fullMatch === 'name';

/** "ASD" is also an old name of a gene. */
const isAlsoFinding = ({ terms }: Piece) => terms.some(isGene) && !terms.every(isGene);

/** Some of its genes may be unknown, or go by another name. */
function listsGenes(pieces: Piece[]): boolean {
  const genes = pieces.filter((piece) => piece.terms.some(isGene) && !isAlsoFinding(piece));
  const symbols = genes.filter(({ terms }) => terms.some(isNamedGene));
  return symbols.length * 2 >= pieces.length || genes.length === pieces.length;
}
