/*
 * Turns an import's status into a tone, and the tone into the button's colour, its pulsing dot and
 * a data attribute. Label and partial colour come from the parent, which also decides what a press
 * does.
 */
import { Component, computed, input, output } from '@angular/core';
import type { LocalImportStatus } from '#shared/local-import';
import { type ImportTone, importTone, importTooltip } from './import-status';

/** How far an import has come, as a button that leads to its log. */
@Component({
  selector: 'app-import-pill',
  host: { class: 'inline-flex' },
  template: `
    <button
      type="button"
      class="tag gap-1.5 rounded-full px-2 hover:bg-current/20"
      [class]="colour()"
      [attr.data-tone]="tone()"
      [title]="tooltip()"
      (click)="pressed.emit()"
    >
      <span class="size-1.5 rounded-full bg-current" [class.animate-pulse]="tone() === 'working'"></span>
      <span aria-live="polite">{{ label() }}</span>
      <ng-content />
      @if (status().warnings?.length; as count) {
        <span class="text-warning">{{ count }} {{ count === 1 ? 'warning' : 'warnings' }}</span>
      }
    </button>
  `,
})
export class ImportPill {
  readonly status = input.required<LocalImportStatus>();
  /**
   * Serves also as the first line of the tooltip.
   */
  readonly label = input.required<string>();
  /** The colour of an import that is at rest with only a part of its rows. */
  readonly partialColour = input.required<'text-warning' | 'text-info'>();
  readonly pressed = output();

  protected readonly tone = computed(() => importTone(this.status()));
  /**
   * With 1200 rows of an estimated 5000, the second line reads "Rows materialized: 1,200 / 5,000"
   * in an English locale.
   */
  protected readonly tooltip = computed(() => importTooltip(this.status(), this.label()));
  /**
   * Typing the map by ImportTone makes the compiler demand a colour for any tone added later.
   */
  protected readonly colour = computed(() => {
    const colours: Record<ImportTone, string> = {
      failed: 'text-error',
      loaded: 'text-success',
      partial: this.partialColour(),
      working: 'text-primary',
    };
    return colours[this.tone()];
  });
}
