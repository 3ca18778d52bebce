import { mkdir } from 'node:fs/promises';
import { route } from './http/route.ts';
import { listen, type RunningServer } from './http/server.ts';
import type { Settings } from './settings.ts';

/** Opens the stores, joins the routes of every folder and starts listening. */
export async function startBackend(settings: Settings): Promise<RunningServer> {
  for (const directory of [settings.dataDir, settings.cacheDir, settings.tempDir]) {
    await mkdir(directory, { recursive: true, mode: 0o700 });
  }

  const server = await listen(settings, [route('GET', '/actuator/health', () => ({ status: 'UP' }))]);

  return {
    port: server.port,
    async close() {
      await server.close();
    },
  };
}
