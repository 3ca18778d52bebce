/*
 * Connects requests from the pages to the host's work: backend status and logs, opening and saving
 * local files, settings, and restart. Each registration names a channel, the windows it is meant
 * for and the function that answers. The backend passed in serves the status and import channels,
 * while diagnostics and restart look at the shared host state at the moment they are called.
 * Status changes and log entries flow the other way, pushed to the main window as they come.
 */
import { app, clipboard, shell } from 'electron';
import type { DesktopBackendManager } from './backend/backend-manager.ts';
import { buildDiagnosticsReport } from './diagnostics.ts';
import { appPaths, host, sendToMainWindow } from './host-state.ts';
import {
  openLocalFolderWithDialog,
  openLocalGenomicFileWithDialog,
  saveFileToDiskWithDialog,
} from './local-files/file-dialogs.ts';
import { abandonSave, appendPiece, finishSave } from './local-files/piecewise-save.ts';
import { answerRequest, onPageMessage } from './page-channels.ts';
import { createDirectories } from './settings/app-paths.ts';
import { computeDefaultAppPaths } from './settings/default-app-paths.ts';
import {
  loadUserSettingsOverrides,
  loadVcfOpenStrategyPreferences,
  saveUserSettingsOverrides,
  saveVcfOpenStrategyPreferences,
} from './settings/user-settings.ts';
import { mayLeave } from './windows/leave-question.ts';
import { handleRendererReady } from './windows/renderer-ready.ts';

export function registerIpcHandlers(backend: DesktopBackendManager): void {
  // sendToMainWindow drops a message when no main window is alive, so a page that comes later has
  // to ask through get-status and get-logs.
  backend.onStatusChange((status) => sendToMainWindow('backend:status', status));
  backend.onBackendLog((entry) => sendToMainWindow('backend:log', entry));

  answerRequest('backend:get-status', ['main'], () => backend.getStatus());
  answerRequest('backend:get-headers', ['main'], () => backend.getDesktopHeaders());
  answerRequest('backend:get-logs', ['main'], () => backend.getBackendLogs());
  answerRequest('backend:open-logs', ['main', 'splash'], async () => {
    // openPath resolves with an error text instead of rejecting, so the text is thrown to make the
    // request fail.
    const failure = await shell.openPath(appPaths.logsDir);
    if (failure) throw new Error(failure);
  });
  answerRequest('backend:copy-diagnostics', ['main', 'splash'], () => {
    const facts = { version: app.getVersion(), packaged: app.isPackaged, logsDir: appPaths.logsDir };
    // host.backend is absent before start-up and after a quit has begun; the report is then built
    // without a snapshot.
    return clipboard.writeText(buildDiagnosticsReport(facts, host.backend?.getDiagnosticsSnapshot()));
  });

  answerRequest('local-files:open-genomic', ['main'], () => openLocalGenomicFileWithDialog(backend));
  answerRequest('local-files:open-folder', ['main'], () => openLocalFolderWithDialog(backend));
  answerRequest('files:save-to-disk', ['main'], saveFileToDiskWithDialog);
  answerRequest('files:save-piece', ['main'], appendPiece);
  answerRequest('files:save-finish', ['main'], finishSave);
  answerRequest('files:save-abandon', ['main'], abandonSave);

  answerRequest('settings:get', ['main'], () => {
    const { dataDir, cacheDir, tempDir, logsDir } = computeDefaultAppPaths();
    return { overrides: loadUserSettingsOverrides(), defaults: { dataDir, cacheDir, tempDir, logsDir } };
  });
  answerRequest('settings:save', ['main'], (overrides) => {
    // A directory that cannot be used would end every later launch before the settings can be reached.
    const problems = createDirectories(overrides);
    // Throwing here leaves the stored settings as they were, since saving comes after the check.
    if (problems) throw new Error(problems);
    saveUserSettingsOverrides(overrides);
  });
  answerRequest('vcf-open-strategy:get', ['main'], loadVcfOpenStrategyPreferences);
  answerRequest('vcf-open-strategy:save', ['main'], saveVcfOpenStrategyPreferences);

  answerRequest('app:restart', ['main'], async () => {
    if (host.quitting || !(await mayLeave())) return;
    // relaunch only arranges a new start for when this process exits, so the quit has to follow.
    app.relaunch();
    app.quit();
  });
  onPageMessage('renderer:ready', 'main', handleRendererReady);
  onPageMessage('startup:quit', 'splash', () => app.quit());
}
