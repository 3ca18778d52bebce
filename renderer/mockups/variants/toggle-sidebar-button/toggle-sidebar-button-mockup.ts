/*
 * Shows a mock repository page whose sidebar slides in and out. One signal, isSidebarOpen, drives
 * the width of the sidebar, whether it can be focused, and the label and arrow of the button, so
 * these cannot disagree. The theme is a second, separate path: its palette is bound to the
 * wrapper, the switch in the header is handed the same object, and the constructor and markRoot
 * copy its dark state to the root element of the page. The rest of the page is fixed content.
 */
import { Component, DOCUMENT, inject, signal } from '@angular/core';
import { NgIcon } from '@ng-icons/core';
import {
  lucideArrowLeftRight,
  lucideChevronLeft,
  lucideChevronRight,
  lucideCircleCheck,
  lucideCode,
  lucideFiles,
  lucideFlaskConical,
  lucideHouse,
  lucideSearch,
  lucideSettings,
  lucideShieldCheck,
  lucideZap,
} from '@ng-icons/lucide';
import { OwnPalette } from '../../parts/own-palette';
import { ownTheme, ThemeSwitch } from '../../parts/own-theme';
import { ToTop } from '../../parts/to-top';

interface SidebarMockItem {
  /**
   * Also the key that the loop tracks by, so two items must not share a label.
   */
  label: string;
  /**
   * The icon's SVG itself, not a registered name. It is bound to svg, so this component needs no
   * provideIcons.
   */
  icon: string;
  /**
   * Text rather than a number, so a '0' would still show its tag. Leave it out to have no tag.
   */
  badge?: string;
}

const SIDEBAR_ITEMS: readonly SidebarMockItem[] = [
  { label: 'Project overview', icon: lucideHouse },
  { label: 'Repository', icon: lucideFiles },
  { label: 'Issues', icon: lucideCircleCheck, badge: '12' },
  { label: 'Merge requests', icon: lucideArrowLeftRight, badge: '3' },
  { label: 'CI/CD', icon: lucideZap },
  { label: 'Security & Compliance', icon: lucideShieldCheck },
  { label: 'Settings', icon: lucideSettings },
];

