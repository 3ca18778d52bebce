import { signal } from '@angular/core';
import { of } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { expectRequest } from '../../frame/api/api.fixture';
import { FILE_URL_RESOLVER, type FileUrlRequest } from '../../frame/runtime/file-url-resolver';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { IgvStore } from '../../notebook/tracks/igv-store';
import { WorkspaceUserPreferencesStore } from '../../notebook/view/workspace-user-preferences-store';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { GENE_PANEL_PICKER } from '../../query/bar/gene-panel-picker';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { mount } from '../../query/query.fixture';
import { press, rendered, textOf } from '../../screen.fixture';
import { WorkspaceTranscriptCoverageViewer } from './workspace-transcript-coverage-viewer';

/**
 * Needed only so that injection succeeds. The tests call nothing on them, so empty objects will
 * do.
 */
const UNUSED = [IgvStore, LayoutStore, SaveAsXlsxService, WorkspaceUserPreferencesStore, WorkspaceViewStore];

const plain = (entries: unknown) => new Response(JSON.stringify(entries));
/**
 * The result is again a Response, so the tests take the bytes of plain and packed files in the
 * same way.
 */
const packed = (entries: unknown) => new Response(plain(entries).body?.pipeThrough(new CompressionStream('gzip')));
/**
 * There is no depth of 20 here, so the lowest can be offered, which is the 5x expected below.
 */
const entry = (gene: string) => ({ gene, transcript_id: 'T', transcript_coverage: { 30: 99, 5: 100 }, exons: [] });

/** In the child's workspace. */
async function open(tab: object): Promise<void> {
  // The address names the sample and the file, so the expected request proves whose file was asked
  // for.
  const resolveUrl = ({ sampleId, fileLocation }: FileUrlRequest) => of(`https://files/${sampleId}/${fileLocation}`);
  mount(WorkspaceTranscriptCoverageViewer, {}, [
    { provide: EDITOR_TAB_DATA, useValue: tab },
    { provide: WorkspaceStore, useValue: { sampleId: signal('child') } },
    { provide: FILE_URL_RESOLVER, useValue: { resolveUrl } },
    { provide: GENE_PANEL_PICKER, useValue: async () => ({ geneSymbols: ['PAH'], hgncIds: [] }) },
    ...UNUSED.map((provide) => ({ provide, useValue: {} })),
  ]);
  await rendered();
}

// The tab's own sample goes before the one of the workspace, which only fills in when the tab
// names none.
it.each([
  ['mother', 'mother'],
  [undefined, 'child'],
])('a tab of the sample %s shows the file of the %s, by a gene panel too', async (samplePublicId, owner) => {
  await open({ samplePublicId, fileLocation: 'c.gz' });
  expectRequest('GET', `https://files/${owner}/c.gz`).flush(await packed([entry('PAH'), entry('TTN')]).arrayBuffer());
  // Unpacking goes through streams and ends some time after the flush, so the text has to be
  // awaited.
  await vi.waitFor(() => expect(textOf('p[role=status]')).toEqual(['Viewing 2 of 2 transcripts']));
  expect(textOf('option:checked')).toEqual(['5x', '≥']);
  press('Select gene panel…');
  await rendered();
  // The picker's panel holds only PAH, so TTN drops out while the total stays 2.
  expect(textOf('p[role=status]')).toEqual(['Viewing 1 of 2 transcripts']);
  press('Clear gene panel filter');
  expect(textOf('p[role=status]')).toEqual(['Viewing 2 of 2 transcripts']);
});

// The three cases break at different steps, namely unpacking, the outer shape and a single entry,
// but must all end in the same message.
it.each([
  ['is not compressed', () => plain([entry('PAH')])],
  ['holds no list', () => packed({})],
  ['lacks a list of exons', () => packed([{ gene: 'PAH' }])],
])('fails for a file that %s', async (_, file) => {
  await open({ fileLocation: 'c.gz' });
  expectRequest('GET', 'https://files/child/c.gz').flush(await file().arrayBuffer());
  await vi.waitFor(() => expect(textOf('[role=alert]')).toEqual([expect.stringMatching(/^Could not load this file/)]));
});

it('reads what Python writes where there is no number as no value', async () => {
  await open({ fileLocation: 'c.gz' });
  // JSON.stringify would write NaN as null, so a marker is written first and its quotes are
  // replaced along with it.
  const text = JSON.stringify([{ ...entry('PAH'), cds_coverage: { 5: 'none' } }]).replace('"none"', 'NaN');
  // Compressed here and not by packed, which would turn the text into JSON a second time.
  const file = new Response(new Response(text).body?.pipeThrough(new CompressionStream('gzip')));
  expectRequest('GET', 'https://files/child/c.gz').flush(await file.arrayBuffer());
  await vi.waitFor(() => expect(textOf('p[role=status]')).toEqual(['Viewing 1 of 1 transcripts']));
});

it('shows an empty table for a tab without a file', async () => {
  // No request is answered here: without an address nothing is loaded, and the default empty list
  // is shown.
  await open({});
  expect(textOf('p[role=status]')).toEqual(['Viewing 0 of 0 transcripts']);
});
