/*
 * Drives the QC tab through the screen with faked HTTP answers and, where polling or the copy mark
 * matters, a fake clock. The helpers mount the tab and answer its two requests in order: the
 * sample's details first, then the QC reports for the public id they name.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { CopyService } from '../../frame/browser/copy-service';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { mount } from '../../query/query.fixture';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { WORKSPACE_REPOSITORY } from '../../notebook/record/workspace-repository';
import { DriveImportService } from '../../frame/api/drive-import-service';
import { all, answer, press, rendered, textOf, type } from '../../screen.fixture';
import { TabQc } from './tab-qc';

const DETAILS = '/api2/sample/details';
const QC = '/api-x/v1/analyses/S/qc-reports';
/**
 * The second rule's value is 0, which must be shown and not taken for missing.
 */
const reportOf = (records: number) => ({
  reportTypeId: 'file',
  title: 'a.vcf',
  rules: [
    { ruleTypeId: 'records', name: 'Records', value: records },
    { ruleTypeId: 'indels', name: 'Indels', value: 0 },
  ],
});

/**
 * The streams that are no concern of these tests never emit, and the export is a mock, so no file
 * is written.
 */
function open(): void {
  mount(TabQc, {}, [
    SamplePublicService,
    { provide: SaveAsXlsxService, useValue: { saveVisibleAsXlsx: vi.fn() } },
    { provide: WORKSPACE_REPOSITORY, useValue: { listBySample: () => NEVER } },
    { provide: DriveImportService, useValue: { watchAll: () => NEVER } },
  ]);
  TestBed.inject(SamplePublicService).setSampleId('S');
}

async function openWith(qc: object): Promise<void> {
  // The clock must be faked before the tab opens, so that its timers are fake too. It still moves
  // on by itself, so that the helpers' own waiting can finish.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  open();
  await answer('GET', DETAILS, { summary: { publicId: 'S' } });
  await answer('GET', QC, qc);
}

afterEach(() => vi.useRealTimers());

it('never says that there are no reports when the sample is not loaded', async () => {
  open();
  await rendered();
  expect(textOf('p')).toEqual(['Loading QC reports...']);
  await answer('GET', DETAILS, { detail: 'The disk failed.' }, 500);
  expect(textOf('p')).toEqual(['Error loading QC reports.', 'The disk failed.']);
});

// The provisional answer leads to a second request after two seconds. The second answer lacks the
// flag and ends the polling, so five more seconds bring no request. The rule opened before stays
// open and shows the new value, 4321.
it('follows a file until it is read, and keeps what is expanded', async () => {
  await openWith({ reports: [reportOf(1000)], provisional: true });
  press('Records');
  await vi.advanceTimersByTimeAsync(2000);
  await answer('GET', QC, { reports: [reportOf(4321)] });
  expect([textOf('code'), textOf('dd')]).toEqual([['4321', '0'], ['4321']]);
  await vi.advanceTimersByTimeAsync(5000);
  expect(takeRequests()).toEqual([]);
});

// With the filter set to "indel", Expand All opens a single rule, and the export gets that same
// rule alone.
it('expands and exports the rules on screen', async () => {
  await openWith({ reports: [reportOf(7)] });
  const save = vi.spyOn(TestBed.inject(SaveAsXlsxService), 'saveVisibleAsXlsx');
  type('Filter checks', 'indel');
  press('Expand All');
  press('Export XLSX');
  expect(textOf('dd')).toEqual(['0']);
  expect(save).toHaveBeenCalledWith([expect.objectContaining({ Check: 'Indels' })], 'qc-report.xlsx', 'QC Report');
  press('Collapse All');
  expect(textOf('dd')).toEqual([]);
});

// The first copy fails and leaves no mark. The second, at 1100 ms, would be marked until 3100, but
// the third, at 2200, restarts the time and keeps the mark until 4200. The checks at 1100, 2200,
// 3300 and 4400 ms therefore give 0, 1, 1, 0. No dd appears, because copying must not open the
// rule.
it('marks a copy only when it worked, and for its full time', async () => {
  await openWith({ reports: [reportOf(7)] });
  vi.spyOn(TestBed.inject(CopyService), 'copyToClipboard').mockResolvedValueOnce(false).mockResolvedValue(true);
  const marked: number[] = [];
  for (const copies of [true, true, true, false]) {
    if (copies) press('Copy value');
    await vi.advanceTimersByTimeAsync(1100);
    marked.push(all('[title="Copy value"]:not(.opacity-0)').length);
  }
  expect([marked, textOf('dd')]).toEqual([[0, 1, 1, 0], []]);
});
