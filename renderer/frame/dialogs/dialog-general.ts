import { Component, output } from '@angular/core';
import { DialogBox } from './dialog-box';

/** A modal frame that a screen keeps in its own template for as long as it shall show. */
@Component({
  selector: 'app-dialog-general',
  imports: [DialogBox],
  host: { class: 'fixed inset-0 z-999 flex items-end justify-center sm:items-center sm:p-3' },
  template: `
    <button
      type="button"
      class="absolute inset-0 cursor-default! bg-black/40"
      tabindex="-1"
      aria-hidden="true"
      (click)="exit.emit()"
    ></button>
    <app-dialog-box class="w-full p-5 sm:max-w-lg" (closeClicked)="exit.emit()" (escaped)="exit.emit()">
      <ng-content />
    </app-dialog-box>
  `,
})
export class DialogGeneralComponent {
  readonly exit = output();
}
