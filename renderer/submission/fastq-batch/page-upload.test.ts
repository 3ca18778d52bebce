/*
 * Mounts the upload page with a fake upload service and checks the whole run: choosing files,
 * grouping them into samples, creating an analysis for each and sending its files. One test covers
 * what is refused before a start, the other what happens when a file and then a sample fail
 * midway.
 */
import { provideRouter } from '@angular/router';
import { beforeEach, expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { mount } from '../../query/query.fixture';
import { FileUploadService, type UploadOptions } from '../../samples/upload/file-upload-service';
import { all, answer, buttons, first, press, rendered, textOf, type } from '../../screen.fixture';
import { PageUploadComponent } from './page-upload';

const CREATE = '/api-x/v1/analyze';
const canUpload = () => buttons('upload')[0]?.disabled === false;
let sent: string[];

/**
 * Notes the call before it may fail, so a file that broke off still appears in the list.
 */
async function uploadFile({ name }: File, { analysisId, deduplicate }: UploadOptions): Promise<void> {
  sent.push(`${name} to ${analysisId}${deduplicate ? ' deduplicated' : ''}`);
  if (name.startsWith('A_R2')) throw new Error('The connection broke.');
}

async function choose(...names: string[]): Promise<void> {
  const chooser = first('input[type=file]');
  // A script cannot put a plain array into a file input, so the property is redefined. Being
  // configurable, it can be replaced by a later choice.
  Object.defineProperty(chooser, 'files', { value: names.map((name) => new File(['x'], name)), configurable: true });
  chooser.dispatchEvent(new Event('change'));
  await rendered();
}

beforeEach(() => {
  sent = [];
  vi.spyOn(console, 'error').mockReturnValue();
  // Only Date is faked, so timers run as usual. Month 11 is December, and half past midnight is
  // still the day before in UTC for zones ahead of it, so the run's name must use the local day.
  vi.useFakeTimers({ now: new Date(2026, 11, 21, 0, 30), toFake: ['Date'] });
  mount(PageUploadComponent, {}, [provideRouter([]), { provide: FileUploadService, useValue: { uploadFile } }]);
  // Vitest runs a function returned from beforeEach as the cleanup of the test.
  return () => vi.useRealTimers();
});

it('takes files only once the fields of the run are valid, and all of them or none', async () => {
  const chooser = () => buttons('Fastq files (select multiple)')[0];
  expect(chooser()?.disabled).toBe(false);
  type('Project ID', 'Project_a-b');
  expect([chooser()?.disabled, textOf('[role=alert]').filter(Boolean)]).toEqual([
    true,
    ['Project ID format is invalid.'],
  ]);
  type('Project ID', 'Project_ab');
  // The second name does not fit, and the first is refused along with it.
  await choose('A_R1.fastq.gz', 'B_R3.fastq.gz');
  expect(textOf('app-inline-error')[0]).toContain('For example: B_R3.fastq.gz');
  expect([canUpload(), all('app-upload-sample')]).toEqual([false, []]);
});

it('stops at a sample that is refused, and names it, what was not sent, and each file that failed', async () => {
  type('Project ID', 'Project_run');
  // Five files make four samples, because both A files belong together. They are given out of
  // order, yet R1 must be sent before R2.
  await choose('A_R2.fastq.gz', 'B_R1.fastq.gz', 'A_R1.fastq.gz', 'C_R1.fastq.gz', 'D_R1.fastq.gz');
  type('Sample Name (must start with Sample_)', 'A');
  expect(canUpload()).toBe(false);
  type('Sample Name (must start with Sample_)', 'Sample_A-1');
  // Deduplication is on at first, so this click turns it off for A and leaves it on for B.
  first('app-upload-sample input[type=checkbox]').click();
  press('upload');
  press('upload');
  expect(await answer('POST', CREATE, { id: 1, publicId: 'p1' })).toEqual({
    analysisName: 'Sample_A-1',
    sequencingId: '26-12-21_uploaded',
    projectName: 'Project_run',
    experimentType: 'ENRICHMENT',
    enrichment: 'EXOME_CODING',
  });
  await answer('POST', CREATE, { id: 2, publicId: 'p2' });
  // The refusal of C ends the run, so D is never created.
  await answer('POST', CREATE, { detail: 'The disk is full.' }, 500);
  await rendered();

  // A_R2 breaks off, but the run still goes on to B: a failed file does not stop it, a refused
  // sample does.
  expect(sent).toEqual(['A_R1.fastq.gz to p1', 'A_R2.fastq.gz to p1', 'B_R1.fastq.gz to p2 deduplicated']);
  expect(textOf('app-page > app-inline-error')).toEqual([
    'Sample_C was not created. The disk is full. These samples were not sent: Sample_D.',
    'These files did not arrive. Sample_A-1: A_R2.fastq.gz',
  ]);
  expect(textOf('app-upload-sample > .text-success')).toEqual(['UPLOADED SUCCESSFULLY']);
  // The button stays off after the stop, and no further create request is waiting.
  expect([canUpload(), takeRequests(CREATE)]).toEqual([false, []]);
});
