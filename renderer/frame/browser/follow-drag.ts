/**
 * Reports the pointer's travel from a press until its release.
 * The pressed element captures the pointer: a release outside the window still ends the drag,
 * the element's cursor stays, and the closing click cannot land on whatever lies under the pointer.
 */
export function followDrag(press: PointerEvent, onMove: (dx: number, dy: number) => void, onEnd?: () => void): void {
  press.preventDefault();
  press.stopPropagation();
  // Only a real pointer can be captured.
  if (press.isTrusted && press.target instanceof Element) press.target.setPointerCapture(press.pointerId);

  const drag = new AbortController();
  const whileDragging = { signal: drag.signal };
  const move = ({ clientX, clientY }: PointerEvent) => onMove(clientX - press.clientX, clientY - press.clientY);
  const end = () => {
    drag.abort();
    onEnd?.();
  };
  window.addEventListener('pointermove', move, whileDragging);
  window.addEventListener('pointerup', end, whileDragging);
  window.addEventListener('pointercancel', end, whileDragging);
}
