/*
 * Prepares one entry of the activity thread for its template. Both computed values depend on the
 * event's type alone: whether it is drawn as a card, and which icon belongs to it.
 */
import { Component, computed, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFlaskConical, lucideMoveVertical, lucideShield } from '@ng-icons/lucide';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { SnarkdownPipe } from '../../frame/format/snarkdown-pipe';
import { type DiscussionEvent, isCommentKind } from './discussion-event';

/**
 * The values must be names registered in `viewProviders` below. A type that is missing here, such
 * as `system_event`, gets no icon but `undefined`, which the template has to allow for.
 */
const ICONS = new Map([
  ['protocol_update', 'lucideShield'],
  ['status_change', 'lucideMoveVertical'],
  ['lab_result', 'lucideFlaskConical'],
]);

/** A comment as a card, anything else as a line with a disc on the thread's rail. */
@Component({
  selector: 'app-discussion-entry',
  imports: [AppDatePipe, NgIcon, SnarkdownPipe],
  viewProviders: [provideIcons({ lucideFlaskConical, lucideMoveVertical, lucideShield })],
  host: { class: 'relative block wrap-anywhere' },
  templateUrl: './discussion-entry.component.html',
})
export class DiscussionEntry {
  readonly event = input.required<DiscussionEvent>();

  protected readonly isCard = computed(() => isCommentKind(this.event().type));
  protected readonly icon = computed(() => ICONS.get(this.event().type));
}
