/*
 * Draws a criterion as a full row with its description in plain view and a comment field that
 * opens on demand. Switch, strength and reporting are inherited from CriterionRow. The button sets
 * a local signal, the next render creates the field, and only then can it take the focus.
 */
import { Component, signal } from '@angular/core';
import { TextareaAutoresizeDirective } from '../../frame/directives/textarea-autoresize';
import { CriterionRow } from './criterion-row';

/**
 * An editable row has no #commentArea until the field is opened. A change of switch or strength
 * before that makes report() fall back to the current comment, so an existing text is not lost.
 */
@Component({
  selector: 'app-single-criterium',
  imports: [TextareaAutoresizeDirective],
  host: { class: 'flex min-w-0 flex-col gap-1.5 rounded-field border px-3 py-2' },
  template: `
    @let rule = criterium().rule;
    <div class="flex flex-wrap items-center gap-2">
      <label class="flex cursor-pointer items-center">
        <span class="w-14 text-base font-semibold">{{ rule }}</span>
        <input
          #toggle
          type="checkbox"
          class="toggle bg-base-100 toggle-sm"
          [id]="'toggle-' + rule"
          [checked]="isMet()"
          (change)="report()"
        />
      </label>
      <select
        #strength
        class="select w-36 select-sm"
        [attr.aria-label]="'Strength of ' + rule"
        [disabled]="!isMet()"
        (change)="report()"
      >
        @for (one of levels(); track one) {
          <option [value]="one" [selected]="one === level()">{{ one + (one === criterium().level ? '*' : '') }}</option>
        }
      </select>
      @if (editable()) {
        <button type="button" class="btn btn-xs" (click)="addComment()">add comment</button>
      }
    </div>
    <p>{{ criterium().description }}</p>
    @if (editable() && isCommenting()) {
      <textarea
        #commentArea
        appTextareaAutoresize
        rows="1"
        class="textarea min-h-0 w-full resize-none py-1"
        [attr.aria-label]="'Comment on ' + rule"
        [value]="comment()"
        (change)="report()"
      ></textarea>
    } @else if (comment()) {
      <p
        class="border-l-2 border-line-strong pl-2 wrap-anywhere whitespace-pre-line italic"
        [textContent]="comment()"
      ></p>
    }
  `,
})
export class SingleCriteriumComponent extends CriterionRow {
  /**
   * Nothing here sets it back, so the field stays open as long as the component lives and the row
   * is editable.
   */
  protected readonly isCommenting = signal(false);

  protected addComment(): void {
    this.isCommenting.set(true);
    // The field does not exist yet when the signal is set, so focusing it directly would do
    // nothing the first time. On later clicks it is there already and simply gets the focus again.
    this.afterRender(() => this.commentArea()?.nativeElement.focus());
  }
}
