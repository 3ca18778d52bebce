import { BrowserWindow } from './browser-window.ts';

export const clipboard = {
  /** Through a copy command, which needs neither the focus nor a secure context. */
  writeText: async (text: string): Promise<void> => {
    const copy = `addEventListener('copy', (event) => {
      event.clipboardData.setData('text/plain', ${JSON.stringify(text)});
      event.preventDefault();
      event.stopImmediatePropagation();
    }, { once: true, capture: true }); document.execCommand('copy')`;
    // A hidden window serves as well as a shown one, but one that is still opening has no document to copy from.
    for (const { webContents } of BrowserWindow.getAllWindows()) {
      if (webContents.mainFrame.url && (await webContents.executeJavaScript(copy, true).catch(() => false))) return;
    }
    throw new Error('The clipboard could not be written.');
  },
} satisfies Pick<Electron.Clipboard, 'writeText'>;
