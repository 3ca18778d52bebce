/*
 * Takes what the user types, shows suggestions for it and hands the result to the host in one of
 * two ways: as text, or as conditions that a suggestion already holds. The text signal and the
 * input element are kept equal by one setter, and typing passes the text on to the suggestions
 * service. Enter, Tab, the Apply button and a click on the list end in applying either the raw
 * text or a suggestion. Those two call each other: a complete suggestion is submitted as text, and
 * a text that may name a variant can end as a suggestion.
 */
import { Component, type ElementRef, inject, input, model, output, viewChild } from '@angular/core';
import type { ConditionGroup, QueryNode } from '#shared/query-model';
import { ListBelow, stepHighlight, SuggestionList } from '../../frame/widgets/suggestion-list';
import { keysOf } from '../columns/table-column';
import { parseFilterText, readingOf } from '../filter-text';
import { andMembers } from '../query-edits';
import { conditionsOf } from '../query-nodes';
import { readPlace, RS_NUMBER } from '../suggestions/smart-entries';
import { parseFilterInput } from '../suggestions/staged-entries';
import { StagedSuggestions, type SuggestedTable } from '../suggestions/staged-suggestions';
import type { ReadVariant, SuggestItem } from '../suggestions/suggest-item';

/** The field in which conditions are typed, with its suggestions. */
@Component({
  selector: 'app-filter-field',
  imports: [ListBelow, SuggestionList],
  providers: [StagedSuggestions],
  host: { class: 'flex min-w-16 flex-1 items-center gap-1 has-[button]:min-w-[min(100%,12rem)]' },
  template: `
    <input
      #field
      aria-label="Filter"
      class="h-6 w-0 flex-1 px-1 text-ellipsis outline-none placeholder:text-muted"
      [appListBelow]="list"
      [placeholder]="placeholder()"
      [value]="text()"
      (input)="onPillInput(field.value)"
      (keydown)="onInputKeydown($event)"
      (blur)="suggestions.leave()"
    />
    <app-suggestion-list
      #list
      [anchor]="field"
      [items]="suggestions.suggestItems()"
      [isLoading]="suggestions.suggestLoading()"
      [note]="suggestions.suggestNote()"
      [(highlighted)]="suggestions.suggestIndex"
      (chosen)="applySuggestion($event)"
    />
    <ng-content />
    @if (text()) {
      <button
        type="button"
        class="btn btn-primary btn-xs"
        (mousedown)="$event.preventDefault()"
        (click)="applyRawInput()"
      >
        Apply
      </button>
    }
  `,
})
export class FilterField {
  protected readonly suggestions = inject(StagedSuggestions);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  readonly table = input.required<SuggestedTable>();
  readonly placeholder = input('');
  readonly text = model('');
  readonly textSubmitted = output<string>();
  readonly conditionsChosen = output<ConditionGroup>();
  readonly variantRead = output<ReadVariant>();

  focus(): void {
    this.field().nativeElement.focus();
  }

  protected onPillInput(text: string): void {
    this.setText(text);
    this.suggestions.updateSuggestions(text, this.table());
  }

  /** A text with a mistake stays in the field to be mended; the host reports the mistake. */
  protected applyRawInput(): void {
    const [text, table] = [withReadableSigns(this.text()), this.table()];
    const reading = readingOf(text, keysOf(table.columns));
    if (reading === 'blank') return;
    // The field is emptied before the text is emitted, and only if it reads as a query.
    const submit = () => {
      this.suggestions.close();
      if (reading === 'query') this.setText('');
      this.textSubmitted.emit(text);
    };
    // A text that fails to read goes to the lookup only while it is still at the column stage,
    // where it may be a variant's name. Past that stage it is submitted as it is.
    if (reading === 'query' || parseFilterInput(text, table.columns).stage !== 'column') return submit();

    // A variant's name is no mistake. Where there is a choice, or something to be read first, the list stays open.
    const hasReadNote = this.suggestions.suggestNote() !== '';
    this.focus();
    this.suggestions.lookUp(text, table, (isVariant) => {
      // A single suggestion is applied without asking, unless a note has come up with this lookup
      // that the user could not have read before. Several suggestions leave the list open.
      const isPlain = this.suggestions.suggestItems().length === 1 && (hasReadNote || !this.suggestions.suggestNote());
      if (!isVariant) submit();
      else if (isPlain) this.applySuggestion(0);
    });
  }

