import { appendFileSync } from 'node:fs';
import type { Readable } from 'node:stream';
import { errorMessage } from '#shared/error-message';
import { errorDesktop } from '../host-log.ts';
import { redactToken } from '../redact-token.ts';

/** Copies one stream of the backend to its log file and to `record`, in whole lines, so that no cut hides the token. */
export function captureBackendOutput(
  stream: Readable,
  logPath: string,
  token: string,
  record: (line: string) => void,
): void {
  let pending = '';
  let complained = false;

  function pass(text: string): void {
    const redacted = redactToken(text, token);
    try {
      appendFileSync(logPath, redacted);
    } catch (error) {
      if (!complained) errorDesktop('backend: cannot write the log file', { logPath, reason: errorMessage(error) });
      complained = true;
    }
    for (const line of redacted.split('\n')) record(line.replace(/\r$/, ''));
  }

  // A backend that stays silent still has its pair of files.
  pass('');
  stream.setEncoding('utf8');
  stream.on('data', (piece: string) => {
    const end = piece.lastIndexOf('\n') + 1;
    if (end > 0) pass(pending + piece.slice(0, end));
    pending = end > 0 ? piece.slice(end) : pending + piece;
  });
  stream.on('end', () => pending && pass(pending));
}
