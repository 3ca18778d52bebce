/*
 * Puts the three desktop panels on one page, or a notice where the app runs without a desktop
 * bridge. Two panels get the bridge as an input and the third talks to the API.
 */
import { Component, inject } from '@angular/core';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { BackendConnectionPanel } from './backend-connection-panel';
import { LargeFilesPanel } from './large-files-panel';
import { LocalStoragePanel } from './local-storage-panel';

@Component({
  selector: 'app-settings-tab-desktop-settings',
  imports: [BackendConnectionPanel, LargeFilesPanel, LocalStoragePanel, Notice, Page],
  template: `
    <app-page heading="Desktop Settings" subtitle="Configure this Mirevo Desktop installation.">
      @if (bridge) {
        <app-backend-connection-panel />
        <app-local-storage-panel [bridge]="bridge" />
        <app-large-files-panel [bridge]="bridge" />
      } @else {
        <app-notice tone="info" role="status" icon
          >Desktop settings are only available in the Mirevo Desktop app.</app-notice
        >
      }
    </app-page>
  `,
})
export class TabDesktopSettings {
  /**
   * Tested once in the template, so the panels can require a bridge and need no check of their
   * own.
   */
  protected readonly bridge = inject(DESKTOP_BRIDGE);
}
