/*
 * Lays out a problem as a page of its own, followed by whatever the caller projects.
 */
import { Component, input } from '@angular/core';

/**
 * Any field may be absent: a missing status, or 0, shows no number, while title and detail fall
 * back to general words.
 */
export interface Problem {
  status?: number;
  title?: string;
  detail?: string;
}

@Component({
  selector: 'app-error-page',
  host: { class: 'mx-auto flex max-w-lg flex-col items-center gap-3 px-4 py-20 text-center wrap-anywhere' },
  template: `
    <h1 class="text-title">
      @if (problem().status; as status) {
        <span class="mb-2 block text-6xl text-error">{{ status }}</span>
      }
      <span class="sr-only">Error</span>
      {{ problem().title ?? 'Error' }}
    </h1>
    <p class="text-muted">{{ problem().detail ?? 'An error occurred' }}</p>
    <ng-content />
  `,
})
export class ErrorPageComponent {
  readonly problem = input.required<Problem>();
}
