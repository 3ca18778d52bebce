/*
 * Turns DevTools events about console calls, uncaught exceptions and log entries into Electron's
 * console message and hands them to one listener.
 */
import type { Protocol } from 'devtools-protocol';
import type { DevToolsSession } from './devtools-connection.ts';

type ConsoleMessage = Omit<Electron.WebContentsConsoleMessageEventParams, 'frame'>;

/**
 * Levels not listed, such as `log`, are reported as `info`.
 */
const LEVELS: Record<string, ConsoleMessage['level']> = {
  debug: 'debug',
  verbose: 'debug',
  warning: 'warning',
  error: 'error',
  assert: 'error',
};

/**
 * Strings arrive with a value only, objects with a description.
 */
const describe = ({ description, value }: Protocol.Runtime.RemoteObject) => description ?? String(value);

/** Reports what the page's console would show: its own lines, uncaught errors and the browser's complaints. */
export async function watchConsole(
  session: DevToolsSession,
  listener: (message: ConsoleMessage) => void,
): Promise<void> {
  // DevTools counts lines from 0 and the result from 1, so 41 becomes 42 and an unknown line
  // becomes 0.
  function report(level: string, message: string, { url = '', lineNumber = -1 } = {}): void {
    listener({ level: LEVELS[level] ?? 'info', message, sourceId: url, lineNumber: lineNumber + 1 });
  }

  session.on('Runtime.consoleAPICalled', ({ type, args, stackTrace }) =>
    report(type, args.map(describe).join(' '), stackTrace?.callFrames[0]),
  );
  session.on('Runtime.exceptionThrown', ({ exceptionDetails: details }) =>
    report('error', details.exception ? `${details.text} ${describe(details.exception)}` : details.text, details),
  );
  // `Log.enable` also sends the entries collected so far, so the listener must be in place first.
  session.on('Log.entryAdded', ({ entry }) => report(entry.level, entry.text, entry));
  await session.send('Log.enable');
}
