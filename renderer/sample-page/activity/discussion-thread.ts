/*
 * Shows the events in the order given, folds the middle of a long list, and takes new comments.
 * The text of the box lives in the `draft` signal, together with the id of the last attempt to
 * send it. Sending emits the comment, waits for the parent's answer, and empties the draft only on
 * success. While it waits, `isSending` locks the box and the button.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown } from '@ng-icons/lucide';
import type { TextSignal } from '../../frame/loading/unsent-texts';
import { emitEdit, type PendingEdit } from '../../frame/widgets/pending-edit';
import { UnstoredText } from '../../frame/widgets/unstored-text';
import { DiscussionEntry } from './discussion-entry';
import { type DiscussionEvent, newComment } from './discussion-event';

/** A timeline of events and comments. A new comment appears once the parent has stored it and hands it back. */
@Component({
  selector: 'app-discussion-thread',
  imports: [DiscussionEntry, NgIcon, UnstoredText],
  viewProviders: [provideIcons({ lucideChevronDown })],
  host: { class: 'flex flex-col gap-3' },
  template: `
    @if (events().length > 0) {
      <ol class="relative flex flex-col gap-3 before:absolute before:inset-y-2 before:left-[11.5px] before:border-l">
        <!-- Two events of one author in one millisecond share an id. -->
        @for (item of displayItems(); track $index) {
          <!-- The first entry that unfolds stands where the button was. -->
          <li #place tabindex="-1">
            @if (typeof item === 'number') {
              <button
                type="button"
                class="btn relative btn-block border-dashed border-line bg-base-100 text-muted btn-sm"
                title="Expand hidden items"
                (click)="isExpanded.set(true); place.focus()"
              >
                <ng-icon name="lucideChevronDown" />{{ item }} hidden items • Show all activity
              </button>
            } @else {
              <app-discussion-entry [event]="item" />
            }
          </li>
        }
      </ol>
    }
    <!-- What was typed before the thread was closed stays in sight, to be copied. -->
    @if (allowComments() || newDraftText()) {
      <div class="flex flex-col items-end gap-2">
        <textarea
          #box
          rows="2"
          class="textarea min-h-0 w-full"
          placeholder="Leave a comment..."
          aria-label="Leave a comment"
          [readOnly]="isSending() || !allowComments()"
          [value]="newDraftText()"
          (input)="draft().set({ text: box.value, seen: '' })"
        ></textarea>
        @if (allowComments()) {
          <button
            #button
            type="button"
            class="btn btn-primary btn-sm"
            [disabled]="isSending() || !newDraftText().trim()"
            (click)="submitComment(box, button)"
          >
            Comment
          </button>
        } @else {
          <app-unstored-text class="w-full" (discarded)="draft().set(null)" />
        }
      </div>
    }
  `,
})
export class DiscussionThread {
  readonly events = input.required<readonly DiscussionEvent[]>();
  readonly allowComments = input(true);
  /**
   * The longest list that is shown in full. It should not be less than head and tail together:
   * with 9, 2 and 5 the shortest folded list has 10 entries and hides 3, but with a smaller
   * threshold the number between them could drop to zero or below.
   */
  readonly collapseThreshold = input(9);
  readonly visibleHeadCount = input(2);
  /**
   * At least 1, since `slice(-0)` returns the whole list.
   */
  readonly visibleTailCount = input(5);
  /** Where the text of the box is kept. A parent hands in its own to have the text outlive the thread. */
  readonly draft = input<TextSignal>(signal(null));
  /**
   * The parent passes a promise to the event's `waitUntil`, and `submitComment` goes by its
   * result.
   */
  readonly commentAdded = output<PendingEdit<DiscussionEvent>>();

  /**
   * The first call reads the input, the second the signal that was handed in. No draft counts as
   * an empty text.
   */
  protected readonly newDraftText = computed(() => this.draft()()?.text ?? '');
  protected readonly isSending = signal(false);
  protected readonly isExpanded = signal(false);

  /** A number stands for that many entries folded away. */
  protected readonly displayItems = computed((): readonly (DiscussionEvent | number)[] => {
    const events = this.events();
    if (this.isExpanded() || events.length <= this.collapseThreshold()) return events;
    const [head, tail] = [this.visibleHeadCount(), this.visibleTailCount()];
    return [...events.slice(0, head), events.length - head - tail, ...events.slice(-tail)];
  });

  protected async submitComment(box: HTMLTextAreaElement, button: HTMLButtonElement): Promise<void> {
    const text = this.newDraftText().trim();
    // The button is disabled only with the next rendering, so a quick second click can still get
    // here.
    if (!text || this.isSending()) return;
    // Has to be read before `isSending` is set, because a button that becomes disabled can lose
    // the focus.
    const hadFocus = button.ownerDocument.activeElement === button;
    this.isSending.set(true);
    // A try that failed leaves its id in the draft, and the next one uses it again, so both can be
    // recognised as the same comment. Typing replaces the whole draft and with it the id, so a
    // changed text counts as a new comment.
    const attempt = this.draft()()?.attempt ?? crypto.randomUUID();
    // Stored before the comment is sent, so that the id is there if this try fails. An empty draft
    // stays null.
    this.draft().update((written) => written && { ...written, attempt });
    const isStored = await emitEdit(this.commentAdded, { ...newComment(text), id: attempt });
    // The box is read-only meanwhile, but a parent can change its signal or hand in another one. A
    // text that differs from the one sent must not be thrown away.
    if (isStored && this.newDraftText().trim() === text) this.draft().set(null);
    this.isSending.set(false);
    // The button that was pressed is dead until something is typed again.
    if (isStored && hadFocus) box.focus({ preventScroll: true });
  }
}
