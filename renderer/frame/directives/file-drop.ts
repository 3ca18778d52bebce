import { Directive, output } from '@angular/core';

/** Takes the first of the files that are dropped on the element, and marks it while they hover. */
@Directive({
  selector: '[appFileDrop]',
  host: {
    class: 'outline-primary data-hovered:outline-2',
    '[attr.data-hovered]': 'isHovered || null',
    '(dragover)': 'onDragOver($event)',
    '(dragleave)': 'isHovered = false',
    '(drop)': 'onDrop($event)',
  },
})
export class FileDrop {
  readonly appFileDrop = output<File>();

  protected isHovered = false;

  protected onDragOver(event: DragEvent): void {
    this.isHovered = event.dataTransfer?.types.includes('Files') ?? false;
    if (this.isHovered) event.preventDefault();
  }

  protected onDrop(event: DragEvent): void {
    this.isHovered = false;
    const file = event.dataTransfer?.files[0];
    if (!file) return;
    event.preventDefault();
    this.appFileDrop.emit(file);
  }
}