/** How a sidebar could slide shut by a button on its border. */
@Component({
  selector: 'app-toggle-sidebar-button-mockup',
  imports: [NgIcon, OwnPalette, ThemeSwitch, ToTop],
  host: { class: 'block' },
  template: `
    <div
      class="flex h-dvh flex-col overflow-hidden transition-colors duration-200 *:transition-colors *:duration-200"
      [appOwnPalette]="theme.palette()"
    >
      <header class="z-10 flex h-14 shrink-0 items-center gap-3 border-b bg-base-100 px-4">
        <span class="flex size-8 items-center justify-center rounded-field bg-primary text-primary-content">
          <ng-icon size="18" [svg]="icons.code" />
        </span>
        <span class="min-w-0 grow truncate text-title">Mirevo Source</span>
        <label class="input w-64 max-sm:hidden">
          <ng-icon class="text-muted!" [svg]="icons.search" />
          <input type="search" placeholder="Search or jump to..." aria-label="Search" />
        </label>
        <!-- The switch has turned by the time its click arrives here. -->
        <app-theme-switch [theme]="theme" (click)="markRoot()" />
        <span
          class="flex size-8 shrink-0 items-center justify-center rounded-full bg-accent text-xs font-semibold text-accent-content"
          >TW</span
        >
      </header>

      <div class="flex min-h-0 flex-1 overflow-hidden">
        <div
          class="shrink-0 overflow-hidden bg-base-100 transition-[width] duration-300 ease-in-out"
          [class]="isSidebarOpen() ? 'w-64' : 'w-0'"
          [inert]="!isSidebarOpen()"
        >
          <div class="flex h-full w-64 flex-col">
            <div class="border-b p-4">
              <p class="truncate font-semibold" title="Frontend App Architecture">Frontend App Architecture</p>
              <p class="text-xs text-muted">Project ID: 894321</p>
            </div>
            <nav class="min-h-0 flex-1 space-y-0.5 overflow-y-auto p-2">
              @for (item of sidebarItems; track item.label) {
                <a appToTop class="popup-item">
                  <ng-icon size="16" class="text-muted!" [svg]="item.icon" />
                  <span class="flex-1 truncate">{{ item.label }}</span>
                  @if (item.badge) {
                    <span class="tag rounded-full text-muted">{{ item.badge }}</span>
                  }
                </a>
              }
            </nav>
          </div>
        </div>

        <div class="relative w-px shrink-0 bg-line">
          <button
            type="button"
            class="group absolute top-1/2 left-1/2 z-10 flex w-6 -translate-1/2 flex-col items-center gap-1.5 rounded-full border border-line-strong bg-floating py-2.5 text-muted shadow-xs hover:border-primary hover:text-primary"
            [attr.aria-label]="isSidebarOpen() ? 'Hide sidebar' : 'Show sidebar'"
            [attr.aria-expanded]="isSidebarOpen()"
            (click)="isSidebarOpen.set(!isSidebarOpen())"
          >
            <span
              class="rotate-180 text-[9px] leading-none font-bold tracking-widest uppercase [writing-mode:vertical-rl]"
              >Details</span
            >
            <ng-icon
              size="14"
              class="transition-transform"
              [class]="isSidebarOpen() ? 'group-hover:-translate-x-0.5' : 'group-hover:translate-x-0.5'"
              [svg]="isSidebarOpen() ? icons.left : icons.right"
            />
          </button>
        </div>

        <main class="min-w-0 flex-1 overflow-auto">
          <div class="mx-auto max-w-5xl min-w-72 px-4 py-6 sm:px-8">
            <p class="flex flex-wrap items-center gap-1 text-muted">
              <span class="hover:underline">Brightwater Labs</span><ng-icon [svg]="icons.right" />
              <span class="hover:underline">Frontend</span><ng-icon [svg]="icons.right" />
              <span class="font-medium text-base-content">App Architecture</span>
            </p>
            <div class="mt-4 mb-6 flex flex-wrap items-center gap-2">
              <h2 class="grow text-title">Repository Overview</h2>
              <button type="button" class="btn btn-sm">History</button>
              <button type="button" class="btn btn-primary btn-sm">Clone</button>
            </div>
            <section class="panel">
              <header class="flex flex-wrap items-center gap-x-3 gap-y-1 border-b px-4 py-2.5">
                <span class="tag font-mono text-primary">dev-branch</span>
                <span class="grow">Update README.md</span>
                <span class="text-xs text-muted">2 hours ago</span>
              </header>
              <div class="flex flex-col items-center px-6 py-12 text-center">
                <ng-icon size="40" class="mb-3 text-primary!" [svg]="icons.beaker" />
                <h3 class="text-section">Getting Started</h3>
                <p class="mt-1 max-w-md text-muted">
                  Click on the toggle button centered on the sidebar's border to see the smooth sliding animation.
                </p>
              </div>
            </section>
          </div>
        </main>
      </div>
    </div>
  `,
})
export class ToggleSidebarButtonMockup {
  /**
   * Lies outside this component's own template, so no binding there can reach it and its class is
   * set by hand. It must be declared as a field, since the constructor body already uses it.
   */
  private readonly root = inject(DOCUMENT).documentElement;

  /**
   * While this is false the outer box is 0 wide, but the column inside keeps its fixed w-64. The
   * text is therefore cut off by the moving edge instead of wrapping anew at every step of the
   * slide. The links remain in the page when closed, and inert keeps them out of reach of the
   * keyboard and of screen readers. The button stands in the one-pixel strip beside the box, not
   * within it, or it would vanish with the sidebar and nothing could open it again.
   */
  protected readonly isSidebarOpen = signal(true);
  /**
   * One object for the wrapper, the switch and the root class. A second call to ownTheme for one
   * of them could let them drift apart.
   */
  protected readonly theme = ownTheme();
  protected readonly sidebarItems = SIDEBAR_ITEMS;
  /**
   * Bound as SVG as well. The left and right arrows show where the sidebar would move on the next
   * click, and the right one also separates the breadcrumbs.
   */
  protected readonly icons = {
    beaker: lucideFlaskConical,
    code: lucideCode,
    left: lucideChevronLeft,
    right: lucideChevronRight,
    search: lucideSearch,
  };

  constructor() {
    // Covers a theme that is dark from the start, before there is any click for markRoot to
    // follow. A light start leaves the root as it was found.
    if (this.theme.isDark()) this.root.classList.add('dark');
  }

  /** The class on the page's root is part of the design. Here it switches nothing, and it stays. */
  protected markRoot(): void {
    // The second argument sets the class to the theme's state instead of flipping it. A click
    // within the switch that changes nothing, or a repeated call, thus leaves the root in step. It
    // relies on the switch handling the click first, because it reads the new state.
    this.root.classList.toggle('dark', this.theme.isDark());
  }
}
