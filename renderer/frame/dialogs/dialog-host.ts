import { Component, input, output, viewChild, ViewContainerRef } from '@angular/core';
import { DialogBox } from './dialog-box';

/** The frame of a `DialogService` dialog, or of its own content. The box has no size or spacing of its own. */
@Component({
  selector: 'app-dialog-host',
  imports: [DialogBox],
  host: {
    class: 'fixed inset-0 z-999 flex items-center justify-center bg-black/40 p-3 sm:p-6',
    '(mousedown)': 'onPress($event)',
    '(click)': 'onClick($event)',
  },
  template: `
    <app-dialog-box
      class="max-w-full"
      [showCloseButton]="showCloseButton()"
      (closeClicked)="dismissed.emit()"
      (escaped)="closeOnEsc() && dismissed.emit()"
    >
      <ng-container #slot />
      <ng-content />
    </app-dialog-box>
  `,
})
export class DialogHostComponent {
  readonly closeOnBackdrop = input(false);
  readonly showCloseButton = input(false);
  readonly closeOnEsc = input(true);
  readonly dismissed = output();
  readonly slot = viewChild.required('slot', { read: ViewContainerRef });

  /** Selecting text past the box's edge also ends in a click on the layer. */
  private pressedInBox = false;

  protected onPress(event: MouseEvent): void {
    this.pressedInBox = event.target !== event.currentTarget;
    // The focus would fall to the page behind the dialog.
    if (!this.pressedInBox) event.preventDefault();
  }

  protected onClick(event: MouseEvent): void {
    if (this.closeOnBackdrop() && event.target === event.currentTarget && !this.pressedInBox) this.dismissed.emit();
  }
}
