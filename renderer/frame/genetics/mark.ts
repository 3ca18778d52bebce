import { Component, computed, input } from '@angular/core';
import { type MarkKind, markLead, markTone } from './mark-tone';

/**
 * A fact about a variant, which looks the same on every screen: `<app-mark kind="gene" [value]="symbol" />`.
 * It never changes the text. Without a kind it only draws an absent value faint.
 */
@Component({
  selector: 'app-mark',
  host: { '[attr.data-mark]': 'kind()', '[attr.data-tone]': 'look().tone' },
  // A blank between lead and rest would be copied with the name.
  template: `@if (look().lead) {
      <span [style.--rest]="look().rest.length">{{ look().lead }}</span>}{{ look().rest }}`,
})
export class Mark {
  readonly kind = input<MarkKind>('plain');
  readonly value = input.required<string | number | null | undefined>();
  /** Shown in the value's place, where a screen rounds or cuts it. */
  readonly text = input<string>();
  /** Shown when there is no value. */
  readonly absent = input('-');

  protected readonly look = computed(() => {
    const value = `${this.value() ?? ''}`;
    const text = this.text() ?? (value || this.absent());
    const lead = markLead(this.kind(), text);
    return { tone: markTone(this.kind(), value), lead, rest: text.slice(lead.length) };
  });
}
