/*
 * Drives VariantStore through a real table tab and workspace store, with the server's answers
 * given by hand. Most tests start from onSecondPage, begin an add or a removal without awaiting
 * it, answer the requests in the order they are sent, and only then await the outcome. Awaiting
 * the command first would hang, as it waits for those answers. A closing http.verify() fails on a
 * request nobody expected, which is how the tests show that nothing more was read or written.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import type { WorkspaceVariant } from '#shared/workspace';
import { settle } from '../../frame/api/api.fixture';
import { answer, answeredRequest } from '../../screen.fixture';
import { WorkspaceStore } from '../record/workspace-store';
import { WorkspaceViewStore } from '../view/workspace-view-store';
import { answerPage, openTableTab, row, TABLE } from './table-tab.fixture';
import { VariantStore } from './variant-store';

const FULL_ROW = `${TABLE}/records/by-row-id`;
const VARIANTS = '/api-x/v1/workspace/W/variants';
/**
 * This reference matches the key of row 1, so a workspace holding such an entry holds that row.
 */
const held = (id: string, isRemoved = false) => ({
  id,
  isRemoved,
  variantRef: { sourceId: 'source', variantId: '{"chrom":"chr1","pos":"100"}' },
});

/** Row 1 was on the first page; row 2 is on screen. */
async function onSecondPage(variants: object[] = []) {
  // The workspace is answered before the pages. Row 1 leaves the screen when the offset moves to
  // 100, yet the store must still find it by its id.
  const { data, toastr } = await openTableTab();
  const workspace = TestBed.inject(WorkspaceStore);
  workspace.setWorkspaceContext({ workspaceId: 'W' });
  await answer('GET', '/api-x/v1/workspace/W', { id: 'W', variants });
  await answerPage(row(1));
  void data.updateStructuredQuery({ offset: 100 });
  await answerPage(row(2));
  return { data, toastr, workspace, store: TestBed.inject(VariantStore), http: TestBed.inject(HttpTestingController) };
}

