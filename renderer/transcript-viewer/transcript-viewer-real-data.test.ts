/*
 * Feeds answers by hand to the component that loads transcripts. Each transcript's structure has
 * to be answered first, because its coordinates decide which reference sequence is requested next.
 * The first transcript loads whole, the second is replaced while its sequence is outstanding, and
 * the third gets a sequence that is too short.
 */
import { TestBed } from '@angular/core/testing';
import { provideToastr } from 'ngx-toastr';
import { expect, test } from 'vitest';
import type { TranscriptStructure } from '#shared/transcript-structure';
import { provideTestApi, takeRequests } from '../frame/api/api.fixture';
import { rendered, textOf } from '../screen.fixture';
import { TranscriptViewerRealDataComponent } from './transcript-viewer-real-data';

const structure = (transcriptId: string) =>
  ({
    transcriptId,
    featureName: 'ABC',
    chr: '7',
    strand: -1,
    transcriptStart: 1001,
    transcriptEnd: 1009,
    utr5: [],
    cdss: [{ id: 'Exon 1', ntStart: 0, ntEnd: 8 }],
    introns: [],
    utr3: [],
  }) as unknown as TranscriptStructure;

/** Answers the one open request for a transcript's structure. */
async function answerStructure(id: string): Promise<void> {
  // The new input has to be rendered before its request exists, and the request for the sequence
  // follows only after the flush.
  await rendered();
  const [request] = takeRequests('/viewer-details');
  expect(request?.request.params.get('transcript')).toBe(id);
  request?.flush(structure(id));
  await rendered();
}

const sequenceRequests = () => takeRequests('genome=hg38').filter(({ request }) => /reference-seq/.test(request.url));

test('a transcript keeps its own name until the next one has come whole', async () => {
  TestBed.configureTestingModule({ providers: [provideTestApi(), provideToastr()] });
  const { componentRef } = TestBed.createComponent(TranscriptViewerRealDataComponent);
  await rendered();
  expect(takeRequests('/viewer-details')).toEqual([]);

  // Unequal flanks would expose swapped sides: on the minus strand, 1 downstream gives 1001 - 1 =
  // 1000, and 3 upstream gives 1009 + 3 = 1012.
  componentRef.setInput('initialUpstream', 3);
  componentRef.setInput('initialDownstream', 1);
  componentRef.setInput('initialTranscriptId', 'ABC-201');
  await answerStructure('ABC-201');
  const [first] = sequenceRequests();
  // Upstream of a minus strand lies above it.
  expect(first?.request.url).toContain('start=1000&end=1012');
  first?.flush('CTTAGGCATGGGG', { headers: { 'X-Start': '1000' } });
  await rendered();
  const shown = () => [textOf('app-viewer-toolbar span')[0], textOf('app-sequence-summary b').join(' ')];
  expect(shown()).toEqual(['ABC-201', '9 2']);

  componentRef.setInput('initialTranscriptId', 'ABC-202');
  await answerStructure('ABC-202');
  const [overtaken] = sequenceRequests();
  // The structure of ABC-202 is here but its sequence is not, so name and numbers both stay with
  // ABC-201.
  expect(shown()).toEqual(['ABC-201', '9 2']);
  componentRef.setInput('initialTranscriptId', 'ABC-203');
  await answerStructure('ABC-203');
  expect(overtaken?.cancelled).toBe(true);
  // The chromosome ends before the flank does.
  sequenceRequests()[0]?.flush('TTAGGCAT', { headers: { 'X-Start': '1001' } });
  // Eight bases from 1001 reach 1008, one short of the transcript's end at 1009.
  await rendered();
  expect(textOf('[role=alert]').join(' ')).toMatch(/does not fit the transcript/);
});
