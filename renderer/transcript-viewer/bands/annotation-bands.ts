/*
 * Draws the annotation bands of a transcript as SVG, one below the other as the layout places
 * them. Loaded data is in genomic positions or transcript columns; the computed values here turn
 * it into pixels through the view, which knows the column of a position, and the axis, which knows
 * the x of a column. Since they are signals, an edit, a scroll or a zoom moves the marks without a
 * new load of variants or proteins. Clicks are handed on to the parent, and a band with a message
 * draws no marks.
 */
import { Component, computed, inject, output, type Signal } from '@angular/core';
import type { UniprotFeature } from '#shared/transcript-structure';
import { fittingText } from '../../genome/region-browser/feature-boxes';
import type { ItemClick } from '../../genome/region-browser/selection';
import {
  FREQUENCY_AXIS,
  frequencyMarks,
  SIGNIFICANCE_AXIS,
  type VariantMark,
} from '../../genome/region-browser/variant-marks';
import { VariantTrack } from '../../genome/region-browser/variant-track';
import { viewOf } from '../../genome/region-browser/view-window';
import { BigwigTrack } from '../../genome/track-kit/bigwig-track';
import { ColumnAxis } from '../viewer/column-axis';
import { TranscriptView } from '../viewer/transcript-view';
import { AnnotationData } from './annotation-data';
import { BandLayout, FEATURE_ROW_HEIGHT } from './band-layout';
import { FROM_MOST_SEVERE, marksByPosition, scoreBars } from './band-marks';
import { featureColor } from './feature-placement';
import { ProteinFeatures } from './protein-features';

export interface FeatureClick {
  event: MouseEvent;
  feature: UniprotFeature;
}

/**
 * Labels are matched to lines by index alone, so both lists must keep the same order. A line
 * without a counterpart gets an empty label.
 */
const SIGNIFICANCE_LEVELS = SIGNIFICANCE_AXIS.map((line, index) => ({ ...line, label: FROM_MOST_SEVERE[index] ?? '' }));
/** Without that of the rarest, which the band has no room for. */
const FREQUENCY_TICKS = FREQUENCY_AXIS.slice(0, -1);
/** In pixels, of its bar in view. */
const LEAST_ROOM_FOR_NAME = 20;

/** Known variants, protein features and conservation, on the columns of the transcript. */
@Component({
  selector: 'g[appAnnotationBands]',
  imports: [BigwigTrack, VariantTrack],
  template: `
    @for (band of layout.bands(); track band.name) {
      <svg:g data-row [attr.data-track]="band.name" [attr.transform]="'translate(0 ' + band.y + ')'">
        @if ($index > 0) {
          <svg:path class="stroke-line" [attr.d]="'M' + axis.left() + ' 0H' + axis.right()" />
        }
        @if (band.height > 0 && !band.message) {
          @switch (band.name) {
            @case ('uniprot') {
              @for (bar of features(); track $index) {
                <svg:g
                  data-item
                  role="img"
                  class="group cursor-pointer"
                  [attr.aria-label]="bar.feature.type"
                  [attr.transform]="'translate(0 ' + bar.y + ')'"
                  (click)="featurePicked.emit({ event: $event, feature: bar.feature })"
                >
                  <svg:rect
                    rx="3"
                    height="20"
                    class="opacity-80 group-hover:opacity-100"
                    [style.fill]="bar.color"
                    [attr.x]="bar.x"
                    [attr.width]="bar.width"
                  />
                  <svg:text
                    y="14"
                    text-anchor="middle"
                    class="fill-white stroke-black/50 stroke-2 text-2xs font-medium [paint-order:stroke]"
                    [attr.x]="bar.nameX"
                    [textContent]="bar.name"
                  />
                </svg:g>
              }
            }
            @case ('phylop') {
              <svg:g
                appBigwigTrack
                [data]="scores()"
                [viewStart]="0"
                [scaleX]="1"
                [barWidth]="axis.zoomLevel()"
                [drawingWidth]="axis.viewportWidth()"
                [labelOffsetX]="axis.left()"
              />
            }
            @default {
              @let variants = variantBands[band.name];
              <svg:g
                appVariantTrack
                [attr.transform]="'translate(' + axis.left() + ')'"
                [type]="variants.type"
                [axis]="variants.axis"
                [marks]="variants.marks()"
                [view]="wholeView()"
                [shift]="axis.shift()"
                (picked)="positionPicked.emit($event)"
              />
            }
          }
        }
      </svg:g>
    }
  `,
})
export class AnnotationBands {
  private readonly view = inject(TranscriptView);
  private readonly data = inject(AnnotationData);
  private readonly proteinFeatures = inject(ProteinFeatures);
  protected readonly axis = inject(ColumnAxis);
  protected readonly layout = inject(BandLayout);

