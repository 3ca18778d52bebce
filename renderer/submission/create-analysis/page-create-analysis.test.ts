/*
 * Drives the page through its rendered controls, with faked timers and hand-fed answers, in one
 * test for each of its four forms. Each test picks samples by typing, presses a Submit found by
 * its position and checks the body that was sent. The refusal, the removed rows and the early
 * departure are checked along the way.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { all, answer, buttons, first, press, rendered, textOf, type } from '../../screen.fixture';
import { PageCreateAnalysisComponent } from './page-create-analysis';

/**
 * Positions of the Submit buttons in page order. Moving a section in the template shifts them.
 */
const [JOIN, TRIO, PAIR, JOINT] = [0, 1, 2, 3];
const address = () => TestBed.inject(Router).url;
const canSubmit = (section: number) => buttons('Submit')[section]?.disabled === false;

async function choose(field: string, id: number): Promise<void> {
  type(field, `${id}`);
  // With faked timers no time passes by itself, so any wait before the search request has to be
  // run through here.
  await vi.advanceTimersByTimeAsync(300);
  await answer('GET', '/api2/samples-suggest', { samples: [{ id, name: `S${id}`, project: '' }] });
  first('[role=option]').click();
  await rendered();
}

beforeEach(async () => {
  vi.useFakeTimers();
  // The catch-all route lets the page leave for addresses such as /sample/9/details without a
  // component for them.
  const routes = [
    { path: 'create-analysis', component: PageCreateAnalysisComponent },
    { path: '**', children: [] },
  ];
  TestBed.configureTestingModule({ providers: [provideTestApi(), provideRouter(routes)] });
  await RouterTestingHarness.create('/create-analysis');
});
afterEach(() => void vi.useRealTimers());

it('links a trio once for two presses, and says why the service refused', async () => {
  await choose('Child', 3);
  await choose('Mother', 4);
  expect(canSubmit(TRIO)).toBe(false);
  // Mother and father are the same sample, which the form accepts; the refusal has to come from
  // the service.
  await choose('Father', 4);
  // The bare prefix, a lower-case start and a hyphen are refused, while an empty name passes
  // because it is optional.
  for (const [name, isValid] of [
    ['Trio_', false],
    ['trio_A', false],
    ['Trio_A-1', false],
    ['Trio_A_1', true],
    ['', true],
  ] as const) {
    type('Name (not required, will be generated if omited). Must start with Trio_', name);
    expect([name, canSubmit(TRIO)]).toEqual([name, isValid]);
  }

  press('Submit', TRIO);
  press('Submit', TRIO);
  await answer('POST', '/api2/create-analysis', { detail: 'S4 is both mother and father.' }, 400);
  expect(textOf('[role=alert]').join('')).toBe('The analysis was not created. S4 is both mother and father.');
  // Changing the father drops his choice at once, so the form is invalid until another sample is
  // picked.
  press('Change', 2);
  expect(canSubmit(TRIO)).toBe(false);
  await choose('Father', 5);
  press('Submit', TRIO);
  expect(await answer('POST', '/api2/create-analysis', { id: 9 })).toEqual({
    childId: 3,
    motherId: 4,
    fatherId: 5,
    target: '',
    projectName: '',
    sequencingId: '',
    name: '',
    experimentType: 'TRIO',
  });
  expect(address()).toBe('/sample/9/details');
});

it('keeps the choice of each row when another is removed', async () => {
  press('Add Sample');
  for (const row of [1, 2, 3]) await choose(`Sample ${row}`, row);
  type('Name, must start with Joint_', 'Joint_family');
  // The first row goes and the others move up, each with its own choice.
  press('Remove');
  expect(textOf('.panel b')).toEqual(['S2', 'S3']);
  // One row is left, fewer than the two a joint analysis needs.
  press('Remove', 1);
  expect(canSubmit(JOINT)).toBe(false);
  press('Add Sample');
  await choose('Sample 2', 7);
  press('Submit', JOINT);
  expect(await answer('POST', '/api2/create-analysis', { id: 9 })).toMatchObject({
    sampleIds: [2, 7],
    name: 'Joint_family',
    target: 'SUPER_EXOME',
    experimentType: 'JOINT',
  });
});

it('joins, and opens nothing once the user has gone elsewhere', async () => {
  await choose('First sample', 1);
  await choose('Second sample', 2);
  press('Submit', JOIN);
  await rendered();
  // The request is held open so that the user can leave before it is answered.
  const [join] = takeRequests('/api-x/join');
  expect(join?.request.body).toEqual({ ids: [1, 2], newName: '', target: '', removeSources: false });
  await TestBed.inject(Router).navigateByUrl('/samples');
  join?.flush({ id: 9 });
  await rendered();
  expect([address(), all('form')]).toEqual(['/samples', []]);
});

it('sends the normal sample of a pair as the wild one', async () => {
  await choose('Tumor', 1);
  await choose('Normal', 2);
  press('Submit', PAIR);
  const pair = { modifiedId: 1, wildId: 2, experimentType: 'PAIR' };
  expect(await answer('POST', '/api2/create-analysis', { id: 9 })).toMatchObject(pair);
});
