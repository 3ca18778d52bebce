/*
 * Draws a small round dot in the colour that belongs to a column's id.
 */
import { Component, computed, input } from '@angular/core';
import { getColumnColor } from './column-colour';

/**
 * Needs an entry for every name that getColumnColor can return, the fallback included. A name
 * without one gives undefined, and the dot stays without a fill.
 */
const FILLS = new Map([
  ['slate', 'bg-muted'],
  ['amber', 'bg-series-amber'],
  ['fuchsia', 'bg-series-fuchsia'],
  ['cyan', 'bg-series-cyan'],
  ['violet', 'bg-series-violet'],
  ['emerald', 'bg-series-emerald'],
  ['pink', 'bg-series-pink'],
  ['lime', 'bg-track-lime'],
  ['indigo', 'bg-series-indigo'],
  ['orange', 'bg-series-orange'],
  ['teal', 'bg-series-teal'],
  ['rose', 'bg-series-rose'],
]);

@Component({
  selector: 'app-column-dot',
  host: { class: 'size-2 shrink-0 rounded-full', '[class]': 'fill()' },
  template: '',
})
export class ColumnDot {
  readonly columnId = input.required<string>();

  /**
   * Worked out again only when the id changes.
   */
  protected readonly fill = computed(() => FILLS.get(getColumnColor(this.columnId())));
}
