/*
 * Draws a checkbox as a labelled switch and keeps it in step with its parent both ways: the bound
 * value sets the box, and a change of the box is written back through the model.
 */
import { Component, input, model } from '@angular/core';

/** Changes the state that a design is shown in. */
@Component({
  selector: 'app-demo-switch',
  host: { class: 'block' },
  template: `
    <label class="flex cursor-pointer items-center gap-2" [class]="on() ? 'font-medium' : 'text-muted'">
      <input
        #box
        type="checkbox"
        role="switch"
        class="toggle toggle-sm"
        [class]="color()"
        [checked]="on()"
        (change)="on.set(box.checked)"
      />
      {{ label() }}
    </label>
  `,
})
export class DemoSwitch {
  readonly label = input.required<string>();
  readonly on = model.required<boolean>();
  readonly color = input<'toggle-primary' | 'toggle-success'>('toggle-primary');
}
