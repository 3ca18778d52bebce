/*
 * Draws one chromosome as a bar on a canvas 1000 units wide, with its bands as polygons and one
 * region laid over them. The name selects the bands, the end of the last band gives the length,
 * and bands and region are both scaled by that length. All of it is computed from the inputs, so a
 * change of name or region redraws what depends on it.
 */
import { Component, computed, input } from '@angular/core';
import { randomElementId } from '../../frame/widgets/random-element-id';
import { bandsOf, type Cytoband } from './cytobands';

export interface HighlightRegion {
  /**
   * Both are positions in bases, on the same scale as the band table.
   */
  start: number;
  end: number;
  /** "loss" is drawn red, all else blue. */
  type?: string;
  /**
   * Drawn when `showLabelTag` is set, in a tag that stays 100 units wide whatever the text.
   */
  label?: string;
}

/**
 * The template writes this width out in its viewBox and rectangles, so they change together.
 */
const WIDTH = 1000;

/** One chromosome of hg38 with its bands, and a region marked on it. */
@Component({
  selector: 'app-ideogram-horizontal',
  host: { class: 'block select-none' },
  template: `
    <svg role="img" width="100%" height="60" viewBox="0 0 1000 60" [attr.aria-label]="'Chromosome ' + chromosomeName()">
      <clipPath [id]="bodyId"><rect y="10" width="1000" height="40" rx="20" /></clipPath>
      <g [attr.clip-path]="'url(#' + bodyId + ')'">
        <rect y="10" width="1000" height="40" class="fill-band-gneg" />
        @for (band of shapes(); track $index) {
          <polygon [attr.points]="band.points" [style.fill]="band.fill">
            <title>{{ band.title }}</title>
          </polygon>
        }
      </g>
      <rect x="0.5" y="10.5" width="999" height="39" rx="20" class="fill-none stroke-band-outline" />

      @let region = highlight();
      <g
        text-anchor="middle"
        class="pointer-events-none fill-current"
        [class]="highlightRegion().type === 'loss' ? 'text-region-loss' : 'text-region'"
        [attr.transform]="'translate(' + region.x + ')'"
      >
        <rect y="6" height="48" rx="4" fill-opacity="0.4" class="stroke-current stroke-2" [attr.width]="region.width" />
        @if (showLabelTag()) {
          <rect width="100" height="20" rx="4" [attr.x]="region.width / 2 - 50" />
          <text y="14" class="fill-white text-2xs font-bold" [attr.x]="region.width / 2">
            {{ highlightRegion().label }}
          </text>
        }
        @if (showCoordinatesText()) {
          <text
            y="58"
            paint-order="stroke"
            class="fill-muted stroke-base-100 stroke-3 font-mono text-2xs"
            [attr.x]="region.width / 2"
          >
            {{ region.coordinates }}
          </text>
        }
      </g>
    </svg>
  `,
})
export class IdeogramHorizontalComponent {
  readonly chromosomeName = input.required<string>();
  readonly highlightRegion = input.required<HighlightRegion>();
  readonly showLabelTag = input(false);
  readonly showCoordinatesText = input(false);

  /**
   * `url(#…)` is looked up in the whole document, so two ideograms on one page need different ids.
   */
  protected readonly bodyId = randomElementId();

  private readonly bands = computed(() => bandsOf(this.chromosomeName()));
  /**
   * A name without bands gives 1, which keeps the division in `mapPos` finite.
   */
  private readonly totalLength = computed(() => this.bands().at(-1)?.chromEnd ?? 1);

  protected readonly shapes = computed(() =>
    this.bands().map((band) => ({
      points: this.outline(band),
      fill: `var(--color-band-${band.gieStain})`,
      title: `${band.name} (${band.gieStain})`,
    })),
  );

  protected readonly highlight = computed(() => {
    const { start, end } = this.highlightRegion();
    // One decimal of a megabase: 7,668,421 to 7,687,490 reads "7.7-7.7Mb".
    const coordinates = `${(start / 1e6).toFixed(1)}-${(end / 1e6).toFixed(1)}Mb`;
    return { x: this.mapPos(start), width: this.mapWidth(start, end), coordinates };
  });

  private mapPos(position: number): number {
    return (position / this.totalLength()) * WIDTH;
  }

  /**
   * Without the minimum, 1,000 bases of chromosome 1 would be 0.004 units wide and could not be
   * seen.
   */
  private mapWidth(start: number, end: number): number {
    return Math.max(this.mapPos(end) - this.mapPos(start), 1);
  }

  /** A box; the centromere's two bands are triangles that meet point to point. */
  private outline({ chromStart, chromEnd, name, gieStain }: Cytoband): string {
    const left = this.mapPos(chromStart);
    const right = left + this.mapWidth(chromStart, chromEnd);
    if (gieStain !== 'acen') return `${left},10 ${right},10 ${right},50 ${left},50`;
    // The p band narrows to its right and the q band widens from its left, so both points lie at
    // height 30, the middle of the bar.
    return name.startsWith('p') ? `${left},10 ${left},50 ${right},30` : `${left},30 ${right},10 ${right},50`;
  }
}
