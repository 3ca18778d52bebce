/*
 * Pins down the edge cases of the gene page's helpers: ties, gaps in the data and upper or lower
 * case.
 */
import { expect, it } from 'vitest';
import { clinvarPhenotypes, identifiers, PAGE_MODEL, pathogenicityBadge } from './gene-details';

// Seven names are counted, "C" apart from "c". The two counted twice lead, then a, b and d; e and
// C fall beyond the fifth place.
it('lists the five most frequent phenotypes, equals as they first came', () => {
  const named = (names: string[]) => ({ grouped: names.map((phenotypeName) => ({ phenotypeName })) });
  const clinvarAnnotations = [named(['a', 'b', '', 'c']), {}, { grouped: [{}] }, named(['d', 'e', 'f', 'f', 'c', 'C'])];
  const shown = clinvarPhenotypes({ clinvarAnnotations });
  expect(shown.map(({ phenotype, count }) => phenotype + count)).toEqual(['c2', 'f2', 'a1', 'b1', 'd1']);
  expect(clinvarPhenotypes({})).toEqual([]);
});

// PAGE_MODEL has no ucscId, so UCSC is the one left out.
it('leaves out an identifier that the gene lacks, but not an empty one', () => {
  expect(identifiers({ ...PAGE_MODEL.gene, omimGeneId: '' }).map(({ key }) => key)).toEqual([
    'HGNC',
    'Entrez',
    'Ensembl',
    'OMIM',
  ]);
});

it.each([
  ['Likely Pathogenic', 'text-error'],
  ['Likely pathogenic', 'border bg-transparent'],
  ['VUS', 'text-warning'],
  ['Benign', 'text-muted'],
  ['Likely Benign', 'border bg-transparent'],
])('a variant that is "%s" has its badge', (text, badge) => expect(pathogenicityBadge(text)).toBe(badge));
