/*
 * Drives the whole page, upload dialog included, through its buttons and boxes, with the test
 * answering each request. `show` has to come first, since the page asks for no files before it
 * knows the user; after that each test answers the requests in the order it needs and reads the
 * rows with `names`.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { expectRequest, takeRequests } from '../../frame/api/api.fixture';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { choose, mount, pageText, valueOf } from '../../query/query.fixture';
import { all, answer, buttons, press, rendered, textOf, type } from '../../screen.fixture';
import { PageUserUploadedFiles } from './page-user-uploaded-files';
import { chooseFiles, FILES, managedFile, MEMBER_OF_LAB } from './uploaded-files.fixture';

afterEach(() => vi.restoreAllMocks());

async function show() {
  // Only the rows that fit are drawn.
  vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(600);
  mount(PageUserUploadedFiles, {}, [{ provide: FileExporter, useValue: {} }]);
  const checked = TestBed.inject(AppSignalStateService).checkIfLogged();
  await answer('GET', '/api-x/me', MEMBER_OF_LAB);
  await checked;
}

/**
 * Waits for a frame between two renders, since the CDK's virtual scrolling does its work on
 * animation frames.
 */
async function names() {
  await rendered();
  await new Promise(requestAnimationFrame);
  await rendered();
  return textOf('[role=cell]:first-child');
}

it("starts with the first organisation, whose slow answer never fills another scope's list", async () => {
  await show();
  const slow = expectRequest('GET', FILES);
  expect(slow.request.params.get('organizationId')).toBe('7');
  choose('Viewing', 'personal');
  // The failure belongs to the personal files. It must show as an error and not as an empty list,
  // while the request for organisation 7 is dropped unanswered.
  await answer('GET', FILES, {}, 500);
  expect(slow.cancelled).toBe(true);
  expect(pageText()).toContain('Failed to load files. Please try again.');
  expect(pageText()).not.toContain('No files found');
});

it('sorts and filters, and still shows a type that hides all files of the next scope', async () => {
  await show();
  // 11:00 at -05:00 is 16:00 UTC, and the sort compares such parsed times, not the texts.
  const newest = managedFile('c.docx', { fileType: 'DOCX_TEMPLATE', uploadedAt: '2025-03-05T11:00:00-05:00' });
  await answer('GET', FILES, [managedFile('B.bed'), managedFile('a.bed', { displayName: 'docx' }), newest]);
  expect(await names()).toEqual(['c.docx', 'B.bed', 'a.bed']);
  press('Name');
  expect(await names()).toEqual(['a.bed', 'B.bed', 'c.docx']);
  // Coming from another column, "Uploaded" starts with the newest, hence the downward arrow.
  press('Uploaded');
  expect(buttons('Uploaded ↓')).toHaveLength(1);
  // The term is trimmed and lower-cased to "doc". `a.bed` stays out although its display name is
  // "docx", because the page searches original names.
  type('Filter by file name', ' DOC ');
  expect(await names()).toEqual(['c.docx']);

  press('Clear filter');
  choose('Filter by type', 'DOCX_TEMPLATE');
  choose('Viewing', 'personal');
  await answer('GET', FILES, [managedFile('mine.bed')]);
  expect(pageText()).toContain('No files found matching your criteria.');
  expect(valueOf('Filter by type')).toBe('DOCX_TEMPLATE');
});

it('sends again only the file that was refused, and keeps a file whose deletion failed', async () => {
  await show();
  await answer('GET', FILES, []);
  expect(pageText()).toContain('No files have been uploaded here yet.');
  press('Upload Files');
  await rendered();
  chooseFiles(...['a', 'b', 'c'].map((name) => new File(['x'], name)));
  expect(buttons('Upload')[0]?.disabled).toBe(true);
  choose('File Type', 'BED_TARGET');
  press('Upload');
  // All three uploads are open at once, so they can be answered out of order.
  const [a, b, c] = takeRequests(FILES);
  b?.flush({ detail: 'Too large.' }, { status: 413, statusText: '413' });
  c?.flush(managedFile('c'));
  await rendered();
  // Only `c` counts here: `b` was refused and `a` is still under way.
  expect(buttons('Uploading 1 / 3...')).toHaveLength(1);
  a?.flush(managedFile('a'));
  // `a` precedes `c` although it was stored later, as the outcomes keep the order of the choice.
  expect(await names()).toEqual(['a', 'c']);
  expect(pageText()).toMatch(/1 file\(s\) selected b \(1 Bytes\) Too large\..*One or more uploads failed/);

  press('Upload');
  await answer('POST', FILES, managedFile('b'));
  expect(await names()).toEqual(['b', 'a', 'c']);
  expect(all('[role=dialog]')).toEqual([]);

  // The refused deletion runs first and must leave `b` in place for the second one.
  for (const [status, left] of [
    [500, ['b', 'a', 'c']],
    [204, ['a', 'c']],
  ] as const) {
    press('Delete');
    // Index 3 comes after the buttons of the three rows and confirms the deletion.
    press('Delete', 3);
    await answer('DELETE', `${FILES}/id-b`, null, status);
    expect(await names()).toEqual(left);
    expect(pageText().includes('Failed to delete file.')).toBe(status === 500);
  }
});
