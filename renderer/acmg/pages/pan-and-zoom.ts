/*
 * Keeps an offset and a scale for a drawing and writes them to its style as a transform. The
 * handlers for drag, wheel, double click and keys all end in move, which alone changes that state
 * and keeps the limits.
 */
import { followDrag } from '../../frame/browser/follow-drag';
import { clamp } from '../../frame/format/clamp';

/** Some of the drawing always stays this far inside the frame, as a share of the frame's size. */
const MARGIN = 0.1;
const [MIN_SCALE, MAX_SCALE] = [0.1, 50];
const KEY_STEPS: Partial<Record<string, [dx: number, dy: number, zoom: number]>> = {
  ArrowLeft: [40, 0, 1],
  ArrowRight: [-40, 0, 1],
  ArrowUp: [0, 40, 1],
  ArrowDown: [0, -40, 1],
  '+': [0, 0, 1.25],
  '=': [0, 0, 1.25],
  '-': [0, 0, 0.8],
};

/** Moves the drawing by its own style, for drag, wheel, double click and keys. Returns what ends it. */
export function panAndZoom(drawing: SVGElement, frame: HTMLElement): () => void {
  const view = { x: 0, y: 0, scale: 1 };

  function move(dx: number, dy: number, zoom: number, at?: MouseEvent): void {
    const [box, { left, top, width, height }] = [drawing.getBoundingClientRect(), frame.getBoundingClientRect()];
    // The zoom left after the limits: at scale 40, a step of 1.75 stops at 50 and gives 1.25.
    const factor = clamp(view.scale * zoom, MIN_SCALE, MAX_SCALE) / view.scale;
    const [x, y] = at ? [at.clientX, at.clientY] : [left + width / 2, top + height / 2];
    const inside = (start: number, size: number, frameStart: number, frameSize: number) =>
      clamp(start, frameStart + frameSize * MARGIN - size * factor, frameStart + frameSize * (1 - MARGIN));
    // The point at x stays put while the rest scales around it. With x 300, a left edge at 100 and
    // factor 2, the edge goes to -100, so view.x falls by 200. This holds only with the origin at
    // the top left corner, set below.
    view.x += inside(x + (box.left - x) * factor + dx, box.width, left, width) - box.left;
    view.y += inside(y + (box.top - y) * factor + dy, box.height, top, height) - box.top;
    view.scale *= factor;
    drawing.style.transformOrigin = '0 0';
    drawing.style.transform = `translate(${view.x}px, ${view.y}px) scale(${view.scale})`;
  }

  function drag(press: PointerEvent): void {
    if (press.button !== 0) return;
    frame.focus({ preventScroll: true });
    const { x, y } = view;
    // The distances count from the press, so what move has already applied is taken off.
    followDrag(press, (dx, dy) => move(x + dx - view.x, y + dy - view.y, 1));
  }

  function turnWheel(event: WheelEvent): void {
    event.preventDefault();
    // Scrolling by 400 halves the scale, and by -400 doubles it.
    move(0, 0, 2 ** (-event.deltaY / 400), event);
  }

  function pressKey(event: KeyboardEvent): void {
    const step = KEY_STEPS[event.key];
    // Combinations such as Ctrl and + stay with the browser.
    if (!step || event.ctrlKey || event.metaKey || event.altKey) return;
    event.preventDefault();
    move(...step);
  }

  const attached = new AbortController();
  // In a passive listener preventDefault has no effect, and the page would scroll along with the
  // zoom.
  const options = { signal: attached.signal, passive: false };
  frame.addEventListener('pointerdown', drag, options);
  frame.addEventListener('wheel', turnWheel, options);
  frame.addEventListener('dblclick', (event) => move(0, 0, 1.75, event), options);
  frame.addEventListener('keydown', pressKey, options);
  return () => attached.abort();
}
