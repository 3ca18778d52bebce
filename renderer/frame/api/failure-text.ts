import { isRecord } from '#shared/json';

/** What to tell the user about a failed request: the server's own words if it sent any, else the error's. */
export function failureText(failure: unknown, fallback: string): string {
  if (!isRecord(failure)) return fallback;
  if (failure['status'] === 0) return 'The server did not answer. Please try again.';
  const body = isRecord(failure['error']) ? failure['error'] : {};
  const texts = [body['detail'], body['message'], failure['message']];
  return texts.find((text): text is string => typeof text === 'string' && text !== '') ?? fallback;
}
