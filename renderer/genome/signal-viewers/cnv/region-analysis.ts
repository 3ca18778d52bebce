/*
 * Shows the details of a brushed region from four inputs: the brush, the sample tracks, the genes
 * and the selected sample. Computed signals derive the facts, the gene list and one table row per
 * track, so a change of the brush updates them together. The selection only marks a row and enters
 * no calculation.
 */
import { Component, computed, input } from '@angular/core';
import type { GenomicRange } from '#shared/genome-records';
import { Mark } from '../../../frame/genetics/mark';
import type { ComparedSample } from '../compared-samples';
import { touching } from './cnv-view';
import { coverageText, type GeneModel } from './gene-model';
import { brushStats, type Log2Segment, meanText } from './log2-segments';

export interface CnvSampleTrack extends ComparedSample {
  /**
   * Averaged over the segments that touch the brush, each with the same weight whatever its
   * length.
   */
  data: readonly Log2Segment[];
  /**
   * When set, the row's mean gets no gain or loss colour and no plus sign.
   */
  isNoRatio?: boolean;
}

/** What a brushed region holds: its genes, and the mean ratio of each sample. */
@Component({
  selector: 'app-cnv-region-analysis',
  imports: [Mark],
  template: `
    <dl class="facts grid-cols-2 px-4 py-3">
      @for (fact of facts(); track fact.label) {
        <div [class]="fact.place">
          <dt>{{ fact.label }}</dt>
          <dd>{{ fact.text }}</dd>
        </div>
      }
    </dl>
    @if (brushedGeneDetails().length > 0) {
      <h3 class="border-t px-4 pt-2 text-label text-muted">Genes in Brush</h3>
      <ul tabindex="0" class="max-h-40 overflow-y-auto px-4 pt-1 pb-2">
        @for (gene of brushedGeneDetails(); track $index) {
          <li class="flex justify-between gap-3" [title]="gene.coverage">
            <app-mark kind="gene" class="shrink-0" [value]="gene.name" />
            <span class="truncate text-muted">{{ gene.coverage }}</span>
          </li>
        }
      </ul>
    }
    <table class="list-table dense border-t">
      <thead>
        <tr>
          <th class="w-0">Color</th>
          <th class="w-0 text-right">Mean Log2</th>
          <th>Sample Name</th>
        </tr>
      </thead>
      <tbody>
        @for (row of currentBrushStats(); track row.publicId) {
          @let mean = row.isNoRatio ? 0 : (row.meanLog2 ?? 0);
          <tr [class.bg-selected]="row.publicId === selectedId()">
            <td><span class="block size-2.5 rounded-full" [style.background]="row.color"></span></td>
            <td class="text-right font-semibold" [class.text-error]="mean < -0.2" [class.text-success]="mean > 0.2">
              {{ meanText(row.meanLog2, row.isNoRatio) }}
            </td>
            <td class="max-w-0 truncate" [title]="row.name">{{ row.name }}</td>
          </tr>
        }
      </tbody>
    </table>
  `,
})
export class RegionAnalysis {
  readonly brush = input.required<GenomicRange>();
  readonly tracks = input.required<readonly CnvSampleTrack[]>();
  readonly genes = input.required<readonly GeneModel[]>();
  /**
   * With null no row is highlighted.
   */
  readonly selectedId = input.required<string | null>();

  /**
   * A template reaches only members of its class, so the imported function is held here.
   */
  protected readonly meanText = meanText;
  /**
   * Each row keeps its track's fields, such as name and colour, and gains `bucketCount` and
   * `meanLog2`. The mean is null where no segment touches the brush, which prints as a dash and
   * stays uncoloured.
   */
  protected readonly currentBrushStats = computed(() =>
    this.tracks().map((track) => ({ ...track, ...brushStats(track.data, this.brush()) })),
  );
  /**
   * Labels must differ, as the template tracks facts by them. Positions are rounded down to whole
   * bases. The bucket count is that of the first track, or 0 without tracks; other samples may
   * have a different one.
   */
  protected readonly facts = computed(() => [
    { label: 'Chr', text: this.brush().chr },
    { label: 'Start', text: Math.floor(this.brush().start).toLocaleString() },
    { label: 'End', text: Math.floor(this.brush().end).toLocaleString() },
    { label: 'Buckets', text: this.currentBrushStats()[0]?.bucketCount ?? 0, place: 'col-start-2 row-start-1' },
  ]);
  /**
   * A gene counts as soon as it touches the brush, and its coverage text tells how much of it lies
   * inside. Names can repeat, so the template tracks these by index.
   */
  protected readonly brushedGeneDetails = computed(() =>
    touching(this.genes(), this.brush()).map((gene) => ({
      name: gene.name,
      coverage: coverageText(gene, this.brush()),
    })),
  );
}
