/*
 * Drives the sample picker through its rendered screen, with the list request answered by hand.
 * The tests cover the grouping and the order of the picks, the pause before a search, and the
 * message after a failed load. Each one mounts the component first and answers its opening request
 * before it goes on.
 */
import { provideRouter } from '@angular/router';
import { afterEach, expect, it, vi } from 'vitest';
import { takeRequests } from '../frame/api/api.fixture';
import { mount } from '../query/query.fixture';
import { all, answer, buttons, press, rendered, textOf, type } from '../screen.fixture';
import { MultiSampleSelect } from './multi-sample-select';

const LIST = '/api-x/v1/analyses/list';
const analysis = [
  { publicId: 'a', name: 'Anna', project: 'cardio' },
  { publicId: 'b', name: 'Bert', project: 'Cardio', sequencingId: 'run7' },
];

// Fake timers left in place would stall whichever test runs next.
afterEach(() => vi.useRealTimers());

it('lists the featured project first, and hands over the picks in the order of picking', async () => {
  const { shown } = mount(MultiSampleSelect, { featuredProjectName: 'Cardio' });
  const picked = vi.fn();
  shown.selectedSamplesOutput.subscribe(picked);
  await answer('GET', LIST, { analysis });
  // The project is matched with its case, so Anna's "cardio" falls under the other projects.
  expect(textOf('.sticky, label .font-medium')).toEqual(['Project: Cardio', 'Bert', 'Other Projects', 'Anna']);
  expect(buttons('Proceed with 0 Samples')[0]?.disabled).toBe(true);

  // Row 0 is Bert and row 1 is Anna. Bert is ticked, then Anna, then Bert is unticked and ticked
  // again, which puts him behind her.
  for (const row of [0, 1, 0, 0]) all('[type=checkbox]')[row]?.click();
  press('Proceed with 2 Samples');
  expect(picked).toHaveBeenCalledExactlyOnceWith([
    { publicId: 'a', sampleName: 'Anna', projectName: 'cardio', sequencingId: '' },
    { publicId: 'b', sampleName: 'Bert', projectName: 'Cardio', sequencingId: 'run7' },
  ]);
});

it('searches after a pause in typing, and at once when the text is cleared', async () => {
  vi.useFakeTimers();
  mount(MultiSampleSelect);
  await answer('GET', LIST, { analysis });
  async function askedAfter(ms: number) {
    await rendered();
    await vi.advanceTimersByTimeAsync(ms);
    return takeRequests().map(({ request }) => request.params.get('q'));
  }

  type('Available Samples', 'A');
  expect(await askedAfter(299)).toEqual([]);
  type('Available Samples', ' An');
  expect(await askedAfter(300)).toEqual([' An']);
  type('Available Samples', 'Ann');
  press('Clear search');
  // Clearing asks at once without a "q", and the waiting "Ann" is not sent even a second later.
  expect([await askedAfter(0), await askedAfter(1000)]).toEqual([[null], []]);
});

it('does not take a failed search for one that found nothing', async () => {
  mount(MultiSampleSelect, {}, [provideRouter([])]);
  await answer('GET', LIST, { detail: 'Sign in first.' }, 401);
  expect(textOf('[role=alert] p')).toEqual(['The samples could not be loaded.', 'Sign in first.']);
});
