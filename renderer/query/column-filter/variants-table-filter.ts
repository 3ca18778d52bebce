/*
 * Edits the filter of one column as a draft and hands the result over as query nodes. The current
 * query is reduced to the column's status and matching conditions; when either changes, the draft
 * is worked out anew from them and from its former value. Template handlers change the draft, and
 * draftFilter turns it into a filter, or undefined while it makes none. Applying or clearing goes
 * through send, which emits the nodes and closes the dialog if there is one. Quick filters apply
 * at once in the sidebar but wait for Apply in a dialog.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, computed, inject, input, linkedSignal, output, signal, untracked } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucideChevronDown, lucideEllipsisVertical } from '@ng-icons/lucide';
import { memberFor, Operator } from '#shared/enumerations';
import { allOf, type ConditionScalar, type QueryNode, type StructuredQuery } from '#shared/query-model';
import type { ColumnFilterPreset } from '#shared/table-database';
import { DIALOG_REF, type DialogRef } from '../../frame/dialogs/dialog-ref';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { writeConditions } from '../filter-text';
import { takesList, takesNoValue } from '../operators';
import { andMembers } from '../query-edits';
import { sameContent } from '../query-nodes';
import { combineQuickFilters, quickFiltersIn, resolveQueryPlaceholders } from '../quick-filters';
import { toggled } from '../toggled';
import { NUMBER_FORMAT_ERROR } from '../typed-values';
import {
  addArrayValue,
  availableOperators,
  type ColumnDraft,
  emptyDraft,
  filterOf,
  formatOperator,
  hasUnreadableItem,
  hasUnreadableValue,
  isNumericDataType,
  takeOver,
} from './column-draft';
import { findColumnMatches, queryFilterStatus } from './column-matches';
import { DistinctValuesPicker } from './distinct-values-picker';

/** The filter of one column: a card in the table's sidebar, or the content of a dialog. */
@Component({
  selector: 'app-variants-table-filter',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, DistinctValuesPicker, HelpIconComponent, NgIcon],
  viewProviders: [provideIcons({ lucideCheck, lucideChevronDown, lucideEllipsisVertical })],
  host: { class: 'block', '[class]': 'dialog ? "w-88 max-w-full p-1" : "border-b"' },
  templateUrl: './variants-table-filter.component.html',
})
export class VariantsTableFilterComponent {
  /**
   * Null in the sidebar. Its presence decides whether the form starts open, how the host is styled
   * and whether ticking a quick filter applies it.
   */
  readonly dialog = inject<DialogRef<undefined, QueryNode[]>>(DIALOG_REF, { optional: true });

  readonly columnName = input.required<string>();
  readonly columnKey = input.required<string>();
  readonly columnDataType = input('text');
  readonly filterPresets = input<readonly ColumnFilterPreset[]>([]);
  readonly sampleId = input<string | null>();
  readonly databaseId = input<string | null>();
  readonly currentQuery = input<StructuredQuery | null>();
  readonly columnVisible = input(true);
  readonly filter = output<QueryNode[]>();
  readonly toggleVisibility = output();
  readonly scrollColumnIntoView = output();

  protected readonly isOpen = signal(this.dialog !== null);
  private readonly conditions = computed(() => this.currentQuery()?.conditions);
  protected readonly status = computed(() => queryFilterStatus(this.conditions(), this.columnKey()));
  // By content, so that paging or a filter on another column leaves what is being typed alone.
  private readonly matches = computed(() => findColumnMatches(this.conditions(), this.columnKey()), {
    // Wrapping each list in allOf makes it one tree, which sameContent can compare.
    equal: (a, b) => sameContent(allOf(a), allOf(b)),
  });
  /**
   * Writable by the user's edits, yet replaced whenever the source changes.
   */
  protected readonly draft = linkedSignal<unknown, ColumnDraft>({
    // Status counts besides the matches: going from dp=1 AND other=1 to dp=1 OR other=1 leaves the
    // matching condition as it is but turns simple into complex.
    source: () => [this.status(), this.matches()],
    // followQuery also reads the whole query and the presets. Tracked, those reads would rerun
    // this on a change to another column and could overwrite what is being typed. There is no
    // previous draft on the first run.
    computation: (_, previous) => untracked(() => this.followQuery(previous?.value ?? emptyDraft())),
  });

  protected readonly operator = computed(() => this.draft().selectedOperator);
  /** A typed filter may use an operator that the card would not offer. */
  protected readonly operators = computed(() => [
    ...new Set([...availableOperators(this.columnDataType()), this.operator()]),
  ]);
  protected readonly isUnaryOperator = computed(() => takesNoValue(this.operator()));
  protected readonly isArrayOperator = computed(() => takesList(this.operator()));
  protected readonly usesPresets = computed(() => this.draft().selectedPresets.length > 0);
  protected readonly isNumeric = computed(() => isNumericDataType(this.columnDataType()));
  /**
   * One value and a list of values both come out as a flat list, and an empty value as no marks.
   */
  protected readonly markedValues = computed(() => {
    const value = this.draft().scalarValue;
    return value ? [value].flat() : [];
  });
  protected readonly hasUnreadableItem = computed(() => hasUnreadableItem(this.draft(), this.columnDataType()));
  protected readonly hasUnreadableValue = computed(() => hasUnreadableValue(this.draft(), this.columnDataType()));
  protected readonly numberFormatError = NUMBER_FORMAT_ERROR;
  private readonly draftFilter = computed(() => filterOf(this.draft(), this.columnKey(), this.columnDataType()));
  protected readonly isValid = computed(() => this.draftFilter() !== undefined);
  protected readonly formatOperator = formatOperator;

