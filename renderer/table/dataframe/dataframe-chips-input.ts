/*
 * Edits a query's conditions as a row of chips with a text box behind them, or as one raw SQL
 * text. Typing refreshes the suggestions, and Enter takes the highlighted one or parses the text
 * itself. The component does not change its query: each edit is emitted as a new query, and the
 * chips follow once the parent passes that back through the input. The SQL mode shares the text
 * box but submits its conditions through an output of its own.
 */
import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCode, lucideFunnelX, lucideSave } from '@ng-icons/lucide';
import { allOf, type StructuredQuery, type WhereQueryExtended } from '#shared/query-model';
import { ListBelow, stepHighlight, SuggestionList } from '../../frame/widgets/suggestion-list';
import { parseFilterText, writeConditions } from '../../query/filter-text';
import { GeneSearchService } from '../../query/genes/gene-search-service';
import { removePill, replaceConditions } from '../../query/query-edits';
import { conditionsOf, isOrGroup, topMembers } from '../../query/query-nodes';
import { addChipTyped } from './chip-edits';
import { type ChipSuggestion, chipSuggestions } from './chip-suggestions';
import type { DataframeColumn } from './dataframe-column';

/** The filter line of the older dataframe pages. A syntax error is left to the global handler. */
@Component({
  selector: 'app-dataframe-chips-input',
  imports: [ListBelow, NgIcon, SuggestionList],
  viewProviders: [provideIcons({ lucideCode, lucideFunnelX, lucideSave })],
  host: {
    class:
      'flex flex-wrap items-center gap-1 rounded-field border bg-base-100 p-1 -outline-offset-1 outline-primary has-[input:focus]:outline-2',
  },
  templateUrl: './dataframe-chips-input.component.html',
})
export class DataframeChipsInput {
  private readonly geneSearch = inject(GeneSearchService);

  readonly query = input.required<StructuredQuery>();
  readonly columnsAvailable = input.required<readonly DataframeColumn[]>();
  readonly sql = input.required<string>();
  /** Off on a page that does not listen to `doSaveNewSql`. */
  readonly canSave = input(true);
  readonly doQueryChange = output<StructuredQuery>();
  readonly doSqlSubmit = output<WhereQueryExtended>();
  readonly doSaveNewSql = output<StructuredQuery>();

  private readonly box = viewChild.required<ElementRef<HTMLInputElement>>('box');
  protected readonly showRawSql = signal(false);
  /**
   * Switching the mode replaces the text, so a half-typed chip is not taken for SQL, nor the SQL
   * for a chip.
   */
  protected readonly text = linkedSignal({
    source: this.showRawSql,
    computation: (isSql) => (isSql ? this.sql() : ''),
  });
  /**
   * One chip stands for each top member, in order. The position of a chip is what removeChip hands
   * on, so filtering or sorting here would remove the wrong condition.
   */
  protected readonly chips = computed(() => topMembers(this.query().conditions).map((node) => writeConditions(node)));
  protected readonly joinsChipsByOr = computed(() => isOrGroup(this.query().conditions));
  private readonly suggestions = signal<readonly ChipSuggestion[]>([]);
  protected readonly entries = computed(() => this.suggestions().map(({ title, value }) => ({ title, label: value })));
  /**
   * A new list starts without a highlight. An index kept from the former list would make Enter
   * pick an entry that the user did not choose.
   */
  protected readonly suggestionHighlighted = linkedSignal({ source: this.suggestions, computation: () => -1 });

  protected onInputChange(text: string): void {
    this.text.set(text);
    const names = this.columnsAvailable().map(({ name }) => name);
    this.suggestions.set(chipSuggestions(text, names, (prefix) => this.geneSearch.searchGenePrefix(prefix)));
  }

  protected onSelectSuggestion(index: number): void {
    const value = this.suggestions()[index]?.value;
    // With nothing highlighted the index is -1, which finds no suggestion and leaves text and list
    // as they are.
    if (value === undefined) return;
    // A suggestion such as "ratio=" still lacks its value and goes into the box to be completed; a
    // whole condition becomes a chip at once.
    if (value.endsWith('=')) this.text.set(value);
    else this.addChip(value);
    this.resetSuggestions();
  }

  protected resetSuggestions(): void {
    this.suggestions.set([]);
  }

  protected apply(): void {
    if (this.showRawSql()) this.onSqlFormSubmit();
    else this.addChip(this.text());
  }

  protected removeChip(index: number): void {
    // Taking a member out of an OR narrows the result, and an old offset of 100 could lie beyond
    // its end.
    this.doQueryChange.emit({ ...removePill(this.query(), index), offset: 0 });
  }

  protected clearFilter(): void {
    this.doQueryChange.emit(replaceConditions(this.query(), allOf()));
  }

  protected onEnter(): void {
    const highlighted = this.suggestionHighlighted();
    // A highlighted suggestion goes before the typed text, except in SQL mode, where Enter submits
    // the whole text.
    if (highlighted >= 0 && !this.showRawSql()) this.onSelectSuggestion(highlighted);
    else this.apply();
  }

  protected onTab(event: Event): void {
    // Keeps the focus in the box, even when there is no suggestion to take.
    event.preventDefault();
    this.onSelectSuggestion(this.suggestionHighlighted());
  }

  protected onArrow(event: Event, step: 1 | -1): void {
    const count = this.suggestions().length;
    // Without a list the arrow keys keep what the browser does with them.
    if (count === 0) return;
    event.preventDefault();
    this.suggestionHighlighted.update((highlighted) => stepHighlight(highlighted, step, count));
  }

  protected onEscape(event: Event): void {
    // Escape is used up only while there are suggestions to close. Otherwise it travels on to
    // whatever surrounds the box, which may react to it.
    if (this.suggestions().length === 0) return;
    event.preventDefault();
    event.stopPropagation();
    this.resetSuggestions();
  }

  protected onBackspace(): void {
    // While there is text, Backspace just deletes characters. In an empty box it removes the last
    // chip.
    if (this.text() === '' && this.chips().length > 0) this.removeChip(this.chips().length - 1);
  }

  private addChip(text: string): void {
    const parsed = parseFilterText(text, this.columnNames());
    // A text that yields no conditions is left in the box, as it is cleared only after parsing has
    // succeeded.
    if (!parsed) return;
    this.text.set('');
    // At once: the next key may come before the next drawing, and would join the old text.
    this.box().nativeElement.value = '';
    this.resetSuggestions();
    this.doQueryChange.emit(addChipTyped(this.query(), conditionsOf(parsed)));
  }

  private columnNames(): string[] {
    return this.columnsAvailable().map(({ name }) => name);
  }

  private onSqlFormSubmit(): void {
    const parsed = parseFilterText(this.text(), this.columnNames());
    if (!parsed) return;
    this.resetSuggestions();
    // The parsed conditions are sent as they are, not merged with the chips, and the text stays in
    // the box for further editing.
    this.doSqlSubmit.emit(parsed);
  }
}
