import { errorMessage } from '#shared/error-message';
import { HttpError } from './http-error.ts';

/** In the words of the system, of SQLite and of DuckDB. The number is that of a full quota, which Node has no name for. */
export const DISK_FULL = /no space left|not enough space|quota exceeded|disk is full|system error -122/i;

const KNOWN_FAILURES: [reason: RegExp, status: number, text: string][] = [
  [DISK_FULL, 507, 'The disk of the Mirevo service is full. Make room there, and try again.'],
  [
    /permission denied|not permitted|read-only file system|readonly database/i,
    503,
    "One of Mirevo's folders cannot be written to, and nothing was changed. Mend the access to it, and try again.",
  ],
  [/no such file or directory|no files found that match/i, 500, "One of Mirevo's files is missing on its disk."],
  [/\bi\/o error|input\/output error/i, 503, 'The disk or the network share does not answer as it should. Try again.'],
  [/too many open files|file table overflow/i, 503, 'Too many files are open. Close some tabs, and try again.'],
];

/** For the user, of anything that was thrown. The system's own words are for the log. */
export function plainFailure(error: unknown): HttpError {
  if (error instanceof HttpError) return error;
  const message = errorMessage(error);
  const [, status, text] = KNOWN_FAILURES.find(([reason]) => reason.test(message)) ?? [];
  return new HttpError(status ?? 500, text ?? `The local backend failed: ${withoutFolders(message)}`);
}

/** Where the service keeps its files is nobody's business. Node puts paths last, and the table engine between these quotes. */
function withoutFolders(message: string): string {
  return message.replace(/, \w+ '.*/s, '').replace(/"(?:[a-z]:)?[\\/][^"]*?([^"\\/]*)"/gi, '"$1"');
}
