import { Directive, ElementRef, inject, output } from '@angular/core';

/** A hidden file input that a button opens. It is emptied at once, so that the same file can be chosen again. */
@Directive({
  selector: 'input[appFileChosen], input[appFilesChosen]',
  host: { type: 'file', hidden: '', '(change)': 'onChange()' },
})
export class FileChooser {
  readonly appFileChosen = output<File>();
  /** For an input that is `multiple`. */
  readonly appFilesChosen = output<File[]>();

  private readonly input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  protected onChange(): void {
    const files = Array.from(this.input.files ?? []);
    this.input.value = '';
    if (!files[0]) return;
    this.appFileChosen.emit(files[0]);
    this.appFilesChosen.emit(files);
  }
}
