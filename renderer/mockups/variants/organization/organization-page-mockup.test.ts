/*
 * Checks on a simulated clock that saving takes the form's content and validity after the wait,
 * not at the press. The clock is replaced before the page is mounted, so that the page's timers
 * run on it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { mount } from '../../../query/query.fixture';
import { press, rendered, textOf, type } from '../../../screen.fixture';
import { OrganizationPageMockup } from './organization-page-mockup';

beforeEach(() => {
  vi.useFakeTimers();
  mount(OrganizationPageMockup);
});
afterEach(() => vi.useRealTimers());

async function pass(ms: number): Promise<void> {
  // The asynchronous variant also lets promises settle, which the save needs to continue after its
  // timer.
  await vi.advanceTimersByTimeAsync(ms);
  await rendered();
}

const shown = () => textOf('app-organization-preview h3, app-organization-preview a, [role=status]');

it('saves what the form holds at the end of the wait', async () => {
  type('Organization Name', 'Renamed');
  press('Save Configuration');
  await rendered();
  type('Head Administrator Email', '');
  // The save takes 1200 ms: at 1100 the preview is still old, at 1300 it is new. The banner lasts
  // from 1200 to 5200 and is gone at 5300.
  await pass(1100);
  expect(shown()).toEqual(['Northlake Children’s Hospital', 'head.admin@northlake.example.org']);
  await pass(200);
  expect(shown()).toEqual(['Renamed', 'Not configured', 'Organization data updated successfully']);
  await pass(4000);
  expect(shown()).toEqual(['Renamed', 'Not configured']);
});

it('saves nothing that became invalid during the wait', async () => {
  press('Save Configuration');
  await rendered();
  press('Add Member');
  await pass(1300);
  expect(textOf('app-field [role=alert] p')).toEqual(['Valid email required.']);
  expect(shown()).toEqual(['Northlake Children’s Hospital', 'head.admin@northlake.example.org']);
});
