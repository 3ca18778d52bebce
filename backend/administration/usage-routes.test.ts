/*
 * Checks the usage routes against figures worked out separately from the same data. One backend
 * serves all the tests, and 3000 random uses are stored in it before the first of them. `tally`
 * and `tallyOfUsedDays` recompute from the plain list what the routes should answer. The zone
 * tests change the time zone of the whole process, so the tests after them run in the last zone
 * set.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { type ApiUsageEntry, getApiStatistics, getEventCounts, getUsageStatistics } from '#shared/api/usage';
import { audit } from '../account/audit.ts';
import { startTestBackend } from '../backend.fixture.ts';
import { seededRandom } from '../files/vcf/random-vcf.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();
const { database, apiUse } = people.stores;
const [admin, anna, ben] = [people.administrator(), people.user('anna'), people.user('ben')];

const DAY_MS = 86_400_000;
/** The clocks change within these 90 days, in New York on 8 March and in Warsaw on 29 March. */
const RANGE = { from: '2026-01-15', to: '2026-04-14' };
/**
 * Index 0 is 15 January and index 89 is 14 April. The steps are taken in UTC, where every day has
 * the same length, so a change of the clocks moves nothing.
 */
const dayOf = (index: number) => new Date(Date.parse(RANGE.from) + index * DAY_MS).toISOString().slice(0, 10);

const random = seededRandom(7);
const below = (limit: number) => Math.floor(random() * limit);
/**
 * The index runs from -2 (0 * 3 - 1 - 1) to 92 (31 * 3 - 1 - 0). The time is a day's first
 * millisecond, its last or one drawn from the whole day, as mistakes show at the edges. Anna is
 * drawn twice as often as Ben, which puts her first in the ranking, and a quarter of the uses have
 * no account. About half have 0 variants and become GET requests.
 */
const uses = Array.from({ length: 3000 }, () => ({
  // Also on the days around the range, and on every third day none.
  index: below(32) * 3 - 1 - below(2),
  time: [0, DAY_MS - 1, below(DAY_MS)][below(3)] ?? 0,
  caller: [anna, anna, ben, undefined][below(4)],
  ip: `10.0.0.${below(3)}`,
  variants: below(2) * (1 + below(500)),
}));
const inRange = uses.filter(({ index }) => index >= 0 && index < 90);

database.atomically(() => {
  for (const { index, time, caller, ip, variants } of uses) {
    const request = variants ? ({ method: 'POST', variants } as const) : ({ method: 'GET' } as const);
    apiUse.count({ caller, client: { source: 'API', ip } }, request, Date.parse(dayOf(index)) + time);
  }
});

/**
 * A use with variants was sent as a POST, so the rest of the day are GETs. A day without use gives
 * zeros, just as the route must fill it.
 */
function tally(some: typeof uses, index: number) {
  const ofDay = some.filter((use) => use.index === index);
  const posts = ofDay.filter(({ variants }) => variants > 0);
  return {
    date: dayOf(index),
    reqGetVarApi: ofDay.length - posts.length,
    reqPostVarApi: posts.length,
    varPostVarApi: posts.reduce((sum, { variants }) => sum + variants, 0),
  };
}

/**
 * Newest first and without empty days, as `getApiStatistics` answers. The daily totals of
 * `getUsageStatistics` are oldest first and have no gaps.
 */
const tallyOfUsedDays = (some: typeof uses) =>
  [...new Set(some.map(({ index }) => index))].sort((a, b) => b - a).map((index) => tally(some, index));

/** With the date that a browser in this process's time zone would show. */
const asShown = (entry: ApiUsageEntry) => ({ ...entry, date: new Date(entry.date).toLocaleDateString('sv') });

for (const zone of ['America/New_York', 'Europe/Warsaw', 'Asia/Tokyo']) {
  test(`random use over 90 days gives the same counts under the same dates in ${zone}`, async () => {
    // Node takes up the new zone at once, and `asShown` then formats in it. A date with a time but
    // no offset is read as local time and keeps its day everywhere, while a bare date is read as
    // UTC and would show the day before in New York.
    process.env['TZ'] = zone;
    const { dailyTotals } = await admin.call(getUsageStatistics, { query: RANGE });
    assert.deepEqual(
      dailyTotals.map(asShown),
      Array.from({ length: 90 }, (_, index) => tally(uses, index)),
    );
    // This route takes no range, so the days just outside `RANGE` count here too.
    const own = await anna.call(getApiStatistics);
    assert.deepEqual(own.map(asShown), tallyOfUsedDays(uses.filter(({ caller }) => caller === anna)));
  });
}

