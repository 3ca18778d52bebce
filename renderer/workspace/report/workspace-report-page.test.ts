/*
 * Drives the report page through its buttons, texts and list of states, and answers by hand the
 * HTTP requests that follow. Each answer has to come in the order in which the page waits for it,
 * as some requests are sent after another has ended. Many cases turn on two numbers of a
 * workspace: `revision`, which a save raises, and `othersRevision`, the last one that somebody
 * else has caused. A signature carries the revision that its signer has read.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, describe, expect, it, vi } from 'vitest';
import type { Workspace } from '#shared/workspace';
import { expectRequest } from '../../frame/api/api.fixture';
import { CopyService } from '../../frame/browser/copy-service';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import {
  ACTOR,
  notebook,
  openNotebook,
  provideNotebook,
  screenOf,
  variantIn,
  WORKSPACE_PATH,
} from '../../notebook/notebook.fixture';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { answer, answeredRequest, rendered } from '../../screen.fixture';
import { WorkspaceReportPage } from './workspace-report-page';

/**
 * APC comes first and NF1, a CNV, second, so index 1 of a repeated button means NF1. `fields`
 * replaces whole top-level entries: `report: {}` leaves a report without variants.
 */
const reported = (fields: Partial<Workspace> = {}) =>
  notebook({
    variants: [variantIn('APC'), variantIn('NF1', {}, { variantType: 'NUCLEAR_CNV', variantDisplay: '17:1-9' })],
    report: { variants: [{ variantId: 'apc' }, { variantId: 'nf1' }] },
    ...fields,
  });

/**
 * TestBed refuses providers once something was injected, so they are configured first; a test that
 * brings its own adds them before it calls this. The empty `FileExporter` merely satisfies the
 * injection.
 */
async function open(workspace = reported()) {
  const toasts = provideNotebook();
  TestBed.configureTestingModule({ providers: [{ provide: FileExporter, useValue: {} }] });
  await openNotebook(workspace);
  const screen = screenOf(TestBed.createComponent(WorkspaceReportPage));
  await rendered();
  return { ...screen, toasts };
}

