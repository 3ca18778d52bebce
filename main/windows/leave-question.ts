import { setTimeout as pause } from 'node:timers/promises';
import type { MessageBoxOptions } from 'electron';
import { showMessage } from '../dialogs.ts';
import { errorMessage } from '../failure-message.ts';
import { errorDesktop } from '../host-log.ts';
import { host, liveMainWindow } from '../host-state.ts';

/** What a browser does before it closes a page, without closing it. */
const IS_HELD_BACK = `!dispatchEvent(new Event('beforeunload', { cancelable: true }))`;
/** A page that hangs keeps nobody in. */
const PAGE_LIMIT_MS = 1000;

export const LEAVE_QUESTION: MessageBoxOptions = {
  type: 'question',
  title: 'Not saved yet',
  message: 'Leave without saving?',
  detail:
    'Something that you have typed, or that is still under way, is not stored yet. It is lost if you leave.\n' +
    'Stay to save it, or to copy the text.',
  buttons: ['Leave', 'Stay'],
  defaultId: 1,
  cancelId: 1,
};

let asking: Promise<boolean> | undefined;

/** Whether the main window may go. Its page may hold it back, and then the user decides. */
export function mayLeave(): Promise<boolean> {
  return (asking ??= ask().finally(() => (asking = undefined)));
}

async function ask(): Promise<boolean> {
  host.leaving ||= !(await isHeldBack()) || (await isAgreed());
  return host.leaving;
}

async function isHeldBack(): Promise<boolean> {
  const window = liveMainWindow();
  if (!window || !host.pageReady) return false;
  const answer = window.webContents.executeJavaScript(IS_HELD_BACK).catch(() => false);
  const isHeld = (await Promise.race([answer, pause(PAGE_LIMIT_MS, false)])) === true;
  // Since the backend ended it is hidden, with the text in it.
  if (isHeld && !window.isVisible()) window.show();
  return isHeld;
}

/** Where no dialog can be shown, the page asks. */
async function isAgreed(): Promise<boolean> {
  try {
    return (await showMessage(LEAVE_QUESTION)) === 0;
  } catch (error) {
    errorDesktop('window: the page asks before closing', { reason: errorMessage(error) });
  }
  const { message, detail } = LEAVE_QUESTION;
  const question = `confirm(${JSON.stringify(`${message}\n\n${detail}`)})`;
  return (
    (await liveMainWindow()
      ?.webContents.executeJavaScript(question)
      .catch(() => false)) === true
  );
}
