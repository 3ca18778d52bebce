/*
 * Shows one sample's files as tags and reports what the user wants done with them. It changes
 * nothing itself: chosen files and the row to remove go out as events, and the tags change only
 * when the parent passes new `files`. The round button merely clicks the file input.
 */
import { booleanAttribute, Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFileText, lucidePlus, lucideX } from '@ng-icons/lucide';
import { FileChooser } from '../../frame/directives/file-chooser';
import { KeepFocus } from '../../frame/directives/keep-focus';
import type { TransferRow } from '../../samples/upload/file-rows';

/** The files of one sample in a table's cell, and a button that adds more. */
@Component({
  selector: 'app-row-files',
  imports: [FileChooser, NgIcon],
  viewProviders: [provideIcons({ lucideFileText, lucidePlus, lucideX })],
  hostDirectives: [KeepFocus],
  host: { class: 'flex min-h-8 flex-wrap items-center gap-1' },
  template: `
    @for (file of files(); track $index) {
      <span class="tag max-w-72 pr-0.5 leading-6 text-muted">
        <ng-icon name="lucideFileText" size="12" />
        <span class="truncate text-base-content" [title]="file.name">{{ file.name }}</span>
        <button
          type="button"
          class="icon-button size-5"
          [title]="'Remove ' + file.name"
          [attr.aria-label]="'Remove ' + file.name"
          (click)="removed.emit(file)"
        >
          <ng-icon name="lucideX" size="12" />
        </button>
      </span>
    }
    <input #chooser [multiple]="multiple()" [accept]="accept()" (appFilesChosen)="chosen.emit($event)" />
    <button
      type="button"
      class="icon-button rounded-full border"
      title="Add file to this sample"
      (click)="chooser.click()"
    >
      <ng-icon name="lucidePlus" size="14" />
    </button>
    <ng-content />
  `,
})
export class RowFiles<Row extends TransferRow> {
  /**
   * The template tracks the tags by position, so two files of the same name can stand side by
   * side.
   */
  readonly files = input.required<readonly Row[]>();
  /**
   * The browser filters its dialog by this, which the user can get round, so it is no check of the
   * files.
   */
  readonly accept = input.required<string>();
  /**
   * The transform makes the bare attribute `multiple` count as true.
   */
  readonly multiple = input(false, { transform: booleanAttribute });
  readonly chosen = output<readonly File[]>();
  /**
   * Emits the same object that came in through `files`, so the parent can find it by identity.
   */
  readonly removed = output<Row>();
}
