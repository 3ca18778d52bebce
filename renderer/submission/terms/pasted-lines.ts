import { withoutEnd } from '#shared/without-end';
import { linesOfRecord } from './record-lines';

export interface PastedLine {
  text: string;
  /** As it stood, with its end. */
  raw: string;
  /** Which of the text's blocks, between empty lines, it belongs to. */
  block: number;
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
];
/** The bullets and numbers of a list, and what else is no part of a name. */
const LEADING_MARKS = /^(?:\(?(?:\d+|[a-z]|[ivx]+)[.)]\s+|and\s+|[^\p{L}\p{N}'([¬≠✗☐?±~])+/u;
const TRAILING_MARK = /[\s":.,/*!]/;

export function pastedLines(text: string): PastedLine[] {
  const lines: PastedLine[] = [];
  let block = 0;
  const plain = MARKS.reduce((result, [mark, ours]) => result.replace(mark, ours), text.normalize('NFKC'));
  // Beside findings with a plus, a minus is no bullet.
  const signed = /^\s*\+/m.test(plain) ? plain.replace(/^([ \t]*)[-–−]/gm, '$1✗') : plain;
  const coded = signed.replace(ANY_CODE, '$1:$2');
  for (const line of linesOfRecord(coded) ?? coded.replace(NEXT_FIELD, ' ').split(/\r?\n|\r/)) {
    const raw = line.trim();
    const [shown] = tidied([raw]);
    if (shown && tidied(shown.split(CELL_END)).length > 0) lines.push({ text: shown, raw, block });
    if (!raw) block++;
  }
  return lines;
}

/** Without the marks around them, and without those that are nothing else. */
export function tidied(texts: string[]): string[] {
  return texts
    .map((text) => withoutEnd(text.replace(LEADING_MARKS, ''), TRAILING_MARK))
    .map((text) => text.replace(/^\((.*)\)$/, '$1').replace(/^'([^']*)'$/, '$1'))
    .filter((text) => /[\p{L}\p{N}¬≠✗☐?±~]/u.test(text));
}
