/*
 * Checks that what one caller stores can be neither seen nor changed by another. The local user
 * puts one record into each store under test, all on one database in a disposable folder. The
 * lists of these records are taken once, a stranger then tries to read, copy, overwrite and delete
 * them, and the lists taken again must equal the first.
 */
import assert from 'node:assert/strict';
import { mkdtempDisposable, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { LOCAL_USER } from './account/local-user.ts';
import { Database } from './database/database.ts';
import { RecentFiles } from './home/recent-files.ts';
import { person } from './http/door.fixture.ts';
import { KeptFiles } from './database/kept-files.ts';
import { ManagedFiles } from './managed-files/managed-files.ts';
import { Presets } from './presets/presets.ts';
import { UserSettingsStore } from './presets/user-settings.ts';
import { Samples } from './samples/samples.ts';
import { Workspaces } from './workspaces/workspaces.ts';

test("no store shows or changes another's record", async () => {
  // The folder goes when the test's scope ends, also after a failed assertion.
  await using data = await mkdtempDisposable(join(tmpdir(), 'mirevo-stores-'));
  const database = await Database.open(data.path);
  const samples = new Samples(database, data.path);
  const workspaces = new Workspaces(database);
  const presets = new Presets(database, 'filter');
  const settings = new UserSettingsStore(database);
  const files = new ManagedFiles(database, new KeptFiles(database, data.path, 'managed-files'));
  const recent = new RecentFiles(database);

  const sample = samples.registerFile('a', { id: 'f', path: '/a', fileType: 'VCF', location: 'f', sampleNames: [] });
  const notebook = workspaces.create(LOCAL_USER, sample);
  const preset = presets.save(LOCAL_USER, { namespace: 'local', name: 'rare' });
  settings.setDefaultView(LOCAL_USER, { authority: 'a', contentType: 'b', semanticVersion: '1' }, 'local/wide');
  const file = await files.add(
    LOCAL_USER,
    { name: 'panel.bed', size: 0, keepAt: (path: string) => writeFile(path, '') },
    'BED_TARGET',
  );
  recent.add({ kind: 'file', name: 'a', path: '/a' });

  // Even a confirmed administrator gets nothing from these stores that belongs to the local user.
  const stranger = person(2, 'account', 'confirmed', 'administrator');
  const lists = (caller = LOCAL_USER) => [
    workspaces.ofSample(caller, sample.publicId),
    workspaces.historyOfSample(caller, sample.publicId),
    presets.list(caller, 0, 10),
    settings.get(caller).defaultViewPresets,
    files.list(caller),
    recent.newestFirst(caller),
  ];
  const before = lists();
  // Without a record in every list, the stranger's empty lists below would prove nothing.
  assert.ok(before.every(({ length }) => length === 1));
  assert.deepEqual(lists(stranger).flat(), []);
  assert.equal(samples.findFile(stranger, 'f'), undefined);

  // A preset that is another's answers 404 when read, but 403 when saved or deleted.
  const attempts: [number, () => unknown][] = [
    [404, () => samples.get(stranger, sample.publicId)],
    [404, () => workspaces.create(stranger, sample)],
    [404, () => workspaces.history(stranger, notebook.id)],
    [404, () => workspaces.copy(stranger, notebook.id)],
    [404, () => workspaces.delete(stranger, notebook.id)],
    [404, () => presets.get(stranger, preset.fullName)],
    [403, () => presets.save(stranger, { ...preset, description: 'Mine now' })],
    [403, () => presets.delete(stranger, preset.fullName)],
    [404, () => files.delete(stranger, file.id)],
  ];
  // The async wrapper turns a synchronous throw into a rejection, so methods of both kinds pass
  // through one check. The function's text is the message, and tells which attempt failed.
  for (const [status, attempt] of attempts) await assert.rejects(async () => attempt(), { status }, String(attempt));
  // Neither this call nor the next has to fail for a stranger. That they changed nothing shows
  // only in the comparison after them.
  recent.remove(stranger, recent.newestFirst(LOCAL_USER)[0]?.id ?? '');
  recent.clear(stranger);
  assert.deepEqual(lists(), before);
  database.close();
});
