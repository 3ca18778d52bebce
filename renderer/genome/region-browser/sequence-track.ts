/*
 * Draws one coloured box per base, as wide as the view's scale, and adds the letter once a base is
 * wider than 8 pixels. The cells are computed anew when the bases or the view change.
 */
import { Component, computed, input } from '@angular/core';
import { nucleotideColor } from '../track-kit/letter-colors';
import { type View, xOf } from './view-window';

@Component({
  selector: 'g[appSequenceTrack]',
  host: { class: 'text-2xs font-bold', 'text-anchor': 'middle' },
  template: `
    @let scale = view().scale;
    @for (cell of cells(); track cell.pos) {
      <svg:rect height="20" [style.fill]="cell.color" [attr.x]="cell.x" [attr.width]="scale" />
      @if (scale > 8) {
        <svg:text y="14" [class]="cell.ink" [attr.x]="cell.x + scale / 2" [textContent]="cell.base" />
      }
    }
  `,
})
export class SequenceTrack {
  readonly bases = input.required<readonly { pos: number; text: string }[]>();
  readonly view = input.required<View>();

  /**
   * Positions count from 1, so whatever a window reaching past the chromosome's start brings at 0
   * or below is dropped.
   */
  protected readonly cells = computed(() =>
    this.bases()
      .filter(({ pos }) => pos > 0)
      .map(({ pos, text: base }) => ({
        pos,
        base,
        x: xOf(this.view(), pos),
        color: nucleotideColor(base),
        // White could not be read on the light fills.
        ink: 'AG'.includes(base) ? 'fill-white' : 'fill-black',
      })),
  );
}
