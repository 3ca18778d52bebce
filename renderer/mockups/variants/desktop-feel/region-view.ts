/*
 * Shows the same target regions twice, as blocks along a track and as rows of a table. A click on
 * a block or a row hands the region to the shared Sandbox, and the table marks the row whose name
 * equals that of the selected region there. The view itself keeps no selection, so a selection
 * made elsewhere through the Sandbox shows here too.
 */
import { DecimalPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { FileTypeBadge } from './file-type-badge';
import { Sandbox } from './sandbox';
import { BED_FEATURES, getBedPercentLeft, getBedPercentWidth } from './sandbox-files';

@Component({
  selector: 'app-sandbox-region-view',
  imports: [DecimalPipe, FileTypeBadge],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <header class="panel px-4 py-3">
      <h2 class="flex items-center gap-2 text-section"><app-file-type-badge type="bed" />Feature Target Coordinates</h2>
      <p class="text-xs text-muted">Regulatory promoter regions, exons, and transcript elements mapping</p>
    </header>
    <section class="panel overflow-hidden">
      <div class="relative m-4 h-20 overflow-hidden rounded-field border bg-base-200">
        @for (feature of features; track feature.name) {
          <button
            type="button"
            class="absolute top-3 h-8 min-w-[45px] truncate rounded-selector border border-line-strong px-1.5 text-2xs font-medium text-black hover:border-primary"
            [title]="feature.name"
            [style.left.%]="getBedPercentLeft(feature.start)"
            [style.width.%]="getBedPercentWidth(feature.start, feature.end)"
            [style.background-color]="feature.color"
            (click)="sandbox.selectBedFeature(feature)"
          >
            {{ feature.name }}
          </button>
        }
        <div class="absolute inset-x-2 bottom-1 flex justify-between text-2xs text-muted">
          <span>43,000,000 bp</span><span>43,050,000 bp</span><span>43,100,000 bp</span>
        </div>
      </div>
      <div class="overflow-x-auto border-t">
        <table class="list-table dense whitespace-nowrap">
          <thead>
            <tr>
              <th>CHROM</th>
              <th class="text-right">START</th>
              <th class="text-right">END</th>
              <th>FEATURE NAME</th>
              <th class="text-right">SPAN</th>
              <th>STRAND</th>
              <th class="text-right">SCORE</th>
            </tr>
          </thead>
          <tbody>
            @for (feature of features; track feature.name) {
              @let isSelected = feature.name === sandbox.selectedBed()?.name;
              <tr
                class="cursor-pointer"
                [class]="isSelected ? 'bg-selected' : 'hover:bg-base-200'"
                (click)="sandbox.selectBedFeature(feature)"
              >
                <td>{{ feature.chrom }}</td>
                <td class="text-right">{{ feature.start | number }}</td>
                <td class="text-right">{{ feature.end | number }}</td>
                <td>
                  <span
                    class="mr-1.5 inline-block size-3 rounded-xs border border-line-strong align-[-2px]"
                    [style.background-color]="feature.color"
                  ></span
                  ><button type="button" class="font-medium hover:underline" [attr.aria-pressed]="isSelected">
                    {{ feature.name }}
                  </button>
                </td>
                <td class="text-right">{{ feature.end - feature.start }} bp</td>
                <td>{{ feature.strand }}</td>
                <td class="text-right">{{ feature.score }}</td>
              </tr>
            }
          </tbody>
        </table>
      </div>
    </section>
  `,
})
export class RegionView {
  /**
   * The button in a row has no handler of its own: its click, also when it comes from the
   * keyboard, bubbles up to the row, which selects the region. Stopping that event would leave the
   * keyboard without a way to select from the table.
   */
  protected readonly sandbox = inject(Sandbox);
  /**
   * Names act as tracking keys in both loops and decide which row is marked, so two regions with
   * one name would be marked together. The span is end minus start, 25000 bp for the first region.
   */
  protected readonly features = BED_FEATURES;
  /**
   * Gives the left edge in percent of the track: a start of 43,030,000 lies at 30%. The three
   * labels under the track are fixed text, so they must be changed along with the track's bounds.
   */
  protected readonly getBedPercentLeft = getBedPercentLeft;
  /**
   * The block's class also sets a least width of 45 pixels, so on a narrow screen a block can be
   * wider than this percentage says.
   */
  protected readonly getBedPercentWidth = getBedPercentWidth;
}
