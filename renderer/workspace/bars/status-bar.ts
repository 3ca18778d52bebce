/*
 * Declares what a status strip shows and which requests it can send up, and keeps no panel state
 * of its own. Visibility comes in through inputs, and the outputs carry no value, so a parent that
 * hears a toggle has to work out the new state and pass it back in.
 */
import { Component, inject, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideBug, lucideFilm, lucidePanelBottom, lucidePanelRight } from '@ng-icons/lucide';
import { WorkspaceUserPreferencesStore } from '../../notebook/view/workspace-user-preferences-store';
import { FlashOnChange } from './flash-on-change';

@Component({
  selector: 'app-variants-table-status-bar',
  imports: [FlashOnChange, NgIcon],
  viewProviders: [provideIcons({ lucideBug, lucideFilm, lucidePanelBottom, lucidePanelRight })],
  host: {
    class:
      'flex h-6.5 shrink-0 items-center gap-1 overflow-x-auto border-t bg-canvas px-2 text-xs whitespace-nowrap text-muted select-none [scrollbar-width:none]',
  },
  templateUrl: './status-bar.component.html',
})
export class StatusBar {
  protected readonly preferences = inject(WorkspaceUserPreferencesStore);
  /**
   * The pressed look hangs on the `aria-pressed` attribute, so a toggle with these classes has to
   * set it.
   */
  protected readonly buttonClass =
    'flex h-5 items-center gap-1 rounded-selector px-1.5 hover:bg-base-300 hover:text-base-content aria-pressed:bg-base-300 aria-pressed:text-base-content';

  readonly bottomPanelVisible = input(false);
  readonly rightPanelVisible = input(false);
  readonly assembly = input('GRCh38');
  /**
   * Undefined until the parent binds it, as is the count below, so a count of 0 differs from no
   * count.
   */
  readonly workspaceStatus = input<string>();
  readonly workspaceCount = input<number>();
  readonly bottomPanelToggle = output();
  readonly rightPanelToggle = output();
  readonly debugDump = output();
  readonly overviewAsked = output();
}
