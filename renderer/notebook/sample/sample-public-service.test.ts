/*
 * Runs the sample store against answered HTTP requests and checks the signals that its screens
 * read. Most tests first call `load`, which sets the id and answers the two requests that follow
 * from it, for the details and for the workspace list. A change is then started without waiting,
 * because its promise settles only after the test has answered the request. The order of the
 * answers is therefore part of what is tested: a value is read before and after a reload, or one
 * reload is overtaken by another.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { beforeEach, describe, expect, it } from 'vitest';
import type { WorkspaceStatus } from '#shared/enumerations';
import { expectRequest } from '../../frame/api/api.fixture';
import { APP_FEATURE_FLAGS, DESKTOP_FEATURE_FLAGS } from '../../frame/boot/runtime-tokens';
import { answer, rendered } from '../../screen.fixture';
import { ACTOR, notebook, provideNotebook, signIn } from '../notebook.fixture';
import { SamplePublicService } from './sample-public-service';

const DETAILS = '/api2/sample/details';
const LIST = '/api-x/v1/workspace/by-sample/S1';
const summary = { publicId: 'S1', name: 'Anna', assignment: { id: 1, name: 'Lis' } };

describe('SamplePublicService', () => {
  let store: SamplePublicService;

  beforeEach(() => {
    provideNotebook();
    TestBed.configureTestingModule({
      providers: [SamplePublicService, { provide: APP_FEATURE_FLAGS, useValue: DESKTOP_FEATURE_FLAGS }],
    });
    store = TestBed.inject(SamplePublicService);
  });

  // Each status becomes a workspace with its index as id and a creation day that rises with it:
  // ['DRAFT', 'FINAL'] gives id 0 on 2026-03-10 and id 1 on 2026-03-11. The last status is thus
  // the newest workspace. The date pattern holds for at most ten statuses.
  async function load(statuses: WorkspaceStatus[] = []) {
    store.setSampleId('S1');
    await answer('GET', DETAILS, { summary });
    const workspaces = statuses.map((status, day) => notebook({ id: `${day}`, status, createdAt: `2026-03-1${day}` }));
    await answer('GET', LIST, { workspaces });
  }

  // The first call stops at the empty id, the second at the empty public id of a summary that was
  // never loaded. `verify` fails if any request is still open.
  it('sends nothing without a sample', async () => {
    await store.updateLabels(['urgent']);
    await store.createAndNavigate();
    await rendered();
    TestBed.inject(HttpTestingController).verify();
  });

  it("shows nothing of one sample under the next one's id, also when that fails to load", async () => {
    await load(['DRAFT']);
    store.setSampleId('S2');
    // Read before any answer for S2, so it proves that the new id alone clears the old values.
    expect([store.name(), store.activeWorkspaces()]).toEqual(['', []]);
    await answer('GET', DETAILS, {}, 404);
    await answer('GET', '/api-x/v1/workspace/by-sample/S2', {}, 500);
    expect([store.name(), store.activeWorkspaces()]).toEqual(['', []]);
    expect(store.details.error()).toBeDefined();
  });

  it('reloads after a change, keeping the record readable meanwhile', async () => {
    await load();
    const changed = store.updateAssignment(2);
    expect(await answer('PATCH', '/api-x/v1/analyses/S1/assignment', {})).toEqual({ assignment: 2 });
    await changed;
    // The change is saved but the reload is still unanswered, so the name from the first load must
    // still be there.
    expect(store.assignment()?.name).toBe('Lis');
    // The summary still names Lis here. Noor wins because the assignment of the record itself goes
    // before the one in the summary.
    await answer('GET', DETAILS, { summary, assignment: { id: 2, name: 'Noor' } });
    expect(store.assignment()?.name).toBe('Noor');
  });

  it('does not settle for a reload that began before the last change', async () => {
    await load();
    void store.updateLabels(['a']);
    await answer('PATCH', '/api-x/v1/analyses/S1/labels', {});
    // Taken but left unanswered, so that the second change overtakes this reload.
    const outdated = expectRequest('GET', DETAILS);
    void store.updateLabels(['a', 'b']);
    await answer('PATCH', '/api-x/v1/analyses/S1/labels', {});
    await answer('GET', DETAILS, { summary: { ...summary, labels: ['a', 'b'] } });
    expect([outdated.cancelled, store.labels()]).toEqual([true, ['a', 'b']]);
  });

  // In the last case the newest four of five are 4, 3, 2 and 1. The draft has id 0 and drops out
  // of the recent ones, yet it still decides the label, which looks at all active workspaces.
  it.each<[WorkspaceStatus[], string, string]>([
    [['ARCHIVED'], 'Start Analysis', ''],
    [['FINAL', 'ARCHIVED'], 'Open Workspace', '0'],
    [['DRAFT', 'FINAL', 'FINAL', 'FINAL', 'FINAL'], 'Continue Analysis', '4,3,2,1'],
  ])('with the workspaces %o offers "%s"', async (statuses, label, recent) => {
    await load(statuses);
    expect(store.workspaceButtonLabel()).toBe(label);
    expect(
      store
        .recentWorkspaces()
        .map(({ id }) => id)
        .join(),
    ).toBe(recent);
  });

  it('creates a workspace and opens it', async () => {
    signIn();
    await load();
    void store.createAndNavigate();
    expect(store.isCreatingWorkspace()).toBe(true);
    expect(await answer('POST', '/api-x/v1/workspace', notebook())).toEqual({ samplePublicId: 'S1', actor: ACTOR });
    // The list is asked for again because creating a workspace refreshes it.
    await answer('GET', LIST, {});
    expect([TestBed.inject(Router).url, store.isCreatingWorkspace()]).toEqual(['/workspace/W1', false]);
  });

  it('lists the heads too, a member of two organisations once, and every member without an id', async () => {
    const members = store.loadOrganizationMembers();
    // Zoe heads organisation 7 and is on the staff of 8, both times with id 1, so one entry
    // remains. Ida and al have no id and can't be compared, so both stay. That al comes before Ida
    // shows that capitals don't sort first.
    const zoe = { id: 1, name: 'Zoe' };
    await answer('GET', '/api-x/v1/organization', [{ id: 7 }, { id: 8 }]);
    await answer('GET', '/api-x/v1/organization/7/details', { head: zoe, staff: [{ name: 'Ida' }] });
    await answer('GET', '/api-x/v1/organization/8/details', { staff: [zoe, { name: 'al' }] });
    expect((await members).map(({ name }) => name)).toEqual(['al', 'Ida', 'Zoe']);
  });
});