describe('the report', () => {
  // The last used template is kept in `localStorage` and would decide which one the next test is
  // offered.
  afterEach(() => localStorage.clear());

  // After the 403 the list falls back from FINAL to the stored REVIEW. After a success it follows
  // the answer: the stored ARCHIVED appears as ARCHIVE, in a disabled list and without the buttons
  // for editing.
  it('shows the status of the record, not the one that was picked', async () => {
    const screen = await open(reported({ status: 'REVIEW' }));
    await screen.enter('select', 'FINAL');
    await answer('POST', `${WORKSPACE_PATH}/move-to-final`, { detail: 'Not yours' }, 403);
    expect(screen.value('select')).toBe('REVIEW');
    expect(screen.toasts()).toEqual(['error: Status not changed: Not yours']);

    await screen.enter('select', 'DRAFT');
    expect(await answer('PUT', `${WORKSPACE_PATH}/status`, reported())).toMatchObject({
      status: 'DRAFT',
      actor: ACTOR,
    });
    expect(screen.value('select')).toBe('DRAFT');

    await screen.enter('select', 'ARCHIVE');
    await answer('POST', `${WORKSPACE_PATH}/archive`, reported({ status: 'ARCHIVED' }));
    expect(screen.value('select:disabled')).toBe('ARCHIVE');
    expect(['Edit Summary', 'Edit comment', 'Remove from report'].flatMap(screen.buttons)).toEqual([]);
  });

  // Opening the list keeps what counts as read at that moment, revision 7, although 8 arrives
  // under the open list. The first signature therefore sends 7. Choosing a state gives up what was
  // kept, so the second, made without a new `pointerdown`, sends 8.
  it('signs what was read, though the click that returned to the window brings another report', async () => {
    const screen = await open(reported({ revision: 7 }));
    const sign = async () => {
      await screen.enter('select', 'FINAL');
      return answer('POST', `${WORKSPACE_PATH}/move-to-final`, {}, 500);
    };
    window.dispatchEvent(new Event('focus'));
    screen.root.querySelector('select')?.dispatchEvent(new Event('pointerdown'));
    await answer('GET', WORKSPACE_PATH, reported({ revision: 8, othersRevision: 8 }));
    expect(screen.toasts()).toEqual([expect.stringContaining('has changed since you read it')]);
    expect(await sign()).toMatchObject({ revision: 7, subject: { patientSex: 'Unknown' } });
    expect(await sign()).toMatchObject({ revision: 8 });
  });

  // In both rows the notebook ends at revision 9, with 8 as the last change by others. Neither way
  // of getting there raises what counts as read, so two signatures send 7. The second refusal
  // names 8, and min(8, 9) makes 8 the next one sent.
  it.each([
    ['stored', reported({ revision: 9, othersRevision: 8 }), 200],
    ['refused', { now: { reportText: 'Theirs' } }, 409],
  ])(
    'counts nothing as read that came with a save of the own, %s, until a signature was refused for it',
    async (_, saved, status) => {
      const screen = await open(reported({ revision: 7, othersRevision: 7 }));
      const sign = async (answered: number) => {
        await screen.enter('select', 'FINAL');
        return answer('POST', `${WORKSPACE_PATH}/move-to-final`, { now: { revision: 8 } }, answered);
      };
      await screen.press('Edit Summary');
      await screen.enter('textarea', 'Mine');
      await screen.press('Save Summary');
      await answer('PUT', `${WORKSPACE_PATH}/report/text`, saved, status);
      const now = reported({ revision: 9, othersRevision: 8 });
      // A refused save is followed by a fresh read of the notebook, and its text stays unsaved;
      // without Cancel it would block the signatures below.
      if (status === 409) await answer('GET', WORKSPACE_PATH, now);
      if (status === 409) await screen.press('Cancel');

      expect(await sign(500)).toMatchObject({ revision: 7 });
      expect(await sign(409)).toMatchObject({ revision: 7 });
      // Somebody has changed more than the refusal names.
      await answer('GET', WORKSPACE_PATH, now);
      expect(await sign(500)).toMatchObject({ revision: 8 });
    },
  );

  // The refusal names revision 8, but the read that should bring it breaks off and the screen
  // stays at 7: min(8, 7) keeps 7. Once 8 is both told and shown, the third signature sends it.
  it('never counts as read what a refusal has told and the screen does not show', async () => {
    const screen = await open(reported({ revision: 7, othersRevision: 7 }));
    const sign = async (status: number) => {
      await screen.enter('select', 'FINAL');
      return answer('POST', `${WORKSPACE_PATH}/move-to-final`, { now: { revision: 8 } }, status);
    };
    await sign(409);
    expectRequest('GET', WORKSPACE_PATH).error(new ProgressEvent('error'));
    await rendered();
    expect(await sign(409)).toMatchObject({ revision: 7 });
    await answer('GET', WORKSPACE_PATH, reported({ revision: 8, othersRevision: 8 }));
    expect(await sign(500)).toMatchObject({ revision: 8 });
  });

  // Each try reads the notebook first. The 503 leaves open whether anything changed, so nothing is
  // copied. The second try finds 8 from others against 7 as read and is refused, but 8 counts as
  // read from then on, and the third try copies.
  it('gives no text away that others have changed since it was read, until that is read', async () => {
    const screen = await open(reported({ revision: 7, othersRevision: 7 }));
    const copied: string[] = [];
    // The text can come as a promise that is rejected when the check of the report fails; `copied`
    // records it only once it is fulfilled.
    vi.spyOn(TestBed.inject(CopyService), 'copyToClipboard').mockImplementation(async (text) =>
      Promise.resolve(text).then(
        (known) => copied.push(known) > 0,
        () => false,
      ),
    );
    await screen.press('Text');
    const copy = async (now: object, status = 200) => {
      await screen.press('Copy Text');
      await answer('GET', WORKSPACE_PATH, now, status);
      return [screen.toasts().join(), copied.length];
    };
    const changed = reported({ revision: 8, othersRevision: 8, report: { variants: [{ variantId: 'nf1' }] } });
    expect(await copy({}, 503)).toEqual([expect.stringContaining('Please try again.'), 0]);
    expect(await copy(changed)).toEqual([expect.stringContaining('This report has changed. Read it, then try'), 0]);
    expect(await copy(changed)).toEqual(['success: Copied to clipboard', 1]);
    expect(copied[0]).not.toContain('APC');
  });

  // What was read outlives the page. The first visit leaves 7; an own change with `othersRevision`
  // still 7 passes in silence, as 7 is not above 7, and the second visit leaves 8. Then
  // `othersRevision` 9 is above 8, and the third visit tells of it.
  it('tells whoever opens the report again what a save on another tab has brought', async () => {
    const toasts = provideNotebook();
    TestBed.configureTestingModule({ providers: [{ provide: FileExporter, useValue: {} }] });
    await openNotebook(reported({ revision: 7, othersRevision: 7 }));
    const visit = async () => {
      const fixture = TestBed.createComponent(WorkspaceReportPage);
      await rendered();
      fixture.destroy();
      return toasts();
    };
    const tier = (revision: number, othersRevision: number) => {
      void TestBed.inject(WorkspaceStore).changeVariantTier({ variantId: 'apc', newTier: 'TIER_1' });
      return answer('PUT', `${WORKSPACE_PATH}/variants/apc/tier`, reported({ revision, othersRevision }));
    };
    expect(await visit()).toEqual([]);
    await tier(8, 7);
    expect(await visit()).toEqual([]);
    await tier(10, 9);
    expect(await visit()).toEqual([expect.stringContaining('has changed since you read it')]);
  });

  // The POST breaks off, so the notebook is read to find out whether the signature was stored.
  // FINAL proves it and needs no message, REVIEW disproves it, and where that read fails too, the
  // toast says `perhaps`.
  it.each([
    ['the notebook says so', 'FINAL', []],
    [
      'the notebook says otherwise',
      'REVIEW',
      ['error: Status not changed: The server did not answer. Please try again.'],
    ],
    ['nobody knows', undefined, [expect.stringContaining('error: Status perhaps not changed')]],
  ] as const)('says what has become of a signature whose answer was lost: %s', async (_, found, toasts) => {
    const screen = await open(reported({ status: 'REVIEW' }));
    const breakOff = async (method: string, path: string) => {
      expectRequest(method, path).error(new ProgressEvent('error'));
      await rendered();
    };
    await screen.enter('select', 'FINAL');
    await breakOff('POST', `${WORKSPACE_PATH}/move-to-final`);
    if (found) await answer('GET', WORKSPACE_PATH, reported({ status: found }));
    else await breakOff('GET', WORKSPACE_PATH);
    expect([screen.value('select'), screen.toasts()]).toEqual([found ?? 'REVIEW', toasts]);

    // The next return to the window settles what was still open. In the third row the notebook
    // turns out to be FINAL, which is not announced.
    window.dispatchEvent(new Event('focus'));
    await answer('GET', WORKSPACE_PATH, reported({ status: 'FINAL', revision: 8 }));
    expect(screen.value('select:disabled')).toBe('FINAL');
    if (!found) expect(screen.toasts()).toEqual([]);
  });

  // A 503 does not prove that the notebook is gone, so no alert appears. After the 404 the list is
  // disabled at the last known status, while the open text area stays, read-only.
  it('takes no edits of a notebook that is no longer there, and leaves what was typed to be copied', async () => {
    const screen = await open();
    await screen.press('Edit Summary');
    await screen.enter('textarea', 'Half a thought');
    window.dispatchEvent(new Event('focus'));
    await answer('GET', WORKSPACE_PATH, {}, 503);
    expect(screen.texts('[role=alert]')).toEqual([]);
    window.dispatchEvent(new Event('focus'));
    await answer('GET', WORKSPACE_PATH, {}, 404);
    expect(screen.texts('[role=alert]').join()).toContain('no longer shared');
    expect([screen.value('select:disabled'), screen.value('textarea:read-only')]).toEqual(['DRAFT', 'Half a thought']);
    expect(screen.buttons('Edit comment')).toEqual([]);
  });

  // The window gets its focus back while the DELETE is still on its way, and the comparison has to
  // wait for it. The answer has revision 8 but `othersRevision` 7, which is not above the 7 that
  // was read.
  it('does not tell the reader of a change of their own that ended while they were away', async () => {
    const screen = await open(reported({ revision: 7 }));
    await screen.press('Remove from report', 1);
    window.dispatchEvent(new Event('focus'));
    const changed = reported({ othersRevision: 7, revision: 8 });
    await answer('DELETE', `${WORKSPACE_PATH}/report/variants/nf1`, changed);
    await answer('GET', WORKSPACE_PATH, changed);
    expect(screen.toasts()).toEqual(['warning: Variant removed from report']);
  });

  // The last button of its kind is pressed, for the comments that of NF1. The unsaved text stops
  // the choice before a request is made. Emptying the field leaves nothing unsaved, and the same
  // choice goes through.
  it.each([
    ['FINAL', 'Edit Summary', 'the summary', 'move-to-final'],
    ['ARCHIVE', 'Edit comment', 'the comment on NF1', 'archive'],
  ])('refuses %s while a text has unsaved changes', async (status, edit, text, request) => {
    const screen = await open();
    await screen.press(edit, screen.buttons(edit).length - 1);
    await screen.enter('textarea', 'A correction');
    await screen.enter('select', status);
    TestBed.inject(HttpTestingController).expectNone(({ url }) => url.endsWith(request));
    expect(screen.toasts()).toEqual([expect.stringContaining(text)]);

    await screen.enter('textarea', '');
    await screen.enter('select', status);
    await answer('POST', `${WORKSPACE_PATH}/${request}`, reported());
  });

  // Male appears on the screen without a return to the window, so it has not been counted as read.
  // The ID `S1` must be that of the notebook's sample, otherwise the page would not hold on to the
  // facts it showed first.
  it('signs the facts of the patient that were read, not those that came since', async () => {
    const record = signal({ summary: { publicId: 'S1' }, sex: 'Female' });
    const sample = { record, publicId: () => 'S1', readAgain: async () => undefined };
    TestBed.configureTestingModule({ providers: [{ provide: SamplePublicService, useValue: sample }] });
    const screen = await open();
    record.set({ summary: { publicId: 'S1' }, sex: 'Male' });
    await rendered();
    await screen.enter('select', 'FINAL');
    const sent = await answer('POST', `${WORKSPACE_PATH}/move-to-final`, {}, 500);
    expect(sent).toMatchObject({ subject: { patientSex: 'Female' } });
  });

  // Gone from the notebook, the variant's text is frozen; gone from the report alone, it can still
  // be edited. Either way the card stays while its draft is unsent: it is left out of the count,
  // blocks the signature and goes with Cancel.
  it.each([
    ['notebook', { variants: [variantIn('APC'), variantIn('NF1', { isRemoved: true })] }, true],
    ['report', {}, false],
  ])(
    'keeps the comment that is being written on a variant that a colleague takes out of the %s',
    async (_, left, isFrozen) => {
      const screen = await open();
      await screen.press('Edit comment', 1);
      await screen.enter('textarea', 'Whole gene');
      window.dispatchEvent(new Event('focus'));
      await answer('GET', WORKSPACE_PATH, reported({ ...left, report: { variants: [{ variantId: 'apc' }] } }));
      expect(screen.texts('app-report-cards .tag')).toContain('Removed');
      expect([screen.value('textarea'), screen.value('textarea:read-only')]).toEqual([
        'Whole gene',
        isFrozen ? 'Whole gene' : undefined,
      ]);
      expect(screen.text()).toContain('Showing 1 variants');
      await screen.enter('select', 'FINAL');
      expect(screen.toasts().join()).toContain('the comment on NF1');
      await screen.press('Cancel');
      expect(screen.texts('app-report-cards')[0]).not.toContain('NF1');
    },
  );

  // The text has 599 characters, 50 times 12 less the trimmed space, so a shortened one would be
  // noticed. The second save names it in `seen`, the text that is being replaced.
  it("shows a colleague's whole text before it can be replaced", async () => {
    const screen = await open();
    await screen.press('Edit Summary');
    await screen.enter('textarea', 'Mine');
    await screen.press('Save Summary');
    const theirs = 'No finding. '.repeat(50).trim();
    await answer('PUT', `${WORKSPACE_PATH}/report/text`, { now: { reportText: theirs } }, 409);
    await answer('GET', WORKSPACE_PATH, reported({ report: { reportText: theirs } }));
    await screen.enter('textarea', 'Mine, still');
    expect(screen.texts('app-their-text').join()).toContain(theirs);
    await screen.press('Save Summary');
    const sent = await answer('PUT', `${WORKSPACE_PATH}/report/text`, reported());
    expect(sent).toMatchObject({ reportText: 'Mine, still', seen: { reportText: theirs } });
  });

  // FINAL is chosen while the save is unanswered, and a text on its way does not count as unsaved.
  // The 500 takes the first signature down with it; after the 200 the second one follows.
  it('becomes final right after its summary was saved, but not without it', async () => {
    const screen = await open();
    await screen.press('Edit Summary');
    await screen.enter('textarea', 'One finding');
    for (const status of [500, 200]) {
      await screen.press('Save Summary');
      await screen.enter('select', 'FINAL');
      expect(screen.toasts().join()).not.toContain('unsaved');
      await answer('PUT', `${WORKSPACE_PATH}/report/text`, reported(), status);
    }
    await answer('POST', `${WORKSPACE_PATH}/move-to-final`, reported({ status: 'FINAL' }));
    expect(screen.value('select:disabled')).toBe('FINAL');
  });

  // Of the two comments the last, `Fits the spots`, is offered. Using it makes a draft like a
  // typed text, which blocks the signature until it is saved. Under the status FINAL of the answer
  // nothing is offered any more.
  it("offers the notebook's last comment where the report has none, and signs nothing before it is saved", async () => {
    const commented = notebook({
      variants: [
        {
          ...variantIn('NF1'),
          comments: [
            { id: 'a', text: 'Seen' },
            { id: 'b', text: 'Fits the spots' },
          ],
        },
      ],
      report: { variants: [{ variantId: 'nf1' }] },
    });
    const screen = await open(commented);
    expect(screen.root.textContent).toContain('In the notebook: Fits the spots');
    await screen.press('Use this text');
    await screen.enter('select', 'FINAL');
    expect(screen.toasts()).toEqual([expect.stringContaining('the comment on NF1')]);
    await screen.press('Save');
    const sent = await answer('PUT', `${WORKSPACE_PATH}/report/variants/nf1/comment`, {
      ...commented,
      status: 'FINAL',
    });
    expect(sent).toMatchObject({ commentText: 'Fits the spots' });
    expect(screen.buttons('Use this text')).toEqual([]);
  });

  // The typed text has to survive the change from cards to table and back. The field stays open
  // until the answer has come, as the save could still fail.
  it('keeps an open comment through another view, and closes it when it is stored', async () => {
    const screen = await open();
    await screen.press('Edit comment', 1);
    await screen.enter('textarea', 'Whole gene');
    await screen.press('Table');
    await screen.press('Cards');
    await screen.press('Save');
    expect(screen.value('textarea')).toBe('Whole gene');
    const sent = await answer('PUT', `${WORKSPACE_PATH}/report/variants/nf1/comment`, reported());
    expect(sent).toMatchObject({ commentText: 'Whole gene' });
    expect(screen.value('textarea')).toBeUndefined();
    expect(screen.toasts()).toEqual(['success: Comment saved']);
  });

  // APC is removed from the notebook in each row and is not counted. Without genes no second
  // sentence follows, and `trim` takes away the space that would have joined it.
  it.each([
    [['NF1', 'TP53'], '2 variants in the notebook, none of them in the report yet.'],
    [['NF1'], '1 variant in the notebook, not in the report yet.'],
    [[], ''],
  ])('tells an empty report from an empty notebook: %j', async (genes, text) => {
    const removed = variantIn('APC', { isRemoved: true });
    const screen = await open(reported({ variants: [...genes.map((gene) => variantIn(gene)), removed], report: {} }));
    for (const view of ['Cards', 'Table']) {
      await screen.press(view);
      const emptyText = 'No variants selected in workspace. Go to the workspace to add variants.';
      expect(screen.texts('app-no-report-rows')).toEqual([`${emptyText} ${text}`.trim()]);
    }
    await screen.press('Text');
    expect(screen.texts('pre')).toEqual([`No variants to report. ${text}`.trim()]);
  });

  it('names the sample as people do, beside its ID', async () => {
    const screen = await open(reported({ samplePublicId: 'local-family-1', sampleName: 'family' }));
    expect(screen.texts('app-phenotype-card dd')[0]).toBe('family local-family-1');
  });

  // The tag is the short `CNV`, while the details need the full type `NUCLEAR_CNV`; index 1 is
  // NF1, the variant that has it.
  it('opens the details of a CNV as a CNV, and calls it so', async () => {
    const screen = await open();
    expect(screen.texts('app-report-cards .tag')).toContain('CNV');
    await screen.press('Open details in right sidebar', 1);
    expect(TestBed.inject(WorkspaceViewStore).selectedDetailsVariantType()).toBe('NUCLEAR_CNV');
  });

  // A failed request and an empty list both leave nothing to choose from. The 500 must show its
  // reason, and the sentence about having none waits for a list that really arrived empty.
  it('claims to have no templates only after an answer', async () => {
    const screen = await open();
    void TestBed.inject(AppSignalStateService).checkIfLogged();
    await answer('GET', '/api-x/me', { id: 1, login: 'lis' });
    await answer('GET', '/api-x/v1/managed-files', { detail: 'The disk is full.' }, 500);
    await screen.press('DOCX');
    expect(screen.texts('[role=alert]').join()).toContain('The disk is full.');
    expect(screen.texts('p')).not.toContain('No DOCX templates yet.');
    await screen.press('Try again');
    await answer('GET', '/api-x/v1/managed-files', []);
    expect(screen.texts('p')).toContain('No DOCX templates yet.');
  });

  // The user's first organisation is asked, 7, though 3 is lower in ID and name. The own templates
  // follow in a second request without an organisation, hence null. Shared ones stand first, so
  // `theirs` is offered unless `mine` is remembered.
  it.each([
    ['mine', 'Your own template'],
    [undefined, 'Template of the organization lab'],
  ])('says whose templates it offers, and after "%s" still has that one', async (lastUsed, owner) => {
    if (lastUsed) localStorage.setItem('mirevo.lastUsedTemplateId', lastUsed);
    const screen = await open();
    void TestBed.inject(AppSignalStateService).checkIfLogged();
    const organizationsTyped = [
      { id: 7, name: 'lab' },
      { id: 3, name: 'aaa' },
    ];
    await answer('GET', '/api-x/me', { id: 1, login: 'lis', organizationsTyped });
    const ownerAsked = async (id: string) => {
      const files = [{ id, originalFilename: 'report.docx' }];
      return (await answeredRequest('GET', '/api-x/v1/managed-files', files)).params.get('organizationId');
    };
    expect([await ownerAsked('theirs'), await ownerAsked('mine')]).toEqual(['7', null]);
    await screen.press('DOCX');
    expect(screen.texts('p')).toContain(owner);
    expect(screen.texts('[aria-label=Template] option')).toEqual(['report.docx (lab)', 'report.docx']);
  });

  // A remembered template that is no longer listed gives way to the first one. The notebook is
  // read again before the rendering, hence the GET ahead of the POST. The choice is stored
  // although the rendering fails.
  it.each([
    ['b', 'b'],
    ['deleted', 'a'],
  ])('after the template "%s" offers "%s", and says why it could not be filled', async (lastUsed, offered) => {
    localStorage.setItem('mirevo.lastUsedTemplateId', lastUsed);
    const screen = await open();
    void TestBed.inject(AppSignalStateService).checkIfLogged();
    await answer('GET', '/api-x/me', { id: 1, login: 'lis' });
    await answer('GET', '/api-x/v1/managed-files', [{ id: 'a' }, { id: 'b' }]);
    await screen.press('DOCX');
    await screen.press('Download DOCX');
    await answer('GET', WORKSPACE_PATH, reported());
    // The refusal arrives as a Blob, as the document would, and reading its JSON takes time of its
    // own; `waitFor` below bridges it.
    const refusal = new Blob([JSON.stringify({ detail: 'Unclosed loop' })]);
    const sent = await answer('POST', `/api-x/v1/report-templates/${offered}/render`, refusal, 422);
    expect(sent).toMatchObject({ data: { clinician: 'lis' } });
    await vi.waitFor(() => expect(screen.texts('[role=alert]')).toEqual(['Unclosed loop']));
    expect(localStorage.getItem('mirevo.lastUsedTemplateId')).toBe(offered);
  });
});
