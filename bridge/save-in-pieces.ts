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

async function sendPieces(saveId: string, data: SaveFileRequest['data']): Promise<void> {
  const size = data instanceof Blob ? data.size : data.length;
  for (let start = 0; start < size; start += PIECE_BYTES) {
    const piece = data.slice(start, start + PIECE_BYTES);
    await request('files:save-piece', saveId, piece instanceof Blob ? await piece.bytes() : piece);
  }
}
