import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

export function findOnPath(...programs: string[]): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return programs.flatMap((name) => folders.map((folder) => join(folder, name))).find((path) => existsSync(path));
}

export function findChromium(): string {
  const path = process.env.MIREVO_CHROMIUM || findOnPath('chromium', 'chromium-browser', 'google-chrome');
  if (!path) throw new Error('Chromium was not found. Install it, or name its program in MIREVO_CHROMIUM.');
  return path;
}

export const hasDisplay = Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY);

/**
 * What Chromium does for a browser's user only. Every window would load its address bar's suggestions as two pages of
 * their own, though it has none: four core-seconds at each launch.
 */
export const WITHOUT_BROWSER_FEATURES = [
  '--disable-features=WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'SpareRendererForSitePerProcess',
  'Translate',
  'NetworkTimeServiceQuerying',
  'MediaRouter',
  'OptimizationHints',
  'AutofillServerCommunication',
  'BackForwardCache',
].join(',');
