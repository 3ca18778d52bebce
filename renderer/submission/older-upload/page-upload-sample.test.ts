/*
 * Runs the upload page through its router with a faked upload service, and answers its requests by
 * hand. The tests type names, drop files and press Submit, then compare the requests, the list in
 * `sent` and the address with what is expected. They cover a plain success, a failed file, leaving
 * the page midway, and going on after failures. Requests must be answered in the order in which
 * the page sends them, since each sample waits for the one before.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { FileUploadService, type UploadOptions } from '../../samples/upload/file-upload-service';
import { all, answer, buttons, press, rendered, textOf, type } from '../../screen.fixture';
import { PageUploadSampleComponent } from './page-upload-sample';

const CREATE = '/api-x/v1/analyze';
const LINK = '/api2/create-analysis';
const address = () => TestBed.inject(Router).url;
const alerts = () => textOf('[role=alert]').filter(Boolean);
/**
 * Stands in for Angular's error handler, where a failure ends up once its page is gone.
 */
const handleError = vi.fn();
/** As "file to sample". A file named "lost" fails. */
let sent: string[];

/**
 * The file is noted before the failure is thrown, so `sent` lists attempts, also those that
 * failed.
 */
async function uploadFile({ name }: File, { analysisId }: UploadOptions): Promise<void> {
  sent.push(`${name} to ${analysisId}`);
  if (name.startsWith('lost')) throw new Error('The connection broke.');
}

/**
 * Finds a card by the start of its text, since its description follows the option's name.
 */
async function choose(...options: string[]): Promise<void> {
  for (const option of options)
    all('label')
      .find((card) => card.textContent.trim().startsWith(option))
      ?.click();
  await rendered();
}

/**
 * Puts the files on a bare event as `dataTransfer`. `box` is the place of the upload widget on the
 * page: 0, 1 and 2 are child, mother and father.
 */
async function drop(name: string, box = 0): Promise<void> {
  const dataTransfer = { files: [new File(['x'], name)], types: ['Files'] };
  all('app-file-upload button')[box]?.dispatchEvent(Object.assign(new Event('drop'), { dataTransfer }));
  await rendered();
}

beforeEach(async () => {
  sent = [];
  vi.spyOn(console, 'error').mockReturnValue();
  // The catch-all route lets the page navigate to addresses that have no screen here.
  const routes = [
    { path: 'upload-sample', component: PageUploadSampleComponent },
    { path: '**', children: [] },
  ];
  TestBed.configureTestingModule({
    providers: [
      provideTestApi(),
      provideRouter(routes),
      { provide: ErrorHandler, useValue: { handleError } },
      { provide: FileUploadService, useValue: { uploadFile } },
      { provide: AppSignalStateService, useValue: { userCheckDone: () => true, user: () => ({ id: 1 }) } },
    ],
  });
  await RouterTestingHarness.create('/upload-sample');
});

it('sends a single sample once, and opens it when all has arrived', async () => {
  await choose('FASTQ', 'SINGLE');
  expect(buttons('Submit')[0]?.disabled).toBe(true);
  // The hyphen is deliberate in this check: these pages accept it in names.
  type('Sample Name (must start with Sample_)', 'Sample_A-1');
  await drop('reads.fastq.gz');
  press('Submit');
  expect(textOf('[role=status]')).toContain('Uploading, please wait...');
  const request = {
    projectName: 'Project_DefaultNameSingle',
    analysisName: 'Sample_A-1',
    experimentType: 'ENRICHMENT',
  };
  // The whole body is compared; FASTQ files are sent as 'ENRICHMENT'.
  expect(await answer('POST', CREATE, { id: 7, publicId: 'p7' })).toEqual(request);
  await rendered();
  expect([sent, address()]).toEqual([['reads.fastq.gz to p7'], '/sample/7/details']);
});

it('stays with a file that failed, links to its sample, and does not offer to create it again', async () => {
  await choose('SINGLE', 'VCF');
  type('Sample Name (must start with Sample_)', 'Sample_A');
  await drop('lost.vcf');
  press('Submit');
  await answer('POST', CREATE, { id: 7, publicId: 'p7' });
  await rendered();
  // The sample exists by now, so Submit is gone although its file failed.
  expect([address(), alerts()[0], buttons('Submit')]).toEqual(['/upload-sample', 'The connection broke.', []]);
  expect(textOf('a[href="/sample/7/details"]')).toEqual(['Open the sample']);

  press('Change upload type');
  await choose('SINGLE', 'VCF');
  // Changing the type after a sample was created empties the names, and empty names are not valid.
  expect(buttons('Submit')[0]?.disabled).toBe(true);
});

/**
 * An empty `lastFile` leaves the father without a file.
 */
async function fillTrio(lastFile: string): Promise<void> {
  await choose('TRIO', 'VCF');
  for (const role of ['Child', 'Mother', 'Father']) type(`${role} Name (must start with Sample_)`, `Sample_${role}`);
  await drop('child.vcf', 0);
  await drop('mother.vcf', 1);
  if (lastFile) await drop(lastFile, 2);
}

it('ends the work on a trio after its page was left, tells what was lost, and opens nothing', async () => {
  await fillTrio('lost.vcf');
  press('Submit');
  await answer('POST', CREATE, { id: 1, publicId: 'p1' });
  // Leaves while the mother's request is still open. The remaining samples and the link must go
  // through all the same.
  await TestBed.inject(Router).navigateByUrl('/samples');
  await answer('POST', CREATE, { id: 2, publicId: 'p2' });
  await answer('POST', CREATE, { id: 3, publicId: 'p3' });
  await answer('POST', LINK, { id: 9 });
  await rendered();
  expect(sent).toEqual(['child.vcf to p1', 'mother.vcf to p2', 'lost.vcf to p3']);
  expect([address(), handleError.mock.lastCall?.[0].message]).toEqual([
    '/samples',
    'These files were not uploaded: lost.vcf of Sample_Father',
  ]);
});

it('goes on with a trio where it failed, without creating anyone twice', async () => {
  await fillTrio('');
  press('Submit');
  await rendered();
  // The missing file is noticed before the first request, so no sample is created.
  expect([alerts(), takeRequests(CREATE)]).toEqual([['Choose the files of Sample_Father first.'], []]);

  await drop('lost.vcf', 2);
  press('Submit');
  expect(await answer('POST', CREATE, { id: 1, publicId: 'p1' })).toMatchObject({ experimentType: 'VCF' });
  // The child is complete at this point, so the next press starts with the mother.
  await answer('POST', CREATE, { detail: 'The disk is full.' }, 500);
  expect(alerts()).toEqual(['Sample_Mother was not created. The disk is full.']);

  press('Submit');
  await answer('POST', CREATE, { id: 2, publicId: 'p2' });
  await answer('POST', CREATE, { id: 3, publicId: 'p3' });
  // All three samples exist now and only the link fails. The next press sends the father's lost
  // file again, then the link.
  await answer('POST', LINK, {}, 502);
  press('Submit');
  await rendered();
  // The ids come from three different presses' worth of state: the child's was kept from the first
  // round of requests.
  const trio = { childId: 1, motherId: 2, fatherId: 3, experimentType: 'TRIO' };
  expect(await answer('POST', LINK, { id: 9 })).toMatchObject(trio);
  await rendered();
  // Each press sends what has not arrived, and nothing else.
  expect(sent).toEqual(['child.vcf to p1', 'mother.vcf to p2', 'lost.vcf to p3', 'lost.vcf to p3']);
  expect(textOf('app-notice a')).toEqual(['Open the trio', 'Open Sample_Father']);
});
