import { randomUUID } from 'node:crypto';
import { mkdir, readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';

const OWN_NAME = /^mirevo-(\d+)-[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/;

/**
 * Makes a folder for this run alone, and deletes those of runs that were killed.
 * The directory may be the user's own, or shared with another running service, so nothing else in it is touched.
 */
export async function claimScratchFolder(tempDir: string): Promise<string> {
  const folder = join(tempDir, `mirevo-${process.pid}-${randomUUID()}`);
  await mkdir(folder, { recursive: true, mode: 0o700 });
  for (const name of await readdir(tempDir)) {
    const pid = OWN_NAME.exec(name)?.[1];
    // In a shared directory it may be another account's.
    if (pid && !isRunning(Number(pid))) await rm(join(tempDir, name), { recursive: true }).catch(() => undefined);
  }
  return folder;
}

export function isRunning(pid: number): boolean {
  try {
    return process.kill(pid, 0);
  } catch (error) {
    return !(error instanceof Error && 'code' in error && error.code === 'ESRCH');
  }
}
