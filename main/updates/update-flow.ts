// The user decides every update: nothing is downloaded or installed before "Update after quit".
import { errorMessage } from '#shared/error-message';
import { writeLog } from '../host-log.ts';
import { loadUpdatePreferences, saveUpdatePreferences } from '../settings/user-settings.ts';

/**
 * The part of the release updater that the flow relies on, small enough for a fake to fill in
 * tests. Outcomes arrive as events; of the promises, only a rejection is used.
 */
export interface ReleaseUpdater {
  autoDownload: boolean;
  autoInstallOnAppQuit: boolean;
  checkForUpdates(): Promise<unknown>;
  downloadUpdate(): Promise<unknown>;
  on(event: 'checking-for-update', listener: () => void): unknown;
  on(
    event: 'update-available' | 'update-not-available' | 'update-downloaded',
    listener: (update: { version: string }) => void,
  ): unknown;
  on(event: 'download-progress', listener: (progress: { percent: number }) => void): unknown;
  on(event: 'error', listener: (error: Error) => void): unknown;
}

export interface UpdateScreens {
  showToast(version: string): void;
  closeToast(): void;
  showDialog(type: 'info' | 'error', title: string, message: string): void;
  notify(title: string, body: string): void;
}

export type UpdateFlow = ReturnType<typeof createUpdateFlow>;

const log = (message: string) => writeLog('log', `[auto-update] ${message}`);
const warn = (message: string, error: unknown) => writeLog('warn', `[auto-update] ${message}`, error);

/**
 * Ties the updater's events to the screens and returns the choices open to the user. `check`
 * starts a check, and the listener for its outcome ends it through `endCheck`. An accepted offer
 * runs from `installOnQuit` through the download to the 'update-downloaded' listener.
 */
export function createUpdateFlow(updater: ReleaseUpdater, screens: UpdateScreens, ownVersion: string) {
  let checking = false;
  let manualCheck = false;
  // Set by `installOnQuit` and never reset, so the consent lasts for the rest of the run.
  let installApproved = false;
  // The version being offered on the toast, kept so that `skip` knows what to save.
  let pendingVersion: string | undefined;

  /** Says whether the user still awaits the outcome: a failure is reported twice, and is shown once. */
  function endCheck(): boolean {
    const awaited = manualCheck;
    checking = manualCheck = false;
    return awaited;
  }

  function endFailedCheck(error: unknown): void {
    if (endCheck()) screens.showDialog('error', 'Update check failed', errorMessage(error));
  }

  function dismissToast(): void {
    pendingVersion = undefined;
    screens.closeToast();
  }

  // Switched off before any check can run: the updater starts with both on and would download and
  // install unasked.
  updater.autoDownload = false;
  updater.autoInstallOnAppQuit = false;
  updater.on('checking-for-update', () => {
    checking = true;
    log('checking for update');
  });
  updater.on('update-available', ({ version }) => {
    log(`update available: ${version}`);
    // `endCheck` stands first because it must run in either case; if it were passed over,
    // `checking` would stay true and block later checks. With 2.0.0 skipped, an automatic check
    // that finds 2.0.0 stops here, while a manual one goes on to the toast.
    if (!endCheck() && loadUpdatePreferences().skippedVersion === version) {
      log(`version ${version} was skipped by the user, not notifying`);
      return;
    }
    pendingVersion = version;
    screens.showToast(version);
  });
  updater.on('update-not-available', ({ version }) => {
    log(`no update available: ${version}`);
    if (endCheck()) screens.showDialog('info', 'No update available', `Mirevo Desktop ${ownVersion} is up to date.`);
  });
  updater.on('download-progress', ({ percent }) => log(`download ${percent.toFixed(1)}%`));
  updater.on('update-downloaded', ({ version }) => {
    log(`update downloaded: ${version}`);
    // Installing at quit is switched on only for a download that follows the user's consent.
    if (!installApproved) return;
    updater.autoInstallOnAppQuit = true;
    screens.notify('Update ready', `Mirevo Desktop ${version} will be installed the next time you quit the app.`);
  });
  updater.on('error', (error) => {
    warn('update error', error);
    // With no manual check awaiting an outcome, a download error for instance is only logged.
    endFailedCheck(error);
  });

  return {
    check: async (manual: boolean): Promise<void> => {
      // The check under way keeps its own `manualCheck`, so a refused request does not change how
      // its outcome is shown.
      if (checking) {
        if (manual)
          screens.showDialog('info', 'Update check in progress', 'Mirevo Desktop is already checking for updates.');
        return;
      }
      manualCheck = manual;
      try {
        await updater.checkForUpdates();
      } catch (error) {
        if (!manual) warn('update check failed', error);
        // Shows nothing if the 'error' event has already ended the check; a failure that only
        // rejects is reported from here.
        endFailedCheck(error);
      }
    },
    later: dismissToast,
    skip: (): void => {
      // Saving comes before `dismissToast`, which forgets the version. If it fails, as it does
      // with a damaged settings file, the toast still closes and a later check can offer the
      // version again.
      try {
        if (pendingVersion) saveUpdatePreferences({ skippedVersion: pendingVersion });
      } catch (error) {
        warn('could not remember the skipped version', error);
      }
      dismissToast();
    },
    installOnQuit: (): void => {
      dismissToast();
      // Set before the download starts, since 'update-downloaded' may fire before the call below
      // returns and would be ignored without it.
      installApproved = true;
      log('user opted in, downloading update');
      updater.downloadUpdate().catch((error: unknown) => warn('download failed', error));
    },
  };
}
