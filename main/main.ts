// The host process: what happens before the shell is ready, and the shell's events.
import { existsSync } from 'node:fs';
import { app, BrowserWindow, nativeTheme, type Event } from 'electron';
import { errorMessage } from './failure-message.ts';
import { errorDesktop } from './host-log.ts';
import { appPaths, host, hostEvents, liveMainWindow, readyBackend } from './host-state.ts';
import { flushPendingLocalFiles, queueOpenPaths } from './local-files/open-queue.ts';
import { localOpenPathArgumentsFromArgv } from './local-files/open-targets.ts';
import { abandonAllSaves } from './local-files/piecewise-save.ts';
import { refreshApplicationMenu } from './menus/application-menu.ts';
import { APPLICATION_ID, APPLICATION_NAME, WEBSITE_URL, WINDOW_TITLE } from './product.ts';
import { getWindowIconPath } from './resources.ts';
import { createDirectories } from './settings/app-paths.ts';
import { startApplication } from './start-application.ts';
import { mayLeave } from './windows/leave-question.ts';
import { ensureMainWindow, focusMainWindow } from './windows/main-window.ts';
import { registerPageScheme } from './windows/page-address.ts';

function queueCommandLine(argv: string[], workingDirectory: string): void {
  // The application's own path is passed along so that it can be dropped from the arguments, as
  // when Electron is started with a folder to run.
  queueOpenPaths(localOpenPathArgumentsFromArgv(argv, workingDirectory, app.getAppPath()));
}

/** Only macOS keeps the application running after its last window has closed. */
function reopenWindow(): void {
  if (BrowserWindow.getAllWindows().length > 0 || !readyBackend()) return;
  ensureMainWindow().catch((error: unknown) =>
    errorDesktop('renderer: could not reopen', { reason: errorMessage(error) }),
  );
}

function openQueuedPaths(): void {
  reopenWindow();
  // This does not wait for the window: without a ready page the flush returns at once and the
  // paths stay queued for a later one.
  void flushPendingLocalFiles();
}

/** Every quit asks the page first and then stops the backend; further quits wait for that stop. */
function beforeQuit(event: Event): void {
  // First pass: the quit is held back while the page is asked, and a yes calls app.quit(), which
  // fires this event again. The next pass gets by once host.leaving is set or the window is gone.
  if (!host.leaving && liveMainWindow()) {
    event.preventDefault();
    void mayLeave().then((yes) => yes && app.quit());
    return;
  }
  // Both are read before they are overwritten, since the lines below need the state from before
  // this quit.
  const { backend, quitting } = host;
  host.backend = undefined;
  host.quitting = true;
  abandonAllSaves();
  // A file handed over now would find no window.
  app.releaseSingleInstanceLock();
  // With a backend the quit is held back until its stop has settled, well or badly, and app.exit
  // ends the process without another before-quit. A repeated quit finds no backend but quitting
  // set, and is held back as well. With neither, it simply goes on.
  if (backend || quitting) event.preventDefault();
  void backend?.stop().finally(() => app.exit(0));
}

/**
 * Problems are kept rather than thrown, and handed to startApplication once Electron is ready.
 */
const directoryProblems = createDirectories(appPaths);
// The session path has to be set before the ready event; if the directory does not exist, Electron
// keeps its default.
if (existsSync(appPaths.sessionDir)) app.setPath('sessionData', appPaths.sessionDir);
if (process.platform === 'win32') app.setAppUserModelId(APPLICATION_ID);
app.setName(WINDOW_TITLE);
nativeTheme.themeSource = 'system';
app.setAboutPanelOptions({
  applicationName: APPLICATION_NAME,
  applicationVersion: app.getVersion(),
  website: WEBSITE_URL,
  iconPath: getWindowIconPath(),
});
registerPageScheme();
queueCommandLine(process.argv, process.cwd());

if (app.requestSingleInstanceLock()) {
  app.on('second-instance', (_event, argv, workingDirectory) => {
    focusMainWindow();
    // Relative paths belong to the folder of the second launch, not to this process's own.
    queueCommandLine(argv, workingDirectory);
    openQueuedPaths();
  });
  // macOS may send this before the application is ready, so the listener is attached early and the
  // path waits in the queue.
  app.on('open-file', (event, path) => {
    event.preventDefault();
    queueOpenPaths([path]);
    openQueuedPaths();
  });
  app.on('window-all-closed', () => {
    if (process.platform !== 'darwin') app.quit();
  });
  app.on('activate', reopenWindow);
  app.on('before-quit', beforeQuit);
  hostEvents.on('recent-files-stale', () => void refreshApplicationMenu());
  void app.whenReady().then(() => startApplication(directoryProblems));
} else {
  // Another instance holds the lock and receives this command line through its second-instance
  // event.
  app.exit(0);
}
