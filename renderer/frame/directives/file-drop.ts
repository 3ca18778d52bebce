import { Directive, ErrorHandler, inject, output } from '@angular/core';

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

  private readonly errorHandler = inject(ErrorHandler);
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
    // The browser lists a folder as if it were a small file, which no upload could read.
    const entries = Array.from(event.dataTransfer?.items ?? [], (item) => item.webkitGetAsEntry());
    const folder = entries.find((entry) => entry?.isDirectory);
    if (folder) {
      const text = `"${folder.name}" is a folder, so nothing was added. Open it, and drop the files that are in it.`;
      this.errorHandler.handleError(new Error(text));
      return;
    }
    this.appFileDrop.emit(files[0]);
    this.appFilesDrop.emit(files);
  }
}
