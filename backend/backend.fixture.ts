import assert from 'node:assert/strict';
import { mkdir, mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Method } from '#shared/api/endpoint';
import { backendBaseUrl, DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import { peopleOf, type People } from './account/people.fixture.ts';
import { startBackend } from './backend.ts';
import { testClient } from './http/client.fixture.ts';
import { readSettings, type Settings } from './settings.ts';

export const TEST_TOKEN = 'test-token';

export type TestBackend = Awaited<ReturnType<typeof startTestBackend>>;

/** The whole backend in this process, on a free port and in a directory of its own. Use with `await using`. */
export async function startTestBackend(overrides: Partial<Settings> = {}) {
  const root = await mkdtemp(join(tmpdir(), 'mirevo-backend-'));
  const filesDir = join(root, 'files');
  await mkdir(filesDir);
  const directories = ['data', 'cache', 'temp'].map((kind) => `--mirevo.paths.${kind}-dir=${join(root, kind)}`);
  const settings = {
    ...readSettings(['--server.port=0', ...directories], {
      MIREVO_DESKTOP_TOKEN: TEST_TOKEN,
      // Tests that try every route must never reach the real one.
      MIREVO_CLINVAR_URL: 'http://127.0.0.1:2',
    }),
    ...overrides,
  };
  let backend = await startBackend(settings);
  let people: Promise<People> | undefined;

  const url = (path: string) => backendBaseUrl(backend.port) + path;

  function send(method: Method, path: string, body?: unknown, headers?: Record<string, string>): Promise<Response> {
    return fetch(url(path), {
      method,
      headers: { [DESKTOP_TOKEN_HEADER]: TEST_TOKEN, 'Content-Type': 'application/json', ...headers },
      ...(body !== undefined && { body: JSON.stringify(body) }),
    });
  }

  /** The answer of a request that must succeed. */
  async function ask<Answer>(method: Method, path: string, body?: unknown): Promise<Answer> {
    const response = await send(method, path, body);
    const text = await response.text();
    assert.ok(response.ok, `${method} ${path} answered ${response.status}: ${text}`);
    return JSON.parse(text || 'null');
  }

  async function stop(): Promise<void> {
    (await people)?.close();
    people = undefined;
    await backend.close();
  }

  async function close(): Promise<void> {
    await stop();
    await rm(root, { recursive: true, force: true });
  }

  return {
    settings,
    /** Where a test puts the user's files. */
    filesDir,
    url,
    routes: () => backend.routes,
    /** Opens the web door and makes accounts that ask at it. Ask again after a restart. */
    people: () => (people ??= backend.portalAddress().then((portal) => peopleOf(settings.dataDir, portal))),
    ...testClient(url, { [DESKTOP_TOKEN_HEADER]: TEST_TOKEN }),
    send,
    ask,
    get: <Answer>(path: string) => ask<Answer>('GET', path),
    post: <Answer>(path: string, body: unknown = {}) => ask<Answer>('POST', path, body),
    /** Stops and starts again on the same directories. */
    async restart(): Promise<void> {
      await stop();
      backend = await startBackend(settings);
    },
    close,
    [Symbol.asyncDispose]: close,
  };
}
