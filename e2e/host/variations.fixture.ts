// Ways to launch the application with one of its parts replaced.
import { symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { PROJECT, type Application, type LaunchOptions } from '../launcher.fixture.ts';

export const VCF =
  '##fileformat=VCFv4.2\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\nchr1\t100\t.\tA\tG\t50\tPASS\t.\n';

/** The last line of a script for `withBackendScript` that goes on to the real backend. */
export const RUN_BACKEND = `exec '${PROJECT}/dist/java-home/bin/java' "$@"`;

/** A shell script runs in the place of the backend's runtime. */
export function withBackendScript(mirevo: Application, commands: string): LaunchOptions {
  mirevo.desktop.writeScript('java', commands);
  return { env: { MIREVO_JAVA_HOME: mirevo.folder } };
}

/** A page that says nothing unless the test makes it. */
export const SILENT_PAGE = { env: { MIREVO_RENDERER_URL: 'data:text/html,silent' } } satisfies LaunchOptions;

/** Launches with a page that only reports ready, for tests of the host and the backend: a third of the work less. */
export async function startWithEmptyPage(mirevo: Application, options: LaunchOptions = {}): Promise<void> {
  const page = 'data:text/html,<script>mirevoDesktop.notifyRendererReady()</script>';
  mirevo.launch({ ...options, env: { ...options.env, MIREVO_RENDERER_URL: page } });
  await mirevo.waitForOutput(/showing main window/);
}

/** An application of some of the build's folders, entered at `main`. */
export function assembled(
  mirevo: Application,
  folders: string[],
  main = join(PROJECT, 'dist/main/main.js'),
): LaunchOptions {
  mirevo.writeFile('application/package.json', JSON.stringify({ main, version: '1.0.0' }));
  const application = join(mirevo.folder, 'application');
  for (const folder of folders) symlinkSync(join(PROJECT, 'dist', folder), join(application, folder));
  return { application };
}

/** A packaged application whose update feed offers version 2.0.0. */
export function withUpdate(mirevo: Application): LaunchOptions {
  return assembled(mirevo, ['bridge', 'renderer', 'resources'], join(import.meta.dirname, 'packaged-host.fixture.ts'));
}
