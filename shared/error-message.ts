import { isRecord } from '#shared/json';

/** The message of anything that was thrown. */
export function errorMessage(error: unknown): string {
  return isRecord(error) && typeof error['message'] === 'string' ? error['message'] : String(error);
}
