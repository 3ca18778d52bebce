/*
 * Plays submissions from the selection to the result in a rendered `SubmissionSteps`, with file
 * upload and Drive import faked and HTTP requests answered by hand. A test begins with `open`,
 * chooses an owner, opens a form and submits, then answers requests in the order in which they are
 * sent. That order matters: a sample's details are asked for only after it was created and its
 * files were sent. Checked are the request bodies, which `answer` returns, and the texts the user
 * reads.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Subject } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import type { DriveImport } from '#shared/api/drive';
import { DriveImportService } from '../../frame/api/drive-import-service';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { takeRequests } from '../../frame/api/api.fixture';
import { mount } from '../../query/query.fixture';
import { FileUploadService } from '../../samples/upload/file-upload-service';
import { all, answer, first, hitKey, press, rendered, textOf, type } from '../../screen.fixture';
import type { SubmissionMode } from './submission';
import { SubmissionChoices } from './submission-choices';
import { SubmissionSteps } from './submission-steps';

const CREATE = '/api-x/v1/analyze';

/** Files whose names begin with "bad" do not arrive. */
function open(mode: SubmissionMode, drive?: object) {
  // Keeps the failures that these tests provoke out of the output, until `afterEach` restores it.
  vi.spyOn(console, 'error').mockReturnValue();
  const uploadFile = async ({ name }: File) => {
    if (name.startsWith('bad')) throw new Error('The disk is full.');
  };
  // The page component provides `SubmissionChoices` in the application, so it has to be supplied
  // here. Without `drive` the import is not offered; with it, the given members are added to a
  // service that offers it.
  mount(SubmissionSteps, {}, [
    SubmissionChoices,
    provideRouter([]),
    { provide: FileUploadService, useValue: { uploadFile } },
    { provide: DriveImportService, useValue: { isOffered: async () => drive !== undefined, ...drive } },
  ]);
  // The mode is set on the service, without a click. The user has one organization, so each test
  // must select an owner before the cards react.
  TestBed.inject(SubmissionChoices).mode.set(mode);
  TestBed.inject(AppSignalStateService).setUser({ id: 1, organizationsTyped: [{ id: 7, name: 'lab' }] });
}

async function select(selector: string, value: string): Promise<void> {
  // Setting `value` alone runs no listener, hence the dispatched `change`. The option has to be
  // rendered by then, as a select ignores a value it doesn't offer.
  Object.assign(first(selector), { value }).dispatchEvent(new Event('change'));
  await rendered();
}

async function openForm(data: 'VCF' | 'FASTQ'): Promise<void> {
  // Cards are found by the start of their heading: 'VCF' matches 'VCF File'. Without a match
  // nothing is clicked, and the test fails only at a later step.
  all('button')
    .find(({ textContent }) => textContent.trim().startsWith(data))
    ?.click();
  await rendered();
}

async function drop(...names: string[]): Promise<void> {
  await dropOnto(first('.border-dashed'), names);
}

async function dropOnto(place: HTMLElement, names: string[]): Promise<void> {
  // Empty files will do, since the faked upload looks only at names. A plain `Event` has no
  // `dataTransfer`, so one is attached that holds just the files.
  const files = names.map((name) => new File([], name));
  place.dispatchEvent(Object.assign(new Event('drop'), { dataTransfer: { files } }));
  await rendered();
}

afterEach(() => void vi.restoreAllMocks());

