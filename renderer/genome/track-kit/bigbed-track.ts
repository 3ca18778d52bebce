/*
 * Reads the features of the visible region, packs them into rows and draws them as clickable
 * blocks. The region and address give a subject and a window; the answer passes through
 * `rawFeatures`, which bridges the gap between two reads, then through `packed`, and ends in
 * `blocks` and the row count. The header is loaded apart from the features and only refines how
 * their columns are split and named. The row count is emitted so that a parent can make room for
 * the rows.
 */
import { Component, computed, inject, input, linkedSignal, output, resource } from '@angular/core';
import { outputFromObservable, toObservable } from '@angular/core/rxjs-interop';
import { inTurn } from '#shared/in-turn';
import { type BigBedTrackFeature, packBigBedRows, parseBigBedFeature } from './bigbed-features';
import { type BigBedRawFeature, BigwigService } from './bigwig-service';
import { trackColor } from './color-ranges';

/**
 * The event has already been stopped from bubbling when this is emitted, so a click handler on a
 * surrounding element does not get the same click.
 */
export interface BigBedFeatureClick {
  feature: BigBedTrackFeature;
  event: MouseEvent;
}

/** Until the file's header is known. */
const USUAL_FIELD_COUNT = 9;
/** Blocks are cut this far outside the drawing, so that a long one has its name in sight. */
const OVERHANG = 4;
/**
 * Pixels allowed for each letter of a label: a block 100 wide has room for 15.
 */
const LETTER_WIDTH = 6.3;

/** The features of a BigBed file in rows. It reads the file itself: `<svg:g appBigbedTrack [url]="url" … />`. */
@Component({
  selector: 'g[appBigbedTrack]',
  template: `
    <svg:text x="4" y="-5" class="fill-base-content text-2xs font-semibold">{{ title() }}</svg:text>
    @if (message(); as message) {
      <svg:text y="16" text-anchor="middle" class="fill-muted text-xs" [attr.x]="drawingWidth() / 2">
        {{ message }}
      </svg:text>
    }
    @for (block of blocks(); track $index) {
      @let feature = block.feature;
      @let isHollow = feature.displayStyle === 0;
      <svg:rect
        data-item
        rx="2"
        stroke-width="2"
        class="cursor-pointer hover:opacity-75"
        [attr.x]="block.x"
        [attr.y]="block.y"
        [attr.width]="block.width"
        [attr.height]="rowHeight() - 4"
        [attr.fill]="isHollow ? 'var(--color-white)' : feature.color"
        [attr.stroke]="isHollow ? feature.color : null"
        (click)="$event.stopPropagation(); featureClick.emit({ feature, event: $event })"
      >
        <svg:title>{{ feature.name || feature.start + 1 + '-' + feature.end }}</svg:title>
      </svg:rect>
      @if (block.label) {
        <svg:text
          font-size="9"
          text-anchor="middle"
          dominant-baseline="central"
          class="pointer-events-none fill-black"
          [attr.x]="block.x + block.width / 2"
          [attr.y]="block.y + rowHeight() / 2 - 2"
        >
          {{ block.label }}
        </svg:text>
      }
    }
  `,
})
export class BigbedTrack {
  readonly url = input.required<string>();
  readonly chr = input.required<string>();
  readonly regionStart = input.required<number>();
  readonly regionEnd = input.required<number>();
  readonly viewStart = input.required<number>();
  readonly scaleX = input.required<number>();
  readonly drawingWidth = input.required<number>();
  readonly title = input('');
  readonly rowHeight = input(20);
  readonly defaultColor = input(trackColor('indigo'));
  /** The widest window that is read, in bases. */
  readonly maxRegionSize = input(10_000_000);
  /** In place of the names that the file gives its extra columns. */
  readonly extraColumnNames = input<readonly string[]>([]);
  readonly featureClick = output<BigBedFeatureClick>();

  private readonly files = inject(BigwigService);
  /**
   * Belongs to this track, whose reads take turns in it.
   */
  private readonly inTurn = inTurn();

  /**
   * A window of exactly the maximum size is still read.
   */
  private readonly isTooWide = computed(() => this.regionEnd() - this.regionStart() > this.maxRegionSize());
  /** Empty while nothing is to be read. What was read for one subject is never shown for another. */
  private readonly subject = computed(() =>
    this.url() && this.chr() && !this.isTooWide() ? `${this.chr()} ${this.url()}` : '',
  );

