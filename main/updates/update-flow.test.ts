/*
 * Runs the update flow against a fake updater and records what the user would see. `setUp` builds
 * a flow for version 1.0.0 whose screens add lines to `shown`, so a test can compare the whole
 * sequence of toasts, dialogs and notices. The fake offers 2.0.0 unless a test changes its feed.
 */
import assert from 'node:assert/strict';
import { test, type TestContext } from 'node:test';
import { temporaryHome } from '../temporary-home.fixture.ts';
import { FakeUpdater } from './fake-updater.fixture.ts';
import { createUpdateFlow } from './update-flow.ts';

function setUp(t: TestContext) {
  // The flow reads and saves the skipped version in the settings, so it needs a folder for them.
  temporaryHome(t);
  for (const output of ['log', 'warn'] as const) t.mock.method(console, output, () => undefined);
  const updater = new FakeUpdater();
  const shown: string[] = [];
  const flow = createUpdateFlow(
    updater,
    {
      showToast: (version) => shown.push(`toast ${version}`),
      closeToast: () => shown.push('closed'),
      showDialog: (_type, title, message) => shown.push(`${title}: ${message}`),
      notify: (title) => shown.push(title),
    },
    '1.0.0',
  );
  return { updater, flow, shown };
}

test('nothing is downloaded or installed until the user opts in', async (t) => {
  const { updater, flow, shown } = setUp(t);
  await flow.check(false);
  // Closes the toast without saving anything, so the next automatic check offers the same version
  // again.
  flow.later();
  await flow.check(false);
  assert.deepEqual([updater.downloads, updater.autoInstallOnAppQuit], [0, false]);

  flow.installOnQuit();
  // The fake emits its download events before `downloadUpdate` returns, so the result is there
  // without waiting.
  assert.deepEqual([updater.downloads, updater.autoInstallOnAppQuit], [1, true]);
  assert.deepEqual(shown, ['toast 2.0.0', 'closed', 'toast 2.0.0', 'closed', 'Update ready']);
});

test('a skipped version is offered again only by a manual check, a newer one always', async (t) => {
  const { updater, flow, shown } = setUp(t);
  await flow.check(false);
  flow.skip();
  await flow.check(false);
  // `splice(0)` empties the list while returning it, so the later comparison starts afresh. The
  // second automatic check has added nothing.
  assert.deepEqual(shown.splice(0), ['toast 2.0.0', 'closed']);

  await flow.check(true);
  updater.feed = '2.1.0';
  await flow.check(false);
  assert.deepEqual(shown, ['toast 2.0.0', 'toast 2.1.0']);
});

for (const [feed, dialog] of [
  [undefined, 'No update available: Mirevo Desktop 1.0.0 is up to date.'],
  [new Error('Feed unreachable'), 'Update check failed: Feed unreachable'],
] as const) {
  test(`only a manual check says "${dialog}", and once`, async (t) => {
    const { updater, flow, shown } = setUp(t);
    updater.feed = feed;
    // The last automatic check proves that the manual flag does not linger. The failing feed both
    // emits an error and rejects, yet one dialog is expected.
    for (const manual of [false, true, false]) await flow.check(manual);
    assert.deepEqual(shown, [dialog]);
  });
}

test('a check during a check is refused', async (t) => {
  const { flow, shown } = setUp(t);
  // The first call runs as far as the fake's pause before the second begins, so the second finds a
  // check under way. Its dialog therefore comes before the toast.
  await Promise.all([flow.check(false), flow.check(true)]);
  assert.deepEqual(shown, ['Update check in progress: Mirevo Desktop is already checking for updates.', 'toast 2.0.0']);
});
