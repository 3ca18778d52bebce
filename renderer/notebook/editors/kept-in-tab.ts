import { inject, InjectionToken, type Injector, runInInjectionContext } from '@angular/core';

/** Of a tab in an open notebook. It lasts until the notebook is left: a tab that was closed finds it again. */
export const TAB_INJECTOR = new InjectionToken<Injector>('TAB_INJECTOR');

/**
 * For what is entered in a form that may stand in a notebook's tab. The tab's screen is removed while another is shown,
 * and nobody is asked: the entries stay, and the screen finds them when it comes back. On a page of its own they end
 * with it, and the page asks first. `create` may inject.
 */
export function keptInTab<Given extends unknown[], Entries>(
  create: (...given: Given) => Entries,
): (...given: Given) => Entries {
  const byTab = new WeakMap<Injector, Entries>();
  return (...given) => {
    const tab = inject(TAB_INJECTOR, { optional: true });
    if (!tab) return create(...given);
    const entries = byTab.get(tab) ?? runInInjectionContext(tab, () => create(...given));
    byTab.set(tab, entries);
    return entries;
  };
}
