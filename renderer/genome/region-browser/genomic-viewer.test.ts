/*
 * Runs the whole viewer against faked HTTP answers and a fake clock, and checks the screen after
 * pans, drags, changed inputs and refused tracks. Requests go out once the window has rested, so
 * the tests let it settle before they answer.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { all, answeredRequest, first, press, rendered, textOf } from '../../screen.fixture';
import { GenomicViewerComponent } from './genomic-viewer';

const TRANSCRIPTS = '/genome/overlapping-transcripts';
const CLINVAR = '/genome/region-pathogenicity2';
const GENE = {
  id: 'OLD-201',
  gene: 'OLD',
  strand: true,
  start: 1010,
  end: 1090,
  subregions: [{ type: 'exon', start: 1010, end: 1019 }],
};
const VARIANT = { start: 1050, significanceLevel: 'Pathogenic', impact: 'HIGH' };

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * The first rendering starts the viewer's timer, the clock then runs it out, and the second
 * rendering acts on the settled window. 300 is the viewer's own delay.
 */
async function settled(): Promise<void> {
  await rendered();
  await vi.advanceTimersByTimeAsync(300);
  await rendered();
}

/**
 * Three tracks are off by default, which leaves fewer requests to answer. A test's own inputs are
 * set afterwards and win. The returned setter changes inputs later on.
 */
async function showViewer(inputs: object = {}) {
  TestBed.configureTestingModule({ providers: provideTestApi() });
  const { componentRef } = TestBed.createComponent(GenomicViewerComponent);
  const set = (values: object) => Object.entries(values).forEach(([name, value]) => componentRef.setInput(name, value));
  set({ chr: 'chr1', start: 1000, end: 1400, showSamples: false, showFrequency: false, showAlphagenome: false });
  set(inputs);
  await settled();
  return set;
}

async function showLoadedViewer() {
  const set = await showViewer();
  await answeredRequest('GET', TRANSCRIPTS, { regions: [GENE] });
  await answeredRequest('GET', CLINVAR, { regions: [VARIANT], note: 'two stars or more' });
  return set;
}

const shown = () => textOf('app-region-controls, [appMeasuredArea], summary').join(' ');
const click = (selector: string) => first(selector).dispatchEvent(new MouseEvent('click', { bubbles: true }));
/**
 * `buttons: 1` says that the main button is held down.
 */
const pointer = (type: string, clientX: number) =>
  first('[data-drawing]').dispatchEvent(new MouseEvent(type, { clientX, buttons: 1 }));

it('shows nothing of the old chromosome under the new name: not at once, not late and not after a failure', async () => {
  const set = await showLoadedViewer();
  expect(shown()).toMatch(/OLD.*two stars or more/);
  press('Move right');
  await settled();
  // The request of the pan is taken but left open, so that its answer can arrive after the
  // chromosome has changed.
  const [late] = takeRequests(CLINVAR);

  set({ chr: '2' });
  const marks = () => all('[data-variant], [appTranscriptTrack] text');
  // Checked before the clock moves, while nothing of the new chromosome has been loaded.
  expect(marks()).toEqual([]);
  late?.flush({ regions: [VARIANT] });
  await rendered();
  expect(marks()).toEqual([]);

  await settled();
  // Angular's test request throws when a cancelled one is flushed, so these are left out.
  for (const open of takeRequests().filter(({ cancelled }) => !cancelled)) {
    open.flush({ message: 'Busy.' }, { status: 500, statusText: '500' });
  }
  await rendered();
  expect(marks()).toEqual([]);
  expect(shown()).toContain('Could not be loaded. Busy.');
  // A failed load must not read like a region without variants.
  expect(shown()).not.toContain('None known');

  press('Try again');
  await answeredRequest('GET', TRANSCRIPTS, { regions: [{ ...GENE, gene: 'NEW' }] });
  expect(textOf('[appTranscriptTrack] text')).toEqual(['NEW']);
});

