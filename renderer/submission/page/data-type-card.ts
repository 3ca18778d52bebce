/*
 * Draws a button with an icon, a heading and projected text. It keeps no state and emits nothing
 * of its own: as a component on a native `button`, it leaves clicks and `disabled` to the parent's
 * template. The host sets `type` so that a click submits no surrounding form.
 */
import { Component, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideDna, lucideFileText } from '@ng-icons/lucide';
import type { SampleDataType } from '../../samples/upload/file-rows';

/** A large button that chooses from which data a case is made. */
@Component({
  selector: 'button[appDataTypeCard]',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideDna, lucideFileText })],
  host: {
    type: 'button',
    class:
      'panel flex flex-col items-start gap-2 p-5 text-left enabled:hover:border-primary enabled:hover:bg-base-200 disabled:opacity-60',
  },
  template: `
    <ng-icon size="24" class="text-primary!" [name]="appDataTypeCard() === 'vcf' ? 'lucideFileText' : 'lucideDna'" />
    <span class="text-section">{{ heading() }}</span>
    <span class="text-muted"><ng-content /></span>
  `,
})
export class DataTypeCard {
  readonly appDataTypeCard = input.required<SampleDataType>();
  readonly heading = input.required<string>();
}
