import { Component, input } from '@angular/core';

/** Why some tracks of a drawing have no data. It stands under the drawing, which keeps no room for them. */
@Component({
  selector: 'app-missing-tracks',
  host: { role: 'list', class: 'block text-xs text-muted' },
  template: `
    @for (track of tracks(); track track.title) {
      <!-- A sentence that is cut off opens with a click. -->
      <div role="listitem">
        <details class="group">
          <summary class="block py-1 select-text" [title]="track.sentence">
            <span class="line-clamp-2 group-open:line-clamp-none @md:not-group-open:line-clamp-1">
              <span class="mr-1 text-2xs font-semibold">{{ track.title }}</span> {{ track.sentence }}
            </span>
          </summary>
        </details>
      </div>
    }
  `,
})
export class MissingTracks {
  readonly tracks = input.required<readonly { title: string; sentence: string }[]>();
}
