/*
 * Renders the HTML, image and text viewers in Angular's test bed with stub services and checks
 * what they put on the page for a given tab. show() sets up the providers, creates the viewer and
 * waits for it to render. The tests of loaded text then answer the expected request and wait once
 * more before they look at the element. The stub resolver hands back the tab's file location
 * unchanged, so a test chooses the address that a viewer has to judge simply by choosing the tab.
 */
import { signal, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ToastrService } from 'ngx-toastr';
import { of } from 'rxjs';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { expectRequest, provideTestApi } from '../../frame/api/api.fixture';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { FILE_URL_RESOLVER, type FileUrlRequest } from '../../frame/runtime/file-url-resolver';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { type EditorTab, editorTab } from '../../notebook/layout/editor-tab';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { rendered } from '../../screen.fixture';
import { WorkspaceHtmlViewer } from './workspace-html-viewer';
import { WorkspaceImageViewer } from './workspace-image-viewer';
import { WorkspaceTextViewer } from './workspace-text-viewer';

async function show(viewer: Type<unknown>, tab: Partial<EditorTab>): Promise<HTMLElement> {
  TestBed.configureTestingModule({
    providers: [
      provideTestApi(),
      { provide: EDITOR_TAB_DATA, useValue: editorTab('text', 'file', tab) },
      { provide: WorkspaceStore, useValue: { sampleId: signal('S') } },
      { provide: FILE_URL_RESOLVER, useValue: { resolveUrl: (file: FileUrlRequest) => of(file.fileLocation) } },
      { provide: FileExporter, useValue: {} },
      { provide: ToastrService, useValue: {} },
    ],
  });
  const { nativeElement } = TestBed.createComponent(viewer);
  await rendered();
  return nativeElement;
}

describe('the file viewers', () => {
  // A stubbed global outlives its test, so without this the fetch stub of the first group would
  // still be in place for the tests after it.
  afterEach(() => void vi.unstubAllGlobals());

  it.each([
    [WorkspaceHtmlViewer, undefined, 'No report available'],
    [WorkspaceImageViewer, undefined, 'No image available'],
    [WorkspaceTextViewer, undefined, 'This file is empty.'],
    [WorkspaceHtmlViewer, 'javascript:alert(1)', 'Failed to load report'],
    [WorkspaceImageViewer, 'javascript:alert(1)', 'Failed to load image'],
    [WorkspaceTextViewer, 'file:///etc/passwd', 'Could not load this file.'],
  ])('neither load nor offer what is not a web address (%#)', async (viewer, fileLocation, message) => {
    // A bare stub that answers nothing: a viewer that reached for fetch would leave a call behind
    // for the last assertion.
    const fetch = vi.fn();
    vi.stubGlobal('fetch', fetch);
    const element = await show(viewer, { fileLocation });
    expect(element.textContent).toContain(message);
    // A download button may be on the page, but not an enabled one. The selector looks for a title
    // that begins with "Download".
    expect(element.querySelector('img, iframe, [title^=Download]:enabled')).toBeNull();
    expect(fetch).not.toHaveBeenCalled();
  });

  // Lines are counted after the layout: the nine characters of JSON become 5 lines. A final line
  // break adds the empty piece behind it, so the broken text has 2. Without the file type JSON
  // nothing is indented.
  it.each([
    ['JSON', '{"a":[1]}', '{\n  "a": [\n    1\n  ]\n}', '5 lines'],
    ['JSON', '{<b>broken\n', '{<b>broken\n', '2 lines'],
    [undefined, '{"a":[1]}', '{"a":[1]}', '1 lines'],
  ] as const)('show the %s file %j as text', async (fileType, content, shown, count) => {
    const element = await show(WorkspaceTextViewer, { fileLocation: 'https://store/f', fileType });
    // Until flush() answers the request the viewer still shows its loading state, so the answer
    // and the second wait must come before the pre element is sought.
    expectRequest('GET', 'https://store/f').flush(content);
    await rendered();
    expect(element.querySelector('pre')?.textContent).toBe(shown);
    expect(element.textContent).toContain(count);
  });

  it('read the start of a long text, and no text where there is none', async () => {
    const long = await show(WorkspaceTextViewer, { fileLocation: 'https://store/f' });
    const request = expectRequest('GET', 'https://store/f');
    expect(request.request.headers.get('Range')).toBe('bytes=0-20971519');
    // 840000000 / 1048576 is about 801.1, which is rounded up to the 802 MB of the message.
    const headers = { 'Content-Range': 'bytes 0-20971519/840000000' };
    request.flush('chr1\t1\t30\n\uFFFD', { status: 206, statusText: 'Partial Content', headers });
    await rendered();
    expect(long.textContent).toContain('The first 20 MB of 802 MB');
    // The replacement character at the cut must be gone, and a line count would be wrong while the
    // rest is unread.
    expect(long.textContent).not.toMatch(/\d lines|\uFFFD/);

    // The test bed takes no new providers once a component has been created, so it is reset before
    // the second show().
    TestBed.resetTestingModule();
    const empty = await show(WorkspaceTextViewer, { fileLocation: 'https://store/f' });
    // A file of no bytes cannot satisfy a range that starts at byte 0. The viewer has to take this
    // error for an empty file, not for a failure.
    expectRequest('GET', 'https://store/f').flush('', { status: 416, statusText: 'Range Not Satisfiable' });
    await rendered();
    expect(empty.textContent).toContain('This file is empty.');
  });
});