it('says that a track is not installed, and does not ask for it at every pan', async () => {
  await showViewer();
  const height = () => Number(first('[data-drawing]').getAttribute('height'));
  const withBand = height();
  await answeredRequest('GET', CLINVAR, { message: 'ClinVar is not installed.' }, 501);
  // A refused track gives up its band, so the drawing gets shorter. The reason is told elsewhere
  // on the page.
  expect(height()).toBeLessThan(withBand);
  press('Move left');
  await settled();
  expect(takeRequests(CLINVAR)).toEqual([]);
  expect(shown()).toContain('ClinVar is not installed.');
});

// Two things could carry over: the refusal of NM_1 into A-201, and the box of A-201 into B-201,
// whose own request fails.
it('gives a transcript neither the protein features nor the refusal of the one before', async () => {
  const DETAILS = '/api-x/v1/transcripts/details';
  const set = await showViewer({ transcriptIdForDomains: 'NM_1' });
  await answeredRequest('GET', DETAILS, { message: 'NM_1 is not installed.' }, 501);
  set({ transcriptIdForDomains: 'A-201' });
  await rendered();
  expect(shown()).not.toContain('NM_1');

  await answeredRequest('GET', DETAILS, { domains: [{ type: 'domain', ntStart: [1100], ntEnd: [1200] }] });
  expect(all('[data-track="domains"] rect')).toHaveLength(1);
  set({ transcriptIdForDomains: 'B-201' });
  await rendered();
  await answeredRequest('GET', DETAILS, { message: 'Busy.' }, 500);
  expect(all('[data-track="domains"] rect')).toEqual([]);
});

it('follows a drag, and loads only when it has ended', async () => {
  await showLoadedViewer();
  pointer('pointerdown', 300);
  pointer('pointermove', 400);
  await settled();
  // 400 bases on 800 pixels are 2 pixels a base, so 100 pixels to the right move the window back
  // by 50 bases. The full delay has passed here without a request, because the button is still
  // down.
  expect(shown()).toContain('1 : 950 - 1,350 (400 bp)');
  expect(takeRequests()).toEqual([]);

  pointer('pointerup', 400);
  await settled();
  const { params } = await answeredRequest('GET', TRANSCRIPTS, { regions: [] });
  expect(params.toString()).toMatch(/^chr=1&start=950&end=1350&/);
});

it('names the first and the last base of an exon, and opens no popup for an answer that was overtaken', async () => {
  await showLoadedViewer();
  click('[data-variant]');
  // The summary stays unanswered, so the click on the exon has to cancel it.
  const [summary] = takeRequests('position-summary');
  click('[appTranscriptTrack] rect');
  await rendered();
  expect(summary?.cancelled).toBe(true);
  // 1,010 to 1,019 with both ends counted makes 10 bases.
  expect(textOf('app-details-popup dl > *').join(' ')).toBe(
    'Exon Number: 1 Gene: OLD Length (bp): 10 Range: 1,010-1,019 Transcript ID: OLD-201',
  );
  // A click on the bare drawing closes the popup.
  click('[data-drawing]');
  expect(all('app-details-popup')).toEqual([]);
});

// The N falls on position 0 and is not drawn. G is base 1: it begins at (1 + 21) * 10 = 220, with
// its middle at 225.
it('draws the first bases of a chromosome at their places when the window begins before it', async () => {
  await showViewer({ chr: 'MT', start: 19, end: 19 });
  await answeredRequest('GET', '/genome/sequence', { sequence: 'NGAT' });
  const letters = all('[appSequenceTrack] text').map((letter) => `${letter.textContent} ${letter.getAttribute('x')}`);
  // 80 bases from -21 on 800 pixels.
  expect(letters).toEqual(['G 225', 'A 235', 'T 245']);
});

it('calls simulated tracks so, and keeps the band of a track that needs a closer look', async () => {
  // 2000 bases are too wide for the ClinVar track, and null leaves the protein track without a
  // transcript. Both stay in place with a prompt.
  await showViewer({ end: 3000, showLinePlot: true, transcriptIdForDomains: null });
  expect(textOf('app-track-caption').slice(1)).toEqual([
    'Clinical Significance',
    'Conservation (simulated)',
    'GC Content (simulated)',
    'Features of',
    'Features (simulated)',
  ]);
  expect(shown()).toMatch(/Zoom in to see known ClinVar variants.*Select a transcript to view protein domains/);
  expect(takeRequests(CLINVAR)).toEqual([]);
});
