/*
 * Draws a labelled text input for one form field, with an optional list of suggestions.
 */
import { booleanAttribute, Component, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { Field } from '../../frame/widgets/field';
import { randomElementId } from '../../frame/widgets/random-element-id';

/** A name or an identifier, which no browser may complete or mark as misspelt. */
@Component({
  selector: 'app-name-field',
  imports: [Field, FormField],
  host: { class: 'block min-w-0' },
  template: `
    <app-field [label]="label()" [hint]="hint()" [starred]="starred()">
      <input
        class="input"
        autocomplete="off"
        spellcheck="false"
        [attr.list]="suggestions().length > 0 ? listId : null"
        [placeholder]="placeholder()"
        [formField]="field()"
      />
      @if (suggestions().length > 0) {
        <datalist [id]="listId">
          @for (name of suggestions(); track name) {
            <option [value]="name"></option>
          }
        </datalist>
      }
    </app-field>
  `,
})
export class NameField {
  /**
   * The field itself rather than its text, so that the formField directive can bind both its value
   * and its state.
   */
  readonly field = input.required<FieldTree<string>>();
  readonly label = input.required<string>();
  readonly hint = input<string>();
  readonly placeholder = input('');
  /**
   * Options are tracked by their text, so the names should be distinct. An empty list drops both
   * the datalist and the attribute that points to it.
   */
  readonly suggestions = input<readonly string[]>([]);
  readonly starred = input(false, { transform: booleanAttribute });

  /**
   * Random, so that several name fields on one page do not share a datalist.
   */
  protected readonly listId = randomElementId();
}
