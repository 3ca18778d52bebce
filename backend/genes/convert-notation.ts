/*
 * Turns a typed notation into variants by their place on hg38. An rs number is looked up in the
 * list of pathogenic variants; anything else has to match the pattern of a genomic substitution,
 * whose sequence name is then resolved to a chromosome. Both ways end in an array, and an empty
 * one becomes an error text, not an exception.
 */
import { pathogenicVariants } from './reference-data.ts';

interface Variant {
  chr: string;
  pos: number;
  ref: string;
  alt: string;
}

export interface Conversion {
  variants: Variant[];
  error?: string;
}

/** The version of each chromosome's RefSeq sequence in hg38, for 1 to 22, X and Y. Another version is another build. */
const HG38_VERSIONS = [11, 12, 12, 12, 10, 12, 14, 11, 12, 11, 10, 12, 11, 9, 10, 10, 11, 10, 10, 11, 9, 11, 11, 10];

const HG38_ACCESSIONS = new Map<string, string>([
  ...HG38_VERSIONS.map((version, index) => {
    // Index 22 gives X and 23 gives Y. Below that the lookup finds nothing and the number itself
    // serves: index 0 with version 11 becomes NC_000001.11, chromosome 1.
    const chromosome = ['X', 'Y'][index - 22] ?? String(index + 1);
    return [`NC_${String(index + 1).padStart(6, '0')}.${version}`, chromosome] as const;
  }),
  ['NC_012920.1', 'MT'],
]);

const SUBSTITUTION = /^(?:(.+):)?([GM])\.(\d{1,9})([ACGT])>([ACGT])$/;
const CHROMOSOME = /^(?:CHR)?([1-9]|1\d|2[0-2]|X|Y|MT?)$/;

/** Resolves what needs neither transcripts nor a reference sequence: genomic substitutions and ClinVar's rs numbers. */
export async function convertNotation(notation: string): Promise<Conversion> {
  const text = notation.trim().toUpperCase();
  const variants = /^RS\d+$/.test(text) ? await variantsOfRsId(text.toLowerCase()) : substitution(text);
  return variants.length > 0
    ? { variants }
    : { variants, error: `"${notation}" cannot be converted on this computer.` };
}

async function variantsOfRsId(wanted: string): Promise<Variant[]> {
  const known = await pathogenicVariants();
  return known.filter(({ rsId }) => rsId === wanted).map(({ chr, pos, ref, alt }) => ({ chr, pos, ref, alt }));
}

function substitution(text: string): Variant[] {
  const [, sequence, kind, position, ref = '', alt = ''] = SUBSTITUTION.exec(text) ?? [];
  // "m.3243A>G" needs no sequence name, but "g." without one leaves an empty name that neither
  // lookup knows, so the result is empty.
  const named = sequence ?? (kind === 'M' ? 'MT' : '');
  const chr = HG38_ACCESSIONS.get(named) ?? CHROMOSOME.exec(named)?.[1];
  return chr ? [{ chr, pos: Number(position), ref, alt }] : [];
}
