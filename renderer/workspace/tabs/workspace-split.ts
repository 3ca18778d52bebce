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
import type { SplitDirection } from '../layout/tab-layout';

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
  readonly sizes = input<readonly number[]>([50, 50]);
  readonly minSizes = input<readonly number[]>();
  readonly sizesChange = output<number[]>();

  private readonly panes = contentChildren(WorkspacePane);

  constructor() {
    afterRenderEffect((onCleanup) => {
      const elements = this.panes().map((pane) => pane.element);
      if (elements.length < 2) return;
      const split = Split(elements, {
        direction: this.direction(),
        sizes: [...untracked(this.sizes)],
        minSize: untracked(this.minSizes)?.slice() ?? 80,
        gutterSize: 4,
        snapOffset: 0,
        gutter: () => this.createGutter(),
        onDragEnd: (sizes) => this.sizesChange.emit(sizes),
      });
      onCleanup(() => split.destroy());
    });
  }

  private createGutter(): HTMLElement {
    const className = `z-10 shrink-0 transition-colors duration-150 hover:bg-primary/60 ${GUTTER_CLASSES[this.direction()]}`;
    return Object.assign(document.createElement('div'), { className, role: 'separator' });
  }
}
