// What the desktop's own programs do for us.
import { spawn } from 'node:child_process';
import { errorMessage } from '#shared/error-message';
import { findOnPath } from './find-chromium.ts';

/** The opener may run for as long as the program it starts; one that fails does so at once. */
const OPENER_GRACE_MS = 2000;

function open(target: string): Promise<void> {
  return new Promise((resolve, reject) => {
    setTimeout(resolve, OPENER_GRACE_MS);
    spawn('xdg-open', [target], { stdio: 'ignore', detached: true })
      .once('error', reject)
      .once('exit', (code) => {
        if (code === 0) resolve();
        else reject(new Error(`The system could not open ${target} (xdg-open ended with code ${code}).`));
      });
  });
}

export const shell = {
  openExternal: open,
  openPath: (path: string) => open(path).then(() => '', errorMessage),
} satisfies Pick<Electron.Shell, 'openExternal' | 'openPath'>;

/** Dialogs and notifications read their texts as markup. */
export function escapeMarkup(text: string): string {
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
}

export class Notification implements Pick<Electron.Notification, 'show'> {
  readonly #options: Electron.NotificationConstructorOptions;

  static isSupported(): boolean {
    return findOnPath('notify-send') !== undefined;
  }

  constructor(options: Electron.NotificationConstructorOptions) {
    this.#options = options;
  }

  show(): void {
    const { title = '', body = '', silent = false } = this.#options;
    const args = [`--hint=boolean:suppress-sound:${silent}`, '--', title, escapeMarkup(body)];
    spawn('notify-send', args, { stdio: 'ignore' }).once('error', (error) => console.error(error.message));
  }
}
