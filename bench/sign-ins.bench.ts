// Checking a password is slow on purpose. Nobody else may have to wait for it.
import { mkdtempDisposable } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { getMe } from '#shared/api/account';
import { downloadManagedFile, uploadManagedFile } from '#shared/api/managed-files';
import { login } from '#shared/api/sign-in';
import { peopleOf, TEST_PASSWORD } from '../backend/account/people.fixture.ts';
import { startBackendProcess } from '../backend/files/imports/backend-process.fixture.ts';
import { holdBounds, milliseconds } from './bounds.ts';

// Starts fifty sign-ins at once and, while they are under way, times the requests of another user
// who is already known. The run holds if no sign-in is refused and the slowest of those requests
// stays within 250 ms.
await using root = await mkdtempDisposable(join(tmpdir(), 'mirevo-bench-'));
await using service = await startBackendProcess(root.path, {}, ['--mirevo.web=true']);
const people = await peopleOf(join(root.path, 'data'), new URL(service.baseUrl).origin);
const crowd = Array.from({ length: 50 }, (_, number) => people.user(`user${number}`));
const reader = people.user('reader');
const file = new File(['chr1\t1\t2\n'], 'panel.bed');
const { id } = await reader.call(uploadManagedFile, { body: { file, fileType: 'BED_TARGET' } });

/** The download reads a file, in the pool of threads that also hashes. */
const read = () => Promise.all([reader.call(getMe), reader.call(downloadManagedFile, { params: { id } })]);
// Once before the clock runs, so the cost of a first request is not blamed on the sign-ins.
await read();

let waiting = crowd.length;
/**
 * The calls start together and are not awaited here. The count goes down in finally, so a failed
 * sign-in cannot keep the loop below running.
 */
const signingIn = crowd.map(({ login: username }) =>
  people.nobody.call(login, { body: { username, password: TEST_PASSWORD } }).finally(() => waiting--),
);
const times: number[] = [];
while (waiting > 0) times.push(await milliseconds(read));
/**
 * A sign-in without a result counts as refused, while a call that throws ends the run.
 */
const refused = (await Promise.all(signingIn)).filter((signedIn) => !signedIn);
people.close();

holdBounds([
  ['Of fifty sign-ins at once, refused', refused.length, 0],
  ['The slowest other request meanwhile, ms', Math.max(...times), 250],
]);