  readonly positionPicked = output<ItemClick>();
  readonly featurePicked = output<FeatureClick>();

  /**
   * One unit per pixel, from 0 to the width of the drawing, because the marks already carry an x
   * in pixels. The conservation track gets a start of 0 and a scale of 1 for the same reason.
   */
  protected readonly wholeView = computed(() => {
    const width = this.axis.viewportWidth();
    return viewOf({ start: 0, end: width }, width);
  });

  /**
   * The keys are names of bands: the template's default case looks them up by `band.name`, so a
   * new band needs either an entry here or a case of its own. Until a load has answered, its value
   * is undefined and the marks are an empty list.
   */
  protected readonly variantBands = {
    clinvar: {
      type: 'Clinical Variant',
      axis: SIGNIFICANCE_LEVELS,
      marks: this.marksInView(() => marksByPosition(this.data.clinvar.value()?.regions ?? [])),
    },
    frequency: {
      type: 'Known Variant',
      axis: FREQUENCY_TICKS,
      marks: this.marksInView(() => frequencyMarks(this.data.frequencies.value()?.regions ?? [])),
    },
  } as const;

  protected readonly features = computed(() => {
    const { start, end } = this.axis.visibleRange();
    // A feature's `end` is its last column, while the `end` of the visible range is the first
    // column past it, hence `>=` on one side and `<` on the other. A feature on columns 3 to 5
    // still counts when the view starts at 5.
    return this.proteinFeatures
      .placed()
      .filter((one) => one.end >= start && one.start < end)
      .map(({ feature, row, ...columns }) => {
        // One past the last column, so that a feature on a single column is as wide as that column
        // and not 0.
        const [x, right] = [this.axis.x(columns.start), this.axis.x(columns.end + 1)];
        // The name is centred on the part in view, not on the whole bar. With edges at 0 and 800,
        // a bar from -300 to 100 has 100 pixels of room and its name at 50, where its true middle,
        // -100, would be out of sight.
        const [seenFrom, seenTo] = [Math.max(x, this.axis.left()), Math.min(right, this.axis.right())];
        const room = seenTo - seenFrom;
        return {
          feature,
          x,
          width: right - x,
          y: row * FEATURE_ROW_HEIGHT + 4,
          color: featureColor(feature),
          name: room > LEAST_ROOM_FOR_NAME ? fittingText(feature.type ?? '', room) : '',
          nameX: (seenFrom + seenTo) / 2,
        };
      });
  });

  protected readonly scores = computed(() => {
    // The range in view now, whereas the loaded scores follow only once it has settled. Scores
    // that are already there are thus placed anew during a scroll.
    const range = this.axis.visibleGenomicRange();
    if (!range) return [];
    return scoreBars(this.data.scores(), range, (position) => {
      const column = this.view.columnOf(position);
      // A position may have lost its column in an edit, or its column may be hidden. Either way it
      // has no place to be drawn.
      if (column === undefined || this.axis.shown().isHidden(column)) return undefined;
      return { start: this.axis.x(column), end: this.axis.x(column + 1) };
    });
  });

  /** Those whose position has a column that takes room there. */
  private marksInView(marks: () => VariantMark[]): Signal<VariantMark[]> {
    // Three steps, so that each change repeats only what depends on it: reading the marks when
    // data arrives, finding their columns when the transcript changes, and filtering and placing
    // them when the view moves.
    const all = computed(marks);
    const placed = computed(() =>
      all().flatMap((mark) => {
        const column = this.view.columnOf(mark.pos);
        // Compared with `undefined`, since 0 is a valid column. Marks without one drop out here.
        return column === undefined ? [] : { mark, column };
      }),
    );
    return computed(() => {
      const { start, end } = this.axis.visibleRange();
      // The mark goes to the middle of its column: with a zoom of 10, a column at x = 60 puts it
      // at 65.
      return placed()
        .filter(({ column }) => column >= start && column < end && !this.axis.shown().isHidden(column))
        .map(({ mark, column }) => ({ ...mark, x: this.axis.x(column) + this.axis.zoomLevel() / 2 }));
    });
  }
}
