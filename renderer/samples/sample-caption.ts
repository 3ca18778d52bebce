import { Component, computed, input } from '@angular/core';
import type { SampleSelection } from './sample-search';

/** A sample's name, and under it as much of its project and sequencing id as it has. */
@Component({
  selector: 'app-sample-caption',
  host: { class: 'block min-w-0 flex-1 text-left' },
  template: `
    <span class="block truncate font-medium" [title]="sample().sampleName">{{ sample().sampleName }}</span>
    <span class="block truncate text-xs text-muted" [title]="facts().join(' • ')">
      {{ facts().join(' ' + separator() + ' ') }}
    </span>
  `,
})
export class SampleCaption {
  readonly sample = input.required<SampleSelection>();
  readonly separator = input('|');

  /** Opened files have neither, and those of two patients may bear one name: then the folder tells them apart. */
  protected readonly facts = computed(() => {
    const { projectName, sequencingId, path, publicId } = this.sample();
    const facts = [projectName, sequencingId, path].filter(Boolean);
    return facts.length > 0 ? facts : [publicId];
  });
}
