import type { DevToolsSession } from './devtools-connection.ts';

export type Display = Pick<Electron.Display, 'workArea' | 'scaleFactor'>;

const READ_DISPLAY = `({
  workArea: { x: screen.availLeft, y: screen.availTop, width: screen.availWidth, height: screen.availHeight },
  scaleFactor: devicePixelRatio,
})`;

/** As the newest window found it: only a page can be asked. */
let display: Display = { workArea: { x: 0, y: 0, width: 1920, height: 1080 }, scaleFactor: 1 };

export const screen = { getPrimaryDisplay: () => display };

/** No larger than the work area, and in its middle unless a place is given. */
export async function placeWindow(
  session: DevToolsSession,
  wanted: Electron.Size & Partial<Electron.Point>,
): Promise<void> {
  const { result } = await session.send('Runtime.evaluate', { expression: READ_DISPLAY, returnByValue: true });
  display = result.value;

  const area = display.workArea;
  const width = Math.min(wanted.width, area.width);
  const height = Math.min(wanted.height, area.height);
  const left = wanted.x ?? area.x + Math.round((area.width - width) / 2);
  const top = wanted.y ?? area.y + Math.round((area.height - height) / 2);
  const { windowId } = await session.send('Browser.getWindowForTarget', {});
  await session.send('Browser.setWindowBounds', { windowId, bounds: { left, top, width, height } });
}
