/*
 * Plays the backend for `PageSampleState`: the tests start requests through the state and decide
 * when, in what order and with what status they are answered. `stateShowing` first brings the
 * state to a fully loaded sample, so what is pending afterwards was caused by the test itself.
 * What they guard is which sample an answer belongs to, what is asked again after a change, and
 * where a failure shows up.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { expectRequest, provideTestApi, settle, takeRequests } from '../frame/api/api.fixture';
import { PageSampleState } from './page-sample-state';

const handleError = vi.fn();
const details = () => expectRequest('GET', '/api2/sample/details');
const status = () => expectRequest('GET', '/sample2/v2s/isImported2');
const events = (method = 'GET') => expectRequest(method, '/api-events/events');
const population = () => expectRequest('POST', '/sample2/v2s/sample/population2');

/**
 * `fetchDetails` also asks for the membership status, so three requests are answered here, not
 * two.
 */
function stateShowing(id: string) {
  TestBed.configureTestingModule({
    providers: [provideTestApi(), { provide: ErrorHandler, useValue: { handleError } }],
  });
  const state = TestBed.inject(PageSampleState);
  state.fetchDetails(id);
  state.fetchEvents(id);
  details().flush({ summary: { name: id } });
  status().flush({ imported: true, population: false });
  events().flush([]);
  return state;
}

describe('PageSampleState', () => {
  it('holds nothing of the last sample while the next loads, and drops its late answers', () => {
    const state = stateShowing('A');
    state.fetchDetails('B');
    expect([state.details(), state.v2sDbSampleStatus()]).toEqual([undefined, undefined]);
    // Both are taken while still pending: asking for C must cancel them, or an answer about B
    // could land under C.
    const late = [details(), status()];
    state.fetchDetails('C');
    expect(late.map(({ cancelled }) => cancelled)).toEqual([true, true]);
  });

  it("appends a posted event to its own sample's list alone", () => {
    const state = stateShowing('A');
    state.addEvent({ type: 'comment' });
    events('POST').flush({ comment: 'first' });
    expect(state.events()).toEqual([{ comment: 'first' }]);

    state.addEvent({ type: 'comment' });
    // The list moves on to B while the post for A is under way, so the stored event must not show
    // up in B's empty list.
    state.fetchEvents('B');
    events().flush([]);
    events('POST').flush({ comment: 'second' });
    expect(state.events()).toEqual([]);
  });

  it('reloads after a change of the membership, unless the page has gone on', () => {
    const state = stateShowing('7');
    // The sample is shown as 7 but changed under its public id. The page has not moved, so the
    // reload follows, under the id that the change was given.
    state.addToSampleToVariantPopulationDb('public-7');
    population().flush(null);
    expect([details(), status()].map(({ request }) => request.params.get('id'))).toEqual(['public-7', 'public-7']);

    state.addToSampleToVariantPopulationDb('public-7');
    state.fetchDetails('8');
    population().flush(null);
    // A reload for public-7 would have cancelled the request for 8 and taken its place.
    expect(details().request.params.get('id')).toBe('8');
  });

  it('tells why a value has not come, and asks for it again', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const state = stateShowing('A');
    state.fetchDetails('B');
    const { details: load } = state.loads;
    details().flush(null, { status: 404, statusText: '404' });
    status().flush(null, { status: 404, statusText: '404' });
    expect([load.isLoading(), load.error()]).toEqual([false, expect.objectContaining({ status: 404 })]);
    // The retry of the details goes through `fetchDetails`, which is why a status request for B is
    // pending again below.
    load.reload();
    expect(load.isLoading()).toBe(true);
    details().flush({ summary: { name: 'B' } });
    expect([state.details()?.summary.name, status().request.params.get('id')]).toEqual(['B', 'B']);
  });

  it('reports a refused change and reloads nothing', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const state = stateShowing('A');
    state.addToSampleToVariantPopulationDb('A');
    population().flush(null, { status: 500, statusText: '500' });
    await settle();
    expect(handleError).toHaveBeenCalledWith(expect.objectContaining({ message: state.error() }));
    expect(takeRequests()).toEqual([]);
  });
});
