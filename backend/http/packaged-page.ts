import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { extname, join, posix, relative } from 'node:path';
import { contentSecurityPolicy, REPORT_FRAME_HEADERS, REPORT_FRAME_PAGE } from './content-security-policy.ts';

const CONTENT_TYPES: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.md': 'text/markdown; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
  '.woff2': 'font/woff2',
};

/** The build puts a digest of the content into these names, so a browser need never ask again. */
const NAMED_BY_CONTENT = /^(media[\\/].+|(main|chunk|styles)-[\w-]+\.(js|css))$/;

export function findRendererIndex(folder: string): string {
  const index = ['index.html', 'index.csr.html'].map((name) => join(folder, name)).find((path) => existsSync(path));
  if (!index) throw new Error(`Mirevo renderer was not found. Build it into ${folder} with "npm run build".`);
  return index;
}

/** Answers with a file of the page's folder, and with the entry page for any other path: that is a route. */
export async function servePackagedPage(folder: string, url: string, apiBaseUrl: string): Promise<Response> {
  const answer = async (path: string) =>
    new Response(await readFile(path), {
      headers: {
        'Content-Type': CONTENT_TYPES[extname(path)] ?? 'application/octet-stream',
        ...(path === join(folder, REPORT_FRAME_PAGE)
          ? REPORT_FRAME_HEADERS
          : { 'Content-Security-Policy': contentSecurityPolicy(apiBaseUrl) }),
        'X-Content-Type-Options': 'nosniff',
        'Cache-Control': NAMED_BY_CONTENT.test(relative(folder, path)) ? 'max-age=31536000, immutable' : 'no-store',
      },
    });

  try {
    const underRoot = posix.join('/', decodeURIComponent(new URL(url).pathname).replaceAll('\\', '/'));
    return await answer(join(folder, underRoot));
  } catch {
    return answer(findRendererIndex(folder));
  }
}
