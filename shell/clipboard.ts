import { BrowserWindow } from './browser-window.ts';

export const clipboard = {
  /** Through a copy command, which needs neither the focus nor a secure context. */
  writeText: async (text: string): Promise<void> => {
    const copy = `addEventListener('copy', (event) => {
      event.clipboardData.setData('text/plain', ${JSON.stringify(text)});
      event.preventDefault();
      event.stopImmediatePropagation();
    }, { once: true, capture: true }); document.execCommand('copy')`;
    const window = BrowserWindow.getAllWindows().find((candidate) => candidate.isVisible());
    if (!(await window?.webContents.executeJavaScript(copy, true)))
      throw new Error('The clipboard could not be written.');
  },
} satisfies Pick<Electron.Clipboard, 'writeText'>;
