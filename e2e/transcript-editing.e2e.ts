/*
 * Edits a transcript's sequence in the mutation effect viewer and reads the result from the
 * clipboard. Both tests put the same made-up chromosome 16 in place as the user's genome before
 * they open the page, so each base is known beforehand. The first compares edits made by hand with
 * the list of variants and with a page opened afresh; the second compares the page with bcftools.
 */
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import type { TranscriptStructure } from '#shared/transcript-structure';
import { fastaText, putUserFile } from '../backend/genes/browser-data/browser-data.fixture.ts';
import { judge } from '../backend/files/vcf/judges.fixture.ts';
import { randomBases, seededRandom } from '../backend/files/vcf/random-vcf.fixture.ts';
import { test } from './screens.fixture.ts';

/**
 * A fixed seed repeats the same bases in each run. Only CHR16 and the second test draw from it, so
 * that test gets the same variants whether or not the first has run.
 */
const random = seededRandom(16);
/** Without T no stop codon can be read, on either strand. */
const CHR16 = randomBases(random, 200_000, 'ACG');

/** The edited sequence and its protein. */
async function copied(page: Page): Promise<string[]> {
  const texts = [];
  for (const name of ['Copy DNA', 'Copy AA']) {
    // Emptied first, so that the poll waits for the new copy and does not take the previous text
    // for it.
    await page.evaluate(() => navigator.clipboard.writeText(''));
    await page.getByRole('region', { name: 'Variant Sequence' }).getByRole('button', { name }).click();
    await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).not.toBe('');
    texts.push(await page.evaluate(() => navigator.clipboard.readText()));
  }
  return texts;
}

test('what is edited on either strand is listed, and each removal leaves what the list says', async ({
  screens,
  page,
}) => {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  putUserFile({ dataDir: join(screens.folder, 'data') }, 'hg38.fa', fastaText({ chr16: CHR16 }));
  const { transcriptEnd, cdss } = await screens.backend.get<TranscriptStructure>(
    '/api-x/v1/transcripts/viewer-details?transcript=NM_016310.5',
  );
  // Counted down from the transcript's end: an end of 1000 and an ntStart of 100 give 870. Without
  // a coding segment the result is NaN, not a position that merely looks right.
  const first = transcriptEnd - (cdss[0]?.ntStart ?? NaN) - 30;
  // Positions count from 1, the string from 0.
  const at = (position: number) => CHR16.charAt(position - 1);
  const address = '/tools/mutation-effect-viewer/NM_016310.5?mutations=';
  await screens.goto(`${address}16-${first}-${at(first)}-T`);

  const popup = page.getByRole('dialog', { name: 'Edit Variant Sequence' });
  const listed = page.getByTitle('Center view on this variant');
  /** From the left edge. */
  async function shownRegion(): Promise<number[]> {
    const text = await page.locator('app-info-bar').innerText();
    return (/:(\d+)-(\d+)/.exec(text) ?? []).slice(1).map(Number);
  }
  async function openBase(position: number): Promise<void> {
    const [left = 0] = await shownRegion();
    // On the other strand the left edge has the higher number, hence the absolute distance: from a
    // left edge of 1300, position 1290 is item 10.
    await page
      .locator('#mut-nt [data-item]')
      .nth(Math.abs(position - left))
      .click();
    await expect(popup).toContainText(`Pos: ${position}`);
  }
  async function centerOnFirst(): Promise<void> {
    await listed.first().click();
    // The view may still be moving after the click, and openBase counts from its edge, so it has
    // to settle first.
    await expect
      .poll(async () => {
        const [left = 0, right = 0] = await shownRegion();
        return Math.abs((left + right) / 2 - first);
      })
      .toBeLessThan(3);
  }

  await page.getByRole('button', { name: 'Variants / Splicing' }).click();
  await centerOnFirst();
  await openBase(first + 3);
  await popup.getByRole('button', { name: 'A', exact: true }).click();
  await expect(popup).toBeHidden();
  await page.getByRole('button', { name: '[- strand]' }).click();
  await centerOnFirst();
  await openBase(first + 5);
  // Two bases go, first + 5 and first + 6, which the list must show on the forward strand although
  // they were deleted in the reverse view.
  await popup.getByLabel('Count').fill('2');
  await popup.getByRole('button', { name: 'Delete' }).click();
  await openBase(first + 8);
  await popup.getByRole('button', { name: 'Insert...' }).click();
  await popup.getByLabel('Bases to insert').fill('ttt');
  await page.keyboard.press('Enter');

  const field = page.getByLabel('Add Variant');
  await field.fill('chr8-100-A-C');
  await field.press('Enter');
  await expect(page.getByText('Error: Incorrect chromosome. Expected 16')).toBeVisible();
  await field.fill(`chr16-${first + 10}-${at(first + 10)}-T`);
  await field.press('Enter');
  const [one, two, three] = [first + 5, first + 6, first + 8].map(at);
  const variants = [
    `16-${first}-${at(first)}-T`,
    `16-${first + 3}-${at(first + 3)}-T`,
    `16-${first + 5}-${one}${two}-`,
    `16-${first + 8}-${three}-TTT${three}`,
    `chr16-${first + 10}-${at(first + 10)}-T`,
  ];
  await expect(listed).toContainText(variants);

  // The second variant is removed three times, so that the first and the last remain.
  while (variants.length > 2) {
    await page.getByRole('button', { name: `Remove variant ${variants[1]}` }).click();
    variants.splice(1, 1);
    await expect(listed).toHaveCount(variants.length);
    await expect(listed).toContainText(variants);
  }
  const left = await copied(page);
  // Opened from the address alone, the two must give the same DNA and protein as the edited page.
  // A removal that left something behind would differ here.
  await screens.goto(address + variants.join(','));
  await expect(page.getByRole('button', { name: 'Variants / Splicing' })).toContainText('2');
  expect(await copied(page)).toEqual(left);
});

