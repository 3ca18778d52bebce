/*
 * Renders a term's type as a small coloured tag, looking up label and colour in one table.
 */
import { Component, computed, input } from '@angular/core';
import type { PhenotypeTermType } from '#shared/phenotype-terms';

/**
 * The `Record` type demands an entry for each term type, so a new type fails to compile until it
 * is added.
 */
export const TERM_KINDS: Record<PhenotypeTermType, { label: string; color: string }> = {
  HPO: { label: 'HPO', color: 'text-info' },
  MONDO: { label: 'MONDO', color: 'text-accent' },
  PANEL_APP: { label: 'PanelApp', color: 'text-hue-6' },
  GENE: { label: 'Gene', color: 'text-hue-2' },
};

@Component({
  selector: 'app-term-kind',
  host: { class: 'tag shrink-0', '[class]': 'kind().color' },
  template: `{{ kind().label }}`,
})
export class TermKind {
  readonly type = input.required<PhenotypeTermType>();

  protected readonly kind = computed(() => TERM_KINDS[this.type()]);
}
