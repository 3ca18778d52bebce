/*
 * Writes the host's own messages and the page's console output to the process console. Both ways
 * in meet in writeLog, which hands the finished line to redactToken with the token last given to
 * keepOutOfLog, so keepOutOfLog has to run before a line that may carry the token.
 */
import { formatWithOptions } from 'node:util';
import { redactToken } from './redact-token.ts';

type Output = 'log' | 'warn' | 'error';

let desktopToken = '';

/** The page reports a picture that fails to load with its address, token included. */
export function keepOutOfLog(token: string): void {
  desktopToken = token;
}

export function writeLog(output: Output, message: string, details?: unknown): void {
  const oneLine = { breakLength: Infinity, maxStringLength: Infinity };
  // Details become text first, so that redaction sees them too. The '%s' keeps a percent sign in
  // the message from being read as a format.
  const line = details === undefined ? message : formatWithOptions(oneLine, '%s', message, details);
  console[output](redactToken(line, desktopToken));
}

export function logDesktop(message: string, details?: object): void {
  writeLog('log', `[desktop] ${message}`, details);
}

export function errorDesktop(message: string, details?: object): void {
  writeLog('error', `[desktop] ${message}`, details);
}

export function logRendererConsole(level: number, message: string, line: number, source: string): void {
  // Level 2 is named "warning" and goes to console.warn; a level outside the list, such as 7, is
  // named "level-7" and written as an error.
  const name = ['verbose', 'info', 'warning', 'error'][level] ?? `level-${level}`;
  const location = source ? `${source}:${line}` : `line ${line}`;
  writeLog(level >= 3 ? 'error' : level === 2 ? 'warn' : 'log', `[renderer:${name}] ${message} (${location})`);
}
