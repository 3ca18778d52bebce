import { withoutEnd } from '#shared/without-end';
import { linesOfRecord } from './record-lines';

export interface PastedLine {
  text: string;
  /** As it stood, with its end. */
  raw: string;
  /** Which of the text's blocks, between empty lines, it belongs to. */
  block: number;
  /** What stands in each column. Empty for what is no table's row. */
  cells: string[];
  /** Whose findings it tells, where the text names several people. */
  people?: string[];
  /** It names the columns below it. */
  isHeading?: boolean;
}

export const CELL_END = /[\t;|•]/;

/** Also as other programs write them: "HP_0001250", "HP 0001250", "HP0001250", or at the end of an address. */
const ANY_CODE =
  /(?:https?:\/\/[^\s,;]{0,200}\/)?\b(HP|MONDO|PANEL|HGNC)(?:[ \t]*[:_][ \t]*|[ \t]*(?=\d{7}\b))(\d+)\b/gi;
/** Of a phenopacket in YAML. What belongs to a code stands above or below it. */
const YAML_FIELDS: [RegExp, string][] = [
  [/\b(?:excluded|negated): false\b\s*/g, ''],
  [/\btype:[ \t]*\n[ \t]*id: /g, ''],
  [/(?<=\b(?:excluded|negated): true)[ \t]*\n[ \t]+(?![\s-])/g, ' '],
  [/\n[ \t]+label: /g, ' '],
  [/\n[ \t]+(?=(?:excluded|negated): )/g, ' '],
];
/** As other languages and word processors write them, beside what Unicode itself holds for equal. */
const PUNCTUATION: [RegExp, string][] = [
  [/[‘’]/g, "'"],
  [/[“”„«»‹›「」]/g, '"'],
  [/[‐‑]/g, '-'],
  [/[、،]/g, ','],
  [/؛/g, ';'],
  [/。/g, '.'],
];
const MARKS: [RegExp, string][] = [
  [/[✘✕✖❌×]/g, '✗'],
  [/!(?=\w)/g, '¬'],
  [/\[ ?\]|[□▢◻]/g, '☐'],
  [/\[x\]/gi, '☑'],
  // Behind a finding, in a cell of its own. Elsewhere they begin a list's lines.
  [/(?<=\p{L}[^\n]{0,200}\t *)[●■◆•](?= *(?:\t|$))/gmu, '✓'],
];
/** The bullets and numbers of a list, and what else is no part of a name. */
const LEADING_MARKS = /^(?:\(?(?:\d+|[a-z]|[ivx]+)[.)]\s+|and\s+|[^\p{L}\p{N}'([¬≠✗☐?±~])+/u;
const TRAILING_MARK = /[\s":.,/*!]/;

const changed = (text: string, rules: [RegExp, string][]) =>
  rules.reduce((result, [other, ours]) => result.replace(other, ours), text);

export function pastedLines(text: string): PastedLine[] {
  const plain = changed(text.normalize('NFKC'), PUNCTUATION);
  // Before the marks are ours: an empty list is no empty box there.
  const record = linesOfRecord(plain.replace(ANY_CODE, '$1:$2'));
  if (record) {
    return record.flatMap(({ text: line, people }) => cutLines([changed(line, MARKS)], 0, () => [], people));
  }
  const marked = changed(plain, MARKS);
  // Beside findings with a plus, a minus is no bullet.
  const signed = /^\s*\+/m.test(marked) ? marked.replace(/^([ \t]*)[-–−]/gm, '$1✗') : marked;
  const lines = changed(signed.replace(ANY_CODE, '$1:$2'), YAML_FIELDS).split(/\r?\n|\r/);
  return blocksOf(lines.map(withAnswersApart)).flatMap((block, index) => cutLines(block, index, cellCutter(block)));
}

function cutLines(
  lines: string[],
  block: number,
  cellsOf: (line: string) => string[],
  people?: string[],
): PastedLine[] {
  return lines.flatMap((line) => {
    const raw = line.trim();
    const [shown] = tidied([raw]);
    const holdsText = shown && tidied(shown.split(CELL_END)).length > 0;
    return holdsText ? { text: shown, raw, block, cells: cellsOf(line), ...(people && { people }) } : [];
  });
}

const ANSWERS = [/^[+\-–−±✓✗]$/u, /^(?:yes|no|y|n|x|n\/?[ad]|ja|nein|oui|non)$/i];

/** A table that was copied out of a printed page has lost its tabs: "Cataract - +". */
function withAnswersApart(line: string): string {
  const words = line.includes('\t') ? [] : line.trimEnd().split(/ +/);
  const first = Math.min(...ANSWERS.map((kind) => words.findLastIndex((word) => !kind.test(word)) + 1));
  const isRow = first > 0 && words.length - first > 1;
  return isRow ? [words.slice(0, first).join(' '), ...words.slice(first)].join('\t') : line;
}

function blocksOf(lines: string[]): string[][] {
  const blocks: string[][] = [[]];
  for (const line of lines) {
    if (line.trim()) blocks.at(-1)?.push(line);
    else blocks.push([]);
  }
  return blocks;
}

/**
 * A tab always parts cells. Another sign does where several lines have as many of it as the last, but in sentences and
 * lists a blank follows it.
 */
function cellCutter(lines: string[]): (line: string) => string[] {
  if (lines.some((line) => line.includes('\t'))) return (line) => (line.includes('\t') ? line.split('\t') : []);
  for (const sign of ['|', ';', ',']) {
    const width = partedAt(sign, lines.at(-1) ?? '').length;
    const cellsOf = (line: string) => [partedAt(sign, line)].filter(({ length }) => length === width).flat();
    const rows = lines.map(cellsOf).filter(({ length }) => length > 1);
    const isList = sign !== '|' && rows.flatMap((row) => row.slice(1)).some((cell) => /^\s+\S/.test(cell));
    const hasGap = rows.some((row) => row.slice(1, -1).some((cell) => !cell.trim()));
    if (rows.length > 1 && (!isList || hasGap)) return cellsOf;
  }
  return () => [];
}

function partedAt(sign: string, line: string): string[] {
  return line
    .replace(/"[^"]*"/g, (quoted) => quoted.replaceAll(sign, '\0'))
    .split(sign)
    .map((cell) => cell.replaceAll('\0', sign));
}

/** Without the marks around them, and without those that are nothing else. */
export function tidied(texts: string[]): string[] {
  return texts
    .map((text) => withoutEnd(text.replace(LEADING_MARKS, ''), TRAILING_MARK))
    .map((text) => text.replace(/^\((.*)\)$/, '$1').replace(/^'([^']*)'$/, '$1'))
    .filter((text) => /[\p{L}\p{N}¬≠✗☐?±~]/u.test(text));
}
