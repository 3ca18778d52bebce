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
  /** It names the columns below it. */
  isHeading?: boolean;
}

export const CELL_END = /[\t;|•]/;

/** Also as other programs write them: "HP_0001250", "HP 0001250", "HP0001250", or at the end of an address. */
const ANY_CODE =
  /(?:https?:\/\/[^\s,;]{0,200}\/)?\b(HP|MONDO|PANEL|HGNC)(?:[ \t]*[:_][ \t]*|[ \t]*(?=\d{7}\b))(\d+)\b/gi;
/** Of a phenopacket in YAML. They belong to the code above. */
const NEXT_FIELD = /\n[ \t]+(?=(?:label|excluded|negated): )/g;
/** As other languages and word processors write them, beside what Unicode itself holds for equal. */
const MARKS: [RegExp, string][] = [
  [/[‘’]/g, "'"],
  [/[“”„«»‹›「」]/g, '"'],
  [/[‐‑]/g, '-'],
  [/[、،]/g, ','],
  [/؛/g, ';'],
  [/。/g, '.'],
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

export function pastedLines(text: string): PastedLine[] {
  const plain = MARKS.reduce((result, [mark, ours]) => result.replace(mark, ours), text.normalize('NFKC'));
  // Beside findings with a plus, a minus is no bullet.
  const signed = /^\s*\+/m.test(plain) ? plain.replace(/^([ \t]*)[-–−]/gm, '$1✗') : plain;
  const coded = signed.replace(ANY_CODE, '$1:$2');
  const record = linesOfRecord(coded);
  const blocks = record ? [record] : blocksOf(coded.replace(NEXT_FIELD, ' ').split(/\r?\n|\r/));
  return blocks.flatMap((lines, block) => {
    const cellsOf = record ? () => [] : cellCutter(lines);
    return lines.flatMap((line) => {
      const raw = line.trim();
      const [shown] = tidied([raw]);
      const holdsText = shown && tidied(shown.split(CELL_END)).length > 0;
      return holdsText ? { text: shown, raw, block, cells: cellsOf(line) } : [];
    });
  });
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
