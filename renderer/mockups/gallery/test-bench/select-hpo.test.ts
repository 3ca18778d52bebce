/*
 * Checks the term picker against fake timers and a test API: when it asks, what a failure or a
 * newer search does to a request, and what a choice hands on.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { expectRequest, provideTestApi } from '../../../frame/api/api.fixture';
import { press, textOf, type } from '../../../screen.fixture';
import { SelectHpoComponent } from './select-hpo';

const SEIZURE = { id: 'HP:0001250', name: 'Seizure', definition: '' };
const handleError = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function search(text: string) {
  type('Phenotype term', text);
  // Long enough for the wait after typing to end, so the request is out when expectRequest looks
  // for it.
  vi.advanceTimersByTime(400);
  return expectRequest('GET', '/api-x/hpo');
}

it('asks once the typing rests, also after a failure, and hands on the chosen term', () => {
  const errorHandler = { provide: ErrorHandler, useValue: { handleError } };
  TestBed.configureTestingModule({ providers: [provideTestApi(), errorHandler] });
  const picker = TestBed.createComponent(SelectHpoComponent).componentInstance;
  const chosen = vi.fn();
  picker.emitHpo.subscribe(chosen);

  type('Phenotype term', 'seiz');
  // Too short for 'seiz' to be asked for; typing on starts the wait anew.
  vi.advanceTimersByTime(300);
  const failing = search('seizu');
  expect(failing.request.params.get('q')).toBe('seizu');
  failing.flush(null, { status: 500, statusText: 'Error' });
  expect(handleError).toHaveBeenCalledOnce();

  // Left unanswered, so that the next search has a request to cancel.
  const late = search('seizur');
  search('seizure').flush([SEIZURE]);
  expect(late.cancelled).toBe(true);
  expect(textOf('li b')).toEqual(['HP:0001250: Seizure']);
  // Still waiting when the term is pressed; the second that passes below shows that no list comes
  // back.
  type('Phenotype term', 'seizures');
  press('HP:0001250: Seizure');
  expect(chosen).toHaveBeenCalledExactlyOnceWith(SEIZURE);
  vi.advanceTimersByTime(1000);
  expect(textOf('li')).toEqual([]);
});
