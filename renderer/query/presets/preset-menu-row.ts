/*
 * Shows one saved preset as a list row: a button with its short name, any projected buttons, and a
 * menu with Edit and Delete. The row changes nothing itself; each action only emits, and the
 * parent knows which preset the row stands for.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideEllipsisVertical } from '@ng-icons/lucide';
import { LastSegmentPipe } from './last-segment-pipe';

/** A saved filter or view in the table's sidebar. More buttons are projected before its menu. */
@Component({
  selector: 'li[appPresetMenuRow]',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, LastSegmentPipe, NgIcon],
  viewProviders: [provideIcons({ lucideEllipsisVertical })],
  host: { class: 'group flex items-center rounded-field hover:bg-base-300' },
  template: `
    <button
      type="button"
      class="min-w-0 flex-1 truncate px-2 py-1 text-left"
      [title]="description() ?? fullName()"
      (click)="chosen.emit()"
    >
      {{ fullName() | appLastSegment }}
    </button>
    <ng-content />
    <button
      type="button"
      class="icon-button opacity-0 group-hover:opacity-100 focus-visible:opacity-100 aria-expanded:opacity-100"
      title="More options"
      [cdkMenuTriggerFor]="menu"
    >
      <ng-icon name="lucideEllipsisVertical" size="14" />
    </button>
    <ng-template #menu>
      <div cdkMenu class="popup min-w-28">
        <button type="button" cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="edited.emit()">Edit</button>
        <button type="button" cdkMenuItem class="popup-item text-error" (cdkMenuItemTriggered)="deleted.emit()">
          Delete
        </button>
      </div>
    </ng-template>
  `,
})
export class PresetMenuRow {
  /**
   * The alias lets one attribute both select the component and pass the name. 'ana/rare' shows as
   * 'rare', and the full name becomes the tooltip if there is no description.
   */
  readonly fullName = input.required<string>({ alias: 'appPresetMenuRow' });
  readonly description = input<string>();
  readonly chosen = output();
  readonly edited = output();
  /**
   * Emitted at once from the menu, without a question. A parent that wants confirmation has to ask
   * for it.
   */
  readonly deleted = output();
}
