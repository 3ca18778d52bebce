import { Directive, inject, output } from '@angular/core';
import { NgSelectComponent } from '@ng-select/ng-select';

/** Of a select that takes new texts: who types "urgent" and then presses "Save" means it, and the select forgets it. */
@Directive({ selector: 'ng-select[appTypedText]', host: { '(keydown.escape)': "typed = ''" } })
export class TypedText {
  /** What stood in the field, unchosen, when it was left. */
  readonly appTypedText = output<string>();

  protected typed = '';

  constructor() {
    const select = inject(NgSelectComponent);
    select.searchEvent.subscribe(({ term }) => (this.typed = term));
    select.changeEvent.subscribe(() => (this.typed = ''));
    select.blurEvent.subscribe(() => {
      const text = this.typed.trim();
      this.typed = '';
      if (text) this.appTypedText.emit(text);
    });
  }
}
