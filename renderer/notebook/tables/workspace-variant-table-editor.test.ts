/*
 * Runs the variant table editor, and in the last test the table alone, against HTTP requests that
 * the tests answer by hand. Each test first provides the tab's data and its own stores, then opens
 * a table tab and answers its first page. The editor's tests raise the child table's events
 * directly, so they cover what the editor does with an event and not the clicks that lead to it.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { Router } from '@angular/router';
import { expect, it } from 'vitest';
import { settle, takeRequests } from '../../frame/api/api.fixture';
import { LASTING } from '../../frame/dialogs/toast-service';
import { answer, textOf } from '../../screen.fixture';
import { EDITOR_TAB_DATA } from '../editors/editor-tab-data';
import { editorTab } from '../layout/editor-tab';
import { LayoutStore } from '../layout/layout-store';
import { WorkspaceStore } from '../record/workspace-store';
import { IgvStore } from '../tracks/igv-store';
import { WorkspaceViewStore } from '../view/workspace-view-store';
import { TabTable } from './tab-table';
import { answerPage, openTableTab, row, TABLE } from './table-tab.fixture';
import { WorkspaceVariantTableEditor } from './workspace-variant-table-editor';

it('makes one notebook for the first rows that are added without one', async () => {
  const tab = { provide: EDITOR_TAB_DATA, useValue: editorTab('variant-table', 'SNV') };
  TestBed.configureTestingModule({ providers: [tab, LayoutStore, IgvStore] });
  const { toastr } = await openTableTab();
  await answerPage(row(1), row(2));
  TestBed.inject(WorkspaceStore).setWorkspaceContext({ sampleId: 'S' });
  await answer('GET', '/api-x/v1/sample/S/analysis-context', {});

  const editor = TestBed.createComponent(WorkspaceVariantTableEditor);
  const table = editor.debugElement.query(By.directive(TabTable));
  // Both events fire before any request is answered, so the second add finds no notebook yet and
  // has to wait for the creation that the first one started.
  for (const rowNumber of [1, 2]) table.triggerEventHandler('addToWorkspace', { rowNumber });
  // The adds must run to their end without the component, as when the user leaves the tab right
  // after the click.
  editor.destroy();

  const notebook = { id: 'W', samplePublicId: 'S' };
  await answer('POST', '/api-x/v1/workspace', notebook);
  await answer('GET', '/api-x/v1/workspace/W', notebook);
  await answer('POST', `${TABLE}/records/by-row-ids`, { records: [row(1), row(2)] });
  await answer('POST', '/api-x/v1/workspace/W/variants/all', notebook);
  // Fails if any request is still open, which a second POST for a notebook would be.
  TestBed.inject(HttpTestingController).verify();
  expect(toastr.info.mock.calls).toEqual([
    ['New notebook created for this sample.'],
    ['Adding 2 variants to the notebook…', undefined, LASTING],
  ]);
  expect(TestBed.inject(Router).url).toBe('/?workspace=W');
});

it('has the last chosen row ready for a closed details panel, whichever is answered last, and leaves it closed', async () => {
  const tab = { provide: EDITOR_TAB_DATA, useValue: editorTab('variant-table', 'SNV') };
  TestBed.configureTestingModule({ providers: [tab, LayoutStore, IgvStore] });
  await openTableTab();
  await answerPage(row(1), row(2));
  const view = TestBed.inject(WorkspaceViewStore);
  view.openDetails('of another file');
  // Taken as the baseline: following a row must not raise this number, while opening the details
  // may.
  const requests = view.detailsRequestId();

  const editor = TestBed.createComponent(WorkspaceVariantTableEditor);
  const table = editor.debugElement.query(By.directive(TabTable));
  for (const rowNumber of [1, 2]) table.triggerEventHandler('rowChosen', rowNumber);
  // The requests come in the order in which the rows were chosen. Answering the second one first
  // makes row 1 the late answer, which must not replace BRCA2 with TP53.
  const [first, second] = takeRequests('/records/by-row-id');
  second?.flush({ records: [{ ...row(2), gene: 'BRCA2' }] });
  await settle();
  first?.flush({ records: [{ ...row(1), gene: 'TP53' }] });
  await settle();
  expect(view.selectedDetailsProperties()).toContainEqual(expect.objectContaining({ value: 'BRCA2' }));
  expect([TestBed.inject(LayoutStore).rightPanelVisible(), view.detailsRequestId()]).toEqual([false, requests]);
});

it('counts the whole file as soon as it is in the table, also while the page still shows its first rows', async () => {
  const tab = { provide: EDITOR_TAB_DATA, useValue: editorTab('variant-table', 'SNV') };
  TestBed.configureTestingModule({ providers: [tab, LayoutStore, IgvStore] });
  const { data } = await openTableTab();
  // The search answers from the first 1000 rows only, so the count has to name that limit.
  await answer('POST', `${TABLE}/records/search`, { records: [row(1)], firstRows: 1000 });
  TestBed.createComponent(TabTable);
  await settle();
  const counted = () => textOf('[aria-label="Rows shown"]');
  expect(counted()).toEqual(['1 - 1 of 1 in the first 1000 rows']);

  const status = {
    importId: 'i',
    state: 'READY',
    databaseId: 'file',
    cacheReady: true,
    rowsMaterialized: 5000,
  } as const;
  TestBed.inject(WorkspaceViewStore).upsertLocalImportStatus(status);
  // Not awaited, because this search stays unanswered here: the page keeps its one row while the
  // total already comes from the 5000 rows of the status.
  void data.fetchRecords();
  await settle();
  expect(counted()).toEqual(['1 - 1 of 5000']);
});
