/*
 * Wraps split.js so that projected panes can be resized by pointer or keyboard. Once the panes are
 * rendered, an effect builds the split over their elements and gives it gutters made here. Both
 * ways of resizing end in the same output, which carries the sizes of all panes in percent.
 */
import {
  afterRenderEffect,
  Component,
  contentChildren,
  Directive,
  ElementRef,
  inject,
  input,
  output,
  untracked,
} from '@angular/core';
import Split from 'split.js';
import type { SplitDirection } from '../../notebook/layout/tab-layout';
import { arrowStep } from '../bars/resize-handle';

/**
 * Also sets the keyboard's lower limit, which is twice this step.
 */
const KEY_STEP_PERCENT = 5;
const GUTTER_CLASSES = {
  horizontal: 'cursor-col-resize border-l',
  vertical: 'cursor-row-resize border-t',
};

@Directive({ selector: '[wsPane]', host: { class: 'min-h-0 min-w-0 overflow-hidden' } })
export class WorkspacePane {
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
}

/** Lays its panes out with gutters between them. A drag touches only styles; the screens hear of its end alone. */
@Component({
  selector: 'app-workspace-split',
  host: { class: 'flex h-full', '[class.flex-col]': 'direction() === "vertical"' },
  template: '<ng-content />',
})
export class WorkspaceSplit {
  readonly direction = input<SplitDirection>('horizontal');
  /**
   * Percentages, read when the split is built; later changes alone do not move the panes.
   */
  readonly sizes = input<readonly number[]>([50, 50]);
  readonly minSizes = input<readonly number[]>();
  readonly sizesChange = output<number[]>();

  private readonly panes = contentChildren(WorkspacePane);

  constructor() {
    // Rebuilds when the panes or the direction change. The sizes are read untracked, since an
    // emitted size that came back as input would otherwise tear down the gutters and take the
    // keyboard focus with them.
    afterRenderEffect((onCleanup) => {
      const elements = this.panes().map((pane) => pane.element);
      if (elements.length < 2) return;
      const split: Split.Instance = Split(elements, {
        direction: this.direction(),
        sizes: [...untracked(this.sizes)],
        minSize: untracked(this.minSizes)?.slice() ?? 80,
        gutterSize: 4,
        snapOffset: 0,
        // The callback refers to split before it is assigned, which works because it runs on a key
        // press, after construction.
        gutter: (index) => this.createGutter((step) => this.moveGutter(split, index, step)),
        onDragEnd: (sizes) => this.sizesChange.emit(sizes),
      });
      // Takes the old gutters out before the next build adds its own.
      onCleanup(() => split.destroy());
    });
  }

  private createGutter(move: (step: number) => void): HTMLElement {
    const gutter = Object.assign(document.createElement('div'), {
      className: `z-10 shrink-0 outline-none transition-colors duration-150 hover:bg-primary/60 focus-visible:bg-primary ${GUTTER_CLASSES[this.direction()]}`,
      role: 'separator',
      ariaLabel: 'Pane size',
      tabIndex: 0,
    });
    gutter.addEventListener('keydown', (event) => move(arrowStep(event)));
    return gutter;
  }

  /** `index` is the pane after the gutter. */
  private moveGutter(split: Split.Instance, index: number, step: number): void {
    const sizes = split.getSizes();
    const before = (sizes[index - 1] ?? 0) + step * KEY_STEP_PERCENT;
    const after = (sizes[index] ?? 0) - step * KEY_STEP_PERCENT;
    // Only the shrinking pane is checked. From [50, 50] a step of 1 gives [55, 45]; from [85, 15]
    // it gives [90, 10], but from [88, 12] it would leave 7 and is refused.
    if (step === 0 || (step < 0 ? before : after) < 2 * KEY_STEP_PERCENT) return;
    split.setSizes(sizes.toSpliced(index - 1, 2, before, after));
    // Setting sizes in code does not raise onDragEnd, so the result is emitted here.
    this.sizesChange.emit(split.getSizes());
  }
}
