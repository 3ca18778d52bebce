// A packed file or a short request can bring a run of one character that takes hardly any room. Whoever reads it shares
// a thread with everybody's work, so its time must grow with the text, and never with the square of its length.
import assert from 'node:assert/strict';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { isDecimal } from '#shared/decimal';
import { findVariant, plainText, readRegion, readVariant } from '#shared/variant-text';
import { bedSchemaOf } from './files/bed/bed-schema.ts';
import { inspectFile } from './files/compression/source-file.ts';
import { annotationFields } from './files/vcf/annotation-fields.ts';
import { parseHeader } from './files/vcf/vcf-header.ts';
import { readNotation } from './genes/notations/read-notation.ts';
import { bamWith } from './samples/bam.fixture.ts';
import { readTrackHeader } from './samples/track-header.ts';

/** The square takes ten seconds and more, the run itself some milliseconds. */
const RUN = 200_000;
/**
 * Lies between the milliseconds of a linear reader and the ten seconds of a quadratic one, so a
 * slow machine passes and the square still fails.
 */
const FAR_TOO_LONG_MS = 3000;

const folder = await mkdtemp(join(tmpdir(), 'mirevo-long-runs-'));
after(() => rm(folder, { recursive: true }));

/**
 * The time of `parseHeader` counts as well, since the description reaches `annotationFields`
 * through it.
 */
const described = (description: string) =>
  annotationFields(
    parseHeader([
      `##INFO=<ID=CSQ,Number=.,Type=String,Description="${description}">`,
      '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO',
    ]),
  );

/**
 * Each text overwrites the same file, which works because the texts are read one after another.
 */
async function readBam(header: string): Promise<void> {
  const path = join(folder, 'reads.bam');
  await writeFile(path, bamWith(Buffer.from(header)));
  await readTrackHeader(await inspectFile(path));
}

/**
 * A reader comes first, then its texts as start, repeated run and end. The end matters: a reader
 * that backtracks loses its time when a text fits for long and then fails.
 */
const readers: Record<
  string,
  [read: (text: string) => unknown, ...texts: [start: string, run: string, end: string][]]
> = {
  'the description of an annotation': [
    described,
    ["'", '|', '!'],
    ['Format: ', 'Format:', '|'],
    ["Format: a|b'", ' ', 'c'],
    ['', "'", '!'],
  ],
  'the first line of a BED file': [
    (line) => bedSchemaOf([line], 'a.bed'),
    ['chr start', 'start', '!'],
    ['chr\t', ' ', '!'],
  ],
  'the header of a BAM': [readBam, ['', '@SQ\tSN:a\t', ''], ['@RG', '\ta', ''], ['@RG\t', '@RG\t', '']],
  'a number': [isDecimal, ['', '1', '!'], ['1.', '1', '!']],
  'a copied position': [plainText, ['x', ' ', 'x'], ['', ' ', ''], ['x', ',', 'x']],
  'a notation': [(text) => readNotation(text, 'hg38'), ['chr1', ':', '!'], ['c.', ' p.', '(']],
  'a variant': [readVariant, ['chr1', ':', '!'], ['HLA-', ':1', '!'], ['1:5', ' ', '!'], ['1:5 A', '-', '!']],
  'a variant in a text': [findVariant, ['1 ', '1 ', '!'], ['1:5', ' ', '!']],
  'a region': [readRegion, ['x', '-:', '!'], ['', ':1', '!'], ['', '1', '!']],
};

for (const [what, [read, ...texts]] of Object.entries(readers)) {
  test(`a long run in ${what} holds nobody up`, async () => {
    for (const [start, run, end] of texts) {
      const text = start + run.repeat(RUN / run.length) + end;
      const began = performance.now();
      // Treats readers that return and readers that promise alike. A refusal is as good as a
      // result here, as only the time is judged.
      await Promise.resolve(text)
        .then(read)
        .catch(() => {});
      // Checked once the reader has ended, so a slow one is not cut short. The message shows the
      // run twice instead of in full.
      assert.ok(performance.now() - began < FAR_TOO_LONG_MS, `"${start}${run}${run}…${end}"`);
    }
  });
}
