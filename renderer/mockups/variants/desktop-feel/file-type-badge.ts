/*
 * Shows a file's type as a small coloured tag, with a text of the caller's choice or else the type
 * in capitals.
 */
import { Component, computed, input } from '@angular/core';
import type { FileType } from './sandbox-files';

/**
 * Needs a key for every FileType, or the lookup below would not compile.
 */
const COLORS = { vcf: 'text-accent', bam: 'text-info', bed: 'text-success', md: 'text-muted' };

@Component({
  selector: 'app-file-type-badge',
  host: { class: 'tag justify-center text-2xs leading-4 font-semibold', '[class]': 'color()' },
  template: `{{ text() || type().toUpperCase() }}`,
})
export class FileTypeBadge {
  readonly type = input.required<FileType>();
  readonly text = input('');

  protected readonly color = computed(() => COLORS[this.type()]);
}