test('the most active are accounts from all their addresses, and the addresses of those who have none', async () => {
  // A use with an account counts for its login only, not for its address as well. Two accounts and
  // three addresses make five groups, so the limit of 4 has one to leave out.
  const requests = Map.groupBy(inRange, ({ caller, ip }) => caller?.login ?? ip);
  const expected = [...requests].map(([name, { length }]) => [name, length] as const).sort(([, a], [, b]) => b - a);
  const { topIdentities } = await admin.call(getUsageStatistics, { query: { ...RANGE, topLimit: 4 } });
  assert.deepEqual(
    topIdentities.map(({ type, login, ip, totalRequests }) => [type === 'ACCOUNT' ? login : ip, totalRequests]),
    expected.slice(0, 4),
  );
  assert.equal(topIdentities[0]?.publicId, anna.publicId);
});

test("another account's use, and any address's, is for administrators", async () => {
  const ip = '10.0.0.1';
  // The third query names Anna's own account and is still refused, because an address alone calls
  // for an administrator.
  for (const query of [{ accountId: ben.id }, { ip }, { accountId: anna.id, ip }]) {
    assert.equal((await anna.attempt(getApiStatistics, { query })).status, 403);
    // A query without an address matches every use.
    const matching = uses.filter((use) => (query.ip ?? use.ip) === use.ip);
    assert.deepEqual(
      (await admin.call(getApiStatistics, { query })).map(asShown),
      tallyOfUsedDays(matching.filter(({ caller }) => !query.accountId || caller?.id === query.accountId)),
    );
  }
  assert.equal((await admin.attempt(getApiStatistics, { query: { accountId: 1 } })).status, 404);
  // This client asks with the desktop token, as a caller for whom none of the uses was counted.
  assert.deepEqual(await backend.call(getApiStatistics), []);
});

test('events are counted by UTC day, to its last millisecond, without the refused ones', async (t) => {
  // Only `Date` stands still. Real timers go on, since the backend runs in this process.
  t.mock.timers.enable({ apis: ['Date'] });
  // The first and last instants lie one millisecond before the range and at its end, and must not
  // count. 28 February has only a refused upload and so shows 0, while 1 March gets both its first
  // and its last millisecond. The deletions check that other types are left out.
  for (const [instant, failure] of [
    ['2026-02-26T23:59:59.999Z'],
    ['2026-02-27T00:00:00.000Z'],
    ['2026-02-28T12:00:00.000Z', 'Refused.'],
    ['2026-03-01T00:00:00.000Z'],
    ['2026-03-01T23:59:59.999Z'],
    ['2026-03-02T00:00:00.000Z'],
  ]) {
    t.mock.timers.setTime(Date.parse(instant ?? ''));
    audit(database, { source: 'WEB' }, { type: 'SAMPLE_UPLOADED', failure });
    audit(database, { source: 'WEB' }, { type: 'SAMPLE_DELETED' });
  }
  t.mock.timers.reset();
  const query = { type: 'SAMPLE_UPLOADED', from: '2026-02-27', to: '2026-03-01' } as const;
  assert.deepEqual(await admin.call(getEventCounts, { query }), [
    { date: '2026-02-27T00:00:00', count: 1 },
    { date: '2026-02-28T00:00:00', count: 0 },
    { date: '2026-03-01T00:00:00', count: 2 },
  ]);
});

test('a range that is backwards, has no such day or spans centuries is refused', async () => {
  // The range ends on 14 April 2026, so these are one day after its end, a day that February
  // lacks, and a start some two thousand years earlier.
  for (const from of ['2026-04-15', '2026-02-30', '0002-01-15']) {
    assert.equal((await admin.attempt(getUsageStatistics, { query: { ...RANGE, from } })).status, 400, from);
  }
});
