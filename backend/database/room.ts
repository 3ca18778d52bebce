import { HttpError, MEGABYTE } from '../http/http-error.ts';

/** Everybody waits while records are read and answered, so those that one answer holds together have a greatest size. */
const MOST_BYTES = 32 * MEGABYTE;

/** What is full can still be commented, judged and signed. */
const NOTE_BYTES = 10_000;

/** Refuses a change by which such records grow too large. Asked in its transaction, before or after it is written. */
export function checkRoom(bytesBefore: number, bytesAfter: number, refusal: string): void {
  if (bytesAfter > MOST_BYTES && bytesAfter - bytesBefore > NOTE_BYTES) throw new HttpError(422, refusal);
}
