/*
 * Pins down how coverage rows are filtered, sorted and located, using small hand-made genes.
 * Filters and sorts are run at depth 20.
 */
import { expect, it } from 'vitest';
import type { CoverageGene } from './coverage-file';
import {
  type CoverageFilter,
  coverageRows,
  filterGenes,
  genesNotInFile,
  locusOf,
  offeredThreshold,
  sortGenes,
} from './coverage-rows';

/**
 * Depth 10 is always 100, so code that read the wrong depth would give other results. Without
 * `cds`, depth 20 has no value.
 */
function gene(symbol: string, transcript: string, cds?: number): CoverageGene {
  return { id: symbol, symbol, transcript, transcriptCoverage: {}, cdsCoverage: { 10: 100, 20: cds }, exons: [] };
}

/**
 * TTN and c9orf72 tie at 95, MIR1 has no value, and c9orf72 starts in lower case.
 */
const GENES = [gene('TTN', 'NM_1', 95), gene('BRCA1', 'NM_2', 0), gene('MIR1', 'NR_3'), gene('c9orf72', 'NM_4', 95)];
const symbols = (genes: CoverageGene[]) => genes.map(({ symbol }) => symbol).join(' ');

// Text is trimmed and matched in any case against symbol or transcript, but a panel needs the
// exact case. An empty panel keeps nothing, whereas null keeps all. MIR1, without a value, passes
// both limits.
it.each<[Partial<CoverageFilter>, string]>([
  [{ text: ' Brca ' }, 'BRCA1'],
  [{ text: 'nr_' }, 'MIR1'],
  [{ panel: new Set(['TTN', 'brca1']) }, 'TTN'],
  [{ panel: new Set() }, ''],
  [{ cdsPercent: 95 }, 'TTN MIR1 c9orf72'],
  [{ operator: '<=', cdsPercent: 0 }, 'BRCA1 MIR1'],
])('filters by %j', (filter, kept) => {
  expect(symbols(filterGenes(GENES, { panel: null, text: '', operator: '>=', cdsPercent: null, ...filter }, 20))).toBe(
    kept,
  );
});

it('finds the genes of a panel by the names of an older file, each on its chromosome, and names those it lacks', () => {
  const on = (chromosome: string, symbol: string) => ({
    ...gene(symbol, symbol),
    exons: [{ id: 'e1', number: 1, chromosome, start: 1, end: 9, coverage: {} }],
  });
  const file = [on('chr17', 'TP53'), on('chr12', 'MLL2'), on('chr19', 'MLL2'), on('4', 'FAM175A')];
  // MLL2 stands for KMT2D only on chromosome 12, so the entry on chr19 is left out. PAH is in the
  // file under neither name.
  const filter: CoverageFilter = {
    panel: new Set(['TP53', 'KMT2D', 'ABRAXAS1', 'PAH']),
    otherNames: [
      { name: 'MLL2', symbol: 'KMT2D', onlyOn: '12' },
      { name: 'FAM175A', symbol: 'ABRAXAS1' },
      { name: 'PKU', symbol: 'PAH' },
    ],
    text: '',
    operator: '>=',
    cdsPercent: null,
  };
  expect(filterGenes(file, filter, 20)).toEqual([file[0], file[1], file[3]]);
  expect(genesNotInFile(file, filter)).toEqual(['PAH']);
  // With just the MLL2 of chr19 left, no gene of the panel is found.
  expect(genesNotInFile(file.slice(2, 3), filter)).toEqual(['TP53', 'KMT2D', 'ABRAXAS1', 'PAH']);
});

// Symbols sort regardless of case. A missing value ties with 0, so BRCA1 stays ahead of MIR1 in
// both directions.
it.each([
  ['symbol', 'asc', 'BRCA1 c9orf72 MIR1 TTN'],
  ['cdsCoverage', 'asc', 'BRCA1 MIR1 TTN c9orf72'],
  ['cdsCoverage', 'desc', 'TTN c9orf72 BRCA1 MIR1'],
] as const)('sorts by %s %s, with ties in the file’s order', (column, direction, order) => {
  expect(symbols(sortGenes(GENES, { column, direction }, 20))).toBe(order);
});

// When 30 is not offered, 20 is taken if present; [5, 10] falls back to 5, and without depths the
// choice stays.
it.each([
  [[10, 20, 30], 30],
  [[10, 20], 20],
  [[5, 10], 5],
  [[], 30],
])('of the depths %j takes %d when 30 was chosen', (depths, taken) => expect(offeredThreshold(depths, 30)).toBe(taken));

it('spans a transcript’s exons on the minus strand too, and nothing without exons', () => {
  const exon = (number: number, start: number) => ({
    id: `e${number}`,
    number,
    chromosome: '17',
    start,
    end: start + 9,
    coverage: {},
  });
  // Both genes are expanded, so the exon rows follow TP53. Its span runs from the lowest start,
  // 100, to the highest end, 509, although exon 1 lies higher.
  const rows = coverageRows(
    [{ ...gene('TP53', ''), exons: [exon(1, 500), exon(2, 100)] }, gene('X', '')],
    new Set(['TP53', 'X']),
  );
  expect(rows.map(locusOf)).toEqual(['17:100-509', '17:500-509', '17:100-109', undefined]);
});
