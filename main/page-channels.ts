// The host's end of the channels. Each accepts only the top frame of the windows it names, on the host's own page.
import { ipcMain, type BrowserWindow, type IpcMainEvent, type IpcMainInvokeEvent } from 'electron';
import type { Answer, PageMessage, RequestChannel, RequestPayload, RequestResult } from '#shared/desktop-channels';
import { errorMessage } from '#shared/error-message';
import { errorDesktop } from './host-log.ts';
import { host, liveMainWindow } from './host-state.ts';
import { getUpdateToastWindow } from './updates/update-toast-window.ts';
import { isOwnPage } from './windows/page-address.ts';

const isInlinePage = (url: string) => url.startsWith('data:text/html');

/**
 * Windows come and go while the handlers stay registered, so each entry looks its window up anew
 * for every message.
 */
const SENDERS = {
  main: { window: liveMainWindow, shows: isOwnPage },
  splash: { window: () => host.splash?.getWindow(), shows: isInlinePage },
  toast: { window: getUpdateToastWindow, shows: isInlinePage },
};

type Sender = keyof typeof SENDERS;

/**
 * Returns the window that sent the message, or undefined after logging the refusal. The names in
 * `from` are tried in turn, and one match is enough.
 */
function admit(channel: string, from: Sender[], event: IpcMainEvent | IpcMainInvokeEvent): BrowserWindow | undefined {
  const { sender, senderFrame } = event;
  for (const name of from) {
    const window = SENDERS[name].window();
    // A window that is not open gives undefined here, which never equals the sender. Comparing
    // with the main frame keeps out an iframe inside an accepted window.
    const isTopFrame = window?.webContents === sender && senderFrame === sender.mainFrame;
    if (isTopFrame && SENDERS[name].shows(senderFrame.url)) return window;
  }
  errorDesktop('channel: refused', { channel });
  return undefined;
}

export function answerRequest<Channel extends RequestChannel>(
  channel: Channel,
  from: Sender[],
  action: (...payload: RequestPayload<Channel>) => RequestResult<Channel> | Promise<RequestResult<Channel>>,
): void {
  ipcMain.handle(channel, async (event, ...payload: RequestPayload<Channel>): Promise<Answer<unknown>> => {
    // The refusal travels back as an ordinary answer, and the action does not run.
    if (!admit(channel, from, event)) return { ok: false, message: `This page may not ask for "${channel}".` };
    try {
      // Awaited inside the try, so that a rejected promise ends in the catch just as a direct
      // throw does.
      return { ok: true, value: await action(...payload) };
    } catch (error) {
      return { ok: false, message: errorMessage(error) };
    }
  });
}

export function onPageMessage(message: PageMessage, from: Sender, action: (window: BrowserWindow) => void): void {
  ipcMain.on(message, (event) => {
    // These messages have no answer, so a refused one leaves only the log entry.
    const window = admit(message, [from], event);
    if (window) action(window);
  });
}
