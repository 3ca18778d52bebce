import { Component, input } from '@angular/core';
import type { HeldTrack } from './held-track';

/** A track's label, and beside it what must be known to read the track: a note, or a load that failed. */
@Component({
  selector: 'app-track-caption',
  host: { class: 'absolute inset-x-1 flex items-baseline gap-2 text-2xs whitespace-nowrap' },
  template: `
    <span class="font-semibold">{{ label() }}</span>
    <ng-content />
    @if (track(); as track) {
      @let state = track.state();
      @if (state.failure) {
        <span role="alert" class="pointer-events-auto truncate text-error" [title]="state.failure">
          Could not be loaded. {{ state.failure }}
        </span>
        <button type="button" class="pointer-events-auto link link-primary" (click)="track.reload()">Try again</button>
      } @else if (state.note) {
        <span class="pointer-events-auto truncate text-muted" [title]="state.note">{{ state.note }}</span>
      }
    }
  `,
})
export class TrackCaption {
  readonly label = input.required<string>();
  readonly track = input<HeldTrack<unknown>>();
}
