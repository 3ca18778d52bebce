/*
 * Runs the store against a simulated HTTP backend and checks what it sends, in which order, and
 * what it shows meanwhile. Each test starts with workspace A read at revision 7, holding v1 and
 * v2, and with the context of its sample loaded. `answer` replies to one expected request and
 * yields the body that was sent, so the sequence of these calls is also the request order that a
 * test demands.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ATTEMPT_HEADER } from '#shared/api/submission';
import type { VariantTier } from '#shared/enumerations';
import type { Workspace, WorkspaceVariant } from '#shared/workspace';
import { expectRequest, provideTestApi } from '../../frame/api/api.fixture';
import { answer, rendered } from '../../screen.fixture';
import { WorkspaceStore } from './workspace-store';

const BASE = '/api-x/v1/workspace';
const actor = { userPublicId: '', displayName: 'Anonymous' };

const variant = (id: string): WorkspaceVariant => ({
  id,
  variantRef: { type: 'NUCLEAR_SNV', sourceId: 's', variantId: id },
});
/**
 * There is no revision unless a test adds one. The session then compares by identity, so a reply
 * built here replaces the held record even if its content is the same.
 */
const record = (id: string, ...variants: string[]): Workspace => ({
  id,
  status: 'DRAFT',
  samplePublicId: `sample-${id}`,
  variants: variants.map(variant),
});

