export interface VariantWithoutPage {
  reason: string;
  /** Two for a breakend: where it begins, and its mate. */
  places: { chr: string; pos: number }[];
}

/**
 * A page needs the bases that change, or the stretch of the genome. Read from "2-42295516-N-N]2:29223528]" or
 * "2:42295516-N>N]2:29223528]"; undefined for what has a page.
 */
export function variantWithoutPage(id: string): VariantWithoutPage | undefined {
  const [, chr = '', pos, alt = ''] = /^([^:]+?)[-:](\d+)-[A-Z]*[->](.+)$/i.exec(id) ?? [];
  if (!pos || !/[<*[\]]|^\.$/.test(alt)) return undefined;
  const place = { chr, pos: Number(pos) };
  const [, mateChr, matePos] = /[[\]](.+):(\d+)[[\]]/.exec(alt) ?? [];
  if (mateChr) {
    return {
      reason: 'This variant has no page of its own, because it joins two places of the genome.',
      places: [place, { chr: mateChr, pos: Number(matePos) }],
    };
  }
  const missing = /^<(DEL|DUP|INV|CN)/i.test(alt) ? `say where ${alt} ends` : `write out the bases of ${alt}`;
  return {
    reason: `This variant has no page of its own, because the file does not ${missing}.`,
    places: [place],
  };
}
