/*
 * Gets the text back out of a printed PDF in three passes: it unpacks the streams by object
 * number, gives each font name its table from codes to letters, and then runs through the drawing
 * commands, turning codes into letters with the font set last.
 */
import { inflateSync } from 'node:zlib';

/**
 * Captures the object number and the raw bytes. The lookahead keeps a match from running past
 * endobj into the next object.
 */
const STREAM = /(\d+) 0 obj\s*<<(?:(?!endobj)[^])*?>>\s*stream\r?\n([^]*?)endstream/g;
const codes = (hex: string, size: number) => hex.match(new RegExp(`.{${size}}`, 'g')) ?? [];

/** What stands on the paper that Chromium has printed to, without its line breaks. */
export function pdfText(pdf: Buffer): string {
  // In latin1 one byte is one character, so packed data survives the way through a string and
  // back.
  const source = pdf.toString('latin1');
  const streams = new Map<string, string>();
  for (const [, id = '', packed = ''] of source.matchAll(STREAM)) {
    try {
      streams.set(id, inflateSync(Buffer.from(packed, 'latin1')).toString('latin1'));
    } catch {
      // An image is packed in another way.
    }
  }

  const fonts = new Map<string, ReadonlyMap<string, string>>();
  for (const [, name = '', id] of source.matchAll(/\/(F\d+) (\d+) 0 R/g)) {
    const font = new RegExp(`\\n${id} 0 obj[^]*?endobj`).exec(source)?.[0] ?? '';
    fonts.set(name, lettersOf(streams.get(/\/ToUnicode (\d+)/.exec(font)?.[1] ?? '') ?? ''));
  }

  let text = '';
  for (const content of streams.values()) {
    let letters: ReadonlyMap<string, string> = new Map();
    for (const [, font, hex] of content.matchAll(/\/(F\d+) [\d.]+ Tf|<(\w+)> Tj/g)) {
      if (font) letters = fonts.get(font) ?? new Map();
      // The table's first key tells how many hex digits make a code; with an empty table it is
      // two.
      const size = letters.keys().next().value?.length ?? 2;
      if (hex)
        text += codes(hex, size)
          .map((code) => letters.get(code) ?? '')
          .join('');
    }
  }
  return text;
}

function lettersOf(characterMap: string): Map<string, string> {
  const letters = new Map<string, string>();
  // Reads UTF-16 units of four digits and adds the offset to the last one. The range <0003> <0005>
  // <0041> thus gives 0003 A, 0004 B and 0005 C.
  const letter = (hex: string, offset = 0) =>
    String.fromCharCode(
      ...codes(hex, 4).map((unit, at, { length }) => parseInt(unit, 16) + (at === length - 1 ? offset : 0)),
    );
  for (const [, from = '', to = '', first = ''] of characterMap.matchAll(/^<(\w+)> <(\w+)> <(\w+)>$/gm)) {
    for (let code = parseInt(from, 16); code <= parseInt(to, 16); code++)
      letters.set(code.toString(16).toUpperCase().padStart(from.length, '0'), letter(first, code - parseInt(from, 16)));
  }
  for (const [, code = '', meaning = ''] of characterMap.matchAll(/^<(\w+)> <(\w+)>$/gm))
    letters.set(code, letter(meaning));
  return letters;
}
