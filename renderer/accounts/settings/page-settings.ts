/*
 * Frames the settings screens with a list of tabs and an outlet for the chosen one. Each tab is a
 * child route, and its links are relative to the route of this page. The bare address has no child
 * and would show an empty outlet, so the page moves on to the first tab, once after its first
 * render and again whenever a later navigation ends there.
 */
import { afterNextRender, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router, RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFileText, lucideKeyRound, lucideSettings, lucideUpload, lucideUser } from '@ng-icons/lucide';
import { APP_FEATURE_FLAGS } from '../../frame/boot/runtime-tokens';
import { driveIcon } from '../connected-accounts/drive-icon';

/**
 * The first entry is also the tab that opens for the bare address, so the order matters. Each icon
 * name must be among those given to provideIcons below.
 */
const WEB_TABS = [
  { label: 'User Profile', path: 'profile', icon: 'lucideUser' },
  { label: 'Report Templates', path: 'templates', icon: 'lucideFileText' },
  { label: 'Target Regions', path: 'targets', icon: 'lucideUpload' },
  { label: 'API Keys', path: 'api-keys', icon: 'lucideKeyRound' },
  { label: 'Connected Accounts', path: 'connected-accounts', icon: 'driveIcon' },
] as const;

/** The other tabs still open on the desktop, by link or address. */
const DESKTOP_TABS = [{ label: 'Desktop', path: 'desktop', icon: 'lucideSettings' }] as const;

@Component({
  selector: 'app-page-settings',
  imports: [NgIcon, RouterLink, RouterLinkActive, RouterOutlet],
  viewProviders: [
    provideIcons({ driveIcon, lucideFileText, lucideKeyRound, lucideSettings, lucideUpload, lucideUser }),
  ],
  host: { class: '@container flex flex-1 flex-col' },
  template: `
    <div class="flex flex-1 flex-col @4xl:flex-row">
      <nav class="shrink-0 border-b @4xl:w-65 @4xl:border-r @4xl:border-b-0" aria-labelledby="settings-heading">
        <div class="p-4 sm:px-6 @4xl:sticky @4xl:top-0 @4xl:max-h-dvh @4xl:overflow-y-auto @4xl:px-4 @4xl:py-6">
          <h2 id="settings-heading" class="mb-2 text-title">Settings</h2>
          <div class="flex flex-wrap gap-0.5 @4xl:flex-col">
            @for (tab of tabs; track tab.path) {
              <a
                class="flex items-center gap-2 rounded-r-field border-l-2 border-transparent px-2.5 py-1.5 hover:bg-base-300"
                routerLinkActive="border-primary! bg-selected! font-medium text-primary"
                ariaCurrentWhenActive="page"
                [routerLink]="tab.path"
                ><ng-icon size="16" [name]="tab.icon" />{{ tab.label }}</a
              >
            }
          </div>
        </div>
      </nav>
      <div class="flex min-w-0 flex-1 flex-col"><router-outlet /></div>
    </div>
  `,
})
export class PageSettings {
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);

  /**
   * Chosen once, when the page is created. Both lists are constant tuples with at least one entry,
   * so tabs[0] needs no check.
   */
  protected readonly tabs = inject(APP_FEATURE_FLAGS).desktopRuntime ? DESKTOP_TABS : WEB_TABS;

  constructor() {
    // Fetched here because the callback below runs outside the injection context, where
    // takeUntilDestroyed needs the reference handed to it.
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      // This first move adds a history entry, so the bare address stays behind it.
      this.openFirstTabIfNone({ replaceUrl: false });
      // "Settings" in the navigation and the browser's Back both lead to the bare address while the screen stays.
      this.router.events.pipe(takeUntilDestroyed(destroyRef)).subscribe((event) => {
        // Replaces the bare entry. If a new one were added, Back would reach the bare address
        // again and be sent forward each time, and the user could not leave the settings that way.
        if (event instanceof NavigationEnd) this.openFirstTabIfNone({ replaceUrl: true });
      });
    });
  }

  private openFirstTabIfNone({ replaceUrl }: { replaceUrl: boolean }): void {
    // The move ends with a NavigationEnd of its own, but by then the tab is the first child, so it
    // does not start another.
    if (!this.route.firstChild) void this.router.navigate([this.tabs[0].path], { relativeTo: this.route, replaceUrl });
  }
}
