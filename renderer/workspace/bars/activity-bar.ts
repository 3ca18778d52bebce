/*
 * Draws a vertical bar with one toggle button for each activity and, unless switched off, the
 * user's avatar menu below. A click only emits the activity's id. The pressed state follows
 * `activeActivity`, so the host must pass the new id back for the bar to change.
 */
import { Component, input, output } from '@angular/core';
import { NgIcon } from '@ng-icons/core';
import {
  lucideBookmark,
  lucideCircle,
  lucideClock,
  lucideFile,
  lucideFolder,
  lucidePanelsTopLeft,
  lucideTable2,
} from '@ng-icons/lucide';
import { TippyDirective } from '@ngneat/helipopper';
import { UserAvatarDropdown } from '../../frame/session/user-avatar-dropdown';

export interface Activity {
  /**
   * Serves as tracking key, icon key, pressed test and emitted value, so it must be unique within
   * the list.
   */
  id: string;
  label: string;
  /**
   * Stands under the icon in place of the label, which remains the tooltip either way.
   */
  buttonText?: string;
}

/**
 * Keyed by `Activity.id`. The template hands over the icon itself through `svg`, so these need no
 * registration by name.
 */
const ICONS = new Map([
  ['browser', lucideTable2],
  ['overview', lucideBookmark],
  ['report', lucidePanelsTopLeft],
  ['files', lucideFolder],
  ['analysis', lucideFile],
  ['history', lucideClock],
]);

@Component({
  selector: 'app-activity-bar',
  imports: [NgIcon, TippyDirective, UserAvatarDropdown],
  host: { class: 'flex w-16 shrink-0 flex-col border-r bg-canvas select-none' },
  template: `
    <nav aria-label="Activities" class="flex flex-1 flex-col gap-1 overflow-y-auto p-1 [scrollbar-width:none]">
      @for (activity of activities(); track activity.id) {
        <button
          type="button"
          class="flex shrink-0 flex-col items-center gap-0.5 rounded-box pt-2 pb-1.5 text-muted hover:bg-base-300 hover:text-base-content aria-pressed:bg-base-100 aria-pressed:text-primary aria-pressed:ring aria-pressed:ring-line"
          tpPlacement="right"
          [tp]="activity.label"
          [attr.aria-pressed]="activity.id === activeActivity()"
          (click)="$event.stopPropagation(); activityChange.emit(activity.id)"
        >
          <ng-icon size="18" [svg]="iconOf(activity)" />
          <span class="text-2xs tracking-tighter" [title]="activity.id">{{
            activity.buttonText ?? activity.label
          }}</span>
        </button>
      }
    </nav>
    @if (showUserAvatarDropdown()) {
      <div class="flex justify-center border-t py-2"><app-user-avatar-dropdown menuPosition="right-above" /></div>
    }
  `,
})
export class ActivityBar {
  readonly activities = input<readonly Activity[]>([]);
  /**
   * An id that is not among the activities leaves every button unpressed.
   */
  readonly activeActivity = input('browser');
  readonly showUserAvatarDropdown = input(true);
  /**
   * Emits for the active activity too, so a host can treat a second click as it likes. The click
   * is stopped at the button and does not bubble up to handlers around the bar.
   */
  readonly activityChange = output<string>();

  protected iconOf({ id }: Activity): string {
    // An id without an entry gets a plain circle.
    return ICONS.get(id) ?? lucideCircle;
  }
}
