/*
 * Searches the header of a VCF file and prepares it for display, in two separate ways. For the raw
 * view linesWith picks the lines and lineTokens cuts each into coloured pieces; for the structured
 * view definitionGroups reads definitions from the lines, filters and groups them. Both ignore
 * case, and an empty term keeps everything.
 */
import { readMetaLine } from '../../local-files/vcf/raw/vcf-header-entries';
import { splitterAt } from '../../local-files/vcf/raw/vcf-body-lines';

export interface Definition {
  category: string;
  id: string;
  details: ReadonlyMap<string, string>;
}

export interface Token {
  text: string;
  look: string;
}

const KEY_COLORS = new Map([
  ['ID', 'text-hue-6'],
  ['NUMBER', 'text-hue-4'],
  ['TYPE', 'text-hue-3'],
  ['DESCRIPTION', 'text-hue-2'],
]);
/**
 * The words added here have no colour of their own and get the fallback of keyColor.
 */
const KEY_WORDS = [...KEY_COLORS.keys(), 'SOURCE', 'REFERENCE', 'FILEFORMAT', 'FILEDATE', 'LENGTH'];
const FIRST_GROUPS = ['INFO', 'FORMAT', 'FILTER', 'CONTIG'];

const HIT = 'rounded-xs bg-amber/30 font-semibold text-warning';
const PUNCTUATION = 'font-bold text-faint';

export function keyColor(key: string): string {
  return KEY_COLORS.get(key.toUpperCase()) ?? 'text-hue-8';
}

/** The blanks around the term count here, unlike where its occurrences are marked. */
export function linesWith(lines: readonly string[], term: string): string[] {
  return lines.filter((line) => line.toLowerCase().includes(term.toLowerCase()));
}

export function definitionGroups(lines: readonly string[], term: string): { category: string; items: Definition[] }[] {
  const wanted = term.toLowerCase();
  const definitions = lines
    .flatMap(readMetaLine)
    .map(({ key, id, details }): Definition => ({ category: key, id, details }))
    .filter(({ category, id, details }) =>
      [category, id, ...details.values()].some((text) => text.toLowerCase().includes(wanted)),
    );

  return [...Map.groupBy(definitions, (definition) => definition.category.toUpperCase())]
    .map(([category, items]) => ({ category, items: items.toSorted((a, b) => a.id.localeCompare(b.id)) }))
    .sort((a, b) => rank(a.category) - rank(b.category) || a.category.localeCompare(b.category));
}

/**
 * Categories outside the list share rank 4, come after the four listed ones and are then sorted by
 * name.
 */
function rank(category: string): number {
  const first = FIRST_GROUPS.indexOf(category);
  return first === -1 ? FIRST_GROUPS.length : first;
}

/** A header line in its colours, with the occurrences of the term marked wherever they lie within one token. */
export function lineTokens(line: string, term: string): Token[] {
  const piecesOf = splitterAt(term.trim());
  return tokensOf(line).flatMap(({ text, look }) =>
    piecesOf(text).map((piece) => ({ text: piece.text, look: piece.isMatch ? HIT : look })),
  );
}

function tokensOf(line: string): Token[] {
  if (line.startsWith('##')) {
    const equals = line.indexOf('=');
    if (equals === -1) return [{ text: line, look: 'text-muted' }];
    // The value keeps its equals sign, so that the tokens joined together still give the whole
    // line.
    return [{ text: line.slice(0, equals), look: 'font-bold text-hue-5' }, ...valueTokens(line.slice(equals))];
  }
  if (!line.startsWith('#')) return [{ text: line, look: '' }];
  return line
    .split('\t')
    .flatMap((text, index) => [
      ...(index ? [{ text: '\t', look: 'font-bold text-line-strong' }] : []),
      { text, look: 'rounded-selector bg-base-300 px-1 font-bold' },
    ]);
}

function valueTokens(value: string): Token[] {
  // Splitting at a captured pattern leaves the punctuation at the odd positions.
  const parts = value.split(/([=<>,"])/);
  // Neighbouring punctuation leaves empty texts between, which keeps the positions right: '=<ID'
  // becomes '', '=', '', '<', 'ID'. The last part is plain because no punctuation has ended it.
  return parts.map((text, at) => {
    if (at % 2 === 1) return { text, look: PUNCTUATION };
    return { text, look: at === parts.length - 1 ? '' : wordLook(text) };
  });
}

function wordLook(word: string): string {
  // Key words match in any case, but the test for 'chr' below is case-sensitive.
  if (KEY_WORDS.includes(word.toUpperCase())) return `font-bold ${keyColor(word)}`;
  return word.startsWith('chr') ? 'font-semibold text-hue-8' : '';
}