it("sends a target region with reads alone, and never another owner's", async () => {
  open('single');
  // The refusal with 503 keeps the form open, so one submission can be sent three times with other
  // owners and data.
  const submit = async () => {
    type('Sample Identifier', 'Sample_1');
    press('Submit Case & Upload Data');
    return answer('POST', CREATE, { detail: 'Not now.' }, 503);
  };
  await select('select', 'org:7');
  await openForm('FASTQ');
  // The FASTQ form asks for the owner's files when it opens; until this answer there is no 'B1' to
  // select.
  await answer('GET', '/api-x/v1/managed-files', [{ id: 'B1', name: 'exome.bed' }]);
  await select('app-bed-file-picker select', 'B1');
  expect(await submit()).toMatchObject({
    organizationIds: [7],
    targetManagedFileId: 'B1',
    experimentType: 'ENRICHMENT',
  });
  expect(textOf('app-inline-error p')).toEqual(['Upload failed: Not now.']);

  press('Back to selection');
  await openForm('VCF');
  // The owner is the same, so `selectedBedFileId` is not reset. It is `sharedFacts` that leaves
  // the region out for VCF data.
  expect(await submit()).toMatchObject({ targetManagedFileId: undefined, experimentType: 'VCF' });

  press('Back to selection');
  // From 'org:7' to 'private' `selectedOrgId` goes from 7 to undefined, which empties the chosen
  // region. 'B1' belongs to the organization and must not go with a private sample.
  await select('select', 'private');
  await openForm('FASTQ');
  await answer('GET', '/api-x/v1/managed-files', []);
  expect(await submit()).toMatchObject({ organizationIds: undefined, targetManagedFileId: undefined });
});

it('sends nothing while a place is only typed', async () => {
  open('single');
  await select('select', 'private');
  await openForm('VCF');
  type('Sample Identifier', 'Sample_1');
  // 'Krak' is typed but not picked from the suggestions, so the picker refuses and `submit` ends
  // before `send`.
  type('Place of Origin', 'Krak');
  press('Submit Case & Upload Data');
  await rendered();
  expect(takeRequests(CREATE)).toEqual([]);
  expect(textOf('app-origin-location-input [role=alert]').join()).toContain('Nothing is chosen yet');
  takeRequests();
});

it('goes on after a sample that is not created and a file that does not arrive, and names both', async () => {
  open('batch');
  await select('select', 'private');
  await openForm('VCF');
  await drop('a.vcf', 'b.vcf', 'bad.vcf', 'c.vcf', 'd.vcf');
  type('Labels 1', 'urgent');
  hitKey('[id^="batchLabels"]', 'Enter');
  press('Submit Batch (5 Samples)');
  expect(await answer('POST', CREATE, { id: 1, publicId: 'S1' })).toMatchObject({ labels: ['urgent'] });
  await answer('GET', '/api2/sample/details', {});
  // This is the creation of 'Sample_b'. As it is refused, no details follow, and the next answer
  // already belongs to 'Sample_bad'.
  await answer('POST', CREATE, { detail: 'Not now.' }, 503);
  // The upload of 'bad.vcf' throws, so the details of this sample are not asked for either.
  await answer('POST', CREATE, { id: 3, publicId: 'S3' });
  await answer('POST', CREATE, { id: 4, publicId: 'S4' });
  await answer('GET', '/api2/sample/details', { failures: ['c.vcf ends within a line.'] });
  await answer('POST', CREATE, { id: 5, publicId: 'S5' });
  await answer('GET', '/api2/sample/details', { detail: 'Not now.' }, 503);
  expect(textOf('h1, li')).toEqual([
    'Batch Upload Finished With Issues',
    'Sample_b — Sample was not created: Not now.',
    "Sample_bad — one or more files failed to upload; retry them from this sample's Files page bad.vcf: The disk is full.",
    'Sample_c — c.vcf ends within a line.',
    'Sample_d — Its files were sent, but could not be checked: Not now.',
  ]);
  // Only 'Sample_a' counts: 'Sample_b' was never created, and the other three exist with files
  // that failed or could not be checked.
  expect(textOf('p').join(' ')).toContain('1 of 5 samples were created and uploaded into Project_Default.');
});

it('claims no success for a single case whose file did not arrive', async () => {
  open('single');
  await select('select', 'private');
  await openForm('VCF');
  await drop('bad.vcf');
  press('Submit Case & Upload Data');
  await answer('POST', CREATE, { id: 1, publicId: 'S1' });
  // The sample is created before its file is sent, so it exists although the upload failed. The
  // result must not hide either fact.
  expect(textOf('h1').join()).not.toContain('Upload Complete!');
  expect(textOf('app-inline-error p')).toEqual([
    "Some files failed to upload. Retry them from the sample's files page.",
  ]);
});

