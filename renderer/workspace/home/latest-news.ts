/*
 * Shows up to three news items side by side, each with a coloured dot for its type. It takes the
 * first three in the order given and does no sorting or loading, so the parent has to pass the
 * list with the most important items in front.
 */
import { Component, input } from '@angular/core';
import type { DesktopNewsItem } from '#shared/api/installation';

/**
 * A type that is missing here gets a dot with just a border, so new types need no change to be
 * shown.
 */
const DOT_COLOURS = new Map([
  ['feature', 'bg-primary'],
  ['update', 'bg-success'],
  ['release', 'bg-accent'],
  ['announcement', 'bg-amber'],
]);

@Component({
  selector: 'app-latest-news',
  host: { class: 'block' },
  template: `
    <h2 class="eyebrow mb-3">Latest News</h2>
    <div class="grid gap-3 md:auto-cols-fr md:grid-flow-col">
      @for (item of items().slice(0, 3); track item.id) {
        <article class="panel min-w-0 px-4 py-3 wrap-anywhere">
          <div class="flex items-baseline gap-2">
            <span class="size-2 shrink-0 rounded-full" [class]="dotColours.get(item.type) ?? 'border'"></span>
            <h3 class="flex-1 font-medium">{{ item.title }}</h3>
            <span class="text-xs whitespace-nowrap text-muted">{{ item.date }}</span>
          </div>
          <p class="mt-1 text-muted">{{ item.description }}</p>
          @if (item.link) {
            <a class="mt-1 inline-block link link-primary link-hover" target="_blank" rel="noopener" [href]="item.link"
              >Learn more →</a
            >
          }
        </article>
      }
    </div>
  `,
})
export class LatestNews {
  /**
   * Required, so the parent has to bind a list; an empty one leaves the heading alone.
   */
  readonly items = input.required<readonly DesktopNewsItem[]>();
  protected readonly dotColours = DOT_COLOURS;
}
