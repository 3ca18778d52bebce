import './terminal-writer.ts';
import { backendBaseUrl } from '#shared/backend-access';
import { errorMessage } from '#shared/error-message';
import { startBackend, type Backend } from './backend.ts';
import { warmUpReader } from './reader/readers.ts';
import { readSettings } from './settings.ts';
import { READER_PROGRAM } from './stores.ts';

/** Also for a program that runs several, each with directories of its own. */
export function startWith(args: string[], environment: NodeJS.ProcessEnv): Promise<Backend> {
  return startBackend(readSettings(args, environment));
}

async function serve(): Promise<void> {
  const settings = readSettings(process.argv.slice(2), process.env);
  // Meanwhile, so that the first file need not wait for it.
  warmUpReader(READER_PROGRAM);
  const backend = await startBackend(settings);
  await backend.checkEngine();
  let closing: Promise<void> | undefined;
  const stop = () => void (closing ??= backend.close().finally(() => process.exit()));
  process.on('SIGTERM', stop).on('SIGINT', stop);
  // The host never writes to this pipe, so its end means that the host was killed.
  if (process.env['MIREVO_DESKTOP'] === 'true') process.stdin.on('end', stop).resume();
  if (settings.door === 'web') console.log(`The Mirevo portal is open at ${await backend.portalAddress()}`);
  else console.log(`Mirevo backend listening at ${backendBaseUrl(backend.port)}`);
}

/** Whoever starts the service can also mend its directories, and has to know which. */
function startFailureText(error: unknown): string {
  const message = errorMessage(error);
  const [, reason, path] = /^E[A-Z]+: ([^,]+), \w+ '(.*)'$/.exec(message) ?? [];
  return path ? `"${path}" cannot be used: ${reason}. Mend the access to it, and start Mirevo again.` : message;
}

/** Serves until the process is told to end. */
export function main(): void {
  // Work that fails in the background must not take the other open files down with it.
  process.on('unhandledRejection', (error) => console.error('Unhandled failure:', error));
  serve().catch((error: unknown) => {
    console.error(`The backend could not start: ${startFailureText(error)}`);
    process.exit(1);
  });
}

if (import.meta.main) main();
