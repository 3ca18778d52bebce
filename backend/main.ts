import { backendBaseUrl } from '#shared/backend-access';
import { errorMessage } from '#shared/error-message';
import { startBackend } from './backend.ts';
import { readSettings } from './settings.ts';

// Work that fails in the background must not take the other open files down with it.
process.on('unhandledRejection', (error) => console.error('Unhandled failure:', error));

async function main(): Promise<void> {
  const backend = await startBackend(readSettings(process.argv.slice(2), process.env));
  for (const signal of ['SIGTERM', 'SIGINT']) {
    process.once(signal, () => void backend.close().finally(() => process.exit()));
  }
  console.log(`Mirevo backend listening at ${backendBaseUrl(backend.port)}`);
}

main().catch((error: unknown) => {
  console.error(`The backend could not start: ${errorMessage(error)}`);
  process.exit(1);
});
