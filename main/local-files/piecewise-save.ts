// A file is gathered beside its target and takes that name only when it is whole: a full disk or a closed window leaves
// neither half an export under the name of a whole one, nor the file that was there destroyed.
import { randomUUID } from 'node:crypto';
import { rmSync } from 'node:fs';
import { access, appendFile, constants, realpath, rename, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';
import { inflate } from 'node:zlib';

interface Save {
  filePath: string;
  /** Behind any link. */
  target: string;
  partPath: string;
}

const saves = new Map<string, Save>();

/** Gives the id that the further steps name. The page never names a path. */
export async function beginSave(filePath: string): Promise<string> {
  const saveId = randomUUID();
  const replaced = await stat(filePath).catch(() => undefined);
  if (replaced && !replaced.isFile()) throw new Error(`"${filePath}" is not a file.`);
  // Renaming would pass over a write protection.
  if (replaced) await access(filePath, constants.W_OK);
  const target = replaced ? await realpath(filePath) : filePath;
  const partPath = join(dirname(target), `mirevo-${saveId.slice(0, 8)}.part`);
  await writeFile(partPath, '', { flag: 'wx', mode: replaced?.mode });
  saves.set(saveId, { filePath, target, partPath });
  return saveId;
}

export async function appendPiece(saveId: string, deflated: Uint8Array): Promise<void> {
  const piece = await promisify(inflate)(deflated);
  await appendFile(saveOf(saveId).partPath, piece, { flag: constants.O_WRONLY | constants.O_APPEND });
}

/** Gives the path that the user chose. */
export async function finishSave(saveId: string): Promise<string> {
  const { filePath, target, partPath } = saveOf(saveId);
  await rename(partPath, target).finally(() => abandonSave(saveId));
  return filePath;
}

export async function abandonSave(saveId: string): Promise<void> {
  const { partPath } = saveOf(saveId);
  saves.delete(saveId);
  await rm(partPath, { force: true });
}

/** For when the page that sent the pieces is gone. It does not wait: the application may be about to end. */
export function abandonAllSaves(): void {
  for (const { partPath } of saves.values()) {
    try {
      rmSync(partPath, { force: true });
    } catch {
      // A part that cannot be removed must not keep a window from closing.
    }
  }
  saves.clear();
}

function saveOf(saveId: string): Save {
  const save = saves.get(saveId);
  if (!save) throw new Error('No such file is being saved.');
  return save;
}
