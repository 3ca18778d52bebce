import { inject, Injector } from '@angular/core';
import { Router } from '@angular/router';

/**
 * Handles a click on a plain anchor, such as one in a rendered text. An own page opens through the router: loading it
 * afresh would close what is open. Everything else is left to the browser.
 */
export function injectOwnLinks(): (click: MouseEvent) => void {
  const injector = inject(Injector);

  return (click) => {
    const link = click.target instanceof Element ? click.target.closest('a[href]:not([target])') : null;
    const address = link?.getAttribute('href') ?? '';
    const opensElsewhere = click.button !== 0 || click.ctrlKey || click.metaKey || click.shiftKey || click.altKey;
    // Not the anchor's own idea of its address, which starts from "/" on every page.
    if (!link || click.defaultPrevented || opensElsewhere || !URL.canParse(address, location.href)) return;
    const { protocol, host, pathname, search, hash } = new URL(address, location.href);
    if (protocol !== location.protocol || host !== location.host) return;
    click.preventDefault();
    void injector.get(Router).navigateByUrl(pathname + search + hash);
  };
}
