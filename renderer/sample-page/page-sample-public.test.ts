/*
 * Runs the sample page with its overview through the router, against a faked HTTP backend. Each
 * test answers the requests by hand and in its own order, so it can look at the page between a
 * request and its answer. All of them start at the child's address with the record still
 * unanswered.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, withComponentInputBinding } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import type { SampleDetails } from '#shared/sample';
import { APP_FEATURE_FLAGS, DESKTOP_FEATURE_FLAGS } from '../frame/boot/runtime-tokens';
import { notebook, provideNotebook } from '../notebook/notebook.fixture';
import { all, answer, buttons, first, press, rendered, textOf, type } from '../screen.fixture';
import { TabOverview } from './overview/tab-overview';
import { PageSamplePublic } from './page-sample-public';

const DETAILS = '/api2/sample/details';
const LIST = '/api-x/v1/workspace/by-sample/child';

const mother = { id: 2, publicId: 'mother', name: 'Mia' };
const CHILD: SampleDetails = {
  summary: { id: 1, publicId: 'child', name: 'Cleo', experimentType: 'TRIO' },
  phenotypeHO: [{ id: 'HP:0001250', name: 'Seizure' }],
  assignment: { id: 5, name: 'Lis' },
  mother,
};

/**
 * `match` also takes the requests it finds off the list of open ones, so a second call returns
 * only newer writes.
 */
const writes = () => TestBed.inject(HttpTestingController).match(({ method }) => method !== 'GET');
const address = () => TestBed.inject(Router).url;
const pageText = () => textOf('app-page-sample-public').join();

describe('the sample page', () => {
  beforeEach(async () => {
    provideNotebook();
    const page = {
      path: 'sample2/:sampleId',
      component: PageSamplePublic,
      children: [{ path: '', component: TabOverview }],
    };
    // The input binding hands `:sampleId` to the page's `sampleId` input. Without it the page
    // would never learn which sample to load.
    TestBed.configureTestingModule({
      providers: [
        provideRouter([], withComponentInputBinding()),
        { provide: APP_FEATURE_FLAGS, useValue: DESKTOP_FEATURE_FLAGS },
      ],
    });
    // The catch-all route lets a navigation to /workspace/W1 succeed, though nothing is drawn
    // there.
    TestBed.inject(Router).resetConfig([page, { path: '**', children: [] }]);
    await RouterTestingHarness.create('/sample2/child');
    await rendered();
  });

  // The texts for empty lists would be false here, as nothing is known of the sample yet. After
  // the failure the retry is the one thing offered.
  it('offers nothing to write with, and calls nothing empty, while the record is slow or has failed', async () => {
    const offered = () => textOf('app-tab-overview :is(button, textarea)');
    expect(offered()).toEqual([]);
    await answer('GET', DETAILS, { detail: 'The database is busy.' }, 500);
    expect(offered()).toEqual(['Try again']);
    expect(textOf('header [role=alert]')).toEqual(['The sample could not be loaded. The database is busy.']);
    expect(pageText()).not.toMatch(/No HPO terms|No labels|Created/);
  });

  // Both samples use the same route, so the page itself stays while its sample changes. No "Save"
  // means that the editor is gone, a disabled "Comment" that the text did not come along, and the
  // empty list that nothing was sent.
  it("takes neither the child's terms nor a half-written comment along to the mother", async () => {
    await answer('GET', DETAILS, CHILD);
    press('Edit');
    type('Leave a comment', 'Cleo has');
    expect(all('app-term-autosuggest')).toHaveLength(1);
    expect(textOf('app-tab-overview a[href^="/sample2"]')).toEqual(['Mia']);

    first('a[href="/sample2/mother"]').click();
    await rendered();
    await answer('GET', DETAILS, { summary: mother });
    expect([buttons('Save'), buttons('Comment')[0]?.disabled, writes()]).toEqual([[], true, []]);
    expect(pageText()).toContain('No HPO terms mapped');
  });

  // The PATCH is answered but the reload is not, so the store still holds assignment 5. The
  // buttons are free again only once the GET brings the record without it.
  it('keeps the editors shut between a save and the record that holds it', async () => {
    await answer('GET', DETAILS, CHILD);
    press('Remove');
    expect(await answer('PATCH', '/api-x/v1/analyses/child/assignment', {})).toEqual({ seen: { assignment: 5 } });
    expect([...buttons('Edit'), ...buttons('Manage')].map(({ disabled }) => disabled)).toEqual([true, true, true]);
    await answer('GET', DETAILS, { ...CHILD, assignment: undefined });
    expect([...buttons('Edit'), ...buttons('+ Assign')].map(({ disabled }) => disabled)).toEqual([false, false, false]);
  });

  // The focus event makes the page fetch the record again while the editor is open. The colleague
  // added Ataxia and the user removed Seizure, so the two stored terms less the removed one leave
  // `['HP:0001251']`. `seen` lists both, as the newer record has them.
  it("keeps a choice when the user comes back to a colleague's change, and says what it replaces", async () => {
    await answer('GET', DETAILS, CHILD);
    await answer('GET', LIST, { workspaces: [] });
    press('Edit');
    press('Remove Seizure');
    window.dispatchEvent(new Event('focus'));
    const ataxia = { id: 'HP:0001251', name: 'Ataxia' };
    await answer('GET', DETAILS, { ...CHILD, diagnosis: 'Rett', phenotypeHO: [...(CHILD.phenotypeHO ?? []), ataxia] });
    expect([pageText().includes('Rett'), pageText().includes('Seizure')]).toEqual([true, false]);
    press('Save');
    const body = await answer('PATCH', '/api-x/v1/analyses/child/phenotype', {});
    expect(body).toEqual({ phenotypeHO: ['HP:0001251'], seen: { phenotypeHO: ['HP:0001250', 'HP:0001251'] } });
  });

  // Both clicks come while it is still unknown whether the sample has a notebook. A list with a
  // draft leads to that draft, and a failed list leaves the user on the page; neither may cause a
  // write.
  it.each([
    ['a draft', { workspaces: [notebook()] }, 200, '/workspace/W1'],
    ['a failure', {}, 500, '/sample2/child'],
  ])('creates no notebook on clicks that come before the list, which brings %s', async (_, list, status, target) => {
    await answer('GET', DETAILS, CHILD);
    press('Start Analysis');
    press('Start Analysis');
    expect(pageText()).not.toContain('No workspaces yet.');
    await answer('GET', LIST, list, status);
    await rendered();
    expect([address(), writes()]).toEqual([target, []]);
  });

  // An archived notebook does not count as one to go on with, so a new one is made. Two clicks
  // before the list still give a single request.
  it('creates one notebook for a sample that has none', async () => {
    await answer('GET', DETAILS, CHILD);
    press('Start Analysis');
    press('Start Analysis');
    await answer('GET', LIST, { workspaces: [notebook({ status: 'ARCHIVED' })] });
    expect(writes().map(({ request }) => request.body.samplePublicId)).toEqual(['child']);
  });
});
