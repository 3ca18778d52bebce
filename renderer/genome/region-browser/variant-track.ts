/*
 * Draws marks into an SVG group, in layers that cover one another: dashed lines, stems, axis
 * labels, then the variants. A mark stands at its own `x` if it has one, otherwise at the middle
 * of its base, hence the added 0.5. `shift` moves stems and variants together through a transform,
 * while the axis stays where it is. A click on a variant leaves through `picked`.
 */
import { Component, input, output } from '@angular/core';
import { variantPath } from '../track-kit/track-marks';
import type { ItemClick, Position } from './selection';
import type { AxisLine, VariantMark } from './variant-marks';
import { type View, xOf } from './view-window';

/** Marks over a fixed axis: ClinVar's variants, allele frequencies or the carriers among the samples. */
@Component({
  selector: 'g[appVariantTrack]',
  template: `
    @for (line of axis(); track line.label) {
      <svg:path
        stroke-dasharray="2"
        class="stroke-line-strong opacity-60"
        [style.stroke]="line.color"
        [attr.d]="'M0 ' + line.y + 'h' + view().pixels"
      />
    }
    <svg:g class="pointer-events-none stroke-line-strong" [attr.transform]="'translate(' + shift() + ')'">
      @for (mark of marks(); track $index) {
        @if (mark.footY !== undefined) {
          <svg:path [attr.d]="'M' + (mark.x ?? xOf(view(), mark.pos + 0.5)) + ' ' + mark.footY + 'V' + mark.y" />
        }
      }
    </svg:g>
    <!-- Over the stems, which made them unreadable, but never over a variant. -->
    @for (line of axis(); track line.label) {
      <svg:text class="track-label" [attr.y]="line.y + (line.isLabelBelow ? 12 : -4)">{{ line.label }}</svg:text>
    }
    <svg:g [attr.transform]="'translate(' + shift() + ')'">
      @for (mark of marks(); track $index) {
        @let x = mark.x ?? xOf(view(), mark.pos + 0.5);
        <svg:g
          data-item
          role="img"
          data-variant
          [attr.aria-label]="type() + ' at ' + mark.pos"
          class="cursor-pointer stroke-[1.5] hover:stroke-base-content!"
          [style.fill]="mark.fill"
          [style.stroke]="mark.stroke"
          (click)="picked.emit({ item: { type: type(), pos: mark.pos }, event: $event })"
        >
          @if (mark.shape === 'circle') {
            <svg:circle [attr.cx]="x" [attr.cy]="mark.y" [attr.r]="mark.radius" />
          } @else {
            <svg:path [attr.d]="variantPath(x, mark.y, mark.shape)" />
          }
          @if (mark.count) {
            <svg:text
              text-anchor="middle"
              class="fill-white stroke-none text-2xs font-bold"
              [attr.x]="x"
              [attr.y]="mark.y + 4"
              [textContent]="mark.count"
            />
          }
        </svg:g>
      }
    </svg:g>
  `,
})
export class VariantTrack {
  /**
   * Goes into the spoken label of a mark and into the item that a click emits.
   */
  readonly type = input.required<Position['type']>();
  /**
   * Both loops track a line by its label, so labels must differ within an axis.
   */
  readonly axis = input.required<readonly AxisLine[]>();
  /**
   * Drawn in the given order, so the last of several overlapping marks lies on top and takes the
   * click.
   */
  readonly marks = input.required<readonly VariantMark[]>();
  readonly view = input.required<View>();
  /** How many pixels a drag has moved the marks from their place in `view`. */
  readonly shift = input.required<number>();
  /**
   * The item holds type and position alone: two marks at one position emit the same item.
   */
  readonly picked = output<ItemClick>();

  /**
   * A template reaches the members of its class but not the imports of the module.
   */
  protected readonly xOf = xOf;
  protected readonly variantPath = variantPath;
}
