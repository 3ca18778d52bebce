/*
 * Holds the state of a sample page frame: sidebar, user menu, login, dark mode, fullscreen and
 * genome build. The state lives in signals that the template can read and set, and the methods
 * cover the cases where one change must bring another with it. Two of them keep the sliding
 * sidebar from staying open where the wide layout already has one beside the page. The data is
 * fixed and nothing is loaded.
 */
import { Component, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideActivity,
  lucideBell,
  lucideChevronDown,
  lucideDna,
  lucideDownload,
  lucideFileText,
  lucideLayoutTemplate,
  lucideLink,
  lucideLogOut,
  lucideMaximize,
  lucideMenu,
  lucideMoon,
  lucideSearch,
  lucideSettings,
  lucideSun,
  lucideUser,
  lucideUsers,
  lucideX,
} from '@ng-icons/lucide';
import { ClickOutsideDirective } from '../../../frame/directives/click-outside';
import { SlidingSidebar } from '../../../frame/widgets/sliding-sidebar';
import { OwnPalette } from '../../parts/own-palette';
import { ToTop } from '../../parts/to-top';

/** The width from which the sidebar stands beside the page. */
const WIDE_WINDOW_PX = 1024;

/** How the frame around all pages could look in each of its states. */
@Component({
  selector: 'app-layout-example',
  imports: [ClickOutsideDirective, NgIcon, OwnPalette, SlidingSidebar, ToTop],
  viewProviders: [
    provideIcons({
      lucideActivity,
      lucideBell,
      lucideChevronDown,
      lucideDna,
      lucideDownload,
      lucideFileText,
      lucideLayoutTemplate,
      lucideLink,
      lucideLogOut,
      lucideMaximize,
      lucideMenu,
      lucideMoon,
      lucideSearch,
      lucideSettings,
      lucideSun,
      lucideUser,
      lucideUsers,
      lucideX,
    }),
  ],
  host: { class: 'block', '(window:resize)': 'onResize()' },
  templateUrl: './layout-example.component.html',
})
export class LayoutExampleComponent {
  protected readonly isSidebarOpen = signal(false);
  protected readonly isLoggedIn = signal(true);
  protected readonly isDarkMode = signal(false);
  protected readonly isFullscreen = signal(false);
  protected readonly isSeamless = signal(false);
  protected readonly userMenuOpen = signal(false);
  protected readonly genomeBuild = signal('hg38');

  protected readonly longData = Array.from({ length: 50 }, (_, index) => index + 1);
  protected readonly menuItems = [
    { label: 'Dashboard', icon: 'lucideActivity', active: true },
    { label: 'Pacjenci', icon: 'lucideUsers', active: false },
    { label: 'Analizy', icon: 'lucideFileText', active: false },
    { label: 'Ustawienia', icon: 'lucideSettings', active: false },
  ];

  /**
   * The menu is closed too, or it would still count as open at the next login.
   */
  protected handleLogout(): void {
    this.isLoggedIn.set(false);
    this.userMenuOpen.set(false);
  }

  protected toggleFullscreen(): void {
    this.isFullscreen.update((isFullscreen) => !isFullscreen);
    // The signal already holds the new value here, so this runs on leaving fullscreen and not on
    // entering it.
    if (!this.isFullscreen()) this.isSidebarOpen.set(false);
  }

  protected onResize(): void {
    // A window widened from 800 to 1100 pixels closes the sliding sidebar, and exactly 1024 counts
    // as wide. In fullscreen it stays open at any width.
    if (window.innerWidth >= WIDE_WINDOW_PX && !this.isFullscreen()) this.isSidebarOpen.set(false);
  }
}
