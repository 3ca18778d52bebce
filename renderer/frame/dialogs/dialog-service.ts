/*
 * Shows a component in a modal frame under the document's body and hands back its answer as a
 * promise. The component gets a handle through `DIALOG_REF`, whose `close` settles the promise and
 * destroys the frame. A dismissal by the frame goes through the same `close`, without a value.
 */
import {
  ApplicationRef,
  createComponent,
  DOCUMENT,
  EnvironmentInjector,
  inject,
  Injectable,
  Injector,
  type Type,
} from '@angular/core';
import { DialogHostComponent } from './dialog-host';
import { DIALOG_REF, type DataOf, type DialogRef, type InputsOf, type ResultOf } from './dialog-ref';

export interface DialogOptions {
  closeOnBackdrop?: boolean;
  showCloseButton?: boolean;
  closeOnEsc?: boolean;
}

/**
 * Data may be left out only where the component's data type admits undefined. One that calls
 * `injectDialogRef<string, boolean>()` for its `dialog` must be given a string; one without a
 * `dialog` member needs no data.
 */
type Given<Dialog> =
  undefined extends DataOf<Dialog>
    ? [data?: DataOf<Dialog>, inputs?: InputsOf<Dialog>, options?: DialogOptions]
    : [data: DataOf<Dialog>, inputs?: InputsOf<Dialog>, options?: DialogOptions];

@Injectable({ providedIn: 'root' })
export class DialogService {
  private readonly application = inject(ApplicationRef);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly document = inject(DOCUMENT);

  /**
   * Shows a component as a modal dialog; a dismissed one resolves with no value.
   * The component sees root services only: hand it everything else as data or inputs.
   */
  open<Dialog>(component: Type<Dialog>, ...given: NoInfer<Given<Dialog>>): Promise<ResultOf<Dialog> | undefined> {
    const [data, inputs = {}, { closeOnBackdrop = false, showCloseButton = false, closeOnEsc = true } = {}] = given;
    return new Promise((resolve) => {
      const frame = createComponent(DialogHostComponent, { environmentInjector: this.environmentInjector });
      const dialogRef: DialogRef<unknown, ResultOf<Dialog>> = {
        data,
        close(result) {
          // Only the first call settles the promise, so a later `close` cannot change the answer.
          resolve(result);
          frame.destroy();
        },
      };
      frame.setInput('closeOnBackdrop', closeOnBackdrop);
      frame.setInput('showCloseButton', showCloseButton);
      frame.setInput('closeOnEsc', closeOnEsc);
      frame.instance.dismissed.subscribe(() => dialogRef.close());

      try {
        const providers = [{ provide: DIALOG_REF, useValue: dialogRef }];
        const injector = Injector.create({ providers, parent: this.environmentInjector });
        const content = frame.instance.slot().createComponent(component, { injector });
        for (const [name, value] of Object.entries(inputs)) content.setInput(name, value);
      } catch (error) {
        // The frame already exists although it is not on the page yet, so it has to be destroyed
        // here. Throwing again rejects the promise.
        frame.destroy();
        throw error;
      }
      // This comes last, so a component that fails never shows an empty frame.
      this.document.body.append(frame.location.nativeElement);
      // Without this the application would not run change detection for the frame, which belongs
      // to no template.
      this.application.attachView(frame.hostView);
    });
  }
}
