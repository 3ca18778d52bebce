/*
 * Lists rows with their type, name and size, and emits a row when its button is clicked. It keeps
 * no list of its own, so the parent has to drop the row and pass the shorter list back in.
 */
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFileText, lucideX } from '@ng-icons/lucide';
import type { TransferRow } from '../../samples/upload/file-rows';
import { sizeInMegabytes } from './size-in-megabytes';

/** The files that a sample will get, each with a button that takes it off. */
@Component({
  selector: 'app-chosen-files',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideFileText, lucideX })],
  host: { class: 'block' },
  template: `
    <ul class="divide-y rounded-field border">
      @for (row of rows(); track $index) {
        <li class="flex items-center gap-2 py-1 pr-1 pl-2">
          @if (row.type === 'doc') {
            <ng-icon name="lucideFileText" size="16" class="text-muted!" />
          } @else {
            <span class="tag text-muted uppercase">{{ row.type }}</span>
          }
          <span class="min-w-0 grow truncate" [title]="row.name">{{ row.name }}</span>
          <span class="text-xs whitespace-nowrap text-muted">{{ sizeInMegabytes(row.size) }}</span>
          <button
            type="button"
            class="icon-button"
            [title]="'Remove ' + row.name"
            [attr.aria-label]="'Remove ' + row.name"
            (click)="removed.emit(row)"
          >
            <ng-icon name="lucideX" size="14" />
          </button>
        </li>
      }
    </ul>
  `,
})
export class ChosenFiles<Row extends TransferRow> {
  /**
   * Tracked by position, so two files of the same name can stand side by side.
   */
  readonly rows = input.required<readonly Row[]>();
  /**
   * Carries the row object itself, typed as the parent's own `Row`, so the parent can find it by
   * identity even among equal names.
   */
  readonly removed = output<Row>();

  protected readonly sizeInMegabytes = sizeInMegabytes;
}
