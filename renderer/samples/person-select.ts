/*
 * Wraps a select box around a list of people and keeps the chosen id in the two-way `value`. The
 * box finds the name to show by looking the id up among its items, so `offered` makes sure that
 * the present assignee is one of them.
 */
import { Component, computed, input, model, ViewEncapsulation } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NgSelectComponent } from '@ng-select/ng-select';
import type { Assignee } from '#shared/sample';

/** Its value is the chosen person's id. */
@Component({
  selector: 'app-person-select',
  imports: [FormsModule, NgSelectComponent],
  styleUrl: '../frame/widgets/ng-select.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'block min-w-0' },
  template: `
    <ng-select
      bindLabel="name"
      bindValue="id"
      notFoundText="Nobody found among the staff"
      [ariaLabel]="label()"
      [items]="offered()"
      [loading]="loading()"
      [placeholder]="placeholder()"
      [ngModel]="value()"
      (ngModelChange)="value.set($event ?? null)"
    />
  `,
})
export class PersonSelect {
  /**
   * Null while nobody is chosen; a cleared box is turned into null as well.
   */
  readonly value = model<number | null>(null);
  readonly people = input.required<readonly Assignee[]>();
  /** Who is assigned now. They may have left the staff, and would then show as a blank. */
  readonly present = input<Assignee | null>();
  readonly label = input.required<string>();
  readonly placeholder = input('Select…');
  readonly loading = input(false);

  protected readonly offered = computed(() => {
    const [people, present] = [this.people(), this.present()];
    // With people 1 and 2, a present 5 gives 5, 1, 2, while a present 2 leaves the list as it is.
    return !present || people.some(({ id }) => id === present.id) ? people : [present, ...people];
  });
}
