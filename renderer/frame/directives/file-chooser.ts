import { Directive, ElementRef, inject, output } from '@angular/core';

/** A hidden file input that a button opens. It is emptied at once, so that the same file can be chosen again. */
@Directive({
  selector: 'input[appFileChosen]',
  host: { type: 'file', hidden: '', '(change)': 'onChange()' },
})
export class FileChooser {
  readonly appFileChosen = output<File>();

  private readonly input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  protected onChange(): void {
    const file = this.input.files?.[0];
    this.input.value = '';
    if (file) this.appFileChosen.emit(file);
  }
}
