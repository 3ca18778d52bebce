/*
 * Writes a score file with known values and reads the bars drawn for it back from the page, at
 * single bases and over the whole stretch. Both tests draw their scores from one seeded generator
 * and derive the expected texts from them.
 */
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import { putUserFile } from '../backend/genes/browser-data/browser-data.fixture.ts';
import { seededRandom } from '../backend/files/vcf/random-vcf.fixture.ts';
import { type Bin, writeBigWig } from './big-wig.fixture.ts';
import { test } from './screens.fixture.ts';

const START = 1_000_000;
const [PLATEAUS, PLATEAU_BASES] = [20, 5000];

/**
 * Scores run from 0 to 49.875 in steps of 0.125, so three decimals show them without rounding.
 */
const random = seededRandom(8);
/** Eighths are the same numbers in a file's 32 bits. */
const randomScore = () => Math.floor(random() * 400) / 8;

/** The hover texts of the bars over the middles of equal parts of the highlighted region. */
function textsOver(page: Page, parts: number): Promise<(string | undefined)[]> {
  // The function runs in the browser and cannot see the variables here, so parts is handed over as
  // an argument.
  return page.evaluate((parts) => {
    const { left = 0, width = 0 } = document.querySelector('[data-highlight]')?.getBoundingClientRect() ?? {};
    const bars = [...document.querySelectorAll('[data-track="alphagenome"] rect')];
    return Array.from({ length: parts }, (_, part) => {
      const x = left + ((part + 0.5) * width) / parts;
      // The last bar that starts at or left of the point covers it, provided that bars are drawn
      // from left to right.
      return bars.findLast((bar) => bar.getBoundingClientRect().left <= x)?.textContent;
    });
  }, parts);
}

for (const [inFile, typed] of [
  ['17', 'chr17'],
  ['chr17', '17'],
] as const) {
  test(`the scores of a file that writes "${inFile}" stand over their bases, in full and zoomed out`, async ({
    screens,
    page,
  }) => {
    // Within a plateau two scores take turns, so every summary of it is known.
    const plateaus = Array.from({ length: PLATEAUS }, () => [randomScore(), randomScore()] as const);
    const scores = plateaus.flatMap(([a, b]) => Array.from({ length: PLATEAU_BASES }, (_, at) => (at % 2 ? b : a)));
    // A bin is half open and counts from 0, while the addresses below count from 1. Index 0 is
    // thus base 1,000,001.
    const bins = scores.map((score, at): Bin => [START + at, START + at + 1, score]);
    writeBigWig(putUserFile({ dataDir: join(screens.folder, 'data') }, 'alphagenome_avi_phred.bw', ''), inFile, bins);

    // The window covers indexes 4990 to 5009, ten bases on either side of the first border between
    // plateaus.
    const first = PLATEAU_BASES - 10;
    await screens.goto(`/position/hg38/${typed}:${START + first + 1}-${START + first + 20}`);
    await expect.poll(() => textsOver(page, 20)).toEqual(scores.slice(first, first + 20).map((one) => one.toFixed(3)));

    await screens.goto(`/position/hg38/${typed}:${START + 1}-${START + scores.length}`);
    const summaries = async () => (await textsOver(page, PLATEAUS)).map((text) => text?.match(/[\d.]+/g)?.map(Number));
    // Both scores fill half of a plateau, so 3 and 12.5 give 3, 7.75 and 12.5. closeTo with one
    // digit allows a difference below 0.05.
    await expect
      .poll(summaries)
      .toEqual(
        plateaus.map(([a, b]) => [Math.min(a, b), (a + b) / 2, Math.max(a, b)].map((one) => expect.closeTo(one, 1))),
      );
  });
}
