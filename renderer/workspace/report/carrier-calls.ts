import { Component, computed, input } from '@angular/core';
import { Mark } from '../../frame/genetics/mark';

/** A row's "Het (Patient), Hom (Sister)", each call with its symbol. */
@Component({
  selector: 'app-carrier-calls',
  imports: [Mark],
  template: `
    @for (call of calls(); track $index) {
      <app-mark kind="genotype" absent="" class="inline-block align-top wrap-anywhere" [value]="call" />&ngsp;
    }
  `,
})
export class CarrierCalls {
  readonly text = input.required<string | undefined>();

  protected readonly calls = computed(() => this.text()?.split(/(?<=\),) /) ?? []);
}
