/*
 * Lays out one term's kind, id, name, description and gene count. The host is `display: contents`,
 * so the parts become direct children of the parent's box, which has to supply the row layout.
 */
import { Component, input } from '@angular/core';
import type { PhenotypeTerm } from '#shared/phenotype-terms';
import { TermKind } from './term-kind';

/** A term as a list of suggestions shows it. */
@Component({
  selector: 'app-term-facts',
  imports: [TermKind],
  host: { class: 'contents' },
  template: `
    <app-term-kind [type]="term().type" />
    <div class="min-w-0 flex-1">
      <p class="wrap-anywhere">
        <span class="mr-1 font-mono text-xs text-muted">{{ term().id }}</span>
        {{ term().name }}
      </p>
      <p class="truncate text-xs text-muted">{{ term().description }}</p>
    </div>
    <!-- 0 also stands for a count that is not known. -->
    @if (term().geneCount > 0) {
      <span class="text-xs leading-5 whitespace-nowrap text-muted"
        >{{ term().geneCount }} {{ term().geneCount === 1 ? 'gene' : 'genes' }}</span
      >
    }
  `,
})
export class TermFacts {
  /**
   * A `geneCount` of 1 reads "1 gene", and 12 reads "12 genes".
   */
  readonly term = input.required<PhenotypeTerm>();
}
