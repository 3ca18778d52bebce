/*
 * Draws the layout tree by recursion, ending at tab groups. Each level hands its children a path
 * of pane indexes, which tells the layout store which split was resized.
 */
import { Component, computed, inject, input } from '@angular/core';
import { LayoutStore } from '../../notebook/layout/layout-store';
import type { LayoutNode } from '../../notebook/layout/tab-layout';
import { TabGroupComponent } from './tab-group';
import { WorkspacePane, WorkspaceSplit } from './workspace-split';

/** One node of the layout tree: a tab group, or a split with further nodes in its panes. */
@Component({
  selector: 'app-workspace-node',
  imports: [TabGroupComponent, WorkspacePane, WorkspaceSplit],
  host: { class: 'block h-full' },
  template: `
    @let shown = node();
    @if (shown.type === 'split') {
      <app-workspace-split
        [direction]="shown.direction"
        [sizes]="shown.sizes"
        [minSizes]="shown.minSizes"
        (sizesChange)="layout.updateSplitSizes(path(), $event)"
      >
        @for (child of children(); track child.key) {
          <div wsPane><app-workspace-node [node]="child.node" [path]="child.path" /></div>
        }
      </app-workspace-split>
    } @else {
      <app-tab-group [groupId]="shown.groupId" />
    }
  `,
})
export class WorkspaceNode {
  protected readonly layout = inject(LayoutStore);

  readonly node = input.required<LayoutNode>();
  readonly path = input<readonly number[]>([]);

  /**
   * The root's path is empty, so the first child of its second pane gets [1, 0]. A group's key is
   * its id, which lets its component survive a change of position among its siblings. A split has
   * no id and is keyed by place and direction, such as s:1:horizontal, so turning it builds it
   * anew.
   */
  protected readonly children = computed(() => {
    const parent = this.node();
    return (parent.type === 'split' ? parent.children : []).map((node, index) => ({
      node,
      key: node.type === 'group' ? `g:${node.groupId}` : `s:${index}:${node.direction}`,
      path: [...this.path(), index],
    }));
  });
}