  protected edit(change: Partial<ColumnDraft>): void {
    this.draft.update((draft) => ({ ...draft, ...change }));
  }

  /**
   * The new draft is built from the operator alone, so values typed and presets ticked under the
   * former operator are dropped.
   */
  protected onOperatorChange(operator: string): void {
    this.draft.set(emptyDraft(memberFor(Operator, operator)));
  }

  protected addArrayValue(): void {
    this.draft.update((draft) => addArrayValue(draft, this.columnDataType()));
  }

  /**
   * Picking a value that is already in the list takes it out again.
   */
  protected onArrayValuePicked(value: ConditionScalar): void {
    this.edit({ arrayValues: toggled(this.draft().arrayValues, value) });
  }

  protected togglePreset(preset: ColumnFilterPreset): void {
    this.selectPresets(toggled(this.draft().selectedPresets, preset));
  }

  protected onQuickFilterClearAll(): void {
    this.selectPresets([]);
  }

  /**
   * A preset names its column by a placeholder such as ${name}, so this column's key has to be
   * filled in before the query is written as text.
   */
  protected presetText({ query }: ColumnFilterPreset): string {
    return writeConditions(resolveQueryPlaceholders(query, this.columnKey()));
  }

  /**
   * What still stands in the list box is added first, so Apply works without a preceding Enter.
   * The draft changes before draftFilter is read, which therefore includes the addition. If the
   * draft makes no filter, nothing is sent and a dialog stays open.
   */
  protected applyFilter(): void {
    this.addArrayValue();
    const filter = this.draftFilter();
    if (filter) this.send([filter]);
  }

  /**
   * The empty list is sent too, so that the receiver learns that this column is no longer
   * filtered.
   */
  protected clearFilter(): void {
    this.draft.set(emptyDraft());
    this.send([]);
  }

  /**
   * Ticked presets take the place of typed values: the draft starts empty and keeps just the
   * operator.
   */
  private selectPresets(selectedPresets: ColumnFilterPreset[]): void {
    const draft = { ...emptyDraft(this.operator()), selectedPresets };
    // Nothing is sent from a dialog here. Once the last tick is gone, the form shows the condition
    // of the current query again.
    if (this.dialog) return this.draft.set(selectedPresets.length > 0 ? draft : this.followCondition(draft));
    // applyFilter sends nothing when the draft makes no filter, so unticking the last preset has
    // to go through clearFilter to lift the filter.
    if (selectedPresets.length === 0) return this.clearFilter();
    this.draft.set(draft);
    this.applyFilter();
  }

  private send(filter: QueryNode[]): void {
    this.filter.emit(filter);
    this.dialog?.close(filter);
  }

  /**
   * Keeps the draft while its ticked presets are in force; otherwise takes over the query's
   * condition and works out the ticks from the query.
   */
  private followQuery(draft: ColumnDraft): ColumnDraft {
    const ticked = combineQuickFilters(draft.selectedPresets, this.columnKey());
    // The ticked presets count as one node that must stand among the top-level AND members. With
    // Low ticked and dp<1 coming back in the query, the node is found and the draft stays as it
    // is.
    const isInForce = andMembers(this.conditions()).some((member) => sameContent(member, ticked));
    if (draft.selectedPresets.length > 0 && isInForce) return draft;
    return { ...this.followCondition(draft), selectedPresets: this.presetsInForce() };
  }

  /**
   * Without a condition on the column the draft empties but keeps its operator. A simple one is
   * taken over. A complex one, such as dp>1 AND dp<5, does not fit one operator and value, so the
   * draft stays and loses its ticks.
   */
  private followCondition(draft: ColumnDraft): ColumnDraft {
    const [match] = this.matches();
    if (!match) return emptyDraft(draft.selectedOperator);
    return this.status() === 'simple' ? takeOver(draft, match) : { ...draft, selectedPresets: [] };
  }

  /** None where the column is also filtered otherwise: the ticks would not tell all. */
  private presetsInForce(): ColumnFilterPreset[] {
    const column = this.columnKey();
    // For x=1 AND (dp>9 OR dp<1) this leaves the one OR group, whose presets can be ticked. For
    // dp<1 AND (dp>9 OR dp<1) it leaves two members, and so no ticks.
    const filtering = andMembers(this.conditions()).filter((member) => findColumnMatches(member, column).length > 0);
    const [member] = filtering;
    return member && filtering.length === 1 ? quickFiltersIn(member, this.filterPresets(), column) : [];
  }
}
