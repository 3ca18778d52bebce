/*
 * Checks the overview from the outside: each case renders it with a made-up notebook, presses
 * buttons, answers the requests that follow and reads texts, fields and toasts. Two helpers share
 * the setup, one that opens a notebook and one that also expands a row. The order matters within a
 * case, because what is expected between a press and its answer is the state while the server is
 * still at work.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import type { Workspace } from '#shared/workspace';
import { LayoutStore } from '../../notebook/layout/layout-store';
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
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { answer, rendered } from '../../screen.fixture';
import { WorkspaceOverviewWrapper } from './workspace-overview-wrapper';

/**
 * The request paths use the variant's id, which is the gene name in lower case here.
 */
const TP53 = `${WORKSPACE_PATH}/variants/tp53`;
const HYPOTHESIS = '[aria-label="Review Hypothesis"]';
const GENES = 'tbody [data-mark="gene"]';

async function open(workspace: Workspace) {
  // Has to stand before the component is created. Its methods do nothing, so no row is ever
  // reported as near the window. The few variants of these cases are drawn at once anyway.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  );
  const toasts = provideNotebook();
  await openNotebook(workspace);
  const screen = screenOf(TestBed.createComponent(WorkspaceOverviewWrapper));
  await rendered();
  return { ...screen, toasts };
}

/**
 * The click on the row expands it, which brings up the hypothesis and comment fields that the
 * cases below write in.
 */
async function review(workspace = notebook({ variants: [variantIn('TP53')] })) {
  const screen = await open(workspace);
  await screen.click('tr.cursor-pointer');
  return screen;
}

