import { findChromium, findOnPath, WITHOUT_BROWSER_FEATURES } from '../shell/find-chromium.ts';

const shell = findOnPath('chromium-headless-shell');

/**
 * Chromium's engine without its windows, at half the price of a launch, or else Chromium itself. As there, a page and a
 * foreign frame have a process each; the rest shares one.
 */
export const WINDOWLESS_BROWSER = {
  program: shell ?? findChromium(),
  flags: [
    '--site-per-process',
    '--in-process-gpu',
    '--enable-features=NetworkServiceInProcess2',
    ...(shell ? [] : [WITHOUT_BROWSER_FEATURES]),
  ],
};
