/*
 * Checks the console's line limit and its source filter, with fake time and a fixed random number.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { mount } from '../../../query/query.fixture';
import { all, first, press, textOf } from '../../../screen.fixture';
import { ConsoleMockup } from './console-mockup';

afterEach(() => void vi.useRealTimers());

it('keeps the newest thousand lines of all sources together, and counts on after a clear', () => {
  vi.useFakeTimers();
  // With 0.99 each tick adds floor(2.97) + 1 = 3 lines, and each of them is the last template.
  vi.spyOn(Math, 'random').mockReturnValue(0.99);
  mount(ConsoleMockup);
  expect(textOf('[role=log] > div')).toHaveLength(2);
  // 334 ticks add 1002 lines to the four opening ones. The 1006 are cut to 1000, so the job lines
  // fall out.
  vi.advanceTimersByTime(500 + 1800 * 334);
  // Three lines at a time, all of them from the system.
  expect(all('[role=log] > div')).toHaveLength(1000);
  const source = first('select');
  Object.assign(source, { value: 'job-1' }).dispatchEvent(new Event('change'));
  expect(textOf('[role=log]')).toEqual(['No logs to display for the selected source.']);
  press('Clear Output');
  Object.assign(source, { value: 'ALL' }).dispatchEvent(new Event('change'));
  vi.advanceTimersByTime(1800);
  expect(all('[role=log] > div')).toHaveLength(3);
});
