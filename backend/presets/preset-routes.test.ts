/*
 * Checks saved filters, saved views and default views through the backend's own paths and calls.
 * Filters and views keep the same rules, so the first two tests run once for each of them, with a
 * body that suits the kind. Each test starts a backend of its own, as the expected lists are
 * complete and a preset left by another test would spoil them. The last test goes through the
 * states of a desktop in order: local, connected to an account, and logged out again.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { logout } from '#shared/api/account';
import * as api from '#shared/api/presets';
import type { UserSettings, ViewPreset } from '#shared/view-preset';
import { startTestBackend } from '../backend.fixture.ts';

const tableType = { authority: 'mirevo', contentType: 'vcf-preview', semanticVersion: '1' };

/**
 * `one` is what follows the path to ask for a single preset: filters take the id on the path of
 * the list, views on a path with a slash at its end. The word in `content` tells two versions of a
 * preset apart.
 */
const resources = [
  {
    path: '/api-x/sql-queries',
    one: '?id=',
    content: (word: string) => ({ conditions: { op: 'AND', en: [] }, person: 'Child', tags: [word] }),
  },
  {
    path: '/api-x/selected-columns',
    one: '/?id=',
    content: (word: string) => ({ columns: [{ name: word, visible: true }] }),
  },
];

for (const { path, one, content } of resources) {
  test(`${path} keeps the presets of the user whom the page is told about`, async () => {
    await using backend = await startTestBackend();
    const { login } = await backend.get<{ login: string }>('/api-x/me');
    const preset = (name: string, word: string, namespace = login) => {
      const fullName = `${namespace}/${name}`;
      return { id: fullName, namespace, name, fullName, ...content(word) };
    };
    const bound = { ...preset('bound', 'first'), semanticDescriptor: tableType };
    // One after the other, as "rare" is saved twice and the second version has to be the one that
    // stays.
    for (const saved of [preset('rare', 'first'), bound, preset('rare', 'second')]) await backend.post(path, saved);
    // What is listed from here on has outlived the process state, so it was really stored.
    await backend.restart();

    assert.deepEqual(await backend.get(path), [bound, preset('rare', 'second')]);
    // Pages count from 0: page 1 with one preset a page skips "bound" and gives "rare".
    assert.deepEqual(await backend.get(`${path}?page=1&pageSize=1`), [preset('rare', 'second')]);
    assert.deepEqual(await backend.get(`${path}${one}${login}%2Fbound`), bound);

    assert.equal((await backend.send('POST', path, preset('rare', 'x', '@lab'))).status, 403);
    assert.equal((await backend.send('DELETE', `${path}?id=%40lab%2Frare`)).status, 403);
    // A slash parts the namespace from the name in a full name, so a name can't have one itself.
    assert.equal((await backend.send('POST', path, preset('a/b', 'x'))).status, 400);

    await backend.ask('DELETE', `${path}?id=${login}%2Frare`);
    assert.deepEqual(await backend.get<ViewPreset[]>(path), [bound]);
  });
}

for (const { path, content } of resources) {
  test(`${path} replaces a preset only for who knows of it`, async () => {
    await using backend = await startTestBackend();
    // `seen` is the preset that the sender believes to be stored: null says that they know of
    // none, and leaving it out replaces whatever is there.
    const save = async (word: string, seen?: unknown) => {
      const body = { namespace: 'local', name: 'rare', ...content(word), seen };
      const response = await backend.send('POST', path, body);
      const { message = '', now }: { message?: string; now?: object } = JSON.parse(await response.text());
      return { status: response.status, message, now };
    };
    const stored = async () => (await backend.get<object[]>(path))[0];

    // Both claim that the name is free. Either may come first, so the test asks only that one is
    // saved and the other refused.
    const both = await Promise.all([save('ada', null), save('ben', null)]);
    assert.deepEqual(new Set(both.map(({ status }) => status)), new Set([200, 409]));
    const first = await stored();
    // An answer that was lost on its way is asked for again.
    assert.equal((await save(both[0].status === 200 ? 'ada' : 'ben', null)).status, 200);

    // The refusal brings the stored preset along as `now`, which the sender can give back as
    // `seen` to replace it knowingly.
    const refused = await save('new', null);
    assert.match(refused.message, /^There is already a (filter|view) of this name\. Save again to replace it\.$/);
    assert.deepEqual(refused.now, first);

    // This save knows the stored version and passes. It also makes `refused.now` outdated, so the
    // next save is refused with the other message, and passes once it sends the newer version.
    assert.equal((await save('meanwhile', first)).status, 200);
    const outdated = await save('new', refused.now);
    assert.match(outdated.message, /^This (filter|view) has changed meanwhile\. Save again to replace it\.$/);
    assert.equal((await save('new', outdated.now)).status, 200);
    assert.equal((await save('script')).status, 200);
    // Only the content differs from the first version: `seen` is not kept as part of the preset.
    assert.deepEqual(await stored(), { ...first, ...content('script') });
  });
}

