/*
 * Adds display chips to each column of the input, and derives them again when the input changes.
 * After rendering, the strip is scrolled so that the first changed column stands in the middle.
 */
import { NgTemplateOutlet } from '@angular/common';
import { afterRenderEffect, Component, computed, ElementRef, input, viewChild } from '@angular/core';
import { changeChip, DEMO_COLUMNS, scoreChip, type SpliceStrengthColumn } from './splice-strength';

/** One kind of splice site along two aligned sequences. It computes no scores. */
@Component({
  selector: 'app-maxentscan-splice-strength-sequence',
  imports: [NgTemplateOutlet],
  host: { class: 'block' },
  templateUrl: './maxentscan-splice-strength-sequence.component.html',
})
export class MaxentscanSpliceStrengthSequenceComponent {
  readonly mainTitle = input("Donor (5') Splice Site Analysis");
  readonly subTitle = input('9bp sliding window (3bp exon / 6bp intron).');
  readonly visualizationData = input<readonly SpliceStrengthColumn[]>(DEMO_COLUMNS);

  protected readonly columns = computed(() =>
    this.visualizationData().map((column) => ({
      ...column,
      wtScore: scoreChip(column.wtDonor),
      mutScore: scoreChip(column.mutDonor),
      change: changeChip(column.donorDiff),
    })),
  );

  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');

  constructor() {
    // The strip is wider than the page, and what a variant does to a site stands near it.
    afterRenderEffect(() => {
      const strip = this.strip().nativeElement;
      // The index of a column is used as the index of its `.cell`, so the template must render one
      // such cell per column, in order. Without a changed column the index is -1, which finds no
      // element, and the strip stays where it is.
      const changed = strip.querySelectorAll<HTMLElement>('.cell')[this.columns().findIndex((one) => one.isMutation)];
      // A cell 40 wide at offset 1000 in a strip 400 wide gives 1000 - 180 = 820.
      if (changed) strip.scrollLeft = changed.offsetLeft - (strip.clientWidth - changed.offsetWidth) / 2;
    });
  }

  protected boxLook(nucleotide: string, isMutation: boolean): string {
    if (!isMutation) return 'bg-base-200';
    // A gap in a changed column gets no look of its own.
    return nucleotide === '-' ? '' : 'border-transparent bg-splice-strongest text-white';
  }
}
