/*
 * Builds the buttons for moving through pages and shows them as one navigation bar. The two
 * functions make plain descriptions, either numbers alone or numbers between step signs, and the
 * component renders whichever it is given. It holds no page of its own: a click only emits the
 * wanted page, and the parent has to pass in the new state.
 */
import { Component, input, output } from '@angular/core';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { visiblePageNumbers } from '../../frame/widgets/page-numbers';

export interface PageButton {
  /**
   * The template tracks buttons by this text, so it must be unique within one bar.
   */
  text: string;
  /** What a sign in place of a number means. */
  title?: string;
  /** Pages count from 1. */
  page: number;
  isDisabled: boolean;
}

export function numberButtons(totalPages: number, current: number): PageButton[] {
  // visiblePageNumbers counts from 0: page 3 goes in as 2, and an index of 2 comes back as the
  // button "3".
  return visiblePageNumbers(totalPages, current - 1).map((index) => ({
    text: `${index + 1}`,
    page: index + 1,
    isDisabled: false,
  }));
}

export function numberAndStepButtons(totalPages: number, current: number): PageButton[] {
  // With no pages at all, current 1 is both first and last, so the four steps are disabled. The
  // same flags keep the targets 0 and totalPages + 1 from being chosen.
  const [isFirst, isLast] = [current <= 1, current >= totalPages];
  return [
    { text: '«', title: 'First page', page: 1, isDisabled: isFirst },
    { text: '‹', title: 'Previous page', page: current - 1, isDisabled: isFirst },
    ...numberButtons(totalPages, current),
    { text: '›', title: 'Next page', page: current + 1, isDisabled: isLast },
    { text: '»', title: 'Last page', page: totalPages, isDisabled: isLast },
  ];
}

@Component({
  selector: 'app-page-buttons',
  hostDirectives: [KeepFocus],
  host: { role: 'navigation', 'aria-label': 'Pages', class: 'join' },
  template: `
    @for (button of buttons(); track button.text) {
      <button
        type="button"
        class="btn join-item min-w-8 px-2 btn-sm aria-[current]:bg-selected aria-[current]:text-primary"
        [attr.title]="button.title"
        [attr.aria-label]="button.title"
        [attr.aria-current]="!button.title && button.page === current() ? 'page' : null"
        [disabled]="button.isDisabled"
        (click)="chosen.emit(button.page)"
      >
        {{ button.text }}
      </button>
    }
  `,
})
export class PageButtons {
  readonly buttons = input.required<readonly PageButton[]>();
  /**
   * Marks the number button of this page. Buttons with a title are left out, or "«" would be
   * marked as well on page 1.
   */
  readonly current = input.required<number>();
  readonly chosen = output<number>();
}
