/*
 * Draws one row of the tree and, while it is open, a nested copy of itself for each child, one
 * level deeper. The node passed in gives the starting state; opening, closing and fetched children
 * live in local signals on top of it. A click runs `toggleNode`, which may start `fetchChildren`,
 * while the checkbox goes through the host's two functions. Highlighted terms are passed up from
 * row to row until they reach the host.
 */
import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { formatHpoId, type HpoTerm } from '#shared/phenotype-terms';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { HpoService } from './hpo-service';
import type { HpoTreeNode } from './hpo-tree';

/** A term of the tree, with the rows below it. What it opens and fetches is its own, and never written into the node. */
@Component({
  selector: 'app-tree-node',
  imports: [InlineError],
  host: { class: 'block' },
  template: `
    @let term = node().term;
    <div
      class="flex cursor-pointer items-center gap-1.5 py-0.5 pr-3 hover:bg-base-300"
      [class.bg-selected]="node().isTarget"
      [style.padding-left.px]="8 + 20 * level()"
      (click)="toggleNode()"
    >
      <button
        type="button"
        class="icon-button size-5 text-2xs"
        [attr.aria-label]="'Open ' + term.name"
        [attr.aria-expanded]="term.hasChildren ? isExpanded() : null"
      >
        @if (fetchChildren.isRunning() || node().isLoading) {
          <span class="loading loading-xs loading-spinner"></span>
        } @else {
          {{ term.hasChildren ? (isExpanded() ? '▼' : '▶') : '•' }}
        }
      </button>
      <input
        #tick
        type="checkbox"
        class="checkbox checkbox-xs checkbox-primary"
        [attr.aria-label]="term.name"
        [checked]="isSelectedFn()(term)"
        (click)="$event.stopPropagation()"
        (change)="toggleSelection(tick)"
      />
      <span class="max-w-80 truncate" [class]="node().isTarget ? 'font-bold text-primary' : ''" [title]="term.name">{{
        term.name
      }}</span>
      <span class="font-mono text-2xs text-muted">{{ formatHpoId(term.id) }}</span>
    </div>
    @if (isExpanded()) {
      <div class="transition duration-150 motion-safe:starting:-translate-y-1 starting:opacity-0">
        <app-inline-error class="mx-3 my-1" [text]="fetchChildren.failure()" />
        @for (child of children(); track child) {
          <app-tree-node
            [node]="child"
            [level]="level() + 1"
            [isSelectedFn]="isSelectedFn()"
            [onToggleSelection]="onToggleSelection()"
            (highlightedTerm)="highlightedTerm.emit($event)"
          />
        }
      </div>
    }
  `,
})
export class TreeNode {
  private readonly hpo = inject(HpoService);

  readonly node = input.required<HpoTreeNode>();
  readonly level = input(0);
  readonly isSelectedFn = input.required<(term: HpoTerm) => boolean>();
  readonly onToggleSelection = input.required<(term: HpoTerm) => void>();
  /**
   * Emitted on a click on the row, also for a term without children, and passed on by each parent
   * row.
   */
  readonly highlightedTerm = output<HpoTerm>();

  protected readonly formatHpoId = formatHpoId;
  /**
   * A linked signal can be set here and still falls back to the node's own value when the host
   * passes another node.
   */
  protected readonly isExpanded = linkedSignal(() => this.node().isExpanded);
  protected readonly children = linkedSignal(() => this.node().children);

  /**
   * The node is read before the wait, so the request is for the term shown at the click.
   */
  protected readonly fetchChildren = action(async () => {
    const terms = await firstValueFrom(this.hpo.getChildren(this.node().term.id));
    // Fetched rows start closed and empty, so opening one of them fetches its children in turn.
    // The list is sorted by name and replaces what was held.
    this.children.set(
      terms
        .toSorted((a, b) => a.name.localeCompare(b.name))
        .map((term) => ({ term, children: [], isExpanded: false, isLoading: false, isTarget: false })),
    );
  }, 'The terms below this one could not be loaded.');

  /**
   * The arrow button has no handler of its own: its click bubbles up to the row. The checkbox
   * stops its click from doing so, or ticking would also open the row.
   */
  protected toggleNode(): void {
    const { term } = this.node();
    this.highlightedTerm.emit(term);
    if (!term.hasChildren) return;
    this.isExpanded.update((isOpen) => !isOpen);
    const held = this.children().length;
    // A tree built around a target holds just the children on a path to it. With one child held
    // and three in `childrenIds`, 1 differs from 3 and the rest is missing; after the fetch 3
    // equals 3. Without `childrenIds`, a list that is not empty counts as complete.
    const lacksSome = held === 0 || held !== (term.childrenIds?.length ?? held);
    // Read after the update above, so closing a row fetches nothing.
    if (this.isExpanded() && lacksSome) void this.fetchChildren.run();
  }

  protected toggleSelection(tick: HTMLInputElement): void {
    const { term } = this.node();
    this.onToggleSelection()(term);
    // The host may have refused, and the binding would then see no change.
    tick.checked = this.isSelectedFn()(term);
  }
}
