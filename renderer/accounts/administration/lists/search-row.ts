/*
 * Draws a one-line search form over a field tree that the parent owns. Typing writes into the
 * parent's form, and submitting runs the submission action defined there.
 */
import { Component, input } from '@angular/core';
import { type FieldTree, FormField, FormRoot } from '@angular/forms/signals';

@Component({
  selector: 'app-search-row',
  imports: [FormField, FormRoot],
  template: `
    <form role="search" class="flex gap-2" [formRoot]="form()">
      <input
        type="text"
        class="input w-80 min-w-0"
        autocomplete="off"
        spellcheck="false"
        [placeholder]="prompt()"
        [attr.aria-label]="prompt()"
        [formField]="form().query"
      />
      <button class="btn btn-primary">Search</button>
    </form>
  `,
})
export class SearchRow {
  readonly form = input.required<FieldTree<{ query: string }>>();
  /**
   * Serves both as placeholder and as accessible name.
   */
  readonly prompt = input.required<string>();
}
