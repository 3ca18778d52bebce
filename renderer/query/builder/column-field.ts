/*
 * Lets the user choose a column name, from a list or by typing, and emits the choice without
 * storing it. The parent must feed the name back through the column input. Typing also takes over
 * in select mode when there are no names to offer.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { BuilderContext } from './builder-context';

/**
 * A name that is not among the available columns gets a hidden, selected option; otherwise the
 * list would appear to have another column chosen. An empty name sets data-missing and the warning
 * style. The text box emits on each keystroke, so half-typed names reach the parent too.
 */
@Component({
  selector: 'app-builder-column-field',
  host: { class: 'flex', '[class]': 'builder.isCompact() ? "w-36 shrink-0" : "w-44 min-w-28"' },
  template: `
    @if (builder.columnInputMode() === 'select' && names().length > 0) {
      <select
        #choice
        class="select w-full select-sm"
        aria-label="Column"
        [attr.data-missing]="column() ? null : ''"
        [class]="column() ? '' : 'select-warning text-muted'"
        [title]="column()"
        (change)="columnChange.emit(choice.value)"
      >
        @if (!names().includes(column())) {
          <option hidden selected [value]="column()">{{ column() || placeholder() }}</option>
        }
        @for (name of names(); track $index) {
          <option [value]="name" [selected]="name === column()">{{ name }}</option>
        }
      </select>
    } @else {
      <input
        #box
        class="input w-full input-sm"
        aria-label="Column"
        autocomplete="off"
        [attr.data-missing]="column() ? null : ''"
        [class.input-warning]="!column()"
        [attr.list]="names().length > 0 ? builder.columnsDatalistId : null"
        [placeholder]="placeholder()"
        [value]="column()"
        (input)="columnChange.emit(box.value)"
      />
    }
  `,
})
export class BuilderColumnField {
  protected readonly builder = inject(BuilderContext);

  readonly column = input.required<string>();
  readonly placeholder = input.required<string>();
  readonly columnChange = output<string>();

  protected readonly names = computed(() => this.builder.availableColumns().map(({ name }) => name));
}
