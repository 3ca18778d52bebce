/*
 * Renders the navigation column: the build's entries, then fixed links to settings, documentation
 * and contact. The entries are recomputed when the kwt input changes. It does not hide itself but
 * reports through its outputs that the close button or a link was clicked, leaving the reaction to
 * its parent.
 */
import { Component, computed, input, output } from '@angular/core';
import { RouterLink, RouterLinkActive } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideInfo, lucideMail, lucideSettings, lucideX } from '@ng-icons/lucide';
import { environment } from '../../frame/boot/environment';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { sidebarEntries } from './sidebar-entries';
import { Wordmark } from './wordmark';

/**
 * One click handler on the nav catches clicks bubbling up from its links, so new links need none
 * of their own. The router marks a link as current when the address starts with its segments; '/'
 * would match every address, hence the exact match for it alone. Whole segments are compared, so
 * '/gene' is not marked on '/genes-list'.
 */
@Component({
  selector: 'app-sidebar',
  imports: [ExternalLinkComponent, NgIcon, RouterLink, RouterLinkActive, Wordmark],
  viewProviders: [provideIcons({ lucideInfo, lucideMail, lucideSettings, lucideX })],
  host: { role: 'complementary', 'aria-label': 'Site', class: 'flex w-48 shrink-0 flex-col border-r bg-base-100' },
  template: `
    <div class="flex h-11 shrink-0 items-center justify-between px-3">
      <app-wordmark (click)="sidebarElementClicked.emit()" />
      <button
        type="button"
        class="icon-button"
        aria-label="Close navigation"
        [class.lg:hidden]="!isFullscreen()"
        (click)="closeSidebar.emit()"
      >
        <ng-icon name="lucideX" size="16" />
      </button>
    </div>
    <nav class="space-y-0.5 overflow-y-auto p-1.5" (click)="sidebarElementClicked.emit()">
      @for (entry of entries(); track entry) {
        <a
          class="popup-item"
          [routerLink]="entry.target"
          [routerLinkActive]="current"
          ariaCurrentWhenActive="page"
          [routerLinkActiveOptions]="{ exact: entry.target === '/' }"
        >
          @if (entry.icon) {
            <ng-icon [svg]="entry.icon" size="16" />
          } @else {
            <span class="w-4 text-center font-semibold" aria-hidden="true">{{ entry.label.charAt(0) }}</span>
          }
          <span class="truncate" [class.line-through]="entry.mark === 'struck'">{{ entry.label }}</span>
          @if (entry.mark === 'locked') {
            <span class="tag text-muted">locked</span>
          }
        </a>
      }
      <hr class="my-1.5" />
      <a class="popup-item" routerLink="/settings" [routerLinkActive]="current" ariaCurrentWhenActive="page"
        ><ng-icon name="lucideSettings" size="16" />Settings</a
      >
      <hr class="my-1.5" />
      <app-external-link [href]="docsUrl" classes="popup-item text-base-content! no-underline!"
        ><ng-icon name="lucideInfo" size="16" />About</app-external-link
      >
      <a class="popup-item" routerLink="/contact" [routerLinkActive]="current" ariaCurrentWhenActive="page"
        ><ng-icon name="lucideMail" size="16" />Contact</a
      >
    </nav>
  `,
})
export class SidebarComponent {
  readonly kwt = input(false);
  /**
   * From the lg width up, the close button shows only when this is true; on narrower screens it
   * shows regardless.
   */
  readonly isFullscreen = input(false);
  readonly closeSidebar = output();
  /**
   * The close button sits outside the nav, so it emits closeSidebar and not this as well.
   */
  readonly sidebarElementClicked = output();

  /**
   * Entries keep their identity across recomputing, so the loop, which tracks by object, reuses
   * the rows that stay.
   */
  protected readonly entries = computed(() => sidebarEntries(this.kwt()));
  /**
   * Shared by the router links as the classes of the current page.
   */
  protected readonly current = 'bg-selected font-semibold text-primary';
  protected readonly docsUrl = environment.docsUrl;
}
