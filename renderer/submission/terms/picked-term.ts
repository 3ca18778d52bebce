/*
 * Makes a picker's term from a stored one, reading its type from the id's prefix in either case.
 * An id with none of the three prefixes counts as HPO.
 */
import type { PhenotypeTerm, PhenotypeTermType } from '#shared/phenotype-terms';

export function termTypeFromId(id: string): PhenotypeTermType {
  if (/^MONDO:/i.test(id)) return 'MONDO';
  if (/^PANEL:/i.test(id)) return 'PANEL_APP';
  return /^HGNC:/i.test(id) ? 'GENE' : 'HPO';
}

/** A term that a sample holds, for a picker. */
export function pickedTerm(stored: { id: string; name: string; definition?: string }): PhenotypeTerm {
  const { id, name, definition } = stored;
  return { id, type: termTypeFromId(id), name, description: definition ?? '', geneCount: 0 };
}