describe('WorkspaceStore', () => {
  let store: WorkspaceStore;
  const handleError = vi.fn();
  // Reads the record with the waiting changes laid over it, so a test can see a write before its
  // answer.
  const keys = () => store.heldVariants().map(({ variantRef }) => variantRef.variantId);
  const add = (key: string) => store.addVariant('s', key, {}, 'NUCLEAR_SNV');

  beforeEach(async () => {
    handleError.mockClear();
    TestBed.configureTestingModule({
      providers: [provideTestApi(), WorkspaceStore, { provide: ErrorHandler, useValue: { handleError } }],
    });
    store = TestBed.inject(WorkspaceStore);
    store.setWorkspaceContext({ workspaceId: 'A' });
    await answer('GET', `${BASE}/A`, { ...record('A', 'v1', 'v2'), revision: 7 });
    // This request exists only because the record has arrived: the sample id comes from its
    // `samplePublicId`. The two answers cannot be swapped.
    await answer('GET', '/api-x/v1/sample/sample-A/analysis-context', {
      evidenceSources: [
        { type: 'CRAM', fileRef: { location: 'runs/a.cram' } },
        { type: 'BAM' },
        { type: 'BED', fileRef: { location: 'a.bed' } },
      ],
    });
  });

  it('finds the alignments of the sample', () => {
    // Only one of the three sources is left: the BAM has no `fileRef`, and the BED is not an
    // alignment.
    expect(store.bamFiles()).toEqual([
      { location: 'runs/a.cram', sourceId: '', fileType: 'CRAM', displayName: 'a.cram', samplePublicId: 'sample-A' },
    ]);
  });

  it('holds nothing of the last workspace while the next one loads or after it failed, whatever still arrives', async () => {
    const saving = store.updateReportText('of A');
    store.setWorkspaceContext({ workspaceId: 'B' });
    const held = () => [store.workspace(), store.sampleId(), store.sampleAnalysisContext()];
    expect(held()).toEqual([null, '', null]);

    // The late answer lands in the session of A, which the store no longer reads.
    await answer('PUT', `${BASE}/A/report/text`, record('A'));
    await saving;
    await answer('GET', `${BASE}/B`, {}, 500);
    expect(held()).toEqual([null, '', null]);
    // The single report is for the failed load of B; the write to A was stored.
    expect(handleError).toHaveBeenCalledOnce();
    expect(store.isLoading()).toBe(false);
  });

  it('drops a slow record and a slow context of a workspace that was left', async () => {
    store.setWorkspaceContext({ workspaceId: 'B' });
    await answer('GET', `${BASE}/B`, record('B'));
    store.setWorkspaceContext({ workspaceId: 'C' });
    store.setWorkspaceContext({ workspaceId: 'D' });
    // Each session has its own queue, so the request for D goes out although C is still
    // unanswered.
    await answer('GET', `${BASE}/D`, record('D'));
    await answer('GET', `${BASE}/C`, record('C'));
    await answer('GET', '/api-x/v1/sample/sample-B/analysis-context', {});
    // The context is null because the one for sample-D has not been answered, and the one for
    // sample-B no longer matches the sample id.
    expect([store.workspace()?.id, store.sampleId(), store.sampleAnalysisContext()]).toEqual(['D', 'sample-D', null]);
  });

  it('sends one write at a time, and shows the waiting ones all along', async () => {
    const writes = [add('v3'), add('v4')];
    // Both additions are laid over the record within the call itself, before a request is
    // answered.
    expect(keys()).toEqual(['v1', 'v2', 'v3', 'v4']);
    const first = await answer('POST', `${BASE}/A/variants`, record('A', 'v1', 'v2', 'v3'));
    expect(first).toMatchObject({
      workspaceId: 'A',
      actor,
      variant: { currentTier: 'TIER_NA', variantRef: { variantId: 'v3' } },
    });
    // The answer already holds v3, and its provisional entry goes as that request ends. So v3
    // appears once, while v4 is still laid over the record.
    expect(keys()).toEqual(['v1', 'v2', 'v3', 'v4']);
    await answer('POST', `${BASE}/A/variants`, record('A', 'v1', 'v2', 'v3', 'v4'));
    await Promise.all(writes);
    expect(keys()).toEqual(['v1', 'v2', 'v3', 'v4']);
  });

  it('takes back only the change that failed', async () => {
    const outcomes = Promise.allSettled([store.removeVariant('v1'), store.removeVariant('v2'), add('v3')]);
    expect(keys()).toEqual(['v3']);
    const body = await answer('DELETE', `${BASE}/A/variants/v1`, {}, 500);
    expect(body).toEqual({ workspaceId: 'A', variantId: 'v1', hardDelete: false, revision: 7, actor });
    // Only the removal of v1 is dropped. The other two are applied to the saved v1 and v2 again:
    // without v2 and with v3, that gives v1 and v3.
    expect(keys()).toEqual(['v1', 'v3']);
    await answer('DELETE', `${BASE}/A/variants/v2`, record('A', 'v1'));
    await answer('POST', `${BASE}/A/variants`, {}, 500);
    expect(keys()).toEqual(['v1']);
    expect((await outcomes).map(({ status }) => status)).toEqual(['rejected', 'fulfilled', 'rejected']);
  });

  it('shows what a colleague has done, after a refusal and when the window gets the focus', async () => {
    // The expectation is attached now but awaited after the GET, since a 409 makes the session
    // read the notebook again before the write rejects.
    const refusal = expect(store.moveToFinal()).rejects.toThrow();
    const signed = await answer('POST', `${BASE}/A/move-to-final`, {}, 409);
    expect(signed).toMatchObject({ revision: 7 });
    await answer('GET', `${BASE}/A`, { ...record('A', 'v1'), revision: 8 });
    await refusal;
    expect(keys()).toEqual(['v1']);

    const shown = store.workspace();
    window.dispatchEvent(new Event('focus'));
    await answer('GET', `${BASE}/A`, { ...record('A', 'v1'), revision: 8 });
    // Same revision and same files count as unchanged, so the signal keeps the old object and
    // nothing that depends on it is computed again.
    expect(store.workspace()).toBe(shown);
    window.dispatchEvent(new Event('focus'));
    await answer('GET', `${BASE}/A`, { ...record('A', 'v1'), revision: 9, status: 'FINAL' });
    expect(store.workspace()?.status).toBe('FINAL');
    window.dispatchEvent(new Event('focus'));
    await answer('GET', `${BASE}/A`, {}, 503);
    // A failed refresh keeps the last record; `hasLoadFailed` is set by a first load, not by this.
    expect([store.workspace()?.status, store.hasLoadFailed()]).toEqual(['FINAL', false]);
  });

  it('counts a tier that is still on its way as seen, since the screen shows it', async () => {
    const change = (newTier: VariantTier) => store.changeVariantTier({ variantId: 'v1', newTier });
    const changes = [change('TIER_1'), change('TIER_2')];
    const path = `${BASE}/A/variants/v1/tier`;
    expect(await answer('PUT', path, record('A', 'v1'))).toMatchObject({ seen: { newTier: 'TIER_NA' } });
    // The second request is built while the first is unanswered, from the record with TIER_1 laid
    // over it. The saved record alone would give TIER_NA.
    expect(await answer('PUT', path, record('A', 'v1'))).toMatchObject({ seen: { newTier: 'TIER_1' } });
    await Promise.all(changes);
  });

  // One addition goes to the single endpoint, two go to the one that takes them all together.
  it.each([
    ['variants', ['a']],
    ['variants/all', ['a', 'b']],
  ])('sends additions to %s again as the same attempt when their answer was lost', async (path, added) => {
    const adding = store.addVariants(
      's',
      added.map((key) => ({ key, snapshot: {}, type: 'NUCLEAR_SNV' })),
    );
    const nextAttempt = async () => {
      await rendered();
      return expectRequest('POST', `${BASE}/A/${path}`);
    };
    const lost = await nextAttempt();
    const attempt = lost.request.headers.get(ATTEMPT_HEADER);
    lost.error(new ProgressEvent('error'));
    const answered = await nextAttempt();
    // Without this check, two missing headers would both be null and pass as the same attempt.
    expect(attempt).toBeTruthy();
    expect(answered.request.headers.get(ATTEMPT_HEADER)).toBe(attempt);
    answered.flush(record('A', ...added));
    await adding;
  });

  // The third value is the tier that the next change must claim to replace. An `othersRevision`
  // that differs from the one on the screen means that somebody else has written, so the store
  // goes by what was shown before.
  it.each([
    ['their own lost change', undefined, 'TIER_1'],
    ["a colleague's", 9, 'TIER_NA'],
  ] as const)('replaces %s as far as the user knows of it', async (_, othersRevision, seen) => {
    const path = `${BASE}/A/variants/v1/tier`;
    const breakOff = async (method: string, url: string) => {
      await rendered();
      expectRequest(method, url).error(new ProgressEvent('error'));
    };
    const lost = expect(store.changeVariantTier({ variantId: 'v1', newTier: 'TIER_1' })).rejects.toThrow();
    await breakOff('PUT', path);
    // With the read lost as well, the session cannot tell whether the change was stored and marks
    // itself uncertain.
    await breakOff('GET', `${BASE}/A`);
    await lost;

    void store.changeVariantTier({ variantId: 'v1', newTier: 'TIER_2' });
    const variants = [{ ...variant('v1'), currentTier: 'TIER_1' }];
    // An uncertain session is read again before the next write. The tier is TIER_1 in both cases:
    // it counts as seen when `othersRevision` is still undefined, but with 9 the request names
    // TIER_NA from the older record.
    await answer('GET', `${BASE}/A`, { ...record('A'), variants, revision: 9, othersRevision });
    expect(await answer('PUT', path, record('A', 'v1'))).toMatchObject({ seen: { newTier: seen } });
  });

  it.each([
    ['stored', 200],
    ['refused', 500],
  ])('signs what was read once the last change has ended, and nothing after one that was %s', async (_, status) => {
    const change = store.changeVariantTier({ variantId: 'v1', newTier: 'TIER_1' }).catch(() => undefined);
    // The revision to sign is fixed in this call, while the tier change is still under way.
    const signature = store.moveToFinal().then(
      () => 200,
      () => 500,
    );
    await answer('PUT', `${BASE}/A/variants/v1/tier`, { ...record('A', 'v1'), revision: 9 }, status);
    await change;
    if (status === 200) {
      const sent = await answer('POST', `${BASE}/A/move-to-final`, record('A'));
      // It stays 7 although the stored change brought revision 9, because 7 is what the user had
      // read.
      expect(sent).toMatchObject({ revision: 7 });
    }
    expect(await signature).toBe(status);
    // Fails if a request is left open, which proves that no signature was sent after the refused
    // change.
    TestBed.inject(HttpTestingController).verify();
  });

  it('sends the ids of the path, whatever the action names', async () => {
    void store.changeVariantTier({ workspaceId: 'other', variantId: 'a/b', newTier: 'TIER_1', actor });
    // The slash is encoded in the path but not in the body, and the `other` workspace of the
    // action gives way to A.
    expect(await answer('PUT', `${BASE}/A/variants/a%2Fb/tier`, record('A'))).toMatchObject({
      workspaceId: 'A',
      variantId: 'a/b',
    });
  });

  it('writes nothing without a workspace, and creates none without a sample', async () => {
    store.setWorkspaceContext({ workspaceId: null });
    // Without a session these resolve without sending a request, whereas creating a workspace
    // rejects because clearing the context has emptied the sample id too.
    await Promise.all([add('v3'), store.archive(), store.addFile({ location: 'x' }, 'PNG')]);
    await expect(store.createWorkspace()).rejects.toThrow('Cannot create workspace: no sampleId set');
    TestBed.inject(HttpTestingController).verify();
  });
});
