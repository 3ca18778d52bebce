import { DOCUMENT, inject, Injectable, type OutputRef, type Type, type ViewContainerRef } from '@angular/core';
import type { InputsOf } from './dialog-ref';

/** For dialogs that belong to their opener: they see its services, and end with it without ever answering. */
@Injectable({ providedIn: 'root' })
export class DialogOpenerService {
  private readonly document = inject(DOCUMENT);

  openDialog<Dialog, Result>(
    component: Type<Dialog & { closeValue?: OutputRef<Result> }>,
    container: ViewContainerRef,
    inputs: NoInfer<InputsOf<Dialog>> = {},
  ): Promise<Result> {
    const dialog = container.createComponent(component);
    for (const [name, value] of Object.entries(inputs)) dialog.setInput(name, value);

    const element: HTMLElement = dialog.location.nativeElement;
    this.document.body.append(element);
    // The opener's view no longer holds the element, so it would not remove it.
    dialog.onDestroy(() => element.remove());

    return new Promise((resolve) => {
      dialog.instance.closeValue?.subscribe((result) => {
        resolve(result);
        dialog.destroy();
      });
    });
  }
}
