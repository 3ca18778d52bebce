import { Directive, output } from '@angular/core';

/** Takes the files that are dropped on the element, the first or all, and marks it while they hover. */
@Directive({
  selector: '[appFileDrop], [appFilesDrop]',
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
  readonly appFilesDrop = output<File[]>();

  protected isHovered = false;

  protected onDragOver(event: DragEvent): void {
    this.isHovered = event.dataTransfer?.types.includes('Files') ?? false;
    if (this.isHovered) event.preventDefault();
  }

  protected onDrop(event: DragEvent): void {
    this.isHovered = false;
    const files = Array.from(event.dataTransfer?.files ?? []);
    if (!files[0]) return;
    event.preventDefault();
    this.appFileDrop.emit(files[0]);
    this.appFilesDrop.emit(files);
  }
}
