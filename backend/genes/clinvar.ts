// A variant that is not in this list may be anything: show the data set's note with every answer from it.
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import { diseases, mondoId, type Disease } from './diseases.ts';
import { lazily, readTable } from './reference-data.ts';
import { indexByPlace } from './span-index.ts';
import { rangeOf, variantIdentity } from './variant-alleles.ts';

/** In hg38, written as a VCF has it. */
export interface PathogenicVariant extends GenomicVariant {
  clinvarId: string;
  rsId?: string;
  /** ClinVar's words, "Pathogenic/Likely pathogenic" among them. */
  classification: string;
  reviewStatus: string;
  diseases: readonly Disease[];
  consequences: readonly string[];
  geneSymbol?: string;
  /** For a variant's own page, never for a track or a histogram: the most common harmful variants have none. */
  exacFrequency?: number;
}

/** Thousands of rows hold the same text, and share what is made of it. */
function shared<Value>(make: (text: string) => Value): (text?: string) => Value {
  const made = new Map<string, Value>();
  return (text = '') => {
    let value = made.get(text);
    if (value === undefined) made.set(text, (value = make(text)));
    return value;
  };
}

/** Sorted by place. */
export const pathogenicVariants = lazily(async (): Promise<readonly PathogenicVariant[]> => {
  const diseaseById = await diseases();
  const diseasesOf = shared((numbers) => numbers.split(',').flatMap((one) => diseaseById.get(mondoId(one)) ?? []));
  const listOf = shared((terms) => (terms ? terms.split(',') : []));
  const wordsOf = shared(String);
  return readTable('ideogram/clinvar', (fields) => {
    const [rsId, chr = '', pos, ref = '', alt = '', clinvarId = '', classification, review, mondo, terms, exac, gene] =
      fields;
    return {
      chr,
      pos: Number(pos),
      ref,
      alt,
      clinvarId,
      rsId: rsId || undefined,
      classification: wordsOf(classification),
      reviewStatus: wordsOf(review),
      diseases: diseasesOf(mondo),
      consequences: listOf(terms),
      geneSymbol: wordsOf(gene) || undefined,
      exacFrequency: exac ? Number(exac) : undefined,
    };
  });
});

/** Where only five classes are known. */
export function classOfFive({ classification }: PathogenicVariant): 'Pathogenic' | 'Likely pathogenic' {
  return classification === 'Pathogenic' ? classification : 'Likely pathogenic';
}

function searchBy(keyOf: (variant: PathogenicVariant) => string | undefined) {
  const index = lazily(async () => Map.groupBy(await pathogenicVariants(), keyOf));
  return async (key: string): Promise<readonly PathogenicVariant[]> => (await index()).get(key) ?? [];
}

export const clinvarByRsId = searchBy(({ rsId }) => rsId);
export const clinvarOfGene = searchBy(({ geneSymbol }) => geneSymbol);

const placeIndex = lazily(async () => indexByPlace(await pathogenicVariants(), rangeOf));

export async function clinvarIn(range: GenomicRange): Promise<PathogenicVariant[]> {
  return (await placeIndex())(range);
}

/** The same change, with however many common bases around it. */
export async function clinvarEntryOf(variant: GenomicVariant): Promise<PathogenicVariant | undefined> {
  const { chr, start, end } = rangeOf(variant);
  const wanted = variantIdentity(variant);
  return (await clinvarIn({ chr, start: start - 1, end })).find((known) => variantIdentity(known) === wanted);
}

const symbolsByDisease = lazily(async () => {
  const index = new Map<string, Set<string>>();
  for (const { diseases, geneSymbol } of await pathogenicVariants()) {
    if (geneSymbol) for (const { id } of diseases) index.set(id, (index.get(id) ?? new Set<string>()).add(geneSymbol));
  }
  return index;
});

/** The symbols of the genes of its variants, sorted. */
export async function genesOfDisease(id: string): Promise<string[]> {
  return [...((await symbolsByDisease()).get(id) ?? [])].sort();
}
