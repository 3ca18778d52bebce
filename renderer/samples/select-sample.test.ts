/*
 * Drives the sample picker through its rendered page, with fake timers for the typing pause and a
 * test API for the answers. Each test types through `search`, answers the pending request and then
 * looks at the list or at what was emitted. The answer has to come after the pause, as no request
 * exists before it.
 */
import { outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { provideTestApi, takeRequests } from '../frame/api/api.fixture';
import { all, answeredRequest, first, hitKey, press, rendered, textOf, type } from '../screen.fixture';
import { SelectSampleComponent } from './select-sample';

const SAMPLES = [
  { id: 4, name: 'anna', project: 'trio', computationalStatus: '', analysisStatus: 'New' },
  { id: 9, name: 'anton', project: '' },
];
const chosen = vi.fn();

// The fake clock has to be in place before anything is typed, or the typing pause would run on
// real time. The spy is shared by the tests and is therefore emptied here.
beforeEach(() => {
  vi.useFakeTimers();
  chosen.mockClear();
  TestBed.configureTestingModule({ providers: [provideTestApi()] });
  TestBed.createComponent(SelectSampleComponent, { bindings: [outputBinding('emitSample', chosen)] });
});
afterEach(() => void vi.useRealTimers());

async function search(text: string, pause = 300): Promise<void> {
  type('Search samples', text);
  await vi.advanceTimersByTimeAsync(pause);
  await rendered();
}

// Blank text is trimmed to nothing and not asked for. 'a' is stopped 1 ms short of its pause, and
// the next text restarts the timer, so only 'an' goes out.
test('one request follows a pause, and the keys choose from its answer', async () => {
  await search('  ');
  await search('a', 299);
  expect(takeRequests()).toEqual([]);
  await search(' an ');
  const { params } = await answeredRequest('GET', '/api2/samples-suggest', { samples: SAMPLES });
  expect(params.get('q')).toBe('an');

  // The first Enter finds nothing highlighted and chooses nothing; the two arrows then end on the
  // first sample, which the last Enter takes.
  for (const key of ['Enter', 'ArrowUp', 'ArrowDown', 'Enter']) hitKey('input', key);
  expect(chosen.mock.calls).toEqual([[SAMPLES[0]]]);
  expect(textOf('.panel p')).toEqual(['annaNew', 'trio • #4']);

  press('Change');
  expect(all('input')).toMatchObject([{ value: '' }]);
  expect(all('[role=listbox]')).toEqual([]);
});

test('a highlight does not pass to the sample that takes its place in the next answer', async () => {
  await search('an');
  await answeredRequest('GET', '/api2/samples-suggest', { samples: SAMPLES });
  await search('ant', 100);
  // Only 100 ms have passed, so the old list still stands and the arrow highlights anna. After 200
  // ms more the new request goes out, and its answer puts anton at index 0, where the highlight
  // must not survive.
  hitKey('input', 'ArrowDown');
  await vi.advanceTimersByTimeAsync(200);
  await answeredRequest('GET', '/api2/samples-suggest', { samples: SAMPLES.slice(1) });
  hitKey('input', 'Enter');
  expect(chosen).not.toHaveBeenCalled();
});

test('the list stays when the focus moves on', async () => {
  await search('an');
  await answeredRequest('GET', '/api2/samples-suggest', { samples: SAMPLES });
  first('input').dispatchEvent(new Event('blur'));
  await rendered();
  expect(all('[role=option]')).toHaveLength(2);
});

test('a failure does not read as no samples', async () => {
  await search('an');
  await answeredRequest('GET', '/api2/samples-suggest', null, 500);
  expect(textOf('[role=listbox]')).toEqual(['Sample suggestions are temporarily unavailable.']);
  // The next search also has to replace the error message with the one for an empty answer.
  await search('zz');
  await answeredRequest('GET', '/api2/samples-suggest', { samples: [] });
  expect(textOf('[role=listbox]')[0]).toContain('No matching samples found');
});
