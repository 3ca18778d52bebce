/*
 * Gives a wide element a second scroll bar, fixed to the bottom of the window and kept in step
 * with it. After rendering, a bar holding a spacer as wide as the host's content is added to the
 * body, and a scroll on either side is copied to the other. Window, size and visibility changes
 * lead to one update that shows and places the bar. A single abort signal, fired on destruction,
 * undoes all of it.
 */
import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/** A second scroll bar at the window's foot, so that a long table scrolls sideways without going to its end first. */
@Directive({ selector: '[appStickyHorizontalScroll]' })
export class StickyHorizontalScroll {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const ending = new AbortController();
    inject(DestroyRef).onDestroy(() => ending.abort());
    afterNextRender(() => mirrorScrolling(host, ending.signal));
  }
}

function mirrorScrolling(host: HTMLElement, signal: AbortSignal): void {
  if (typeof IntersectionObserver === 'undefined') return;
  const bar = document.body.appendChild(document.createElement('div'));
  const spacer = bar.appendChild(document.createElement('div'));
  bar.className = 'fixed bottom-0 left-0 z-40 h-[14px] overflow-x-scroll overflow-y-hidden';
  Object.assign(bar, { hidden: true, tabIndex: -1, ariaHidden: 'true' });
  spacer.className = 'h-px w-0';

  let isIntersecting = false;
  let frame: number | undefined;
  /** The side whose next scroll event only tells of what was copied to it. */
  let echoing: HTMLElement | undefined;

  function copyOffset(from: HTMLElement, to: HTMLElement): void {
    const before = to.scrollLeft;
    to.scrollLeft = from.scrollLeft;
    // An offset that did not move fires no scroll event. Marking that side anyway would swallow
    // the user's next real scroll there.
    if (to.scrollLeft !== before) echoing = to;
  }

  function follow(from: HTMLElement, to: HTMLElement): void {
    if (echoing === from) echoing = undefined;
    else copyOffset(from, to);
  }

  function update(): void {
    frame = undefined;
    const { left, width } = host.getBoundingClientRect();
    // One pixel of slack is allowed: a content width of 801 in a host of 800 shows no bar.
    bar.hidden = !(host.scrollWidth > host.clientWidth + 1 && isIntersecting && width > 0);
    if (bar.hidden) return;
    Object.assign(bar.style, { left: `${left}px`, width: `${width}px` });
    spacer.style.width = `${host.scrollWidth}px`;
    // Has to follow the widening of the spacer, as a bar with nothing to scroll clamps its offset
    // to 0.
    copyOffset(host, bar);
  }

  function schedule(): void {
    frame ??= requestAnimationFrame(update);
  }

  host.addEventListener('scroll', () => follow(host, bar), { signal });
  bar.addEventListener('scroll', () => follow(bar, host), { signal });
  for (const type of ['scroll', 'resize']) window.addEventListener(type, schedule, { signal });
  const sizes = new ResizeObserver(schedule);
  for (const element of [host, host.firstElementChild]) if (element) sizes.observe(element);
  const visibility = new IntersectionObserver((entries) => {
    isIntersecting = entries.some((entry) => entry.isIntersecting);
    schedule();
  });
  visibility.observe(host);

  signal.addEventListener('abort', () => {
    sizes.disconnect();
    visibility.disconnect();
    if (frame !== undefined) cancelAnimationFrame(frame);
    bar.remove();
  });
}
