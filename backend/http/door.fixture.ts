/*
 * Starts a real server whose door admits every visit as one fixed caller, and joins a test client
 * to its address. Routes can thus be tried with chosen rights and no credentials, and disposal
 * closes the server.
 */
import { tmpdir } from 'node:os';
import { backendBaseUrl } from '#shared/backend-access';
import type { Caller } from './caller.ts';
import { testClient } from './client.fixture.ts';
import type { Door } from './door.ts';
import type { Route } from './route.ts';
import { listen } from './server.ts';

export function person(id: number, ...rights: Caller['rights']): Caller {
  const names = { publicId: `p${id}`, login: `person${id}`, displayName: `Person ${id}` };
  return { id, ...names, rights, roles: [], organizations: [], client: { source: 'WEB' } };
}

/** The routes behind a door that takes everybody for this caller. Use with `await using`. */
export async function askAs(caller: Caller | undefined, routes: readonly Route[], uploadDir = tmpdir()) {
  const door: Door = {
    source: 'WEB',
    admit: () => new Headers(),
    answerItself: () => undefined,
    identify: () => caller,
  };
  // Port 0 lets the system pick a free port, so addresses are built from `server.port` afterwards.
  const server = await listen({ port: 0, door, routes, uploadDir });
  const url = (path: string) => backendBaseUrl(server.port) + path;
  return { url, ...testClient(url), [Symbol.asyncDispose]: () => server.close() };
}
