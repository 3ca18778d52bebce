import { computed, DestroyRef, DOCUMENT, inject, type Signal, signal } from '@angular/core';

interface OwnTheme {
  isDark: Signal<boolean>;
  /** For `appOwnPalette`. */
  palette: Signal<'light' | 'dark'>;
  toggle: () => void;
}

/** For a screen with a theme switch of its own. Until that is pressed, the screen follows the system. */
export function ownTheme(): OwnTheme {
  const system = inject(DOCUMENT).defaultView?.matchMedia('(prefers-color-scheme: dark)');
  const systemIsDark = signal(system?.matches ?? false);
  const listening = new AbortController();
  system?.addEventListener('change', ({ matches }) => systemIsDark.set(matches), { signal: listening.signal });
  inject(DestroyRef).onDestroy(() => listening.abort());

  const chosen = signal<boolean | undefined>(undefined);
  const isDark = computed(() => chosen() ?? systemIsDark());
  return {
    isDark,
    palette: computed(() => (isDark() ? 'dark' : 'light')),
    toggle: () => chosen.set(!isDark()),
  };
}
