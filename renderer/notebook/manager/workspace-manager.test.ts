/*
 * Drives the workspace manager through its rendered dialog, with HTTP requests answered by hand.
 * `open` prepares the providers, the signed-in user, the address and the component, and hands back
 * the screen with some helpers. The request for the list is still pending at that point, so a test
 * decides when and how it is answered, usually with `list()`. From there the tests press buttons
 * by their labels, answer the request that follows, and compare alerts, selection, address and the
 * calls of the two mocks.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { describe, expect, it, vi } from 'vitest';
import { expectRequest } from '../../frame/api/api.fixture';
import { DIALOG_REF } from '../../frame/dialogs/dialog-ref';
import { answer, rendered } from '../../screen.fixture';
import { ACTOR, notebook, provideNotebook, screenOf, signIn } from '../notebook.fixture';
import { NotebookDrafts } from '../record/notebook-drafts';
import { generateNewName } from './manager-entries';
import { WorkspaceManagerComponent } from './workspace-manager';

const BASE = '/api-x/v1/workspace';
/**
 * `old` was created first (1 March) but finalised last (4 March); `new` was created on 3 March.
 * Order by creation and order by last change therefore differ, and a test can tell them apart.
 */
const workspaces = [
  notebook({ id: 'old', name: 'Old', status: 'FINAL', createdAt: '2026-03-01', finalAt: '2026-03-04' }),
  notebook({ id: 'new', name: 'New', createdAt: '2026-03-03', phenotype: { description: 'Ataxia' } }),
];

/**
 * The order of steps matters: `signIn` injects from the TestBed, after which it takes no more
 * providers, so both configurations come before it. The address is set before the component
 * exists, since removing a workspace reads it.
 */
async function open(url = '/') {
  const [close, onMutated] = [vi.fn(), vi.fn()];
  provideNotebook();
  TestBed.configureTestingModule({ providers: [{ provide: DIALOG_REF, useValue: { close } }] });
  signIn();
  const router = TestBed.inject(Router);
  await router.navigateByUrl(url);
  const fixture = TestBed.createComponent(WorkspaceManagerComponent);
  fixture.componentRef.setInput('samplePublicId', 'S1');
  fixture.componentRef.setInput('onMutated', onMutated);
  await rendered();
  const screen = screenOf(fixture);
  return {
    ...screen,
    close,
    onMutated,
    router,
    list: () => answer('GET', `${BASE}/by-sample/S1`, { workspaces }),
    // Names come in the order of display, while `selected` goes by the pressed state and is
    // undefined when nothing is selected.
    names: () => screen.texts('[role=group] .truncate'),
    selected: () => screen.texts('[aria-pressed=true] .truncate')[0],
  };
}

