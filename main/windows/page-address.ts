// Where the main window's page comes from: a development server, or the application's own scheme.
import { join } from 'node:path';
import { app, protocol } from 'electron';
import { PAGE_SCHEME, PAGE_URL } from '#shared/page-origin';
import { logDesktop } from '../host-log.ts';
import { findRendererIndex, servePackagedPage } from '../../backend/http/packaged-page.ts';

const developmentUrl = process.env.MIREVO_RENDERER_URL;
const rendererFolder = () => join(app.getAppPath(), 'renderer');

/** Must run before the shell is ready. */
export function registerPageScheme(): void {
  protocol.registerSchemesAsPrivileged([
    { scheme: PAGE_SCHEME, privileges: { standard: true, secure: true, supportFetchAPI: true, corsEnabled: true } },
  ]);
}

export function servePage(apiBaseUrl: string): void {
  protocol.handle(PAGE_SCHEME, ({ url }) => servePackagedPage(rendererFolder(), url, apiBaseUrl));
}

export function choosePageUrl(): string {
  if (developmentUrl) {
    logDesktop('renderer: loading dev URL', { url: developmentUrl });
    return developmentUrl;
  }
  logDesktop('renderer: loading packaged index', { path: findRendererIndex(rendererFolder()) });
  return PAGE_URL;
}

export function isOwnPage(address: string): boolean {
  const [url, own] = [URL.parse(address), URL.parse(developmentUrl || PAGE_URL)];
  // Not `origin`, which is "null" for every scheme that Node does not know.
  return url !== null && url.protocol === own?.protocol && url.host === own.host;
}
