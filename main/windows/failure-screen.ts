import { buildBackendLogPreview } from '../diagnostics.ts';
import { errorDesktop } from '../host-log.ts';
import { appPaths, host, liveMainWindow } from '../host-state.ts';
import { WINDOW_TITLE } from '../product.ts';
import { getWindowIconPath } from '../resources.ts';
import { closeUpdateToast } from '../updates/update-toast-window.ts';
import { SplashWindowController } from './splash-window.ts';

const STATUS_LINES = {
  startup: 'Startup failed',
  runtime: 'Mirevo backend stopped',
  window: 'Application window failed',
};

export function ensureSplashWindow(): SplashWindowController {
  if (host.splash?.getWindow()) return host.splash;
  host.splash = new SplashWindowController({ title: WINDOW_TITLE, icon: getWindowIconPath() });
  host.splash.create();
  return host.splash;
}

/** The first failure stays on the screen: later ones are its consequences. */
export function showFatalFailure(kind: keyof typeof STATUS_LINES, message: string): void {
  if (host.failureShown || host.quitting) return;
  const status = STATUS_LINES[kind];
  const { logsDir } = appPaths;
  errorDesktop('failure: showing startup/runtime error', { status, message, logsDir });
  host.failureShown = true;
  host.started = false;

  // The splash comes first: a moment without any window would quit the application.
  const splash = ensureSplashWindow();
  const logPreview = buildBackendLogPreview(host.backend?.getBackendLogs() ?? []);
  splash.update(status, `${message}\n\nLogs: ${logsDir}`, true, logPreview);
  // A window left behind would keep an unseen process alive that holds the instance lock.
  splash.getWindow()?.once('closed', () => {
    liveMainWindow()?.close();
    closeUpdateToast();
  });

  if (kind === 'runtime') liveMainWindow()?.hide();
  else liveMainWindow()?.destroy();
}