test('the variants of an address give the sequence that bcftools gives', async ({ screens, page }) => {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  putUserFile({ dataDir: join(screens.folder, 'data') }, 'hg38.fa', fastaText({ chr16: CHR16 }));
  const below = (limit: number) => Math.floor(random() * limit);

  for (const name of ['NM_000558.5', 'NM_016310.5']) {
    const { transcriptStart, transcriptEnd } = await screens.backend.get<TranscriptStructure>(
      `/api-x/v1/transcripts/viewer-details?transcript=${name}`,
    );
    const [start, end] = [transcriptStart - 50, transcriptEnd + 50];
    const variants = Array.from({ length: 30 }, (_, index) => {
      // One variant for each thirtieth of the region, in rising order. With end - start = 910 they
      // lie 30 bases apart, moved by up to 4, and a reference allele has at most 4 bases, so none
      // overlap.
      const pos = start + 1 + Math.floor((index * (end - start - 10)) / 30) + below(5);
      const ref = CHR16.slice(pos - 1, pos + below(4));
      // bcftools takes an allele that changes nothing for an error.
      const alt = ref.charAt(0) + randomBases(random, below(4));
      return { pos, ref, alt: alt === ref ? `${alt}T` : alt };
    });
    const rows = variants.map(({ pos, ref, alt }) => `chr16\t${pos}\t.\t${ref}\t${alt}\t.\t.\t.\n`).join('');
    const header = '##fileformat=VCFv4.2\n##contig=<ID=chr16>\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n';
    const vcf = screens.writeFile(`${name}.vcf`, header + rows);
    judge('bcftools', 'view', '-Oz', '-o', `${vcf}.gz`, vcf);
    judge('bcftools', 'index', `${vcf}.gz`);
    // The header tells bcftools where the piece lies on chr16, so the variants keep their genomic
    // positions.
    const region = screens.writeFile(`${name}.fa`, `>chr16:${start}-${end}\n${CHR16.slice(start - 1, end)}\n`);
    // The first line is the FASTA header; the sequence is wrapped over the others.
    const [, ...lines] = judge('bcftools', 'consensus', '-f', region, `${vcf}.gz`);

    const mutations = variants.map(({ pos, ref, alt }) => `chr16-${pos}-${ref}-${alt}`).join(',');
    await screens.goto(`/tools/mutation-effect-viewer/${name}?mutations=${mutations}`);
    const [sequence] = await copied(page);
    expect(sequence, mutations).toBe(lines.join(''));
  }
});
