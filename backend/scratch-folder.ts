import { randomUUID } from 'node:crypto';
import { lstatSync, mkdirSync } from 'node:fs';
import { readdir, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, relative, sep } from 'node:path';
import { HttpError } from './http/http-error.ts';
import type { RunningServices } from './running-services.ts';

const OWN_NAME = /^mirevo-(\d+)-[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/;

/**
 * Makes a folder for this run alone, and deletes those of runs that were killed.
 * The directory may be the user's own, or shared with another running service, so nothing else in it is touched.
 */
export async function claimScratchFolder(tempDir: string, services: RunningServices): Promise<string> {
  const folder = join(tempDir, `mirevo-${process.pid}-${randomUUID()}`);
  makeScratchFolder(folder);
  for (const name of await readdir(tempDir)) {
    const pid = OWN_NAME.exec(name)?.[1];
    // In a shared directory it may be another account's.
    if (pid && join(tempDir, name) !== folder && !services.isOther(Number(pid)))
      await rm(join(tempDir, name), { recursive: true }).catch(() => undefined);
  }
  return folder;
}

/**
 * Called for every file that is put into it: a system may clean its temporary folder while the service runs. It takes some
 * microseconds, and never waits for the threads that a running import keeps busy.
 */
export function makeScratchFolder(path: string): void {
  mkdirSync(path, { recursive: true, mode: 0o700 });
  if (!isPlanted(path)) return;
  console.error(`Nothing is put into "${path}": it belongs to another account.`);
  throw new HttpError(503, "Mirevo's temporary folder belongs to another account. Have it removed, and try again.");
}

/** Anyone can make a folder of that name in the system's temporary folder first, and read what is put into it. */
export function isPlanted(path: string): boolean {
  const names = relative(tmpdir(), path).split(sep);
  if (!process.getuid || ['', '..'].includes(names[0] ?? '')) return false;
  const owners = names.map((_, index) => lstatSync(join(tmpdir(), ...names.slice(0, index + 1))).uid);
  return isAnothers(owners, process.getuid());
}

/** By the owners of nested folders, the outermost first. A cluster's administrator makes them, and plants nothing. */
export function isAnothers(owners: readonly number[], account: number): boolean {
  return (owners.find((owner) => owner !== 0 || account === 0) ?? account) !== account;
}
