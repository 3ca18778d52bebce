/*
 * Lets the user drag a header cell to a new width within limits. A press on the handle stores the
 * starting point in `drag`, each move works out the width from it, and the release clears it.
 * Moves and releases are heard on the document, because the pointer may leave the handle; those
 * listeners end with the directive.
 */
import { afterNextRender, DestroyRef, Directive, ElementRef, inject, input, output } from '@angular/core';
import { clamp } from '../format/clamp';

/** Gives a table's header cell a ".resize-holder" to drag. The table styles it, and its own class "resizing". */
@Directive({ selector: '[appColumnResize]' })
export class ColumnResizeDirective {
  private readonly cell = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private drag?: { startX: number; startWidth: number };

  readonly resizable = input(false);
  readonly styleProperty = input('min-width');
  readonly minWidthPx = input(50);
  readonly maxWidthPx = input(600);
  readonly index = input<number>();
  readonly resizing = output<number>();
  readonly resized = output<number>();

  constructor() {
    const listening = new AbortController();
    inject(DestroyRef).onDestroy(() => listening.abort());
    afterNextRender(() => {
      // Read once, after the first render: a later change of `resizable` neither adds nor removes
      // the handle.
      if (this.resizable()) this.addHandle(listening.signal);
    });
  }

  private addHandle(signal: AbortSignal): void {
    const document = this.cell.ownerDocument;
    const handle = this.cell.appendChild(Object.assign(document.createElement('span'), { className: 'resize-holder' }));
    handle.addEventListener('mousedown', (event) => this.press(event));
    document.addEventListener('mousemove', (event) => this.move(event), { signal });
    document.addEventListener('mouseup', () => this.release(), { signal });
  }

  private press(event: MouseEvent): void {
    // Keeps the browser from selecting text during the drag.
    event.preventDefault();
    this.drag = { startX: event.pageX, startWidth: this.cell.offsetWidth };
    this.cell.closest('table')?.classList.add('resizing');
  }

  private move({ buttons, pageX }: MouseEvent): void {
    // No button is down if it was let go where the document could not hear it; the width then
    // stops following the pointer.
    if (!this.drag || !buttons) return;
    // Counted from the start of the drag, so the limits cause no drift. From 200 wide at x 300, x
    // 80 gives -20, held at 50, and going back to x 250 gives 150.
    const wanted = this.drag.startWidth + pageX - this.drag.startX;
    const width = clamp(wanted, this.minWidthPx(), this.maxWidthPx());
    this.cell.style.setProperty(this.styleProperty(), `${width}px`);
    this.resizing.emit(width);
  }

  private release(): void {
    // Releases that belong to no drag arrive here too.
    if (!this.drag) return;
    this.drag = undefined;
    this.cell.closest('table')?.classList.remove('resizing');
    // The width as laid out, which may differ from the one set, since the table has its say.
    this.resized.emit(this.cell.offsetWidth);
  }
}
