/*
 * Shows the selected terms as removable chips, and nothing at all for an empty list. The list
 * stays with the parent: a click only emits the term's id, and the chip remains until `terms`
 * arrives without it.
 */
import { Component, input, output } from '@angular/core';
import { knownName, type PhenotypeTerm } from '#shared/phenotype-terms';
import { TermKind } from './term-kind';

@Component({
  selector: 'app-term-chips',
  imports: [TermKind],
  host: { class: 'contents' },
  template: `
    @if (terms().length > 0) {
      <ul aria-label="Selected terms" class="flex max-h-40 flex-wrap gap-1.5 overflow-y-auto">
        @for (term of terms(); track term.id) {
          <li class="flex max-w-full items-center gap-1.5 rounded-field border py-0.5 pr-0.5 pl-1">
            <app-term-kind [type]="term.type" />
            <span class="font-mono text-xs text-muted">{{ term.id }}</span>
            <span class="truncate" [title]="term.name">{{ knownName(term) }}</span>
            <button
              type="button"
              class="icon-button"
              [attr.aria-label]="'Remove ' + term.name"
              (click)="removed.emit(term.id)"
            >
              ✕
            </button>
          </li>
        }
      </ul>
    }
  `,
})
export class TermChips {
  /**
   * The template can reach only members of the class, so the imported function needs this field.
   */
  protected readonly knownName = knownName;

  /**
   * Ids must be unique, since the loop tracks its chips by them.
   */
  readonly terms = input.required<readonly PhenotypeTerm[]>();
  /** With the term's id. */
  readonly removed = output<string>();
}
