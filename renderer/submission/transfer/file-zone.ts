import { booleanAttribute, Component, input, output } from '@angular/core';
import { FileChooser } from '../../frame/directives/file-chooser';
import { KeepFocus } from '../../frame/directives/keep-focus';
import type { TransferRow } from '../../samples/upload/file-rows';
import { ChosenFiles } from './chosen-files';

/** Asks for files, and lists them once there are some. Whoever uses it says with `appFilesDrop` how far around it files may be dropped. */
@Component({
  selector: 'app-file-zone',
  imports: [ChosenFiles, FileChooser],
  hostDirectives: [KeepFocus],
  host: { class: 'flex flex-col gap-2 rounded-box border border-dashed border-line-strong p-3' },
  template: `
    <input #chooser [multiple]="multiple()" [accept]="accept()" (appFilesChosen)="chosen.emit($event)" />
    @if (rows().length > 0) {
      <app-chosen-files [rows]="rows()" (removed)="removed.emit($event)" />
      @if (moreLabel()) {
        <button type="button" class="text-button self-start" (click)="chooser.click()">{{ moreLabel() }}</button>
      }
    } @else {
      <div class="flex flex-col items-center gap-2 py-3 text-center">
        <p class="text-muted">{{ prompt() }}</p>
        @if (hint()) {
          <p class="text-xs text-muted">{{ hint() }}</p>
        }
        <button type="button" class="btn btn-sm" (click)="chooser.click()">Browse Computer</button>
      </div>
    }
  `,
})
export class FileZone<Row extends TransferRow> {
  readonly rows = input.required<readonly Row[]>();
  readonly prompt = input.required<string>();
  readonly hint = input('');
  /** The endings that the chooser offers. */
  readonly accept = input.required<string>();
  readonly multiple = input(false, { transform: booleanAttribute });
  /** None where further files only come by dropping. */
  readonly moreLabel = input('');
  readonly chosen = output<readonly File[]>();
  readonly removed = output<Row>();
}
