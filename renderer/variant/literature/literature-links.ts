/*
 * Turns what is known of a variant into literature searches: the usable names become one OR query
 * for Google Scholar and PubMed, and an rs number adds LitVar.
 */
import { residueName } from '#shared/genetic-code';

export interface LiteratureInputs {
  chr?: string;
  pos?: number;
  ref?: string;
  alt?: string;
  aaRef?: string;
  aaAlt?: string;
  aaPos?: number;
  hgvsCoding?: string;
  hgvsProtein?: string;
  /** Without "rs". Only a text becomes a search word. */
  rs?: string | number;
}

export interface LiteratureLink {
  name: 'Google Scholar' | 'PubMed' | 'LitVar';
  /** With its query. */
  path: string;
}

const spelledOut = (residue: string) => (residue === '*' ? 'Stop' : (residueName(residue) ?? residue));

/** Searches for every name under which a paper may speak of the variant. */
export function literatureLinks(inputs: LiteratureInputs): LiteratureLink[] {
  const { chr, pos, ref, alt, aaPos, hgvsCoding, hgvsProtein, rs } = inputs;
  // One absent part empties the whole term, and 0 counts as absent, so no half name such as "R97"
  // is ever searched.
  const joined = (parts: (string | number | undefined)[], sign = '') => (parts.every(Boolean) ? parts.join(sign) : '');
  const [from = '', to = ''] = [inputs.aaRef?.trim(), inputs.aaAlt?.trim()];
  const terms = [
    hgvsCoding,
    hgvsProtein,
    joined([from, aaPos, to]),
    joined([spelledOut(from), aaPos, spelledOut(to)]),
    rs,
    joined([chr, pos, ref, alt], '-'),
  ].filter((term) => typeof term === 'string' && term !== '');
  // This comes before the LitVar link, so an rs given as a number, with no other name, yields no
  // links at all.
  if (terms.length === 0) return [];

  const links: LiteratureLink[] = [
    { name: 'Google Scholar', path: `/scholar?q=${encodeURIComponent(`("${terms.join('" | "')}")`)}` },
    { name: 'PubMed', path: `/?term=${encodeURIComponent(`(${terms.join(' OR ')})`)}` },
  ];
  if (rs) links.push({ name: 'LitVar', path: `/research/litvar2/docsum?term=rs${encodeURIComponent(rs)}` });
  return links;
}
