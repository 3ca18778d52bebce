/** What Unicode does not take apart, and what is typed in its place. */
const PLAIN: Record<string, string> = {
  '-': ' ',
  æ: 'ae',
  ð: 'd',
  đ: 'd',
  ħ: 'h',
  ı: 'i',
  ł: 'l',
  ø: 'o',
  œ: 'oe',
  ß: 'ss',
  þ: 'th',
};

/** Without case, accents, apostrophes and hyphens. The tabs and lines of a text with many names stay. */
export function searchKey(names: string): string {
  return names
    .normalize('NFKD')
    .replace(/[\p{M}'‘’ʻʼ]+/gu, '')
    .toLowerCase()
    .replace(/[-æðđħıłøœßþ]/g, (letter) => PLAIN[letter] ?? letter);
}
