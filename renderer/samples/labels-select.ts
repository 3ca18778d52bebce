import { booleanAttribute, Component, input, model, ViewEncapsulation } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NgSelectComponent } from '@ng-select/ng-select';
import { commonLabels, tidyLabels } from '#shared/sample-labels';

/** Offers the common labels, and takes any other that is typed. */
@Component({
  selector: 'app-labels-select',
  imports: [FormsModule, NgSelectComponent],
  styleUrl: '../frame/widgets/ng-select.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'block min-w-0' },
  template: `
    <ng-select
      ariaLabel="Labels"
      notFoundText="Type a label"
      addTagText="Add label"
      [multiple]="true"
      [addTag]="true"
      [hideSelected]="true"
      [items]="commonLabels"
      [placeholder]="placeholder()"
      [ngModel]="value()"
      (ngModelChange)="choose($event ?? [])"
      (search)="typed = $event.term"
      (keydown.escape)="typed = ''"
      (blur)="takeTyped()"
    />
  `,
})
export class LabelsSelect {
  readonly value = model<readonly string[]>([]);
  readonly placeholder = input('Add labels...');
  /** Only for a search: half a label would find nothing. */
  readonly ignoresTyped = input(false, { transform: booleanAttribute });

  protected readonly commonLabels = commonLabels;
  protected typed = '';

  protected choose(labels: readonly string[]): void {
    this.typed = '';
    this.value.set(tidyLabels(labels));
  }

  /** Who types "urgent" and then presses "Save" means the label. */
  protected takeTyped(): void {
    if (this.typed.trim() && !this.ignoresTyped()) this.choose([...this.value(), this.typed]);
  }
}
