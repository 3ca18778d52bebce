/*
 * Draws boxes that were measured beforehand and reports clicks on them. Just the vertical place is
 * worked out here, at 25 units a row for boxes 20 high. The description of a box is built when it
 * is clicked.
 */
import { Component, input, output } from '@angular/core';
import type { FeatureBox } from './feature-boxes';
import type { ItemClick } from './selection';

/** Rows of labelled boxes: protein features, regulatory features or those of a BigBed file. */
@Component({
  selector: 'g[appBoxTrack]',
  template: `
    @for (box of boxes(); track $index) {
      <svg:rect
        data-item
        role="img"
        height="20"
        [attr.aria-label]="box.name"
        class="cursor-pointer stroke-black/20 hover:stroke-base-content hover:stroke-2"
        [style.fill]="box.fill"
        [attr.x]="box.x"
        [attr.y]="box.row * 25"
        [attr.width]="box.width"
        (click)="picked.emit({ item: box.describe(), event: $event })"
      />
      @if (box.label; as label) {
        <svg:text
          text-anchor="middle"
          class="pointer-events-none fill-white text-2xs font-semibold dark:fill-black"
          [attr.x]="label.x"
          [attr.y]="box.row * 25 + 14"
          [textContent]="label.text"
        />
      }
    }
  `,
})
export class BoxTrack {
  /**
   * Later boxes are painted over earlier ones where they overlap.
   */
  readonly boxes = input.required<readonly FeatureBox[]>();
  /**
   * The DOM event goes along, so that the receiver can stop it.
   */
  readonly picked = output<ItemClick>();
}
