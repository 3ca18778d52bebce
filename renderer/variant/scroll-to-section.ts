const SETTLING_MS = 3000;

/**
 * Scrolls to a section of this page; another page may stand beside it with the same ids. What loads on the way there
 * pushes the section down, so it is followed until the page has settled or the reader takes over.
 */
export function scrollToSection(page: Element, id: string): void {
  const section = page.querySelector(`[id="${id}"]`);
  if (!section) return;

  // An observer reports once at its start, too.
  const growth = new ResizeObserver(() => section.scrollIntoView({ behavior: 'smooth' }));
  growth.observe(page);
  const signal = AbortSignal.timeout(SETTLING_MS);
  const stop = () => growth.disconnect();
  signal.addEventListener('abort', stop);
  for (const type of ['wheel', 'pointerdown', 'keydown']) addEventListener(type, stop, { signal, capture: true });
}
