/*
 * Runs `Log2Reader` against a stubbed file opener and a test API, so no real file or server is
 * involved. `readerOf` fixes what the file returns, a read is started, and `sign` then answers the
 * request for the address that the read waits on. The cases cover reuse of an open file, failures,
 * warnings drawn from the header, and scores that are no finite number.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { provideTestApi, settle, takeRequests } from '../../../frame/api/api.fixture';
import { BigFileOpener } from '../../track-kit/big-file-opener';
import { Log2Reader } from './log2-reader';

const SAMPLE = { publicId: 'S', name: 'Kid', fileLocation: 'kid.bw', color: '' };
const WINDOW = { chr: 'chr1', start: 0, end: 100 };

/**
 * The defaults describe a file that raises no warning: a GRCh38 length for chr1 and a lowest score
 * below 0. `basesCovered` must stay above 0, or a `scoreMin` of 0 would not count as a sign of
 * missing ratios.
 */
function readerOf(getFeatures: () => Promise<unknown[]>, length = 248_956_422, scoreMin = -1): Log2Reader {
  const totalSummary = { basesCovered: 1, scoreMin };
  const getHeader = async () => ({ refsByNumber: { 0: { name: 'chr1', length } }, totalSummary });
  const opener = { provide: BigFileOpener, useValue: { bigWig: async () => ({ getFeatures, getHeader }) } };
  TestBed.configureTestingModule({ providers: [provideTestApi(), Log2Reader, opener] });
  return TestBed.inject(Log2Reader);
}

/**
 * Call it after `read` has started, since there is no request to answer before. `expiresAt` is in
 * seconds, not milliseconds.
 */
function sign(seconds: number): void {
  takeRequests('kid.bw')[0]?.flush({ url: 'http://host/kid.bw?key', expiresAt: Date.now() / 1000 + seconds });
}

// An address with under 60 seconds left is renewed: 59 leads to one new request, 600 to none.
it.each([
  [59, 1],
  [600, 0],
])('with %d seconds left asks for %d new address', async (seconds, renewals) => {
  const reader = readerOf(async () => []);
  const first = reader.read(SAMPLE, WINDOW);
  sign(seconds);
  await first;
  // Not awaited, because with 59 seconds left it waits for an address that nobody signs here.
  void reader.read(SAMPLE, WINDOW);
  await settle();
  expect(takeRequests()).toHaveLength(renewals);
});

it('keeps the segments of a file that fails, says so in plain words, and tells nobody its address', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const held = { segments: [{ start: 1, end: 2, log2: 1 }], isNoRatio: true };
  const read = readerOf(() => Promise.reject(new Error('No range in http://host/kid.bw?key'))).read(
    SAMPLE,
    WINDOW,
    held,
  );
  sign(600);
  expect(await read).toEqual({ ...held, error: expect.stringMatching(/^The file could not be read\./) });
  expect(logged).toHaveBeenCalledWith('Failed to fetch BigWig features for Kid', 'No range in the file');
  logged.mockRestore();
});

it.each([
  [249_250_621, expect.stringContaining('GRCh37')],
  [195_471_971, expect.stringContaining('another genome: "chr1" is 195,471,971 bases long')],
  [248_956_422, undefined],
])('tells by a chromosome of %d bases whether the genes fit the file', async (length, warning) => {
  const read = readerOf(async () => [], length).read(SAMPLE, WINDOW);
  sign(600);
  expect((await read).warning).toEqual(warning);
});

// On the GRCh37 length both warnings apply, and they are joined in one text, the genome first.
it.each([
  [248_956_422, /^No value in this file is below 0\./],
  [249_250_621, /GRCh37.* No value in this file is below 0\./],
])('warns of values that are no ratios, also on a chromosome of %d bases', async (length, warning) => {
  const read = readerOf(async () => [], length, 0).read(SAMPLE, WINDOW);
  sign(600);
  expect(await read).toMatchObject({ isNoRatio: true, warning: expect.stringMatching(warning) });
});

it('leaves out a bin without a number, which is no sign of two copies, and draws one without reads as a loss', async () => {
  // NaN and the missing score are dropped, while -Infinity becomes -2.5, the lower edge of the
  // graph. Five bins thus give three segments.
  const bins = [-1, NaN, undefined, -Infinity, 0].map((score, start) => ({ start, end: start + 1, score }));
  const read = readerOf(async () => bins).read(SAMPLE, WINDOW);
  sign(600);
  expect((await read).segments.map(({ log2 }) => log2)).toEqual([-1, -2.5, 0]);
});
