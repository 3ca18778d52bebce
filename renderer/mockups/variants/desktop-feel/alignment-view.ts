/*
 * Draws a reference sequence with the built-in reads listed below it. The sequence, the reads and
 * the mismatch rule come from the sandbox data, and the view adds the colours. Bases of the
 * reference are coloured by letter, while those of a read stay muted unless the mismatch rule
 * picks them out. Nothing here can be changed by the user, so the view holds no state.
 */
import { Component } from '@angular/core';
import { OwnPalette } from '../../parts/own-palette';
import { FileTypeBadge } from './file-type-badge';
import { BAM_READS, isMismatch, REFERENCE_SEQUENCE } from './sandbox-files';

@Component({
  selector: 'app-sandbox-alignment-view',
  imports: [FileTypeBadge, OwnPalette],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <header class="panel px-4 py-3">
      <h2 class="flex items-center gap-2 text-section"><app-file-type-badge type="bam" />Binary Sequence Alignment</h2>
      <p class="text-xs text-muted">
        Simulated reads near genomic region <span class="font-mono">chr17:43,044,200 - 43,044,300</span>
      </p>
    </header>
    <section class="panel flex flex-col gap-3 px-4 py-3">
      <div class="flex justify-between border-b pb-1 text-xs text-muted">
        <span>43,044,200 bp</span><span>43,044,250 bp</span><span>43,044,300 bp</span>
      </div>
      <h3 class="eyebrow">Reference Sequence (REF)</h3>
      <p
        class="overflow-x-auto rounded-field px-3 py-2 font-mono text-xs font-semibold whitespace-nowrap"
        appOwnPalette="dark"
        tabindex="0"
      >
        <span class="mr-2 text-muted">3':</span>@for (base of reference; track $index) {<span
            [class]="baseColors[base]"
            >{{ base }}</span
          >
        }
      </p>
      <h3 class="eyebrow">Aligned Overlapping Reads</h3>
      <ul class="max-h-80 overflow-y-auto font-mono text-xs">
        @for (read of reads; track read.name) {
          <li class="flex items-center gap-2 border-b py-1 last:border-0">
            <span class="w-20 shrink-0 truncate text-muted" [title]="read.name">{{ read.name }}</span>
            @if (read.strand === '+') {
              <span class="text-primary" title="Forward strand">→</span>
            } @else {
              <span class="text-likely-pathogenic" title="Reverse strand">←</span>
            }
            <span class="min-w-0 overflow-hidden whitespace-nowrap text-muted">
              @for (base of read.sequence; track $index) {<span
                  [class]="isMismatch($index, read) ? 'font-extrabold text-error underline' : ''"
                  >{{ base }}</span
                >}
            </span>
          </li>
        }
      </ul>
      <div class="flex flex-wrap items-center gap-x-4 gap-y-2 text-xs text-muted">
        @for (base of ['A', 'C', 'G', 'T']; track base) {
          <span class="tag size-5 justify-center px-0 font-mono font-bold" [class]="baseColors[base]">{{ base }}</span>
        }
        <span><span class="font-mono font-extrabold text-error underline">X</span> Mismatch vs Reference Sequence</span>
      </div>
    </section>
  `,
})
export class AlignmentView {
  /**
   * The row scrolls sideways, and its tabindex lets the keyboard reach it. Bases are tracked by
   * index because the letters repeat.
   */
  protected readonly reference = REFERENCE_SEQUENCE;
  /**
   * Tracked by name, so names must be unique. Rows all begin at the left edge: a read's start
   * plays no part in the drawing.
   */
  protected readonly reads = BAM_READS;
  /**
   * A template reaches only members of its component, so the imported function is held in a field.
   * The index it gets counts from the read's first base.
   */
  protected readonly isMismatch = isMismatch;
  /**
   * Used by the reference and by the legend, which lists the same four letters. Partial admits
   * that a lookup may find nothing, in which case the base gets no colour class. T shares its
   * colour with mismatches, which are told apart by underline and weight.
   */
  protected readonly baseColors: Partial<Record<string, string>> = {
    A: 'text-success',
    C: 'text-primary',
    G: 'text-warning',
    T: 'text-error',
  };
}
