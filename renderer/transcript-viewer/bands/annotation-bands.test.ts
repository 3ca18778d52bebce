/*
 * Runs the whole transcript viewer against a test API and reads the annotation bands off the
 * screen. Each test shows the viewer, answers the requests that it sends, then changes an input,
 * the view or a tick box and waits for the next rendering before it looks again. Between them they
 * cover where marks stand, when data is loaded, and what is said when there is none.
 */
import { TestBed } from '@angular/core/testing';
import { provideToastr } from 'ngx-toastr';
import { expect, it } from 'vitest';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { all, answeredRequest, first, press, rendered, textOf } from '../../screen.fixture';
import { BigwigService } from '../../genome/track-kit/bigwig-service';
import { gene, SMALL_GENE } from '../gene.fixture';
import { TranscriptMutationEffectViewer } from '../viewer/transcript-mutation-effect-viewer';
import { TranscriptView } from '../viewer/transcript-view';

const CLINVAR = '/genome/region-pathogenicity2';

/**
 * The view comes from the viewer's own injector, so edits made through it reach the instance that
 * is on screen.
 */
async function showViewer() {
  TestBed.configureTestingModule({ providers: [provideTestApi(), provideToastr()] });
  const { componentRef, debugElement } = TestBed.createComponent(TranscriptMutationEffectViewer);
  componentRef.setInput('inputData', gene(SMALL_GENE));
  componentRef.setInput('transcriptId', 'SMALL-201');
  await rendered();
  return { componentRef, view: debugElement.injector.get(TranscriptView) };
}

const variantX = () => Number(first('[data-variant] circle').getAttribute('cx'));

it('keeps a known variant on its base while the transcript is edited and turned, and loads its region once', async () => {
  const { componentRef, view } = await showViewer();
  const variant = { start: 1006, significanceLevel: 'Pathogenic', impact: 'HIGH' };
  const { params } = await answeredRequest('GET', CLINVAR, { regions: [variant], note: 'two stars or more' });
  expect(params.toString()).toBe('chr=chr7&start=1000&end=1038');
  // Base 1006 is column 6 of a sequence that starts at 1000. With columns 10 pixels wide, its
  // middle is 6 * 10 + 5.
  expect(variantX()).toBe(65);
  expect(textOf('app-band-captions').join()).toContain('two stars or more');

  // Three bases put in before the variant move it from column 6 to column 9.
  view.edit((engine) => engine.insert(2, 'TTT'));
  await rendered();
  expect(variantX()).toBe(95);
  view.viewStrand.set(false);
  await rendered();
  // Turned round, column 9 of the 41 (38 and the 3 inserted) is counted from the other end.
  expect(variantX()).toBe(10 * (41 - 9) - 5);

  // A new input object with a mutation, but the same chromosome, start and length, so the region
  // compares as equal and nothing is requested.
  componentRef.setInput('inputData', {
    ...gene(SMALL_GENE),
    mutations: [{ pos: 1006, type: 'sub', ref: 'T', alt: 'A' }],
  });
  await rendered();
  expect(takeRequests(CLINVAR)).toEqual([]);
});

it('never lets variants that could not be loaded look like none', async () => {
  await showViewer();
  await answeredRequest('GET', CLINVAR, { message: 'ClinVar is being renewed.' }, 500);
  await answeredRequest('GET', '/genome/region-known2', { message: 'No file is annotated with frequencies.' }, 501);
  // An empty answer is no failure: it shows up in the caption of the band, not among the missing
  // tracks.
  await answeredRequest('GET', '/api-x/v1/uniprot/SMALL-201', { annotations: [] });
  expect(all('[data-variant]')).toEqual([]);
  expect(textOf('app-missing-tracks').join()).toMatch(/Clinical Significance.*renewed.*Allele Frequency.*annotated/);
  expect(textOf('app-band-captions').join()).toContain('No protein data for this transcript');
});

it('draws no empty scale for scores that are not installed', async () => {
  // Has to come before the viewer is created, as TestBed takes no overrides once its injector
  // exists.
  TestBed.overrideProvider(BigwigService, {
    useValue: { getValues: async () => [], problemOf: () => 'The phyloP track is not installed.' },
  });
  const { componentRef } = await showViewer();
  componentRef.setInput('showPhylop', true);
  await rendered();
  expect(all('[appBigwigTrack]')).toEqual([]);
  expect(textOf('app-missing-tracks').join()).toContain('phyloP track is not installed');
});

it('hides the types of protein features that are unticked', async () => {
  await showViewer();
  const features = [
    { type: 'Domain', beginPosition: 1, endPosition: 2 },
    { type: 'Chain', beginPosition: 1, endPosition: 5 },
  ];
  await answeredRequest('GET', '/api-x/v1/uniprot/SMALL-201', { annotations: [{ recommendedName: 'P', features }] });
  const bars = () => all('[data-track="uniprot"] [data-item]').map((bar) => bar.ariaLabel);
  // Both features were loaded, but Chain starts out unticked.
  expect(bars()).toEqual(['Domain']);

  press('[filter]');
  await rendered();
  const boxes = all('app-feature-filter input');
  expect(textOf('app-feature-filter li')).toEqual(['Chain', 'Domain']);
  // Clicking every box swaps the two: Chain appears and Domain goes.
  boxes.forEach((box) => box.click());
  await rendered();
  expect(bars()).toEqual(['Chain']);
  // The first box is Chain, the only type still ticked, so now no bar is left and the caption has
  // to say so.
  boxes[0]?.click();
  await rendered();
  expect(textOf('app-band-captions').join()).toContain('No protein features');
});
