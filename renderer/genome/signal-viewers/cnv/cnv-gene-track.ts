/*
 * Draws the gene models that touch the view, with introns as lines and exons and untranslated
 * parts as boxes. One computed value turns the models into finished pixel geometry, so the
 * template merely places it, and a new axis or gene list rebuilds the whole. Names are laid out in
 * the same pass, each row remembering where its last name ended.
 */
import { Component, computed, input } from '@angular/core';
import { type CnvAxis, type Interval, touching } from './cnv-view';
import type { GeneModel } from './gene-model';

const ROWS = 3;
/**
 * An estimate, as the text is not measured: a name of four letters counts as 30 pixels.
 */
const PIXELS_PER_LETTER = 7.5;
/** The exons of a narrower gene run together. As one path they spare a wide view thousands of elements. */
const NARROWEST_DETAILED_GENE = 24;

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
        <svg:path class="fill-bar" [attr.d]="gene.outline" />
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
  /**
   * The order matters: rows are dealt out by index, and a name gives way to those earlier in the
   * list.
   */
  readonly genes = input.required<readonly GeneModel[]>();
  readonly axis = input.required<CnvAxis>();

  protected readonly visibleGenes = computed(() => {
    const axis = this.axis();
    const { view } = axis;
    // The least width keeps a short feature visible: an exon that covers 0.2 pixels is drawn 1.5
    // wide.
    const box = ({ start, end }: Interval, leastWidth: number, title: string) => {
      const x = axis.genomicToPixel(start);
      return { x, width: Math.max(leastWidth, axis.genomicToPixel(end) - x), title };
    };
    const labelEnds: number[] = [];
    // The index counts the genes in view, so a gene can change its row when one before it leaves.
    return touching(this.genes(), view).map((model, index) => {
      const row = index % ROWS;
      const [left, right] = [axis.genomicToPixel(model.start), axis.genomicToPixel(model.end)];
      // A name gives way to the one before it. Pushed off its gene, it stays only as the tooltip.
      const free = labelEnds[row] ?? 0;
      // A gene that begins left of the view has its name at 2, inside the drawing, unless the row
      // is taken further than that.
      const labelX = Math.max(2, left, free);
      const isLabelled = free <= right;
      // A name of four letters at 10 keeps the row until 10 + 30 + 4 = 44. A dropped name reserves
      // nothing.
      if (isLabelled) labelEnds[row] = labelX + model.name.length * PIXELS_PER_LETTER + 4;

      const utrs = [
        ...touching(model.utr5, view).map((utr) => box(utr, 1, "5' UTR")),
        ...touching(model.utr3, view).map((utr) => box(utr, 1, model.exons.length > 0 ? "3' UTR" : 'Noncoding exon')),
      ];
      const exons = touching(model.exons, view).map((exon) => box(exon, 1.5, `Exon ${exon.number}`));
      // Measured over the whole gene, including what lies outside the view.
      const isDetailed = right - left >= NARROWEST_DETAILED_GENE;
      return {
        model,
        y: 20 + row * 25,
        labelX,
        isLabelled,
        introns: touching(model.introns, view)
          .map(({ start, end }) => `M${axis.genomicToPixel(start)} 5H${axis.genomicToPixel(end)}`)
          .join(''),
        utrs: isDetailed ? utrs : [],
        exons: isDetailed ? exons : [],
        outline: isDetailed ? '' : pathOf(utrs, 2, 6) + pathOf(exons, 0, 10),
      };
    });
  });
}

/**
 * Each box becomes a closed piece of one path: x 3, width 1.5, y 0 and height 10 give "M3.0
 * 0v10h1.5V0z".
 */
function pathOf(boxes: readonly { x: number; width: number }[], y: number, height: number): string {
  return boxes.map(({ x, width }) => `M${x.toFixed(1)} ${y}v${height}h${width.toFixed(1)}V${y}z`).join('');
}