it('says of a single case that its file arrived cut short', async () => {
  open('single');
  await select('select', 'private');
  await openForm('VCF');
  await drop('a.vcf');
  press('Submit Case & Upload Data');
  await answer('POST', CREATE, { id: 1, publicId: 'S1' });
  await answer('GET', '/api2/sample/details', { failures: ['a.vcf is cut short.'] });
  expect(textOf('h1, app-inline-error p')).toEqual(['Sample Created', 'a.vcf is cut short.']);
});

it('makes a trio although a file arrived cut short, and says whose', async () => {
  open('trio');
  await select('select', 'private');
  await openForm('VCF');
  // Each member of the family has a drop area of its own, and all three get a file of the same
  // name.
  for (const place of all('.border-dashed')) await dropOnto(place, ['a.vcf']);
  // The child's is the first of this label.
  type('Sample Identifier *', 'Kind');
  await rendered();
  expect(textOf('p').join(' ')).toContain("Child (Proband): its name must start with 'Sample_' and contain only");
  type('Sample Identifier *', 'Sample_a');
  await rendered();
  press('Submit Trio Analysis');
  // One round for each member, the child first. Only the child's file has a failure, and the
  // analysis is requested all the same.
  for (const failures of [['a.vcf is cut short.'], [], []]) {
    await answer('POST', CREATE, { id: 1, publicId: 'S1' });
    await answer('GET', '/api2/sample/details', { failures });
  }
  await answer('POST', '/api2/create-analysis', { id: 4 });
  expect(textOf('h1, app-inline-error p')).toEqual(['Trio Analysis Created!', 'Child (Proband): a.vcf is cut short.']);
});

it('warns of two patients under one name', async () => {
  open('batch');
  await select('select', 'private');
  await openForm('VCF');
  await drop('a.vcf', 'b.vcf', 'c.vcf');
  expect(all('p.text-warning')).toEqual([]);
  // The second sample was named 'Sample_b' after its file. Now it clashes with the first, and both
  // are marked while the third is not.
  type('Sample Name 2', 'Sample_a');
  await rendered();
  expect(all('p.text-warning')).toHaveLength(2);
});

it('claims no success for a copy from Google Drive that has not arrived', async () => {
  // A `Subject` lets the test decide when the copy reports, so the screen can be checked before
  // any news, after a failure and after success.
  const copies = new Subject<Partial<DriveImport>[]>();
  const connect = vi.fn(async () => ({ grantId: 'G', pickerAccessToken: 'T' }));
  open('single', {
    quota: async () => ({ activeImports: 0, maxConcurrent: 2 }),
    connect,
    pick: async () => [{ fileId: 'F', name: 'calls.vcf' }],
    queueImports: async () => [{ publicId: 'J' }],
    watch: () => copies,
  });
  await select('select', 'private');
  await openForm('VCF');
  first('app-case-files input[type="checkbox"]').click();
  press('Import from Google Drive');
  await rendered();
  expect(connect).toHaveBeenCalledExactlyOnceWith(false);
  press('Submit Case & Upload Data');
  // No identifier was typed: the name comes from the file 'calls.vcf' picked in Drive.
  expect(await answer('POST', CREATE, { id: 1, publicId: 'S1' })).toMatchObject({ analysisName: 'Sample_calls' });
  expect(textOf('h1')).toEqual(['Sample Created']);
  expect(textOf('p').join(' ')).toContain('1 file is still being copied from Google Drive.');

  copies.next([{ publicId: 'J', status: 'FAILED', errorMessage: 'The file is gone.' }]);
  await rendered();
  expect(textOf('h1, app-transfer-progress b + span')).toEqual(['Sample Created', 'The file is gone.']);
  // The screen follows the latest report on 'J', so a success after a failure still completes the
  // upload.
  copies.next([{ publicId: 'J', status: 'SUCCEEDED' }]);
  await rendered();
  expect(textOf('h1')).toEqual(['Upload Complete!']);
});
