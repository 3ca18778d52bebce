// Native dialogs, modal to the main window while there is one.
import { dialog, type MessageBoxOptions, type OpenDialogOptions, type SaveDialogOptions } from 'electron';
import { liveMainWindow } from './host-state.ts';

/** Resolves to the index of the chosen button. */
export async function showMessage(options: MessageBoxOptions): Promise<number> {
  const parent = liveMainWindow();
  // The parent is a separate leading argument, so without a window the call needs its other form,
  // and the dialog is then not modal.
  const { response } = await (parent ? dialog.showMessageBox(parent, options) : dialog.showMessageBox(options));
  return response;
}

export async function choosePathToOpen(options: OpenDialogOptions): Promise<string | undefined> {
  const parent = liveMainWindow();
  const answer = await (parent ? dialog.showOpenDialog(parent, options) : dialog.showOpenDialog(options));
  // Even if the options allow several selections, just the first path is returned.
  return answer.canceled ? undefined : answer.filePaths[0];
}

/**
 * Returns a path without writing anything there; undefined means that the user cancelled.
 */
export async function choosePathToSave(options: SaveDialogOptions): Promise<string | undefined> {
  const parent = liveMainWindow();
  const answer = await (parent ? dialog.showSaveDialog(parent, options) : dialog.showSaveDialog(options));
  return answer.canceled ? undefined : answer.filePath;
}
