/*
 * Writes one set of intervals as a gzipped BED and as a BigBed, and opens each in a local file
 * tab. The expected rows are computed from the intervals in memory, so the source decides what is
 * right. Each file is queried by region and by gene, then again in zero-based coordinates, and is
 * loaded in full at the end.
 */
import { join } from 'node:path';
import { expect } from '@playwright/test';
import type { GenomicRange } from '#shared/genome-records';
import { writeBigBed } from '../backend/files/bed/big-bed.fixture.ts';
import type { BedLine } from '../backend/files/bed/big-bed-writer.ts';
import { randomIntervals, writeBed } from '../backend/files/bed/random-bed.fixture.ts';
import {
  EVERY_FILE_IS_LARGE,
  expectImport,
  expectRows,
  freshSeed,
  loadRegion,
  openFile,
} from './local-file.fixture.ts';
import { test } from './screens.fixture.ts';

const COLUMNS = ['chrom', 'chromStart', 'chromEnd', 'name', 'score', 'strand'];
const asRows = (lines: BedLine[]) => lines.map((line) => line.join(' '));

/** Around the bases 101 to 200 of a chromosome that the random intervals leave alone. */
const EDGES: BedLine[] = [
  ['chrY', 50, 100, 'ends_just_before', 1, '+'],
  ['chrY', 60, 101, 'holds_the_first_base', 2, '+'],
  ['chrY', 199, 300, 'holds_the_last_base', 3, '-'],
  ['chrY', 200, 300, 'starts_just_after', 4, '-'],
];

test.use({ backendEnvironment: EVERY_FILE_IS_LARGE });

for (const [name, write, ready] of [
  ['targets.bed.gz', writeBed, 'Indexed BED regions ready'],
  ['targets.bb', writeBigBed, 'BigBed indexed regions ready'],
] as const) {
  test(`the regions of ${name} equal their source in both conventions`, async ({ page, screens }) => {
    // A BigBed keeps its chromosomes in the order of their names.
    const lines = [...randomIntervals({ count: 480, seed: freshSeed() }), ...EDGES].sort(([a], [b]) =>
      a.localeCompare(b),
    );
    await openFile(screens, write(join(screens.folder, name), lines));
    await expectImport(page, ready);

    await loadRegion(page, 'chrY:101-200');
    // One-based 101 to 200 is 100 to 200 half-open. The interval 60-101 still holds base 101 and
    // 199-300 holds base 200, while 50-100 ends at base 100 and 200-300 starts at base 201.
    await expectRows(page, COLUMNS, asRows(EDGES.slice(1, 3)));

    await loadRegion(page, 'BRCA1');
    const { gene } = await screens.backend.get<{ gene: GenomicRange }>('/api-x/v1/genes/BRCA1');
    // BED starts are zero-based and the gene's are one-based, so an interval covers the bases
    // start + 1 to end. That is why the start is compared strictly and the end is not.
    const inGene = lines.filter(([chrom, start, end]) => chrom === 'chr17' && start < gene.end && end >= gene.start);
    await expectRows(page, COLUMNS, asRows(inGene));

    await page.getByTitle('Coordinate convention').selectOption('zero-based-half-open');
    // Names the same bases in the other convention, and without "chr", so the expected rows do not
    // change.
    await loadRegion(page, 'Y:100-200');
    await expectRows(page, COLUMNS, asRows(EDGES.slice(1, 3)));
    // Intervals are drawn for the BigBed alone, one rectangle for each of the two matching edges.
    await expect(page.getByLabel('Intervals in loaded BigBed region').locator('rect')).toHaveCount(
      write === writeBigBed ? 2 : 0,
    );

    await page.getByRole('button', { name: 'Load full file' }).click();
    await expectImport(page, 'BED cache ready');
    await expectRows(page, COLUMNS, asRows(lines.slice(0, 100)));
  });
}
