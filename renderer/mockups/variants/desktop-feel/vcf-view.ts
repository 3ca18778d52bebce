/*
 * Gives the VCF table's template the shared Sandbox, fixed summary figures and a text colour for
 * each clinical significance.
 */
import { DecimalPipe, PercentPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { FileTypeBadge } from './file-type-badge';
import { Sandbox } from './sandbox';

@Component({
  selector: 'app-sandbox-vcf-view',
  imports: [DecimalPipe, FileTypeBadge, PercentPipe],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './vcf-view.component.html',
})
export class VcfView {
  protected readonly sandbox = inject(Sandbox);
  /** Of the whole file, whatever is filtered. */
  protected readonly figures = [
    { label: 'Total Variants', value: '6 Tracks' },
    { label: 'Pass Rate', value: '83.3%' },
    { label: 'High Impact', value: '2 Genes' },
  ];

  /**
   * Case matters and the first match wins: "Likely Pathogenic" gives text-pathogenic, "Likely
   * Benign" text-benign. Text that matches none gets no class.
   */
  protected clinVarColor(significance: string): string {
    if (significance.includes('Pathogenic')) return 'text-pathogenic';
    if (significance.includes('Benign')) return 'text-benign';
    return significance.includes('Uncertain') ? 'text-uncertain' : '';
  }
}