describe('the workspace manager', () => {
  it('names a new workspace after the local time', () => {
    // Months count from 0 in the `Date` constructor, so 2 is March and gives "03".
    expect(generateNewName(new Date(2026, 2, 5, 9, 7, 2))).toBe('Workspace 2026-03-05-09-07-02');
  });

  it('lists by last change, selects the newest, and creates a copy once when it is opened', async () => {
    const screen = await open();
    await screen.list();
    // Old leads the display by its change on 4 March, yet New is selected, as it was created last.
    expect([screen.names(), screen.selected()]).toEqual([['Old', 'New'], 'New']);

    await screen.press('Create new based on this');
    expect([screen.selected(), screen.buttons('Archive')]).toEqual(['New (Copy)', []]);
    await screen.enter('input', '');
    await screen.press('Save & Open');
    // Pressed again while the POST is still unanswered, which must not lead to a second workspace.
    await screen.press('Save & Open');
    expect(await answer('POST', BASE, notebook({ id: 'made' }))).toEqual({
      samplePublicId: 'S1',
      name: 'Untitled Workspace',
      description: 'Ataxia',
      actor: ACTOR,
    });
    expect(screen.router.url).toBe('/workspace/made');
    expect(screen.close).toHaveBeenCalled();
  });

  it('does not archive a workspace with unsaved changes', async () => {
    const screen = await open();
    await screen.list();
    // The draft belongs to the selected workspace, so `lockRefusal` has to stop the archiving
    // before a request goes out.
    TestBed.inject(NotebookDrafts).of('new', 'summary').set({ text: 'A correction', seen: '' });
    await screen.press('Archive');
    TestBed.inject(HttpTestingController).expectNone(`${BASE}/new/archive`);
    expect(screen.texts('[role=alert] p')).toEqual([expect.stringMatching(/not archived.*unsaved.*the summary/)]);
  });

  it('does not pass a failure off as no workspaces, and says why one was not archived', async () => {
    const screen = await open();
    await answer('GET', `${BASE}/by-sample/S1`, {}, 500);
    expect(screen.text()).not.toContain('No workspaces found.');
    await screen.press('Try again');
    await screen.list();
    await screen.press('Archive');
    await answer('POST', `${BASE}/new/archive`, { detail: 'It is locked.' }, 409);
    expect(screen.texts('[role=alert] p')).toEqual(['The workspace was not archived. It is locked.']);
    // After the refusal the selection stays, and the caller is not told of a change that did not
    // happen.
    expect([screen.selected(), screen.onMutated.mock.calls]).toEqual(['New', []]);
  });

  it('keeps an entry that was begun before the list came', async () => {
    const screen = await open();
    await screen.press('New Workspace');
    await screen.enter('input', 'Mine');
    await screen.list();
    // One unsaved entry and two loaded ones make 3; the arrival of the list must not move the
    // selection to its first entry.
    expect([screen.names().length, screen.selected()]).toEqual([3, 'Mine']);
  });

  it('deletes only after a yes, in the name of the user, and stays open', async () => {
    const screen = await open();
    await screen.list();
    vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValueOnce(true);
    await screen.press('Delete');
    // The first press meets the "no" and sends nothing; this one meets the "yes" and causes the
    // DELETE below.
    await screen.press('Delete');
    expect(await answer('DELETE', `${BASE}/new`, null)).toEqual({ workspaceId: 'new', actor: ACTOR });
    expect([screen.names(), screen.buttons('Delete')]).toEqual([['Old'], []]);
    expect(screen.onMutated).toHaveBeenCalledOnce();
    expect(screen.close).not.toHaveBeenCalled();
  });

  it('archives one workspace at a double click, not the next one too', async () => {
    const screen = await open();
    await screen.list();
    await screen.press('Archive');
    await answer('POST', `${BASE}/new/archive`, {});
    // `detail: 2` marks the second click of a double click. By now the button belongs to Old,
    // which moved into the selection.
    screen.buttons('Archive')[0]?.dispatchEvent(new MouseEvent('click', { detail: 2, bubbles: true }));
    expect(screen.selected()).toBe('Old');
    TestBed.inject(HttpTestingController).verify();
  });

  it.each([
    { button: 'Archive', method: 'POST', path: `${BASE}/new/archive`, status: 200, alerts: [] },
    { button: 'Delete', method: 'DELETE', path: `${BASE}/new`, status: 404, alerts: [] },
    { button: 'Archive', method: 'POST', path: `${BASE}/new/archive`, status: 0, alerts: ['perhaps not archived'] },
  ])('asks once more after a lost answer, and says what it knows: $button, then $status', async (asked) => {
    const screen = await open();
    await screen.list();
    vi.spyOn(window, 'confirm').mockReturnValueOnce(true);
    await screen.press(asked.button);
    // An error event in place of a response gives status 0, the case in which nobody knows whether
    // the server did the work.
    const breakOff = () => expectRequest(asked.method, asked.path).error(new ProgressEvent('error'));
    breakOff();
    // The second request gets the status of the row: 200 and, for a deletion, 404 both count as
    // done; a second loss leaves the outcome open, hence "perhaps".
    if (asked.status === 0) breakOff();
    else await answer(asked.method, asked.path, {}, asked.status);
    await rendered();
    expect(screen.texts('[role=alert] p')).toEqual(asked.alerts.map((text) => expect.stringContaining(text)));
  });

  it('leaves for another workspace when the one in the address is archived', async () => {
    const screen = await open('/sample2/S1?workspace=new');
    await screen.list();
    await screen.press('Archive');
    await answer('POST', `${BASE}/new/archive`, {});
    // Old is final but not archived, so it may take the place of the workspace in the address.
    expect(screen.router.url).toBe('/workspace/old');
  });
});
