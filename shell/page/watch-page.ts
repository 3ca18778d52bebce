import type { FromPage } from './messages.ts';

/** Runs in the page. Stops what would make it behave like a browser's tab before it shows, and asks the host instead. */
export function watchPage(post: (message: FromPage) => void): void {
  addEventListener('focus', () => post({ kind: 'focus' }));
  addEventListener('visibilitychange', () => post({ kind: 'visibility', hidden: document.hidden }));

  function divertNewWindow(event: MouseEvent): void {
    const link = event.composedPath().find((node) => node instanceof HTMLAnchorElement);
    if (event.defaultPrevented || event.button > 1 || !link?.href || link.hasAttribute('download')) return;
    if (link.target !== '_blank' && event.button === 0 && !event.ctrlKey && !event.shiftKey) return;
    event.preventDefault();
    post({ kind: 'open', url: link.href });
  }
  addEventListener('click', divertNewWindow);
  addEventListener('auxclick', divertNewWindow);

  // The shell also holds back the request for a new document, but "mailto:", "about:" and the like cause none.
  navigation.addEventListener('navigate', (event) => {
    const { url } = event.destination;
    if (url.startsWith(`${location.origin}/`) || event.destination.sameDocument || event.downloadRequest !== null)
      return;
    event.preventDefault();
    post({ kind: 'navigate', url });
  });

  // Chromium would open a dropped file in a window of its own, or copy it to its downloads.
  addEventListener('dragover', (event) => {
    const { dataTransfer, target, defaultPrevented } = event;
    const isFileField = target instanceof HTMLInputElement && target.type === 'file';
    if (defaultPrevented || isFileField || !dataTransfer?.types.includes('Files')) return;
    event.preventDefault();
    dataTransfer.dropEffect = 'none';
  });

  // After the page's own listeners: its menus must see the event unprevented.
  addEventListener('load', () => addEventListener('contextmenu', (event) => event.preventDefault()));
}
