import { Component, computed, input } from '@angular/core';
import { type CnvAxis, type Interval, touching } from './cnv-view';
import type { GeneModel } from './gene-model';

const ROWS = 3;
const PIXELS_PER_LETTER = 7.5;

/** The transcripts of the view, in staggered rows. */
@Component({
  selector: 'g[appCnvGeneTrack]',
  template: `
    @for (gene of visibleGenes(); track gene.model) {
      <svg:g [attr.transform]="'translate(0 ' + gene.y + ')'">
        <svg:title>{{ gene.model.name }}</svg:title>
        @if (gene.isLabelled) {
          <svg:text class="fill-base-content font-semibold" y="-4" [attr.x]="gene.labelX">
            {{ gene.model.name }}
          </svg:text>
        }
        <svg:path class="stroke-line-strong" [attr.d]="gene.introns" />
        @for (utr of gene.utrs; track $index) {
          <svg:rect class="fill-base-100 stroke-bar" y="2" height="6" [attr.x]="utr.x" [attr.width]="utr.width">
            <svg:title>{{ utr.title }}</svg:title>
          </svg:rect>
        }
        @for (exon of gene.exons; track exon.title) {
          <svg:rect class="fill-bar" height="10" [attr.x]="exon.x" [attr.width]="exon.width">
            <svg:title>{{ exon.title }}</svg:title>
          </svg:rect>
        }
      </svg:g>
    }
  `,
})
export class CnvGeneTrack {
  readonly genes = input.required<readonly GeneModel[]>();
  readonly axis = input.required<CnvAxis>();

  protected readonly visibleGenes = computed(() => {
    const axis = this.axis();
    const { view } = axis;
    const box = ({ start, end }: Interval, leastWidth: number, title: string) => {
      const x = axis.genomicToPixel(start);
      return { x, width: Math.max(leastWidth, axis.genomicToPixel(end) - x), title };
    };
    const labelEnds: number[] = [];
    return touching(this.genes(), view).map((model, index) => {
      const row = index % ROWS;
      const labelX = Math.max(2, axis.genomicToPixel(model.start));
      // Names printed over each other can both not be read. The later one stays as the gene's tooltip.
      const isLabelled = labelX >= (labelEnds[row] ?? 0);
      if (isLabelled) labelEnds[row] = labelX + (model.name.length + 1) * PIXELS_PER_LETTER;
      return {
        model,
        y: 20 + row * 25,
        labelX,
        isLabelled,
        introns: touching(model.introns, view)
          .map(({ start, end }) => `M${axis.genomicToPixel(start)} 5H${axis.genomicToPixel(end)}`)
          .join(''),
        utrs: [
          ...touching(model.utr5, view).map((utr) => box(utr, 1, "5' UTR")),
          ...touching(model.utr3, view).map((utr) => box(utr, 1, "3' UTR")),
        ],
        exons: touching(model.exons, view).map((exon) => box(exon, 1.5, `Exon ${exon.number}`)),
      };
    });
  });
}
