// A variant that is not in this list may be anything: show the data set's note with every answer from it.
import type { GenomicVariant } from '#shared/genome-records';
import { lazily } from '#shared/lazily';
import { diseases, mondoId, type Disease } from './diseases.ts';
import { indexByKeys, readTable } from './reference-data.ts';
import { searchByChromosome } from './span-index.ts';
import { rangeOf, trimmed, variantIdentity } from './variant-alleles.ts';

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

const COLUMN = { rsId: 0, chr: 1, pos: 2, geneSymbol: 11 };

const table = lazily(async () => {
  const diseaseById = await diseases();
  const diseasesOf = shared((numbers) => numbers.split(',').flatMap((one) => diseaseById.get(mondoId(one)) ?? []));
  const listOf = shared((terms) => (terms ? terms.split(',') : []));
  const wordsOf = shared(String);
  return readTable('ideogram/clinvar', (fields): PathogenicVariant => {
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

/** Sorted by place. */
export const pathogenicVariants = async () => (await table()).all();

export const clinvarByRsId = async (rsId: string) => (await table()).where(COLUMN.rsId, rsId);
export const clinvarOfGene = async (symbol: string) => (await table()).where(COLUMN.geneSymbol, symbol);

export const clinvarIn = searchByChromosome(async (chr) => (await table()).where(COLUMN.chr, chr), rangeOf);

/** The same change, with however many common bases around it. */
export async function clinvarEntryOf(variant: GenomicVariant): Promise<PathogenicVariant | undefined> {
  const rows = await table();
  const { pos } = trimmed(variant);
  const wanted = variantIdentity(variant);
  // ClinVar writes at most one unchanged base before the change.
  return [pos - 1, pos]
    .flatMap((start) => rows.where(COLUMN.pos, String(start)))
    .find((known) => variantIdentity(known) === wanted);
}

const diseaseIndex = lazily(async () =>
  indexByKeys(await pathogenicVariants(), (variant) => variant.diseases.map(({ id }) => id)),
);

/** The symbols of the genes of its variants, sorted. */
export async function genesOfDisease(id: string): Promise<string[]> {
  const variants = (await diseaseIndex())(id);
  return [...new Set(variants.flatMap(({ geneSymbol }) => geneSymbol ?? []))].sort();
}
