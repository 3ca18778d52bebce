/*
 * Starts the backend and closes it again. The directories come first, then the scratch folder,
 * then the stores, and the routes are built from the stores. The same routes stand behind two
 * doors: the desktop door, which listens at once if the settings ask for it, and the web door,
 * which opens when its address is first needed.
 */
import { mkdir, rm } from 'node:fs/promises';
import { describeTerm } from './genes/terms/term-suggestions.ts';
import { desktopDoor } from './http/desktop-door.ts';
import type { Route } from './http/route.ts';
import { serverOnDemand } from './http/server-on-demand.ts';
import { listen, type RunningServer } from './http/server.ts';
import { webDoor } from './http/web-door.ts';
import { allRoutes } from './routes.ts';
import { RunningServices } from './running-services.ts';
import { claimScratchFolder } from './scratch-folder.ts';
import type { Settings } from './settings.ts';
import { openStores } from './stores.ts';
import { keepSubjects } from './workspaces/report-subjects.ts';

export interface Backend extends RunningServer {
  routes: readonly Route[];
  /** Opens the web door if it is still shut. */
  portalAddress(): Promise<string>;
  /** Rejects where the table engine cannot work. Otherwise the first file would show it. */
  checkEngine(): Promise<unknown>;
}

/** Opens the stores and puts the routes behind their doors. */
export async function startBackend(settings: Settings): Promise<Backend> {
  // The mode leaves newly made directories to their owner alone; one that exists already is kept
  // as it is.
  for (const directory of [settings.dataDir, settings.cacheDir]) {
    await mkdir(directory, { recursive: true, mode: 0o700 });
  }
  const services = new RunningServices(settings.dataDir);
  const scratch = await claimScratchFolder(settings.tempDir, services);

  // `portalAddress` can be passed on before `web` exists because it reads `web` only when called.
  // A call while the stores are still opening would throw.
  const stores = await openStores(settings, scratch, services, portalAddress);
  services.forgetKilled();
  await keepSubjects(stores, (id) => describeTerm(id, stores.browserData));
  const behindDoors = { routes: allRoutes(stores), uploadDir: scratch, attempts: stores.attempts };
  const web = serverOnDemand({ ...behindDoors, port: settings.webPort, door: webDoor(settings.portalDir, stores) });

  async function portalAddress(): Promise<string> {
    return `http://127.0.0.1:${(await web.open()).port}`;
  }

  // Without a desktop door, `port` below opens the web door during the start, as the backend has
  // to report a port.
  const desktop =
    settings.door === 'desktop'
      ? await listen({
          ...behindDoors,
          port: settings.port,
          door: desktopDoor(settings, (client) => stores.apiKeys.desktopUser(client)),
        })
      : undefined;

  return {
    port: (desktop ?? (await web.open())).port,
    routes: behindDoors.routes,
    portalAddress,
    checkEngine: () => stores.engine.query('SELECT 1'),
    async close() {
      // The doors close first, so that no request reaches a closed store. The scratch folder goes
      // once the stores have let go of it, and the services are disposed of last.
      await Promise.all([desktop?.close(), web.close()]);
      await stores.close();
      await rm(scratch, { recursive: true, force: true });
      services[Symbol.dispose]();
    },
  };
}
