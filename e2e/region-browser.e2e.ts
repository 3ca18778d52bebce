/*
 * Checks the region browser by pointing at computed places in the drawing. The first test gives it
 * a random reference sequence, works out each residue independently from the coding positions, and
 * compares letter and number on both strands. The second runs without the user's files and covers
 * dragging, the keyboard, and a change of address within the same page.
 */
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import type { TranscriptRegion } from '#shared/region-data';
import { randomBases, seededRandom } from '../backend/files/vcf/random-vcf.fixture.ts';
import { fastaText, putUserFile } from '../backend/genes/browser-data/browser-data.fixture.ts';
import { test } from './screens.fixture.ts';

/**
 * Indexed by codon with the bases in the order T, C, A, G as digits of base four: ATG is 2 * 16 +
 * 0 * 4 + 3 = 35, which is M.
 */
const GENETIC_CODE = 'FFLLSSSSYY**CC*WLLLLPPPPHHQQRRRRIIIMTTTTNNKKSSRRVVVVAAAADDEEGGGG';

/** Points at a base's column, in a window of 40 bases on each side of `middle`. */
async function pointAt(page: Page, middle: number, position: number, row: string): Promise<[number, number]> {
  const [drawing, track] = [await page.locator('[data-drawing]').boundingBox(), await page.locator(row).boundingBox()];
  if (!drawing || !track) throw new Error('Nothing is drawn.');
  // Aims at the middle of the column, hence the half: the middle base lies at 40.5 / 80 of the
  // width. The height is four pixels above the lower edge of the row.
  return [drawing.x + ((position + 0.5 - (middle - 40)) / 80) * drawing.width, track.y + track.height - 4];
}

const letterAt = (page: Page, [x, y]: [number, number]) =>
  page.evaluate(({ x, y }) => document.elementFromPoint(x, y)?.closest('g')?.textContent.trim(), { x, y });

test('residues and their numbers are those of the reference, on both strands', async ({ screens, page }) => {
  const chr17 = randomBases(seededRandom(17), 2_000_000);
  putUserFile({ dataDir: join(screens.folder, 'data') }, 'hg38.fa', fastaText({ chr17 }));
  const { regions } = await screens.backend.get<{ regions: TranscriptRegion[] }>(
    '/genome/overlapping-transcripts?chr=17&start=1&end=2000000&onlyManeAndCanonical=true&dontReturnAaSequence=true',
  );

  for (const name of ['SERPINF1', 'PRPF8']) {
    const { strand, subregions = [] } = regions.find(({ gene }) => gene === name) ?? {};
    const parts = subregions.filter(({ type }) => type === 'CDS');
    // Lists the coding positions in reading order. On the reverse strand a part from 100 to 102
    // gives 102, 101, 100, which relies on the parts themselves coming in reading order.
    const coding = parts.flatMap(({ start, end }) =>
      Array.from({ length: end - start + 1 }, (_, index) => (strand ? start + index : end - index)),
    );
    // Positions count from 1, the string from 0. On the reverse strand the letters are swapped for
    // their complements, so a reference A counts as T and gives 0.
    const digit = (position: number) => (strand ? 'TCAG' : 'AGTC').indexOf(chr17.charAt(position - 1));
    // A part with a frame other than 0 starts inside a codon. The steps from its first base thus
    // cover a residue split between two parts, then its neighbours and one further on.
    const split = parts.find(({ frame }) => frame);
    const middle = (strand ? split?.start : split?.end) ?? NaN;

    await screens.goto(`/position/hg38/17:${middle}`);
    const row = `[appTranscriptTrack] > g:has(> text:text-is("${name}"))`;
    await expect(page.locator(row).locator('[data-residue]').first()).toBeAttached();
    for (const step of [0, 1, 2, 3, 20]) {
      const index = coding.indexOf(middle) + step;
      // Index 7 belongs to residue 3, whose codon is made of the entries 6 to 8.
      const number = Math.floor(index / 3) + 1;
      const codon = coding.slice(3 * number - 3, 3 * number).reduce((code, position) => code * 4 + digit(position), 0);
      const place = await pointAt(page, middle, coding[index] ?? NaN, row);
      expect(await letterAt(page, place), `${name} ${number}`).toBe(GENETIC_CODE[codon]);
      await page.mouse.click(...place);
      await expect(page.getByRole('dialog', { name: 'AA Details' }).locator('dd').first()).toHaveText(`${number}`);
      await page.keyboard.press('Escape');
      await expect(page.getByRole('dialog')).toBeHidden();
    }
  }
});

test('without the files of the user the tracks say so, a drag from an item only pans, and keys open one', async ({
  screens,
  page,
}) => {
  await screens.goto('/position/hg38/chr17:7675088');
  const viewer = page.locator('app-genomic-viewer');
  await expect(viewer).toHaveAttribute('aria-busy', 'false');
  await expect(viewer).toContainText(/hg38\.fa.*alphagenome_avi_phred\.bw/);
  await expect(viewer).not.toContainText('simulated');

  await page.mouse.move(...(await pointAt(page, 7_675_088, 7_675_088, '[appTranscriptTrack]')));
  await expect(viewer).toContainText('Cursor: 7,675,088');
  await page.mouse.down();
  // Dragging ten bases to the right moves the window ten to the left, from 7,675,048 - 7,675,128
  // to the range expected below.
  await page.mouse.move(...(await pointAt(page, 7_675_088, 7_675_098, '[appTranscriptTrack]')), { steps: 5 });
  await page.mouse.up();
  await expect(viewer).toContainText('17 : 7,675,038 - 7,675,118');
  await expect(viewer).toHaveAttribute('aria-busy', 'false');
  await expect(page.getByRole('dialog').or(page.locator('.toast-error'))).toHaveCount(0);

  await page.locator('[data-drawing]').focus();
  for (const key of ['ArrowRight', 'ArrowDown', 'ArrowRight']) await page.keyboard.press(key);
  // The label ends with the position, which is read here because the item reached depends on the
  // data. Closing the dialog must put the focus back on the same item.
  const position = (await page.locator(':focus').getAttribute('aria-label'))?.split(' ').at(-1);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog', { name: 'ClinVar Details' })).toContainText(`17-${position}-`);
  await expect(page.getByRole('button', { name: 'Close popup' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(page.locator(':focus')).toHaveAttribute('aria-label', `Clinical Variant at ${position}`);

  // The same numbers on another chromosome, without a new page.
  await page.evaluate(() => {
    // pushState fires no event of its own, so popstate is sent by hand to make the router read the
    // new address.
    history.pushState(null, '', '/position/hg19/1:7675088');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  // The window is centred anew, 40 bases to each side, and keeps nothing of the earlier drag.
  await expect(viewer).toContainText('1 : 7,675,048 - 7,675,128');
  await expect(page.getByRole('link', { name: 'DELetion' })).toHaveAttribute(
    'href',
    '/cnv/hg19/DEL%201-7675088-7675088',
  );
});
