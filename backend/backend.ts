import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { accountRoutes } from './account/account-routes.ts';
import { annotationRoutes } from './files/annotations/annotation-routes.ts';
import { openBed } from './files/bed/bed-file.ts';
import { openBigBed } from './files/bed/big-bed-file.ts';
import { bigBedRoutes } from './files/bed/big-bed-routes.ts';
import { importRoutes } from './files/imports/import-routes.ts';
import { Imports } from './files/imports/imports.ts';
import { openParquet } from './files/parquet/parquet-file.ts';
import { openVcf } from './files/vcf/vcf-file.ts';
import { vcfRoutes } from './files/vcf/vcf-routes.ts';
import { geneRoutes } from './genes/gene-routes.ts';
import { newsRoutes } from './home/news.ts';
import { RecentFiles } from './home/recent-files.ts';
import { route } from './http/route.ts';
import { listen, type RunningServer } from './http/server.ts';
import { presetRoutes } from './presets/preset-routes.ts';
import { userSettingsRoutes } from './presets/user-settings.ts';
import { Records } from './records/records.ts';
import { reportRoutes } from './reports/report-routes.ts';
import { contentRoutes } from './samples/content-routes.ts';
import { openRoutes } from './samples/open-routes.ts';
import { sampleRoutes } from './samples/sample-routes.ts';
import { Samples } from './samples/samples.ts';
import type { Settings } from './settings.ts';
import { TableEngine } from './tables/table-engine.ts';
import { tableRoutes } from './tables/table-routes.ts';
import { workspaceRoutes } from './workspaces/workspace-routes.ts';
import { Workspaces } from './workspaces/workspaces.ts';

/** Opens the stores, joins the routes of every folder and starts listening. */
export async function startBackend(settings: Settings): Promise<RunningServer> {
  for (const directory of [settings.dataDir, settings.cacheDir, settings.tempDir]) {
    await mkdir(directory, { recursive: true, mode: 0o700 });
  }

  const records = new Records(settings.dataDir);
  const samples = new Samples(records);
  const workspaces = new Workspaces(records);
  const recentFiles = new RecentFiles(records);
  const engine = await TableEngine.start(join(settings.tempDir, 'tables'));
  const imports = await Imports.start({
    engine,
    cacheDir: settings.cacheDir,
    tierBytes: settings.tierBytes,
    formats: [openBigBed, openParquet, openVcf, openBed],
    findPath: (fileId) => samples.findFile(fileId)?.path,
  });

  const server = await listen(settings, [
    route('GET', '/actuator/health', () => ({ status: 'UP' })),
    ...accountRoutes(),
    ...newsRoutes(),
    ...recentFiles.routes(),
    ...openRoutes({ records, samples, workspaces, recentFiles, imports }),
    ...contentRoutes(samples),
    ...sampleRoutes(samples, workspaces),
    ...workspaceRoutes(workspaces, samples),
    ...presetRoutes(records),
    ...userSettingsRoutes(records),
    ...reportRoutes(records, settings.dataDir),
    ...geneRoutes(),
    ...importRoutes(imports),
    ...vcfRoutes(imports),
    ...bigBedRoutes(imports),
    ...annotationRoutes(imports, engine),
    ...tableRoutes(engine, (databaseId) => imports.table(databaseId)),
  ]);

  return {
    port: server.port,
    async close() {
      await server.close();
      await imports.stop();
      await engine.stop();
      records.close();
    },
  };
}