describe('VariantStore', () => {
  it('adds a row of another page from its full record, once however often it is asked', async () => {
    const { store, http } = await onSecondPage();
    const status = {
      importId: 'i',
      state: 'READY',
      rowsMaterialized: 2,
      databaseId: 'file',
      genomeBuild: 'hg19',
    } as const;
    TestBed.inject(WorkspaceViewStore).upsertLocalImportStatus(status);

    // Both calls fall into the same turn and are gathered into one batch. They share a key, so the
    // row is read and stored once, with the tier and comment of the first.
    const adds = [store.addVariantToWorkspace(1, 'TIER_2', 'look'), store.addVariantToWorkspace(1)];
    // The import's status goes away while the add still waits. The genome below is hg19 all the
    // same, because the file's details were taken at the first call.
    TestBed.inject(WorkspaceViewStore).removeLocalImportStatus('i');
    const fetched = await answeredRequest('POST', FULL_ROW, { records: [{ ...row(1), gene: 'TP53' }] });
    const { body } = await answeredRequest('POST', VARIANTS, { id: 'W', variants: [held('v')] });
    await Promise.all(adds);

    // The row is asked for by its id, and the offset of 100 of the page on screen must not go
    // along.
    expect([fetched.params.get('rowId'), fetched.body.offset]).toEqual(['1', undefined]);
    expect(body).toMatchObject({
      initialTier: 'TIER_2',
      initialComment: 'look',
      variant: { variantRef: held('v').variantRef, variantSnapshot: { gene: { symbol: 'TP53' }, genome: 'hg19' } },
    });
    http.verify();
  });

  it('reads and stores the rows of a bulk command together, and asks before the page goes meanwhile', async () => {
    const { store, http } = await onSecondPage();
    // dispatchEvent returns false once a listener has prevented the default, which works only on a
    // cancelable event. So true means that leaving the page is being held up.
    const isHeldBack = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));
    const adds = Promise.allSettled([1, 2, 1].map((rowId) => store.addVariantToWorkspace(rowId)));
    // The doubled row 1 is asked for once. The records come back in the other order, and the check
    // of the additions below still expects 100 before 200.
    const { body: read } = await answeredRequest('POST', `${TABLE}/records/by-row-ids`, { records: [row(2), row(1)] });
    expect([read, isHeldBack()]).toEqual([{ rowIds: [1, 2] }, true]);
    const { body: stored } = await answeredRequest('POST', `${VARIANTS}/all`, { id: 'W', variants: [held('v')] });
    expect(stored.additions.map(({ variant }: { variant: WorkspaceVariant }) => variant.variantRef.variantId)).toEqual([
      '{"chrom":"chr1","pos":"100"}',
      '{"chrom":"chr1","pos":"200"}',
    ]);
    expect((await adds).map(({ status }) => status)).toEqual(['fulfilled', 'fulfilled', 'fulfilled']);
    expect(isHeldBack()).toBe(false);
    http.verify();
  });

  // Row 1 is missing from the answer and fails alone. One row is left, so it goes to the single
  // address and not to the bulk one. That answer also makes the notebook final, so the next add is
  // refused before anything is sent.
  it('adds the other rows when one of them is gone, and refuses at once in a closed notebook', async () => {
    const { store, http } = await onSecondPage();
    const adds = Promise.allSettled([1, 2].map((rowId) => store.addVariantToWorkspace(rowId)));
    await answer('POST', `${TABLE}/records/by-row-ids`, { records: [row(2)] });
    await answer('POST', VARIANTS, { id: 'W', status: 'FINAL', variants: [] });
    expect((await adds).map(({ status }) => status)).toEqual(['rejected', 'fulfilled']);

    await expect(store.addVariantToWorkspace(1)).rejects.toThrow('This notebook is final');
    http.verify();
  });

  it('says which tier stays when a colleague was quicker', async () => {
    const { store, toastr } = await onSecondPage();
    const add = store.addVariantToWorkspace(1, 'TIER_1', 'look');
    await answer('POST', FULL_ROW, { records: [row(1)] });
    // The add asked for TIER_1 and the stored variant comes back with TIER_4, and this difference
    // sets off the message.
    await answer('POST', VARIANTS, { id: 'W', variants: [{ ...held('v'), currentTier: 'TIER_4' }] });
    await add;
    expect(toastr.info).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('another tier, which stays'));
  });

  it('gives a variant that is held already the tier and the comment of a second add', async () => {
    const { store, http } = await onSecondPage([held('v')]);
    const add = store.addVariantToWorkspace(1, 'TIER_1', 'again');
    const record = { id: 'W', variants: [held('v')] };
    expect(await answer('PUT', `${VARIANTS}/v/tier`, record)).toMatchObject({ newTier: 'TIER_1' });
    expect(await answer('POST', `${VARIANTS}/v/comments`, record)).toMatchObject({ commentText: 'again' });
    await add;
    // No tier and a blank comment leave nothing to change, so no request may follow.
    await store.addVariantToWorkspace(1, 'TIER_NA', ' ');
    http.verify();
  });

  it('removes the entry of a row of another page that is not removed already', async () => {
    // Both entries refer to row 1, and the removed one comes first. Taking the first match would
    // delete the wrong entry.
    const { store } = await onSecondPage([held('old', true), held('new')]);
    const removal = store.removeVariantFromWorkspace(1);
    await answer('DELETE', `${VARIANTS}/new`, { id: 'W', variants: [] });
    await removal;
  });

  // The second answer carries the row number that was asked for but the identity of row 3, so only
  // the comparison of the variant keys can tell.
  it.each([
    ['no row', [], 'no longer in the table'],
    ['another row', [{ ...row(3), _row_number: 2 }], 'has changed'],
  ])('refuses when the server answers with %s', async (_, records, reason) => {
    const { store, http } = await onSecondPage();
    // The expectation is attached before the answer arrives, so that the rejection finds a handler
    // waiting.
    const refusal = expect(store.addVariantToWorkspace(2)).rejects.toThrow(reason);
    await answer('POST', FULL_ROW, { records });
    await refusal;
    http.verify();
  });

  it('does not take a row number of one database for a row of the next', async () => {
    const { data, store } = await onSecondPage();
    // Row numbers belong to one database, so the switch has to forget the rows shown so far, even
    // before the new ones arrive.
    void data.switchDatabase('region');
    await expect(store.addVariantToWorkspace(2)).rejects.toThrow('no longer in the table');
  });

  it('writes nothing to a workspace whose record could not be loaded', async () => {
    const { store, workspace, http } = await onSecondPage();
    // The failed load is reported to the ErrorHandler, which is silenced here because the failure
    // is intended.
    vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    workspace.setWorkspaceContext({ workspaceId: 'other' });
    await answer('GET', '/api-x/v1/workspace/other', {}, 500);
    await expect(store.addVariantToWorkspace(2)).rejects.toThrow('not open');
    http.verify();
  });

  it('adds nothing to a workspace that was opened after the click', async () => {
    const { store, workspace, http } = await onSecondPage();
    const outcomes = Promise.allSettled([store.addVariantToWorkspace(1), store.addVariantToWorkspace(2)]);
    // Lets the gathered batch start and send its read before the workspace changes. The check
    // after the read then finds another workspace than that of the click, and both adds are
    // rejected with nothing stored.
    await settle();
    workspace.setWorkspaceContext({ workspaceId: 'other' });
    await answer('GET', '/api-x/v1/workspace/other', { id: 'other' });
    await answer('POST', `${TABLE}/records/by-row-ids`, { records: [row(1), row(2)] });
    expect((await outcomes).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
    http.verify();
  });
});
