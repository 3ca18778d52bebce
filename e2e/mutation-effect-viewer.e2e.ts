/*
 * Draws two transcripts over a seeded random chromosome and compares the viewer with values the
 * test works out itself. The page is first opened without the reference file, which is then
 * written into the data folder before a reload. For both transcripts the test derives a codon and
 * its changed residue from the backend's coordinates, passes the variant in the address, and then
 * moves, zooms, drags and clicks on that same base. A former name and an unknown one are tried
 * last.
 */
import { join } from 'node:path';
import { expect } from '@playwright/test';
import { geneticCodeOf, reverseComplement, translate } from '#shared/genetic-code';
import type { TranscriptStructure } from '#shared/transcript-structure';
import { fastaText, putUserFile } from '../backend/genes/browser-data/browser-data.fixture.ts';
import { randomBases, seededRandom } from '../backend/files/vcf/random-vcf.fixture.ts';
import { test } from './screens.fixture.ts';

/** Without T no stop codon can be read, on either strand. */
const CHR16 = randomBases(seededRandom(16), 200_000, 'ACG');
const ADDRESS = '/tools/mutation-effect-viewer';

test('a variant of the address changes its residue, on both strands, and those that do not fit are named', async ({
  screens,
  page,
}) => {
  // The notice must be seen before the file is written, since the reload that follows finds it in
  // place.
  await screens.goto(`${ADDRESS}/NM_000558.5`);
  await expect(page.getByText(/Put the file hg38\.fa/)).toBeVisible();
  putUserFile({ dataDir: join(screens.folder, 'data') }, 'hg38.fa', fastaText({ chr16: CHR16 }));
  await page.reload();
  const letters = (row: string) => page.locator(`#${row} [data-item] text`);
  await expect(letters('wt-nt').first()).toBeVisible();
  await expect(letters('mut-nt')).toHaveCount(0);

  for (const name of ['NM_000558.5', 'NM_016310.5']) {
    // Both ends of a coding part are inclusive offsets into the transcript. A part from 10 to 12
    // gives 1010, 1011, 1012 on strand 1 with transcriptStart 1000, and 1990, 1989, 1988 on the
    // other strand with transcriptEnd 2000.
    const { strand, transcriptStart, transcriptEnd, cdss } = await screens.backend.get<TranscriptStructure>(
      `/api-x/v1/transcripts/viewer-details?transcript=${name}`,
    );
    // The middle base of the 51st codon, which changes the residue whatever it becomes.
    const coding = cdss.flatMap(({ ntStart, ntEnd }) =>
      Array.from({ length: ntEnd - ntStart + 1 }, (_, index) =>
        strand === 1 ? transcriptStart + ntStart + index : transcriptEnd - ntStart - index,
      ),
    );
    // Fifty codons take up indexes 0 to 149, so the 51st is at 150 to 152, in reading order.
    const codon = coding.slice(150, 153);
    const position = codon[1] ?? NaN;
    const ref = CHR16.charAt(position - 1);
    // The new base is A or C, so the change brings no T into the sequence and cannot make a stop
    // codon.
    const alt = ref === 'A' ? 'C' : 'A';
    const changed = codon.map((one) => (one === position ? alt : CHR16.charAt(one - 1))).join('');
    // On the reverse strand the positions already run downwards, so the letters are only
    // complemented one by one: ACG becomes TGC, not CGT.
    const residue = translate(strand === 1 ? changed : changed.replace(/./g, reverseComplement), geneticCodeOf('16'));
    // Both claim a reference T, which the sequence does not contain, so they mismatch wherever the
    // codon lies.
    const wrong = `chr16-${position + 9}-T-A,chr16-${position + 20}-T-TA`;
    await screens.goto(`${ADDRESS}/${name}?mutations=chr16-5-A-C,${wrong},chr16-${position}-${ref}-${alt}`);

    const marked = page.locator('#mut-aa [data-item]').filter({ has: page.locator('rect[class*=red]') });
    await expect(marked).toHaveText([residue]);
    await expect(page.getByRole('status')).toHaveText('Missense variant(s). Length unchanged.');
    const errors = page.getByRole('alert').filter({ hasText: 'Error:' });
    await expect(errors).toContainText('16-5-A-C: Position out of range');
    await expect(errors).toContainText(`16-${position + 9}-T-A: Reference mismatch`);
    await expect(errors).toContainText(`16-${position + 20}-T-TA: Reference mismatch`);
    await expect(page.getByRole('button', { name: 'Variants / Splicing' })).toContainText('1');

    // The changed base is in the middle, and what is under the pointer stays there.
    const drawing = await page.getByLabel('Tracks').boundingBox();
    const bases = await page.locator('#wt-nt').boundingBox();
    if (!drawing || !bases) throw new Error('Nothing is drawn.');
    const [x, y] = [drawing.x + drawing.width / 2, bases.y + bases.height / 2];
    await page.mouse.move(x, y);
    const info = page.locator('app-info-bar');
    await expect(info).toContainText(`Ref Pos: ${position}`);
    await page.keyboard.down('Control');
    for (let turn = 0; turn < 4; turn++) await page.mouse.wheel(0, -100);
    await page.keyboard.up('Control');
    await expect(info).toContainText(`Ref Pos: ${position}`);
    await page.getByLabel('Mode').selectOption('CDS mode');
    await page.mouse.move(x, y);
    await expect(info).toContainText(`Ref Pos: ${position}`);

    // A drag takes the pressed base along, which must not pass for a click on it.
    await page.mouse.down();
    // The pointer ends 200 pixels to the right and still reads the same position, because the
    // drawing has moved with it.
    await page.mouse.move(x + 200, y, { steps: 5 });
    await page.mouse.up();
    await expect(info).toContainText(`Ref Pos: ${position}`);
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await page.mouse.click(x, y);
    await expect(page.getByRole('dialog')).toContainText('Reference Sequence');
    await page.keyboard.press('Escape');

    // Beside the panel the hint takes two lines, and what replaces it one.
    await page.getByRole('button', { name: 'Variants / Splicing' }).click();
    await page.mouse.move(0, 0);
    await expect(info).toContainText('Hint:', { useInnerText: true });
    // Measured while the hint is shown. The row must be in the same place once the shorter text
    // has replaced it.
    const atRest = await page.locator('#wt-nt').boundingBox();
    await page.mouse.move(x, atRest?.y ?? 0);
    await expect(info).toContainText('Ref Pos:');
    expect(await page.locator('#wt-nt').boundingBox()).toEqual(atRest);
  }

  await screens.goto(`${ADDRESS}/HBA1-201`);
  await expect(page.getByText('HBA1-201 is a former name. Shown is NM_000558.5')).toBeVisible();
  await screens.goto(`${ADDRESS}/NOSUCH-201`);
  await expect(page.getByText('The transcript NOSUCH-201 was not found.')).toBeVisible();
});
