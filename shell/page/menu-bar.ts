/*
 * Draws a menu bar with nested menus over the page and reports the id of the item chosen by mouse,
 * arrow keys or shortcut. Two variables hold the state: the item tree and the trail of current
 * positions in it. Handlers work out a new trail and pass it to `show`, which redraws everything
 * from both. Until the returned function has supplied items, Alt and F10 do nothing here.
 */
import type { DrawnMenuItem } from './messages.ts';

/**
 * Runs in the page. Draws the menu bar over it on Alt or F10, and takes its shortcuts. The bar never takes the
 * focus, so that the Edit menu acts on the field that has it. Returns the function that sets its items.
 */
export function installMenuBar(activate: (id: string) => void): (items: DrawnMenuItem[]) => void {
  // Constants and helpers stand inside the function because only its source text reaches the page,
  // where a name from module level would not exist.
  const STYLE = `
    :host { all: initial !important; }
    .screen {
      width: 100%; height: 100%; margin: 0; padding: 0; border: 0; overflow: hidden; background: none; user-select: none;
      color-scheme: light dark; color: light-dark(#1a202b, #e2e6ec); font: 13px/20px system-ui, sans-serif;
    }
    [role=menubar], [role=menu] {
      padding: 4px; border: 1px solid light-dark(#dadee5, #333945); background: light-dark(#fff, #1c2027);
      box-shadow: 0 4px 14px #0003;
    }
    [role=menubar] { display: flex; border-width: 0 0 1px; }
    [role=menu] { position: absolute; top: -5px; left: 100%; width: max-content; min-width: 200px; max-width: 420px; border-radius: 8px; }
    [role=menubar] > div > [role=menu] { top: calc(100% + 4px); left: 0; }
    [role=none] { position: relative; }
    [role=menuitem] { display: flex; justify-content: space-between; gap: 32px; padding: 3px 10px; border-radius: 5px; white-space: pre; }
    [role=menuitem] span { overflow: hidden; text-overflow: ellipsis; }
    [role=separator] { margin: 4px; border-top: 1px solid light-dark(#dadee5, #333945); }
    .current { background: light-dark(#e6eefc, #28395a); }
    [aria-disabled=true], kbd { color: light-dark(#586272, #9ca6b4); font: inherit; }`;

  /** Chromium would open its own windows, save the page as a file or load its help from the web. */
  const BROWSER_KEYS = /^(ctrl\+(shift\+)?[hnost]|ctrl\+[ju]|ctrl\+shift\+delete|shift\+escape|f1|f7)$/;

  // The closed shadow root keeps the page's style rules off the bar. The holder is in the document
  // only while the bar is shown.
  const holder = document.createElement('div');
  // A popover is drawn in the top layer, above any `z-index` of the page. A manual one does not
  // close by itself, so the handlers below do that.
  const screen = Object.assign(document.createElement('div'), { className: 'screen', popover: 'manual' });
  holder
    .attachShadow({ mode: 'closed' })
    .append(Object.assign(document.createElement('style'), { textContent: STYLE }), screen);

  let bar: DrawnMenuItem[] = [];
  /** The current item of the bar and of each open menu below it; -1 in a menu without one. Empty while hidden. */
  let trail: number[] = [];
  // True from pressing Alt until another key, a pointer press, the wheel or a loss of focus
  // intervenes.
  let altAlone = false;

  // An empty path gives the bar itself, `[1]` the submenu of its second item. A position of -1 or
  // one that no longer exists gives an empty list.
  const itemsAt = (path: number[]) => path.reduce((items, index) => items[index]?.submenu ?? [], bar);
  const everyItem = (items: DrawnMenuItem[]): DrawnMenuItem[] =>
    items.flatMap((item) => [item, ...everyItem(item.submenu ?? [])]);

  // Sets properties, not attributes. The style's selectors still match, because `role` and the
  // `aria` properties are reflected as attributes.
  function element(tag: string, properties: Partial<HTMLElement>, ...children: (Node | string)[]): HTMLElement {
    const created = Object.assign(document.createElement(tag), properties);
    created.append(...children);
    return created;
  }

  // Draws one level and calls itself for the open item below it. The trail `[1]` marks the second
  // bar item with its menu closed, `[1, -1]` opens that menu with nothing marked, and `[1, 2]`
  // marks its third row.
  function drawMenu(path: number[]): HTMLElement {
    const rows = itemsAt(path).map((item, index) => {
      // A separator keeps its place in the list, so that row positions stay equal to item
      // positions.
      if (!item.label) return element('div', { role: 'separator' });
      const own = [...path, index];
      const current = trail[path.length] === index;
      const open = current && trail.length > own.length;
      const hint = item.submenu && path.length > 0 ? '›' : item.shortcut;
      // In the bar, pointing opens a menu only if one is open already. Inside a menu the trail is
      // always longer than one, so submenus open at once.
      const pointAt = () => show(item.submenu && trail.length > 1 ? [...own, -1] : own);
      const row = element(
        'div',
        {
          role: 'menuitem',
          className: current && item.enabled ? 'current' : '',
          ariaLabel: item.label,
          ariaDisabled: String(!item.enabled),
          ariaExpanded: item.submenu ? String(open) : null,
          // Every `show` replaces the rows, so moving within the current one must not cause a
          // redraw.
          onmousemove: () => current || pointAt(),
          // A redraw between press and release may replace the row, which would lose a `click`.
          // The -1 opens a submenu without marking a row in it.
          onmouseup: () => choose(own, -1),
        },
        element('span', {}, item.label),
        ...(hint ? [element('kbd', {}, hint)] : []),
      );
      return element('div', { role: 'none' }, row, ...(open ? [drawMenu(own)] : []));
    });
    return element('div', { role: path.length === 0 ? 'menubar' : 'menu' }, ...rows);
  }

  function show(next: number[]): void {
    // Must come first, since `drawMenu` reads the trail.
    trail = next;
    if (trail.length === 0) return holder.remove();
    screen.replaceChildren(drawMenu([]));
    if (!holder.isConnected) document.documentElement.append(holder);
    // Needs the holder in the document. With `true` it does nothing to a popover that is already
    // open.
    screen.togglePopover(true);
  }

  /** The next item that can be chosen, going round. */
  function step(path: number[], from: number, direction: 1 | -1): number {
    // Separators and disabled items are skipped. With usable positions 0, 2 and 3, going on from 3
    // gives 0 and going back from 0 gives 3. Without any the result is -1.
    const usable = itemsAt(path).flatMap((item, index) => (item.label && item.enabled ? [index] : []));
    if (direction === -1) return usable.findLast((index) => index < from) ?? usable.at(-1) ?? -1;
    return usable.find((index) => index > from) ?? usable[0] ?? -1;
  }

  // Opens a submenu, or closes the bar and activates the item. Keys leave out `firstChild` and so
  // land on the first usable row.
  function choose(path: number[], firstChild = step(path, -1, 1)): void {
    const item = itemsAt(path.slice(0, -1))[path.at(-1) ?? -1];
    if (!item?.enabled) return;
    show(item.submenu ? [...path, firstChild] : []);
    if (!item.submenu) activate(item.id);
  }

  function steer(key: string): void {
    const parent = trail.slice(0, -1);
    const index = trail.at(-1) ?? -1;
    // With a menu open the neighbour's menu opens in its place, otherwise only the mark in the bar
    // moves.
    const sideways = (direction: 1 | -1) => {
      const menu = [step([], trail[0] ?? 0, direction)];
      return trail.length > 1 ? choose(menu) : show(menu);
    };

    // The order matters: left first closes a nested menu and right first opens one, and only when
    // there is none do they move along the bar. Escape goes up one level, so `[0, 2]` becomes
    // `[0]` and then the bar closes.
    if (key === 'F10') show([]);
    else if (key === 'Escape' || (key === 'ArrowLeft' && trail.length > 2)) show(parent);
    else if (key === 'Enter' || key === ' ' || (key === 'ArrowDown' && trail.length === 1)) choose(trail);
    else if (key === 'ArrowRight' && trail.length > 1 && itemsAt(trail).length > 0) choose(trail);
    else if (key === 'ArrowRight' || key === 'ArrowLeft') sideways(key === 'ArrowRight' ? 1 : -1);
    else if (key === 'ArrowDown' || key === 'ArrowUp')
      show([...parent, step(parent, index, key === 'ArrowDown' ? 1 : -1)]);
  }

  /** The page has the first say on a key, and may stop the event anywhere on its way. */
  function unlessPageTakes(event: KeyboardEvent, action: () => void): void {
    const done = new AbortController();
    // The timer fires after the event has run its course and removes all the listeners added
    // below.
    setTimeout(() => done.abort());
    for (const node of event.composedPath()) {
      const atEnd = (passing: Event) => {
        // Acts at the window, or earlier where the event was stopped. Preventing the default also
        // makes the listeners further out return, so the action runs once.
        if (passing !== event || event.defaultPrevented || (node !== window && !event.cancelBubble)) return;
        event.preventDefault();
        action();
      };
      node.addEventListener('keydown', atEnd, { signal: done.signal });
    }
  }

  function onKeyDown(event: KeyboardEvent): void {
    altAlone = event.key === 'Alt' && !event.ctrlKey && !event.shiftKey;
    // On a Cyrillic or Greek layout a shortcut goes by the key's place.
    const key = /^\P{ASCII}$/u.test(event.key) ? event.code.replace('Key', '') : event.key;
    // Shortcuts must name their modifiers in this order to match. On a Russian layout, Ctrl with
    // the key `KeyO` gives `ctrl+o`.
    const keys = [event.ctrlKey && 'Ctrl', event.altKey && 'Alt', event.shiftKey && 'Shift', key];
    const pressed = keys.filter(Boolean).join('+').toLowerCase();
    const item = everyItem(bar).find(({ shortcut, builtIn }) => !builtIn && shortcut?.toLowerCase() === pressed);

    if (trail.length > 0) {
      // While the bar is open, the page's own handlers get no key presses.
      event.preventDefault();
      event.stopImmediatePropagation();
      if (!item) return steer(event.key);
      show([]);
      activate(item.id);
    } else if (item?.enabled) {
      // Holding the keys down activates the item once, yet each repeat is still kept from the
      // browser.
      unlessPageTakes(event, () => event.repeat || activate(item.id));
    } else if (pressed === 'f10' && bar.length > 0) {
      unlessPageTakes(event, () => show([0]));
    } else if (BROWSER_KEYS.test(pressed)) {
      // The empty action is enough, as `unlessPageTakes` itself prevents the browser's default.
      unlessPageTakes(event, () => undefined);
    }
  }

  function onKeyUp(event: KeyboardEvent): void {
    if (event.key !== 'Alt' || !altAlone || bar.length === 0) return;
    event.preventDefault();
    // Pressing Alt in an open bar changes nothing in `steer`, so its release can close the bar
    // here.
    show(trail.length > 0 ? [] : [0]);
  }

  // Capturing at the window puts this ahead of listeners on the page's elements.
  addEventListener('keydown', onKeyDown, true);
  addEventListener('keyup', onKeyUp, true);
  for (const name of ['pointerdown', 'wheel'])
    addEventListener(name, () => (altAlone = false), { capture: true, passive: true });
  // After switching windows with Alt+Tab the release of Alt may never arrive here.
  addEventListener('blur', () => {
    altAlone = false;
    show([]);
  });
  // Preventing the default keeps the focus in the page's field. The screen covers the whole page,
  // so a press beside the menus hits it and closes them.
  screen.addEventListener('mousedown', (event) => {
    event.preventDefault();
    if (event.target === screen) show([]);
  });

  return (items) => {
    // Equal items leave an open menu as it is.
    if (JSON.stringify(items) === JSON.stringify(bar)) return;
    bar = items;
    // What is under the pointer may be another item now.
    show(trail.length > 1 ? [trail[0] ?? 0, -1] : trail);
  };
}
