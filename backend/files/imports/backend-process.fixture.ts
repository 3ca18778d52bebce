/*
 * Runs the backend's main program as a child process and returns its process id, request helpers
 * and a way to kill it. The address is taken from the child's standard output, so nothing is
 * returned until a line there holds one. The request helpers need only a base URL and share no
 * state with the process.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { BACKEND_BASE_PATH } from '#shared/backend-access';

const PROGRAM = join(import.meta.dirname, '../../main.ts');

/** The backend as a process of its own with its directories under `root`, for killing it and for measuring it. */
export async function startBackendProcess(root: string, environment: NodeJS.ProcessEnv = {}, args: string[] = []) {
  const child = spawn(process.execPath, [PROGRAM, ...argumentsFor(root), ...args], {
    env: { ...process.env, UV_THREADPOOL_SIZE: '16', ...environment },
    stdio: ['pipe', 'pipe', 'inherit'],
  });
  // Listened for from the start, so that `kill` also returns for a process that has already ended.
  const ended = once(child, 'exit');
  const listening = Promise.withResolvers<string>();
  createInterface(child.stdout).on('line', (line) => {
    const address = /http:\S+/.exec(line);
    if (address) listening.resolve(new URL(BACKEND_BASE_PATH, address[0]).href);
  });
  // Ends the wait when the process dies before it names an address; once the promise is resolved,
  // this has no effect.
  child.once('exit', () => listening.reject(new Error('The backend did not start.')));
  const baseUrl = await listening.promise;

  async function kill(): Promise<void> {
    child.kill('SIGKILL');
    await ended;
  }

  return {
    pid: child.pid,
    ...requestsTo(baseUrl),
    kill,
    [Symbol.asyncDispose]: kill,
  };
}

/** For a free port and directories under `root`. */
export const argumentsFor = (root: string) => [
  '--server.port=0',
  ...['data', 'cache', 'temp'].map((kind) => `--mirevo.paths.${kind}-dir=${join(root, kind)}`),
];

/** Requests that must succeed. */
export function requestsTo(baseUrl: string) {
  async function ask<Answer>(method: string, path: string, body?: unknown): Promise<Answer> {
    const response = await fetch(baseUrl + path, { method, body: JSON.stringify(body) });
    const text = await response.text();
    assert.ok(response.ok, `${method} ${path} answered ${response.status}: ${text}`);
    // An empty answer gives null, since empty text is not valid JSON.
    return JSON.parse(text || 'null');
  }

  return {
    baseUrl,
    ask,
    get: <Answer>(path: string) => ask<Answer>('GET', path),
    post: <Answer>(path: string, body: unknown = {}) => ask<Answer>('POST', path, body),
  };
}
