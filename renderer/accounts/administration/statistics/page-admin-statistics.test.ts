/*
 * Opens the statistics page, answers its usage and event-count requests with chosen statuses, and
 * checks sums, charts and table. The second test walks through refusals, an unusable range and a
 * failure in one go, so each step builds on what the step before left on the page.
 */
import { expect, it } from 'vitest';
import { takeRequests } from '../../../frame/api/api.fixture';
import { all, first, press, rendered, textOf } from '../../../screen.fixture';
import { open } from '../administration.fixture';
import { PageAdminStatisticsComponent } from './page-admin-statistics';

const date = (day: number) => `2026-03-0${day}T00:00:00`;
/**
 * The first day counts 1000 + 500 = 1,500 calls; the 3 under reqPostVarApi belong to no sum. The
 * second day has no numbers and counts as 0.
 */
const usage = {
  dailyTotals: [{ date: date(1), reqGetVarApi: 1000, reqPostVarApi: 3, varPostVarApi: 500 }, { date: date(2) }],
  topIdentities: [{ type: 'ACCOUNT', accountId: 7, totalRequests: 1003 }],
};
/**
 * Both event charts get these counts: a sum of 5, and bars of 25% and 100%.
 */
const counts = [1, 4].map((count) => ({ date: date(count), count }));
const TOTALS = ['1,500', '5', '5', '500'];

async function answerAll(usageStatus = 200, countsStatus = usageStatus): Promise<void> {
  await rendered();
  for (const one of takeRequests('/usage')) one.flush(usage, { status: usageStatus, statusText: '-' });
  for (const one of takeRequests('/event-counts')) one.flush(counts, { status: countsStatus, statusText: '-' });
  await rendered();
}

it('sums, draws and names what was answered', async () => {
  open(PageAdminStatisticsComponent);
  await answerAll();
  expect(textOf('dd')).toEqual(TOTALS);
  expect(textOf('td')).toEqual(['Account', 'Account #7', '1,003']);
  expect(all('app-daily-bars [title]').map(({ style }) => style.height)).toEqual(['25%', '100%', '25%', '100%']);
  // The axis ends a tenth above 1,500, which puts the first point a little over 27 units from the
  // top.
  expect(first('app-daily-line polyline').getAttribute('points')).toMatch(/^0,27\.\d+ 1000,300$/);
  first('app-daily-line circle').dispatchEvent(new Event('mouseenter'));
  expect(textOf('[role=tooltip] p')).toEqual([new Date(2026, 2, 1).toLocaleDateString(), '1,500 requests']);
});

it('leaves the sums after a refusal or an unusable range, and takes them away after a failure', async () => {
  open(PageAdminStatisticsComponent);
  await answerAll(403);
  expect(textOf('dd')).toEqual(['0', '0', '0', '0']);
  press('7 Days');
  await answerAll();
  // No custom dates are typed yet, so there is no range to ask for and the old sums stay.
  press('Custom');
  await rendered();
  expect(takeRequests()).toEqual([]);
  press('1 Month');
  await answerAll(401);
  expect([textOf('dd'), textOf('[role=alert]')]).toEqual([TOTALS, []]);

  press('Last Day');
  // Only the usage fails: its two sums turn into dashes while the two event sums keep their 5.
  await answerAll(500, 200);
  expect(textOf('dd')).toEqual(['–', '5', '5', '–']);
  expect(textOf('[role=alert] p')).toContain('The API usage could not be loaded.');
  expect(textOf('td')).toEqual([]);
});
