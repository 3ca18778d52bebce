/**
 * Describes a gene as a schema.org object; without an hgncId the identifier is left out, while a
 * missing description or alias list becomes empty.
 */
interface LinkedGene {
  name: string;
  url: string;
  hgncId?: string;
  description?: string;
  aliases?: string[];
}

export function buildGeneJsonLd({ name, url, hgncId, description = '', aliases = [] }: LinkedGene) {
  return {
    '@context': 'https://schema.org',
    '@type': 'Gene',
    name,
    description,
    alternateName: aliases,
    ...(hgncId && { identifier: `HGNC:${hgncId}` }),
    url,
  };
}
