/*
 * Ties a preset to the open table's type through a checkbox, with a line of text that spells out
 * the current binding. Ticking stores the table's descriptor in the two-way `bound` model and
 * clearing stores undefined.
 */
import { Component, computed, input, model } from '@angular/core';
import type { SemanticDescriptor } from '#shared/table-database';

function semanticDescriptorText({ authority, contentType, semanticVersion }: SemanticDescriptor): string {
  return `${authority}/${contentType}:${semanticVersion}`;
}

/** Binds a preset to the open table's type, or to none. Until it is changed, an older binding stays. */
@Component({
  selector: 'app-table-type-binding',
  template: `
    <h3 class="mb-1 font-medium">Applies to</h3>
    <label class="flex w-fit items-center gap-2">
      <input
        #box
        type="checkbox"
        class="checkbox checkbox-sm"
        [checked]="bound()"
        (change)="bound.set(box.checked ? tableType() : undefined)"
      />
      bind to workspace version
    </label>
    <p class="mt-1 text-xs wrap-anywhere text-muted">{{ scope() }}</p>
  `,
})
export class TableTypeBinding {
  readonly tableType = input.required<SemanticDescriptor>();
  readonly bound = model<SemanticDescriptor>();

  /**
   * Reads the stored binding and not the table's type: a preset bound to a, vcf and 1 shows
   * "a/vcf:1" beside a table of another version too.
   */
  protected readonly scope = computed(() => {
    const bound = this.bound();
    return bound ? semanticDescriptorText(bound) : 'Applies to all workspace versions';
  });
}