describe('the overview', () => {
  it('leads from an empty notebook to the files, also where their list was open before', async () => {
    const screen = await open(notebook());
    const layout = TestBed.inject(LayoutStore);
    expect(screen.texts('[role=status] p')).toEqual([
      'No genomic variants have selected yet. Go to the Analysis tab and select variants.',
    ]);
    // Pressed twice: the second press finds the sidebar already open and must leave it so rather
    // than toggle it shut.
    for (const _press of [1, 2]) {
      await screen.press('Analysis tab');
      expect(layout.showSidebar()).toBe(true);
    }
  });

  it('groups by tier, filters, and shows removed variants only on request', async () => {
    const variants = [
      variantIn('APC'),
      variantIn('TP53', { currentTier: 'TIER_2' }),
      variantIn('MLH1', { currentTier: 'TIER_NA' }),
      variantIn('BRCA2', { currentTier: 'TIER_2' }),
      variantIn('NF1', { currentTier: 'TIER_1', isRemoved: true }),
    ];
    const screen = await open(notebook({ variants }));
    // The removed NF1 is counted here, although the list leaves it out.
    expect(screen.text()).toContain('5 loaded');
    // Within a tier the genes stand by name, so BRCA2 comes before TP53 although it was given
    // later. Tier 1 has no heading, as its one variant is removed.
    expect(screen.texts(`app-tier-heading, ${GENES}`)).toEqual([
      'Tier 2 - Likely Pathogenic / Suspicious',
      'BRCA2',
      'TP53',
      'Unassigned Variants',
      'APC',
      'MLH1',
    ]);

    // Sorting by gene gives up the groups: one list without headings.
    await screen.press('Gene');
    expect(screen.texts(`app-tier-heading, ${GENES}`)).toEqual(['APC', 'BRCA2', 'MLH1', 'TP53']);

    // The 0 belongs to the button's text, since a removed variant does not count while it is
    // hidden.
    await screen.press('Tier 1 0');
    expect(screen.text()).toContain('No genetic variants found');
    await screen.click('[type=checkbox]');
    // The tier filter is still on, so of all variants only the removed one of tier 1 appears.
    expect(screen.texts(GENES)).toEqual(['NF1']);
    await screen.click('tr.cursor-pointer');
    // A removed variant can be looked at but not written on.
    expect(['Save', 'Comment'].flatMap(screen.buttons)).toEqual([]);
    await screen.press('Restore');
    expect(screen.toasts()).toEqual(['warning: Restore not yet supported.']);
  });

  it('announces a tier only once the server has it', async () => {
    const screen = await review();
    await screen.press('T2');
    // The request is out but unanswered, so nothing may be announced yet.
    expect(screen.toasts()).toEqual([]);
    const stored = notebook({ variants: [variantIn('TP53', { currentTier: 'TIER_2' })] });
    // `seen` carries the tier that stood on the screen when the button was pressed.
    expect(await answer('PUT', `${TP53}/tier`, stored)).toEqual({
      workspaceId: 'W1',
      variantId: 'tp53',
      newTier: 'TIER_2',
      seen: { newTier: 'TIER_NA' },
      reason: '',
      actor: ACTOR,
    });
    expect(screen.toasts()).toEqual(['info: Assigned to Tier 2']);

    // Clearing is the same request with TIER_NA. When it fails, the server's detail ends up in the
    // toast.
    await screen.press('Clear tier');
    expect(await answer('PUT', `${TP53}/tier`, { detail: 'Disk full' }, 500)).toMatchObject({ newTier: 'TIER_NA' });
    expect(screen.toasts()).toEqual(['error: Tier not changed: Disk full']);
  });

  it('keeps a hypothesis draft across views, and takes no typing and no second save while it is being stored', async () => {
    const screen = await review();
    // The blanks around the text show what is trimmed and when: the field keeps them while saving,
    // and the request below carries just "x".
    await screen.enter(HYPOTHESIS, '  x  ');
    await screen.press('Card view');
    expect(screen.buttons('View Details')).toEqual([]);
    await screen.press('Save');
    // While the answer is pending, the field can be read but not typed in, and Save is disabled.
    expect([screen.value(`${HYPOTHESIS}:read-only`), screen.buttons('Save')[0]?.disabled]).toEqual(['  x  ', true]);
    const stored = notebook({ variants: [variantIn('TP53', { hypothesis: { summary: 'x' } })] });
    expect(await answer('PUT', `${TP53}/hypothesis`, stored)).toMatchObject({
      hypothesis: { summary: 'x', actor: ACTOR },
    });
    // The field is open again and now shows the stored text, no longer the draft.
    expect(screen.value(`${HYPOTHESIS}:read-write`)).toBe('x');

    await screen.press('Clear');
    await answer('DELETE', `${TP53}/hypothesis`, notebook({ variants: [variantIn('TP53')] }));
    expect(screen.value(HYPOTHESIS)).toBe('');
    expect(screen.toasts()).toEqual(['info: Hypothesis cleared.']);
  });

  it.each([
    ['removes the variant', { variants: [variantIn('TP53', { isRemoved: true })] }],
    ['signs the notebook', { variants: [variantIn('TP53')], status: 'FINAL' }],
  ] as const)('keeps what is being written in sight when a colleague %s', async (_, { variants, ...status }) => {
    // The rest of the second parameter is empty in the first case and sets the status to FINAL in
    // the second.
    const note = '[aria-label="Leave a comment"]';
    const screen = await review();
    await screen.enter(HYPOTHESIS, 'Explains it');
    await screen.enter(note, 'Ask the lab');
    await screen.press('Comment');
    // The 409 makes the page load the notebook again, and that answer brings in the colleague's
    // change.
    await answer('POST', `${TP53}/comments`, {}, 409);
    await answer('GET', WORKSPACE_PATH, notebook({ variants: [...variants], ...status }));
    expect([screen.value(HYPOTHESIS), screen.value(note)]).toEqual(['Explains it', 'Ask the lab']);

    // Two drafts are open, the hypothesis and the comment, and each has to be discarded by itself.
    await screen.press('Discard');
    await screen.press('Discard');
    // Once nothing is left to keep, the comment field is gone. The hypothesis field may be gone or
    // empty, hence the fallback.
    expect([screen.value(HYPOTHESIS) ?? '', screen.value(note)]).toEqual(['', undefined]);
  });

  it('leaves the focus in a field whose variant moves to another tier', async () => {
    const variants = [variantIn('APC'), variantIn('TP53')];
    const screen = await open(notebook({ variants }));
    // Takes the row in the last table body, which is TP53.
    await screen.click('tbody:last-child tr.cursor-pointer');
    await screen.press('T1');
    const field = document.querySelector<HTMLElement>(HYPOTHESIS);
    // Focused while the tier request is still pending, so that the answer moves the row under the
    // cursor.
    field?.focus();
    await answer(
      'PUT',
      `${TP53}/tier`,
      notebook({ variants: [variantIn('APC'), variantIn('TP53', { currentTier: 'TIER_1' })] }),
    );
    expect(screen.texts(GENES)).toEqual(['TP53', 'APC']);
    // Compares the element itself: the field must be the same one, not a fresh copy in the new
    // place.
    expect(document.activeElement).toBe(field);
  });

  it('does not pass a failed load off as an empty notebook, and loads again on request', async () => {
    provideNotebook();
    // The failed load is expected here, so its report goes to a handler that does nothing. This
    // has to be set up before the first inject, after which TestBed takes no more providers.
    TestBed.configureTestingModule({ providers: [{ provide: ErrorHandler, useValue: { handleError: vi.fn() } }] });
    TestBed.inject(WorkspaceStore).setWorkspaceContext({ workspaceId: 'W1' });
    const screen = screenOf(TestBed.createComponent(WorkspaceOverviewWrapper));
    await answer('GET', WORKSPACE_PATH, {}, 500);
    // An empty notebook and an unknown one must not look alike.
    expect(screen.text()).not.toContain('No genomic variants');
    await screen.press('Try again');
    await answer('GET', WORKSPACE_PATH, notebook({ variants: [variantIn('TP53')] }));
    expect(screen.texts(GENES)).toEqual(['TP53']);
  });

  it('brings a row back when its removal fails', async () => {
    const screen = await open(notebook({ variants: [variantIn('TP53')] }));
    await screen.press('More actions');
    await screen.press('Remove from Panel');
    // The row goes at once, before the server has answered.
    expect(screen.texts(GENES)).toEqual([]);
    await answer('DELETE', TP53, { detail: 'Down' }, 500);
    // The failed answer undoes that, and the toast gives the reason.
    expect(screen.texts(GENES)).toEqual(['TP53']);
    expect(screen.toasts()).toEqual(['error: Variant not removed: Down']);
  });

  it('flips the report flag without expanding the row', async () => {
    const variants = [variantIn('TP53')];
    const screen = await open(notebook({ variants }));
    await screen.press('Add to report');
    const flagged = notebook({ variants, report: { variants: [{ variantId: 'tp53' }] } });
    // The answered notebook lists the variant in its report, which turns the button into "Remove
    // from report".
    await answer('POST', `${WORKSPACE_PATH}/report/variants`, flagged);
    await screen.press('Remove from report');
    await answer('DELETE', `${WORKSPACE_PATH}/report/variants/tp53`, notebook({ variants }));
    // Neither press may reach the row, whose own click would open the review sheet.
    expect(screen.texts('app-review-sheet')).toEqual([]);
  });

  it('offers no edits of a final workspace, but its details in the right build', async () => {
    const variant = variantIn('TP53', {}, { variantDisplay: '17:5-A>G', genome: 'hg19', effects: ['a', 'b'] });
    const screen = await review(notebook({ status: 'FINAL', variants: [variant] }));
    // A button passes whether it is absent or disabled.
    const offered = ['T1', 'Clear tier', 'Add to Report', 'Remove Variant', 'Save', 'Comment', 'More actions']
      .flatMap(screen.buttons)
      .filter((button) => !button.disabled);
    expect(offered).toEqual([]);

    await screen.press('View Details');
    const view = TestBed.inject(WorkspaceViewStore);
    // The genome comes from the variant's own snapshot, so the details are asked for in hg19.
    expect([view.selectedDetailsVariantId(), view.selectedDetailsGenome()]).toEqual(['17:5-A>G', 'hg19']);
    // A list among the properties is joined into one text.
    expect(view.selectedDetailsProperties()).toContainEqual({ key: 'effects', value: 'a, b' });
  });
});