test('each table type has at most one default view', async () => {
  await using backend = await startTestBackend();
  const base = '/api-x/v1/user-settings';
  const entry = (selectedColumnsFullName: string, semanticVersion = '1') => ({
    semanticDescriptor: { ...tableType, semanticVersion },
    selectedColumnsFullName,
  });
  assert.deepEqual(await backend.get(base), { defaultViewPresets: [] });

  // The third choice is for the same type and version as the first, so it takes its place and goes
  // to the end. Version 2 counts as a type of its own and keeps its view.
  for (const chosen of [entry('local/a'), entry('local/b', '2'), entry('local/c')]) {
    await backend.post(`${base}/actions/set-default-view-preset`, chosen);
  }
  assert.deepEqual(await backend.get(base), { defaultViewPresets: [entry('local/b', '2'), entry('local/c')] });

  const clear = `${base}/actions/clear-default-view-preset`;
  const cleared = await backend.post<UserSettings>(clear, { semanticDescriptor: tableType });
  assert.deepEqual(cleared.defaultViewPresets, [entry('local/b', '2')]);
});

test("a connected desktop keeps the local user's presets and default views, and the portal sees only the account's", async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const anna = people.user('anna');
  const tableType = (contentType: string) => ({ authority: 'mirevo', contentType, semanticVersion: '1' });
  const choose = (type: string, selectedColumnsFullName: string) =>
    backend.call(api.setDefaultViewPreset, { body: { semanticDescriptor: tableType(type), selectedColumnsFullName } });
  const save = (namespace: string) =>
    backend.call(api.saveViewPreset, { body: { namespace, name: 'wide', columns: [] } });
  // Takes the desktop's backend as well as the account's own calls, so that both can be asked the
  // same. The defaults become an object by content type, which leaves their order out of the
  // comparison.
  const seenBy = async ({ call }: Pick<typeof anna, 'call'>) => ({
    views: (await call(api.listViewPresets)).map(({ fullName }) => fullName),
    defaults: Object.fromEntries(
      (await call(api.getUserSettings)).defaultViewPresets.map((view) => [
        view.semanticDescriptor.contentType,
        view.selectedColumnsFullName,
      ]),
    ),
  });
  // Saved before the desktop is connected, so all of this belongs to the local user.
  await save('local');
  for (const type of ['vcf', 'bed', 'cnv']) await choose(type, 'local/wide');

  people.connectDesktop(anna);
  // Sent at once, as none depends on another. Both choices change the account's one settings
  // document, and neither may get lost.
  await Promise.all([save('local'), save('anna'), choose('vcf', 'anna/wide'), choose('sv', 'local/wide')]);
  await backend.call(api.clearDefaultViewPreset, { body: { semanticDescriptor: tableType('cnv') } });
  // "vcf" and "sv" were chosen by the account, "bed" is taken over from the local user, and "cnv"
  // is gone although the local user had chosen it.
  assert.deepEqual(await seenBy(backend), {
    views: ['anna/wide', 'local/wide'],
    defaults: { vcf: 'anna/wide', sv: 'local/wide', bed: 'local/wide' },
  });
  // The account's choice for "sv" names a preset of the local user. Away from the desktop that one
  // is out of reach, so the choice is left out.
  assert.deepEqual(await seenBy(anna), { views: ['anna/wide'], defaults: { vcf: 'anna/wide' } });

  await backend.call(logout);
  // The local user's own "vcf" was never overwritten, and "sv" belonged to the account alone.
  // "cnv" stays away, as clearing it removed the local user's choice too.
  assert.deepEqual(await seenBy(backend), {
    views: ['local/wide'],
    defaults: { vcf: 'local/wide', bed: 'local/wide' },
  });
});
