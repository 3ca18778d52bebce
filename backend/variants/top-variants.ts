// The variants of the sitemap. It is public, so it is never made of visits: those are patients' variants.
import { lazily } from '#shared/lazily';
import { variantText } from '#shared/variant-text';
import { pathogenicVariants } from '../genes/clinvar.ts';

const PAGE_SIZE = 100;

const reviewedByExperts = lazily(async () =>
  (await pathogenicVariants()).filter(({ reviewStatus }) => reviewStatus.includes('expert panel')).map(variantText),
);

export const topVariantPages = async () => Math.ceil((await reviewedByExperts()).length / PAGE_SIZE);

/** Pages count from 1. */
export async function topVariants(page: number): Promise<string[]> {
  return (await reviewedByExperts()).slice((page - 1) * PAGE_SIZE, page * PAGE_SIZE);
}
