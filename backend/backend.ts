import { mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { getHealth } from '#shared/api/installation';
import { accountRoutes } from './account/account-routes.ts';
import { Database } from './database/database.ts';
import { LOCAL_USER } from './account/local-user.ts';
import { annotationRoutes } from './files/annotations/annotation-routes.ts';
import { openBed } from './files/bed/bed-file.ts';
import { openBigBed } from './files/bed/big-bed-file.ts';
import { bigBedRoutes } from './files/bed/big-bed-routes.ts';
import { importRoutes } from './files/imports/import-routes.ts';
import { Imports } from './files/imports/imports.ts';
import { searchOpenFiles } from './files/imports/search-open-files.ts';
import { openParquet } from './files/parquet/parquet-file.ts';
import { openVcf } from './files/vcf/vcf-file.ts';
import { vcfRoutes } from './files/vcf/vcf-routes.ts';
import { browserDataRoutes } from './genes/browser-data/browser-data-routes.ts';
import { BrowserData } from './genes/browser-data/browser-data.ts';
import { geneRoutes } from './genes/gene-routes.ts';
import { conversionRoutes } from './genes/notations/conversion-routes.ts';
import { newsRoutes } from './home/news.ts';
import { recentFileRoutes } from './home/recent-file-routes.ts';
import { RecentFiles } from './home/recent-files.ts';
import { desktopDoor } from './http/desktop-door.ts';
import { route, type Route } from './http/route.ts';
import { listen, type RunningServer } from './http/server.ts';
import { openRoutes } from './local-files/open-routes.ts';
import { managedFileRoutes } from './managed-files/managed-file-routes.ts';
import { ManagedFiles } from './managed-files/managed-files.ts';
import { presetRoutes } from './presets/preset-routes.ts';
import { Presets } from './presets/presets.ts';
import { UserSettingsStore } from './presets/user-settings.ts';
import { openTemplate } from './reports/render-report.ts';
import { reportRoutes } from './reports/report-routes.ts';
import { contentRoutes } from './samples/content-routes.ts';
import { sampleRoutes } from './samples/sample-routes.ts';
import { Samples } from './samples/samples.ts';
import { claimScratchFolder } from './scratch-folder.ts';
import type { Settings } from './settings.ts';
import { TableEngine } from './tables/table-engine.ts';
import { tableRoutes } from './tables/table-routes.ts';
import { workspaceRoutes } from './workspaces/workspace-routes.ts';
import { Workspaces } from './workspaces/workspaces.ts';

export interface Backend extends RunningServer {
  routes: readonly Route[];
}

/** Opens the stores, joins the routes of every folder and starts listening. */
export async function startBackend(settings: Settings): Promise<Backend> {
  const scratch = await claimScratchFolder(settings.tempDir);
  for (const directory of [settings.dataDir, settings.cacheDir]) {
    await mkdir(directory, { recursive: true, mode: 0o700 });
  }

  const database = await Database.open(settings.dataDir);
  const samples = new Samples(database);
  const workspaces = new Workspaces(database);
  const recentFiles = new RecentFiles(database);
  const managedFiles = new ManagedFiles(database, settings.dataDir);
  const browserData = new BrowserData(settings);
  const engine = await TableEngine.start(join(scratch, 'tables'));
  const imports = await Imports.start({
    engine,
    cacheDir: settings.cacheDir,
    tierBytes: settings.tierBytes,
    formats: [openBigBed, openParquet, openVcf, openBed],
    findPath: (caller, fileId) => samples.findFile(caller, fileId)?.path,
  });

  const routes = [
    route(getHealth, 'anyone', () => ({ status: 'UP' as const })),
    ...accountRoutes(),
    ...newsRoutes(),
    ...recentFileRoutes(recentFiles),
    ...openRoutes({ database, samples, workspaces, recentFiles, imports }),
    ...contentRoutes(samples),
    ...sampleRoutes(samples),
    ...workspaceRoutes(workspaces, samples),
    ...presetRoutes(new Presets(database, 'filter'), new Presets(database, 'view'), new UserSettingsStore(database)),
    ...managedFileRoutes(managedFiles, openTemplate),
    ...reportRoutes(managedFiles),
    ...geneRoutes(),
    ...browserDataRoutes(browserData),
    ...conversionRoutes(browserData, (caller, search, signal) =>
      searchOpenFiles(imports.readableBy(caller), search, signal),
    ),
    ...importRoutes(imports),
    ...vcfRoutes(imports),
    ...bigBedRoutes(imports),
    ...annotationRoutes(imports, engine),
    ...tableRoutes(engine, (caller, databaseId) => imports.table(caller, databaseId)),
  ];
  const door = desktopDoor(settings, () => LOCAL_USER);
  const server = await listen({ port: settings.port, door, routes, uploadDir: scratch });

  return {
    port: server.port,
    routes,
    async close() {
      await server.close();
      await imports.stop();
      await engine.stop();
      database.close();
      await rm(scratch, { recursive: true, force: true });
    },
  };
}
