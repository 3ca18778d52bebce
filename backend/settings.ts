import { homedir } from 'node:os';
import { join } from 'node:path';
import { DEFAULT_BACKEND_PORT, DEFAULT_WEB_PORT } from '#shared/backend-access';
import { PAGE_ORIGINS } from '#shared/page-origin';
import { DEFAULT_TIER_BYTES, type TierBytes } from './files/imports/import-status.ts';
import type { DesktopAccess } from './http/desktop-door.ts';
import { CLINVAR_DEFAULTS, type ClinvarSettings } from './tools/clinvar-submissions.ts';

export interface Settings extends DesktopAccess {
  /** The door that opens at the start. The desktop's service opens its web door when that is first needed. */
  door: 'desktop' | 'web';
  port: number;
  /** When it is taken, the next free one. */
  webPort: number;
  /** The portal's built page. */
  portalDir: string;
  /** What the user made: it outlives "Clear Cache". */
  dataDir: string;
  cacheDir: string;
  tempDir: string;
  tierBytes: TierBytes;
  /** For how long a job may compute in a reader. */
  readerMs: number;
  clinvar: ClinvarSettings;
}

/** The build puts the bundle into dist/resources/backend. */
const PORTAL_DIR = join(import.meta.dirname, import.meta.filename.endsWith('.ts') ? '../dist/web' : '../../web');

/** Reads `--name=value` arguments and the environment; an argument wins. */
export function readSettings(args: string[], environment: NodeJS.ProcessEnv): Settings {
  const argument = (name: string) => argumentIn(args, name);
  const directory = (kind: string) => argument(`mirevo.paths.${kind}-dir`) || join(homedir(), '.mirevo-dev', kind);

  const door = argument('mirevo.web') === 'true' ? 'web' : 'desktop';
  const port = readPort(argument('server.port') || environment['MIREVO_DESKTOP_PORT'], DEFAULT_BACKEND_PORT);
  const webPort = readPort(door === 'web' ? argument('server.port') : undefined, port === 0 ? 0 : DEFAULT_WEB_PORT);

  const token = environment['MIREVO_DESKTOP_TOKEN'] || undefined;
  const required = argument('mirevo.desktop.security.require-token') ?? environment['MIREVO_DESKTOP_REQUIRE_TOKEN'];
  const tokenRequired = required ? !['false', '0'].includes(required) : token !== undefined;
  if (tokenRequired && !token) throw new Error('A token is required, but MIREVO_DESKTOP_TOKEN is empty.');

  const border = (tier: keyof TierBytes) => {
    const text = environment[`MIREVO_${tier}_FILE_BYTES`] || String(DEFAULT_TIER_BYTES[tier]);
    if (!/^\d+$/.test(text)) throw new Error(`"${text}" is not a number of bytes.`);
    return Number(text);
  };

  return {
    door,
    port,
    webPort,
    portalDir: PORTAL_DIR,
    token: tokenRequired ? token : undefined,
    allowedOrigins: [...PAGE_ORIGINS, ...(environment['MIREVO_ALLOWED_ORIGINS']?.match(/[^\s,]+/g) ?? [])],
    dataDir: directory('data'),
    cacheDir: directory('cache'),
    tempDir: directory('temp'),
    tierBytes: { MEDIUM: border('MEDIUM'), LARGE: border('LARGE'), HUGE: border('HUGE') },
    readerMs: 20_000,
    clinvar: {
      ...CLINVAR_DEFAULTS,
      url: environment['MIREVO_CLINVAR_URL'] || CLINVAR_DEFAULTS.url,
      criteria: environment['MIREVO_CLINVAR_CRITERIA'] || CLINVAR_DEFAULTS.criteria,
    },
  };
}

export function argumentIn(args: string[], name: string): string | undefined {
  return args.findLast((text) => text.startsWith(`--${name}=`))?.slice(name.length + 3);
}

function readPort(text: string | undefined, usual: number): number {
  const port = text ? Number(text) : usual;
  if (!Number.isInteger(port) || port < 0 || port > 65535) throw new Error(`"${text}" is not a port.`);
  return port;
}
