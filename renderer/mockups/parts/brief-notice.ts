import { Component, DestroyRef, inject, input, type Signal, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleCheck } from '@ng-icons/lucide';

/**
 * What a notice's time ends, when another has come since: only itself, whatever has the same text, or any notice.
 * The designs differ in this.
 */
type TimeEnds = 'itself' | 'the same text' | 'any notice';

export interface BriefNotices {
  text: Signal<string | undefined>;
  show: (text: string, ms?: number) => void;
}

/** A text that goes away by itself. Its timers end with the screen that calls this. */
export function briefNotices(timeEnds: TimeEnds, ms = 3000): BriefNotices {
  const text = signal<string | undefined>(undefined);
  let timers: ReturnType<typeof setTimeout>[] = [];
  const stop = () => {
    for (const timer of timers) clearTimeout(timer);
    timers = [];
  };
  inject(DestroyRef).onDestroy(stop);

  return {
    text: text.asReadonly(),
    show(next, ownMs = ms) {
      if (timeEnds === 'itself') stop();
      text.set(next);
      const end = () => text.update((shown) => (timeEnds === 'the same text' && shown !== next ? shown : undefined));
      timers.push(setTimeout(end, ownMs));
    },
  };
}

/** Shows the notice in a corner of the window, above everything else. */
@Component({
  selector: 'app-brief-notice',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideCircleCheck })],
  host: { role: 'status', class: 'pointer-events-none fixed right-4 z-999', '[class]': 'corner()' },
  template: `
    @if (text(); as shown) {
      <p
        class="flex max-w-sm items-center gap-2 rounded-field border bg-floating px-3 py-2 wrap-anywhere shadow-floating duration-300 ease-out starting:opacity-0 motion-safe:transition"
        [class]="corner() === 'top-4' ? 'starting:-translate-y-2' : 'starting:translate-y-2'"
      >
        <ng-icon name="lucideCircleCheck" size="16" class="shrink-0 text-success!" />{{ shown }}
      </p>
    }
  `,
})
export class BriefNotice {
  readonly text = input.required<string | undefined>();
  readonly corner = input<'top-4' | 'bottom-4'>('bottom-4');
}
