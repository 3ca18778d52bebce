import { findChromium, findOnPath, WITHOUT_BROWSER_FEATURES } from '../shell/find-chromium.ts';

const shell = findOnPath('chromium-headless-shell');

/** A test ends before optimized scripts pay for their compilation, which took a tenth of all work. */
const PLAIN_SCRIPTS = '--js-flags=--max-opt=1';

/** Chromium's engine without its windows, at half the price of a launch; else Chromium itself. */
export const WINDOWLESS_BROWSER = shell
  ? // As Chromium does, so that a foreign frame which is ended takes no page with it.
    { program: shell, flags: ['--site-per-process', PLAIN_SCRIPTS] }
  : { program: findChromium(), flags: [WITHOUT_BROWSER_FEATURES, PLAIN_SCRIPTS] };
