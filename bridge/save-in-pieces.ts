import type { SaveFileRequest, SaveFileResult } from '#shared/desktop-api';
import { errorMessage } from '#shared/error-message';
import { request } from './host-channels.ts';

/** A message is copied several times on its way, and one of a few hundred megabytes cannot be sent at all. */
const PIECE_BYTES = 1024 * 1024;

export async function saveInPieces({ data, ...proposal }: SaveFileRequest): Promise<SaveFileResult> {
  try {
    const saveId = await request('files:save-to-disk', proposal);
    if (saveId === null) return { canceled: true };
    await sendPieces(saveId, data).catch(async (error: unknown) => {
      await request('files:save-abandon', saveId);
      throw error;
    });
    return { canceled: false, filePath: await request('files:save-finish', saveId) };
  } catch (error) {
    return { canceled: false, error: errorMessage(error) };
  }
}

/** Without Electron the line to the host carries only a few megabytes a second, and a table shrinks to a fraction. */
async function sendPieces(saveId: string, data: SaveFileRequest['data']): Promise<void> {
  const file = data instanceof Blob ? data : new Blob([data.slice()]);
  const deflated = (start: number) =>
    new Response(
      file
        .slice(start, start + PIECE_BYTES)
        .stream()
        .pipeThrough(new CompressionStream('deflate')),
    ).bytes();
  for (let start = 0, piece = await deflated(0); start < file.size;) {
    start += PIECE_BYTES;
    [, piece] = await Promise.all([request('files:save-piece', saveId, piece), deflated(start)]);
  }
}
