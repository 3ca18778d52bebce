/*
 * Presents the header lines held by the store in two ways, as grouped entries or as the lines
 * themselves. One filter text serves both views and is normalised once, but they search
 * differently: the raw view looks through the whole line, the structured one through ids and
 * values. The sample names come from the unfiltered lines, so typing a filter does not change
 * them.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { provideIcons } from '@ng-icons/core';
import { lucideSearchX } from '@ng-icons/lucide';
import { LoadState } from '../../../frame/loading/load-state';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { VcfStore } from '../vcf-store';
import { sampleNames, structuredGroups } from './vcf-header-entries';

/**
 * The first prefix that fits decides the look. The comparison is case-sensitive, so the prefixes
 * must be spelled as the header writes them.
 */
const LINE_LOOKS = [
  ['##INFO', 'text-hue-1'],
  ['##FORMAT', 'text-hue-2'],
  ['##FILTER', 'text-hue-3'],
  ['##contig', 'text-hue-4'],
  ['##reference', 'text-hue-4'],
  ['#CHROM', 'font-bold'],
] as const;

/** The file's header, as a table for each kind of entry or as its own lines. */
@Component({
  selector: 'app-vcf-raw-header-view',
  imports: [FormField, LoadState, ScreenState],
  viewProviders: [provideIcons({ lucideSearchX })],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './vcf-raw-header-view.component.html',
})
export class VcfRawHeaderView {
  protected readonly store = inject(VcfStore);

  protected readonly modes = [
    { id: 'structured', label: 'Structured' },
    { id: 'raw', label: 'Raw' },
  ] as const;
  protected readonly viewMode = signal<'structured' | 'raw'>('structured');
  protected readonly filterTextValue = signal('');
  protected readonly filterField = form(this.filterTextValue);

  private readonly lines = this.store.headerLines;
  /**
   * Must be in lower case, since both views compare it with lowered text as it stands. An empty
   * filter is part of every string and so keeps everything.
   */
  private readonly filter = computed(() => this.filterTextValue().trim().toLowerCase());

  /**
   * Names count here too: "number" keeps a line with Number=1, although the structured view would
   * not find that entry by it.
   */
  protected readonly filteredLines = computed(() =>
    this.lines().filter((line) => line.toLowerCase().includes(this.filter())),
  );
  protected readonly samples = computed(() => sampleNames(this.lines()));
  protected readonly structuredGroups = computed(() => structuredGroups(this.lines(), this.filter()));

  protected lineClass(line: string): string {
    return LINE_LOOKS.find(([start]) => line.startsWith(start))?.[1] ?? 'text-muted';
  }
}
