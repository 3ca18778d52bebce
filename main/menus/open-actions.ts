// The File menu's ways to open something. Their outcome, failures too, goes to the page.
import type { LocalFileOpenResult, RecentFileEntry } from '#shared/desktop-api';
import type { DesktopBackendManager } from '../backend/backend-manager.ts';
import { errorMessage } from '../failure-message.ts';
import { host } from '../host-state.ts';
import { openLocalFolderWithDialog, openLocalGenomicFileWithDialog } from '../local-files/file-dialogs.ts';
import { BACKEND_NOT_READY } from '../local-files/local-import.ts';
import { importLocalOpenTargetForRenderer, sendLocalFileOpenResult } from '../local-files/open-queue.ts';
import { ensureMainWindow, focusMainWindow } from '../windows/main-window.ts';

async function openFromMenu(open: (backend: DesktopBackendManager) => Promise<LocalFileOpenResult>): Promise<void> {
  try {
    // Taken before the awaits, so the opener gets the backend that was there at the click.
    const { backend } = host;
    if (!backend) throw new Error(BACKEND_NOT_READY);
    // The window has to exist before anything is opened, because sendLocalFileOpenResult drops a
    // result that has no window to go to.
    await ensureMainWindow();
    focusMainWindow();
    const result = await open(backend);
    if (!result.canceled) sendLocalFileOpenResult(result);
  } catch (error) {
    // Failures take the same channel as results; an import that failed after a dialog already has
    // the path in its text.
    sendLocalFileOpenResult({ canceled: false, error: errorMessage(error) });
  }
}

export const openLocalFileFromMenu = (): Promise<void> => openFromMenu(openLocalGenomicFileWithDialog);

export const openLocalFolderFromMenu = (): Promise<void> => openFromMenu(openLocalFolderWithDialog);

/**
 * The entry serves as the target, so no dialog is shown. Import failures come back as results with
 * an error, not as exceptions, and reach the page through the ordinary send.
 */
export const openRecentFileFromMenu = (entry: RecentFileEntry): Promise<void> =>
  openFromMenu(() => importLocalOpenTargetForRenderer(entry));
