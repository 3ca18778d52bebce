import { Component, computed, DestroyRef, DOCUMENT, inject, input, type Signal, signal } from '@angular/core';
import { NgIcon } from '@ng-icons/core';
import { lucideMoon, lucideSun } from '@ng-icons/lucide';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';

interface OwnTheme {
  isDark: Signal<boolean>;
  /** For `appOwnPalette`. */
  palette: Signal<'light' | 'dark'>;
  toggle: () => void;
}

/** For a screen with a theme switch of its own. Until that is pressed, the screen follows the system. */
export function ownTheme(): OwnTheme {
  const page = inject(DOCUMENT).defaultView;
  // A server's window has no such question to ask.
  const system = injectIsBrowser() ? page?.matchMedia('(prefers-color-scheme: dark)') : undefined;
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

/** Shows where a press leads: a moon while the screen is light, a sun while it is dark. */
@Component({
  selector: 'app-theme-switch',
  imports: [NgIcon],
  template: `
    <button
      type="button"
      class="btn btn-circle btn-sm"
      [attr.aria-label]="label()"
      [attr.aria-pressed]="theme().isDark()"
      (click)="theme().toggle()"
    >
      <ng-icon [svg]="theme().isDark() ? sun : moon" />
    </button>
  `,
})
export class ThemeSwitch {
  readonly theme = input.required<OwnTheme>();
  readonly label = input('Dark theme');

  protected readonly moon = lucideMoon;
  protected readonly sun = lucideSun;
}