  /**
   * Tells first how a variant was read, and then acts on the item: finished conditions are
   * emitted, a complete text is submitted, and a partial one goes into the field for the next
   * stage. An index without an item does nothing.
   */
  protected applySuggestion(index: number): void {
    const item = this.suggestions.suggestItems()[index];
    if (!item) return;
    // Only the server knows whether this table writes the variant in another way, or has no rs numbers.
    if (this.suggestions.suggestLoading() && (readPlace(this.text())?.ref || RS_NUMBER.test(item.label))) {
      // Runs again once the answer is there, with the first item of the new list, since the old
      // index may point to something else by then.
      return this.suggestions.lookUp(this.text(), this.table(), () => this.applySuggestion(0));
    }
    if (item.readNote !== undefined) {
      // The typed text is taken now, because the steps below replace it. It is put before the note
      // unless the note is empty or already quotes it.
      const [text, note] = [this.text().trim(), item.readNote];
      const readNote = !note || note.includes(text) ? note : `${text}: ${note}`;
      this.variantRead.emit({ readNote, conditions: this.conditionsOf(item) });
    }
    if (item.queryPayload) {
      this.onPillInput('');
      this.conditionsChosen.emit(item.queryPayload);
    } else if (item.isComplete) {
      this.setText(item.insertText);
      this.applyRawInput();
    } else {
      this.onPillInput(item.insertText);
    }
  }

  private conditionsOf({ queryPayload, insertText }: SuggestItem): QueryNode[] {
    // Both forms of a suggestion end as the same flat list of members, so the host need not know
    // which one was chosen.
    return andMembers(queryPayload ?? conditionsOf(parseFilterText(insertText, keysOf(this.table().columns))));
  }

  protected onInputKeydown(event: KeyboardEvent): void {
    const { key } = event;
    const count = this.suggestions.suggestItems().length;
    // With an empty list the index is -1, so that Enter applies the raw text and not a highlight
    // left over from an earlier list.
    const highlighted = count > 0 ? this.suggestions.suggestIndex() : -1;
    if (key === 'Escape') {
      event.stopPropagation();
      this.suggestions.close();
    } else if (key === 'Enter') {
      if (highlighted >= 0) this.applySuggestion(highlighted);
      else this.applyRawInput();
    } else if (key === 'Tab' && !event.shiftKey && count > 0) {
      // Tab takes the first item when none is highlighted. With Shift, or without suggestions, it
      // moves the focus as usual.
      this.applySuggestion(Math.max(highlighted, 0));
    } else if ((key === 'ArrowDown' || key === 'ArrowUp') && count > 0) {
      this.suggestions.suggestIndex.set(stepHighlight(highlighted, key === 'ArrowDown' ? 1 : -1, count));
    } else {
      // Other keys leave before the default is prevented, or nothing could be typed.
      return;
    }
    event.preventDefault();
  }

  /** The element is written at once: the next key may come before the next drawing. */
  private setText(text: string): void {
    this.text.set(text);
    const { nativeElement: field } = this.field();
    // While the user types, the element already holds this text and is left alone.
    if (field.value !== text) field.value = text;
  }
}

/** The list of operators offers "!=", which the language writes "<>". */
function withReadableSigns(text: string): string {
  // Quoted parts match first and are put back unchanged, so a value keeps its "!=": pos!=5 AND
  // gene != '!=' becomes pos<>5 AND gene <> '!='.
  return text.replace(/("[^"]*"|'[^']*')|!=/g, (_, quoted?: string) => quoted ?? '<>');
}
