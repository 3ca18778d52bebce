// What a variant's page tells search engines, in the words of schema.org.
import type { VariantSearchResult } from '#shared/variant-record';
import { environment } from '../frame/boot/environment';

interface VariantFacts {
  name: string;
  hgvs?: string[];
  identifiers?: string[];
  description?: string;
  geneSymbol?: string;
  hgncId?: number;
  chromosome?: string;
  url: string;
}

/**
 * Absent gene or chromosome facts leave their property undefined, and JSON.stringify omits such
 * keys.
 */
export function buildVariantJsonLd(facts: VariantFacts) {
  const { name, hgvs = [], identifiers = [], description = '', geneSymbol, hgncId, chromosome, url } = facts;
  // The parameter `name` shadows the fact of that name, so the helper also serves the gene and the
  // chromosome.
  const entity = (name: string, identifier?: string) => ({ '@type': 'BioChemEntity', name, identifier });
  // The spread must come before `identifier`, because it brings an undefined identifier that would
  // otherwise replace the list.
  return {
    '@context': 'https://schema.org',
    ...entity(name),
    alternateName: hgvs,
    identifier: identifiers,
    description,
    url,
    isPartOf: geneSymbol ? entity(`${geneSymbol} gene`, hgncId ? `HGNC:${hgncId}` : undefined) : undefined,
    hasPart: chromosome ? entity(`Chromosome ${chromosome}`, `chr${chromosome}`) : undefined,
  };
}

/**
 * Picks the facts out of a search result and returns an object, not yet a text.
 */
export function variantSchemaJson(record: VariantSearchResult) {
  const { title, userQuery = '', otherNames = [], canonicalUrl } = record;
  // The empty object lets the destructuring succeed for a record without classification details.
  const { hgvsCoding, hgvsProtein, geneName } = record.details?.classification?.transcriptDetails ?? {};
  const hgvs = [hgvsCoding, hgvsProtein].flatMap((name) => name || []);
  // Empty texts fall through as well, so a blank title gives way to the query. The set keeps an
  // HGVS name once where `otherNames` already has it.
  return buildVariantJsonLd({
    name: title || userQuery || 'Mirevo Variant',
    hgvs,
    identifiers: [...new Set([...otherNames, ...hgvs])],
    description: record.description,
    geneSymbol: geneName,
    chromosome: record.position?.chr,
    url: canonicalUrl || `${environment.baseUrl}/variant?query=${encodeURIComponent(userQuery)}`,
  });
}
