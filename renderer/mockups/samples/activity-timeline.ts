/*
 * Draws entries as a vertical timeline in the order given, with a line from each avatar down to
 * the next entry, left out after the last. The shape of an entry decides its look: the avatar is
 * either an icon or a short text, and the content is either bound as markup or shown as plain text
 * in a box.
 */
import { Component, input } from '@angular/core';
import { NgIcon } from '@ng-icons/core';

export interface TimelineEntry {
  /**
   * Tracks the entry between renderings, so it should be unique within the list.
   */
  id: number | string;
  author: string;
  /** What the author did, in words. */
  deed?: string;
  when: string;
  /**
   * The template tells the two apart by the presence of the icon key. The icon is the SVG itself,
   * not a registered name, so nothing has to be provided for it.
   */
  avatar: { text: string } | { icon: string; look?: string };
  content: string;
  /** The content is markup of our own. What a user has typed never is. */
  isMarkup?: boolean;
}

@Component({
  selector: 'app-activity-timeline',
  imports: [NgIcon],
  host: { role: 'list', class: 'block' },
  template: `
    @for (entry of entries(); track entry.id) {
      <div role="listitem" class="group relative flex gap-3 pb-5 wrap-anywhere last:pb-0">
        <span class="absolute top-8 bottom-0 left-4 border-l group-last:hidden"></span>
        @if ('icon' in entry.avatar) {
          <span class="grid size-8 shrink-0 place-items-center rounded-full bg-base-300" [class]="entry.avatar.look">
            <ng-icon size="14" [svg]="entry.avatar.icon" />
          </span>
        } @else {
          <span class="grid size-8 shrink-0 place-items-center rounded-full bg-primary/15 text-2xs text-primary">{{
            entry.avatar.text
          }}</span>
        }
        <div class="min-w-0 grow pt-1.5">
          <p class="flex flex-wrap gap-x-1.5">
            <strong class="font-medium">{{ entry.author }}</strong>
            @if (entry.deed) {
              <span class="text-muted">{{ entry.deed }}</span>
            }
            <span class="text-muted">{{ entry.when }}</span>
          </p>
          @if (entry.isMarkup) {
            <p class="mt-1" [innerHTML]="entry.content"></p>
          } @else {
            <p class="mt-1 rounded-box border bg-base-200 px-3 py-2">{{ entry.content }}</p>
          }
        </div>
      </div>
    }
  `,
})
export class ActivityTimeline {
  readonly entries = input.required<readonly TimelineEntry[]>();
}