  /**
   * The window is widened to whole bases: 100.4 to 200.2 is read as 100 to 201, so bases that are
   * partly in view are covered. While `params` is undefined the resource stays idle and has no
   * value.
   */
  private readonly read = resource({
    params: () =>
      this.subject()
        ? { url: this.url(), chr: this.chr(), start: Math.floor(this.regionStart()), end: Math.ceil(this.regionEnd()) }
        : undefined,
    // A pan changes the window at every step: of those that wait for a running read, only the newest is read.
    loader: ({ params: { url, chr, start, end }, abortSignal }) =>
      this.inTurn(async () => {
        // The resource aborts a load as soon as its params change. An outdated window that gets
        // its turn ends here without a request, and its empty list is not shown, because the
        // result of an aborted load is dropped.
        if (abortSignal.aborted) return [];
        const features = await this.files.getBigBedFeatures(url, chr, start, end);
        console.debug(`[BigbedTrack] ${features.length} features in ${chr}:${start}-${end}`);
        return features;
      }),
  });

  /**
   * Not asked for while the file has a known problem. `problemOf` is reactive, so the header is
   * requested again once a successful read has cleared the problem.
   */
  private readonly header = resource({
    params: () => (this.url() && !this.files.problemOf(this.url()) ? this.url() : undefined),
    loader: ({ params: url }) => this.files.getBigBedHeaderInfo(url),
  });

  /**
   * After a pan the resource has no value until the new answer comes. Until then the old features
   * stay if chromosome and address are the same, and give way to an empty list if not. An empty
   * answer is still an answer and does clear them.
   */
  private readonly rawFeatures = linkedSignal({
    source: () => ({ subject: this.subject(), answer: this.read.value() }),
    computation: ({ subject, answer }, previous): readonly BigBedRawFeature[] =>
      answer ?? (previous?.source.subject === subject ? previous.value : []),
  });

  /**
   * Until the header arrives, rows are split by the usual column count and extra columns are
   * labelled by number, then parsed again. View start and scale are not read here, so a pan moves
   * the blocks without packing them anew.
   */
  private readonly packed = computed(() => {
    const { definedFieldCount = USUAL_FIELD_COUNT, extraFieldNames = [] } = this.header.value() ?? {};
    const extraNames = this.extraColumnNames().length > 0 ? this.extraColumnNames() : extraFieldNames;
    return packBigBedRows(
      this.rawFeatures().map((raw) => parseBigBedFeature(raw, { definedFieldCount, extraNames }, this.defaultColor())),
    );
  });

  /**
   * The highest row index plus one, or 0 without features. The inner computed compares by value,
   * so new features that need as many rows as before emit nothing.
   */
  readonly rowCountChange = outputFromObservable(
    toObservable(computed(() => this.packed().reduce((count, { row }) => Math.max(count, row + 1), 0))),
  );

  /**
   * A problem with the file takes precedence over the hint to zoom in.
   */
  protected readonly message = computed(() => {
    const zoomIn = this.isTooWide() ? `Zoom in to see ${this.title() || 'BigBed'} track` : undefined;
    return this.files.problemOf(this.url()) ?? zoomIn;
  });

  protected readonly blocks = computed(() => {
    // The file counts from 0, the drawing from 1.
    const xOf = (offset: number) => (offset + 1 - this.viewStart()) * this.scaleX();
    return this.packed().flatMap(({ feature, row }) => {
      // Example: at a view start of 100 and 10 pixels per base, a feature from 109 to 112 runs
      // from x 100 to 130.
      const x = Math.max(xOf(feature.start), -OVERHANG);
      const right = Math.min(xOf(feature.end), this.drawingWidth() + OVERHANG);
      // True for a block wholly out of sight. Beyond the right edge of a 1000 wide drawing, `x`
      // exceeds 1004 while `right` is held at 1004; on the left, `right` lies below -4.
      if (right < x) return [];
      // Zoomed far out, a feature may be a fraction of a pixel wide; it is still drawn 1 wide.
      const width = Math.max(1, right - x);
      const label = width > 40 ? fitted(feature.name, Math.floor(width / LETTER_WIDTH)) : '';
      return { feature, x, y: row * this.rowHeight() + 1, width, label };
    });
  });
}

/**
 * The ellipsis takes the place of one letter: "Pathogenic" in 6 letters becomes "Patho…". Only
 * blocks wider than 40 are labelled, so `letters` is at least 6 here.
 */
function fitted(name: string, letters: number): string {
  return name.length > letters ? `${name.slice(0, letters - 1)}…` : name;
}
