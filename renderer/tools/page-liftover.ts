/*
 * Converts a batch of coordinates from one genome build to the other and shapes the answer into a
 * table. `submit` stores the lines together with the direction chosen at that moment, and the
 * stored value drives the request. The table takes its builds from the answer, so choosing another
 * direction does not relabel the rows already shown.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import type { GenomeBuild } from '#shared/local-import';
import { ApiService } from '../frame/api/api-service';
import { SeoTagsService } from '../frame/browser/seo-tags-service';
import { InlineError } from '../frame/loading/inline-error';
import { Page } from '../frame/widgets/page';
import { ScreenState } from '../frame/widgets/screen-state';
import { Section } from '../frame/widgets/section';
import { BatchForm } from './batch-form';
import { withConversionFailure } from './conversion-failure';
import { liftoverCell } from './liftover-cell';

interface Direction {
  from: GenomeBuild;
  dest: GenomeBuild;
}

const DIRECTIONS: Direction[] = [
  { from: 'hg19', dest: 'hg38' },
  { from: 'hg38', dest: 'hg19' },
];

@Component({
  selector: 'app-page-liftover',
  imports: [BatchForm, InlineError, Page, RouterLink, ScreenState, Section],
  templateUrl: './page-liftover.component.html',
})
export class PageLiftoverComponent {
  private readonly api = inject(ApiService);

  protected readonly directions = DIRECTIONS;
  protected readonly direction = signal(DIRECTIONS[0]);
  private readonly submitted = signal<(Direction & { lines: string[] }) | undefined>(undefined);

  /**
   * Nothing is sent before the first submission. A new one cancels the running request, so a late
   * answer cannot replace a newer one.
   */
  protected readonly answer = rxResource({
    params: this.submitted,
    stream: ({ params: { lines, from, dest } }) =>
      this.api.liftoverMultiple(lines, from, dest).pipe(withConversionFailure()),
  });
  protected readonly table = computed(() => {
    // Reading the value of a failed resource throws, so this has to be asked first.
    if (!this.answer.hasValue()) return undefined;
    const { from, dest, entries } = this.answer.value();
    // Each place is paired with its own build: from hg19 to hg38, the first cell is made for hg19
    // and the second for hg38.
    const rows = entries.map((entry) => ({
      query: entry.query,
      note: entry.note,
      cells: [liftoverCell(entry, entry.source, from), liftoverCell(entry, entry.target, dest)],
    }));
    return { from, dest, rows };
  });

  constructor() {
    const seo = inject(SeoTagsService);
    seo.setTitle('Liftover Tool for Genomic Data: Seamless Conversion between hg19 and hg38');
    seo.setDescription(
      'Convert genomic coordinates between hg19 and hg38 with our liftover tool. Batch processing & HGVS support available',
    );
  }

  protected submit(lines: string[]): void {
    const direction = this.direction();
    // The object is new each time, so submitting the same lines again sends another request.
    if (direction) this.submitted.set({ lines, ...direction });
  }
}
