/*
 * Picks an icon and its colour by a file's type, or the look of a folder when no type is given.
 */
import { Component, computed, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChartNoAxesGantt,
  lucideDna,
  lucideFile,
  lucideFileDiff,
  lucideFileText,
  lucideFolder,
} from '@ng-icons/lucide';

const FOLDER = { icon: 'lucideFolder', color: 'text-series-blue' };
const OTHER = { icon: 'lucideFile', color: 'text-muted' };
/**
 * The types must be in lower case, because `look` lowers only the one it is given.
 */
const KINDS = [
  { types: ['fasta', 'fa', 'fna'], icon: 'lucideDna', color: 'text-series-emerald' },
  { types: ['vcf', 'bcf'], icon: 'lucideFileDiff', color: 'text-series-violet' },
  { types: ['bam', 'cram', 'sam'], icon: 'lucideChartNoAxesGantt', color: 'text-series-amber' },
  { types: ['pdf'], icon: 'lucideFileText', color: 'text-series-red' },
];

@Component({
  selector: 'app-file-icon',
  imports: [NgIcon],
  viewProviders: [
    provideIcons({ lucideChartNoAxesGantt, lucideDna, lucideFile, lucideFileDiff, lucideFileText, lucideFolder }),
  ],
  host: { class: 'flex shrink-0', '[class]': 'look().color' },
  template: `<ng-icon size="16" [name]="look().icon" />`,
})
export class FileIcon {
  /** A folder has none. */
  readonly type = input<string>();

  /**
   * Only undefined means a folder: an empty type matches no kind and gets the plain file icon. VCF
   * is lowered to vcf and so finds its kind.
   */
  protected readonly look = computed(() => {
    const type = this.type()?.toLowerCase();
    return type === undefined ? FOLDER : (KINDS.find(({ types }) => types.includes(type)) ?? OTHER);
  });
}
