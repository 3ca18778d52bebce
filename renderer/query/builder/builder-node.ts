/*
 * Represents one node of the query tree and gives each member of a group the path that leads to
 * it. Edits name their target by that path, which counts positions from the root, so it holds only
 * for the tree it was computed from. Changes go to the builder's edit and return as a new node
 * input.
 */
import { Component, computed, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePlus, lucideTrash2 } from '@ng-icons/lucide';
import type { QueryNode } from '#shared/query-model';
import { isGroup } from '../query-nodes';
import { BuilderCondition } from './builder-condition';
import { BuilderContext } from './builder-context';
import { addNode, deleteNode, type NodePath, updateNode } from './tree-edits';

/** A condition, or a group with everything inside it. */
@Component({
  selector: 'app-builder-node',
  imports: [BuilderCondition, NgIcon],
  viewProviders: [provideIcons({ lucidePlus, lucideTrash2 })],
  host: { class: 'contents' },
  templateUrl: './builder-node.component.html',
})
export class BuilderNode {
  protected readonly builder = inject(BuilderContext);

  readonly node = input.required<QueryNode>();
  readonly path = input<NodePath>([]);
  /** An empty group matches every row, and so does the OR group around it. */
  readonly isAlternative = input(false);

  protected readonly isGroup = isGroup;
  protected readonly members = computed(() => {
    const node = this.node();
    // The root has the empty path; in the group at [1], the third member gets [1, 2]. A plain
    // condition has no members.
    return isGroup(node) ? node.en.map((member, index) => ({ member, path: [...this.path(), index] })) : [];
  });

  protected setOp(choice: string): void {
    // Anything other than OR counts as AND. The path must lead to a group, since op is written to
    // whatever node is found there.
    const op = choice === 'OR' ? 'OR' : 'AND';
    this.builder.edit((query) => updateNode(query, this.path(), (group) => ({ ...group, op })));
  }

  protected add(kind: 'GROUP' | 'CONDITION'): void {
    this.builder.edit((query) => addNode(query, this.path(), kind, this.builder.newColumn()));
  }

  protected remove(): void {
    this.builder.edit((query) => deleteNode(query, this.path()));
  }
}
