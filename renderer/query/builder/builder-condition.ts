/*
 * Edits one condition of the query tree: its column, operator and value. It keeps no copy of the
 * condition; each change becomes a function handed to the builder's edit, which works on the node
 * at this condition's path. The new condition then comes back through the input. Helper functions
 * decide what a change of column, operator or value does to the rest of the condition.
 */
import { Component, computed, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { memberFor, Operator } from '#shared/enumerations';
import type { Condition, ConditionScalar } from '#shared/query-model';
import { DistinctValuesPicker } from '../column-filter/distinct-values-picker';
import { operatorDisplayText, takesList, takesNoValue } from '../operators';
import { isGroup, valueAsArray } from '../query-nodes';
import { BuilderContext } from './builder-context';
import { BuilderColumnField } from './column-field';
import {
  formatValueForInput,
  handleColumnChange,
  handleOperatorChange,
  handlePickedValue,
  handleValueChange,
} from './condition-edits';
import { lacksValue } from './missing-parts';
import { deleteNode, type NodePath, updateNode } from './tree-edits';

type ValueField = HTMLInputElement | HTMLTextAreaElement;

@Component({
  selector: 'app-builder-condition',
  imports: [BuilderColumnField, DistinctValuesPicker, NgIcon],
  viewProviders: [provideIcons({ lucideX })],
  host: {
    class: 'group/condition flex items-center gap-1 rounded-field border bg-base-100 p-1',
    '[class.flex-wrap]': '!builder.isCompact()',
  },
  templateUrl: './builder-condition.component.html',
})
export class BuilderCondition {
  protected readonly builder = inject(BuilderContext);

  readonly condition = input.required<Condition>();
  readonly path = input.required<NodePath>();

  /**
   * Pairs of operator and display text.
   */
  protected readonly operators = Object.entries(operatorDisplayText);
  protected readonly hasValue = computed(() => !takesNoValue(this.condition().operator));
  protected readonly isLargeInput = computed(() => takesList(this.condition().operator));
  protected readonly lacksValue = computed(() => lacksValue(this.condition()));
  /**
   * The same value in two forms: one text for typing, and below it a list for picking.
   */
  protected readonly text = computed(() => formatValueForInput(this.condition().value));
  protected readonly items = computed(() => valueAsArray(this.condition().value));
  /**
   * The baseline that commit compares with, so that leaving a field unchanged is not taken for an
   * edit.
   */
  protected textOnFocus = '';

  protected setColumn(column: string): void {
    this.update((condition) => handleColumnChange(condition, column, this.builder.availableColumns()));
  }

  protected setOperator(text: string): void {
    // Text that matches no operator keeps the present one.
    this.update((condition) => handleOperatorChange(condition, memberFor(Operator, text) ?? condition.operator));
  }

  protected commit({ value }: ValueField): void {
    if (value === this.textOnFocus) return;
    // Moving the baseline makes a repeated commit harmless: with a baseline of 5, committing 7
    // edits the query once, and a second commit of 7 returns early.
    this.textOnFocus = value;
    this.update((condition) => handleValueChange(condition, value, this.builder.availableColumns()));
  }

  protected pick(value: ConditionScalar): void {
    this.update((condition) => handlePickedValue(condition, value));
  }

  protected remove(): void {
    this.builder.edit((query) => deleteNode(query, this.path()));
  }

  private update(change: (condition: Condition) => Condition): void {
    // The path may lead to either kind of node, so a group found there is returned as it is; the
    // change functions accept conditions alone.
    this.builder.edit((query) => updateNode(query, this.path(), (node) => (isGroup(node) ? node : change(node))));
  }
}
