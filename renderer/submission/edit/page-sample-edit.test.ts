/*
 * Opens the edit page of one sample through the router, answers its requests by hand and checks
 * what is shown, sent and navigated to. The tests cover the ways a save can go wrong: the user
 * moves to another sample, the server fails, a colleague has saved first, or a picker holds text
 * that was never picked.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, withComponentInputBinding } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { ToastrService } from 'ngx-toastr';
import { beforeEach, expect, it, vi } from 'vitest';
import type { SampleDetails } from '#shared/sample';
import { expectRequest, takeRequests } from '../../frame/api/api.fixture';
import { provideNotebook } from '../../notebook/notebook.fixture';
import { all, answer, buttons, press, rendered, textOf, type } from '../../screen.fixture';
import { PageSampleEdit } from './page-sample-edit';

const DETAILS = '/api2/sample/details';
const ADA: SampleDetails = {
  summary: { publicId: 'ada', name: 'Ada', labels: ['CITO'] },
  diagnosis: 'Lynch syndrome',
  phenotypeHO: [{ id: 'HP:0001250', name: 'Seizure' }],
};
const BEN: SampleDetails = { summary: { publicId: 'ben', name: 'Ben' } };

const toastr = { success: vi.fn(), error: vi.fn() };
const address = () => TestBed.inject(Router).url;
/**
 * Field values are not part of the text content, so they are joined to it; otherwise a leftover in
 * an input would go unnoticed.
 */
const shown = () => [...textOf('body'), ...all('input, textarea').map((field) => Reflect.get(field, 'value'))].join();
let harness: RouterTestingHarness;

beforeEach(async () => {
  vi.clearAllMocks();
  provideNotebook();
  TestBed.configureTestingModule({
    providers: [provideRouter([], withComponentInputBinding()), { provide: ToastrService, useValue: toastr }],
  });
  TestBed.inject(Router).resetConfig([
    { path: 'sample2/:sampleId/edit', component: PageSampleEdit },
    { path: '**', children: [] },
  ]);
  harness = await RouterTestingHarness.create('/sample2/ada/edit');
  // The form appears only after this answer, so each test begins with Ada's record on the page.
  await answer('GET', DETAILS, ADA);
});

it('shows and saves nothing of one sample for the next, whose record is slow and then fails', async () => {
  type('Diagnosis', 'Turcot syndrome');
  press('Save changes');
  // The save for Ada is still open when the route moves on to Ben.
  await harness.navigateByUrl('/sample2/ben/edit');
  const save = expectRequest('PATCH', '/api-x/v1/analyses/ada/details');
  expect(save.request.body).toMatchObject({ diagnosis: 'Turcot syndrome', labels: ['CITO'] });
  // Everything that belongs to Ada, both what was loaded and what was typed.
  const traces = /Ada|Turcot|Lynch|Seizure|CITO/;
  // No form exists while Ben's record loads, hence no button to save with.
  expect([shown().match(traces), buttons('Save changes')]).toEqual([null, []]);
  save.flush(null);
  await rendered();
  // A save that succeeds leads to the overview of its sample, but this one ends after the user has
  // moved on and must not pull them back.
  expect(address()).toBe('/sample2/ben/edit');

  await answer('GET', DETAILS, { detail: 'The database is busy.' }, 500);
  expect([shown().match(traces), textOf('a[href="/samples"]')]).toEqual([null, ['All samples']]);
  expect(shown()).toContain('The database is busy.');
  press('Try again');
  await answer('GET', DETAILS, BEN);
  press('Save changes');
  // Ben has none of these facts, so any match in his body would come from Ada's form.
  expect(JSON.stringify(expectRequest('PATCH', '/api-x/v1/analyses/ben/details').request.body)).not.toMatch(traces);
});

it('saves once for two presses, keeps the edits when that fails, and then opens the sample', async () => {
  type('Diagnosis', '');
  press('Save changes');
  // The button is renamed while a save runs, so the second press has to look for the new text.
  buttons('Saving…')[0]?.click();
  await answer('PATCH', '/api-x/v1/analyses/ada/details', { message: 'The disk is full.' }, 500);
  expect(toastr.error.mock.calls).toEqual([['The disk is full.', 'Ada was not saved']]);
  // The diagnosis was emptied before the failed save and must stay empty.
  expect([address(), shown().includes('Lynch')]).toEqual(['/sample2/ada/edit', false]);

  press('Save changes');
  const body = await answer('PATCH', '/api-x/v1/analyses/ada/details', null);
  expect(body).toMatchObject({ phenotypeHO: ['HP:0001250'], labels: ['CITO'] });
  // An emptied text is left out of the body, which the server takes as a wish to clear it.
  expect(body).not.toHaveProperty('diagnosis');
  await rendered();
  expect(address()).toBe('/sample2/ada/overview');
  takeRequests();
});

it('says what it replaces, and asks before it replaces what a colleague has saved meanwhile', async () => {
  const save = '/api-x/v1/analyses/ada/details';
  type('Diagnosis', 'Turcot syndrome');
  press('Save changes');
  const refusal = { detail: 'Diagnosis (now "Gorlin syndrome")', now: { diagnosis: 'Gorlin syndrome' } };
  // The values the form was filled from, not the typed ones: the diagnosis is still Lynch syndrome
  // although Turcot syndrome is being saved.
  const seen = { diagnosis: 'Lynch syndrome', phenotypeHO: ['HP:0001250'], labels: ['CITO'] };
  expect(await answer('PATCH', save, refusal, 409)).toMatchObject({ seen });
  // The refusal makes the page load the record again. The phenotype is new in it and was not
  // edited here, so the next save must carry it along.
  await answer('GET', DETAILS, { ...ADA, diagnosis: 'Gorlin syndrome', phenotype: 'Tall' });
  expect(toastr.error.mock.calls.flat().join()).toContain('Diagnosis (now "Gorlin syndrome")');

  press('Save changes');
  const body = await answer('PATCH', save, null);
  // After the reload the colleague's values count as seen, so a second press replaces them
  // knowingly.
  const nowSeen = { ...seen, diagnosis: 'Gorlin syndrome', phenotype: 'Tall' };
  expect(body).toMatchObject({ diagnosis: 'Turcot syndrome', phenotype: 'Tall', seen: nowSeen });
  await rendered();
  takeRequests();
});

it.each([
  ['Human Phenotype Ontology (HPO) Terms', 'app-term-autosuggest', 'not among the terms yet'],
  ['Place of Origin', 'app-origin-location-input', 'Nothing is chosen yet'],
])('does not save while something is only typed into "%s"', async (label, picker, objection) => {
  // The text is only typed and no suggestion is picked, so the control has no value that a save
  // could send.
  type(label, 'HP:0000252');
  press('Save changes');
  await rendered();
  expect(takeRequests(DETAILS)).toEqual([]);
  expect(textOf(`${picker} [role=alert]`).join()).toContain(objection);
  takeRequests();
});
