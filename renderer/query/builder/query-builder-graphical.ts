/*
 * Keeps a working copy of one query and offers it to a graphical panel or to a text panel.
 * Graphical edits replace the query directly, whereas typed text waits in a draft until applyDraft
 * reads it. Both ways end in setQuery, which updates the copy and emits it. Parsing errors and
 * missing parts are kept as messages, and applyDraft returns false while one stands, so that a
 * caller can refuse to go on.
 */
import { Component, computed, ElementRef, inject, input, linkedSignal, output, signal } from '@angular/core';
import { errorMessage } from '#shared/error-message';
import type { BuilderColumn } from '../builder-columns';
import { parseFilterText, writeFilterText } from '../filter-text';
import { missingPart } from './missing-parts';
import { QueryBuilderPanel } from './query-builder-panel';
import { parseQueryJson } from './query-json';
import type { EditedQuery } from './tree-edits';

const VIEWS = [
  { mode: 'NORMAL', label: 'Normal' },
  { mode: 'COMPACT', label: 'Compact' },
] as const;

const PANELS = [
  { mode: 'GRAPHICAL', label: 'Graphical' },
  { mode: 'JSON', label: 'JSON' },
  { mode: 'SQL', label: 'SQL' },
] as const;

/** Edits one query as nested cards, as one line, as JSON or as filter text. Every change is handed on at once. */
@Component({
  selector: 'app-query-builder-graphical',
  imports: [QueryBuilderPanel],
  host: { class: 'flex min-h-0 min-w-0 flex-col' },
  templateUrl: './query-builder-graphical.component.html',
})
export class QueryBuilderGraphical {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly availableColumns = input<readonly BuilderColumn[]>([]);
  readonly columnInputMode = input<'select' | 'datalist'>('select');
  readonly sampleId = input<string | null>();
  readonly databaseId = input<string | null>();
  readonly viewModeInput = input<(typeof VIEWS)[number]['mode']>('NORMAL');
  readonly panelModeInput = input<(typeof PANELS)[number]['mode']>('GRAPHICAL');
  readonly queryInput = input<EditedQuery | undefined>(null);
  readonly queryChange = output<EditedQuery>();

  protected readonly views = VIEWS;
  protected readonly panels = PANELS;
  /**
   * Follows the input but can also be set here, so the user's switch holds until the input
   * changes.
   */
  protected readonly viewMode = linkedSignal(this.viewModeInput);
  protected readonly panelMode = linkedSignal(this.panelModeInput);
  protected readonly query = linkedSignal(() => this.queryInput() ?? null);
  /**
   * The current query as the open panel would write it. It is the yardstick for whether the draft
   * was edited, and is empty on the graphical panel, which has no text.
   */
  private readonly textContent = computed(() => {
    const query = this.query();
    if (!query || this.panelMode() === 'GRAPHICAL') return '';
    return this.panelMode() === 'JSON' ? JSON.stringify(query, null, 2) : writeFilterText(query, true);
  });
  /**
   * Starts afresh from the query when the panel changes, so JSON text is never left in the SQL
   * field.
   */
  protected readonly draftText = linkedSignal({ source: this.panelMode, computation: () => this.textContent() });
  protected readonly textError = signal<string | undefined>(undefined);
  /**
   * Set by applyDraft and cleared by the next change of the query, since the message may no longer
   * fit.
   */
  protected readonly missing = linkedSignal<EditedQuery, string | undefined>({
    source: this.query,
    computation: () => undefined,
  });

  /** False while a condition lacks a part, or the text panel holds a mistake: that is not what the user sees. */
  applyDraft(): boolean {
    if (this.panelMode() === 'GRAPHICAL') {
      this.missing.set(missingPart(this.query()));
      if (this.missing()) this.host.querySelector<HTMLElement>('[data-missing]')?.focus();
      return !this.missing();
    }
    try {
      // Text does not carry everything, so merely looking at it must not replace the query.
      if (this.draftText() !== this.textContent()) this.setQuery(this.readDraft());
      // Shows the text as the query writes it: "a=1 or b=2" turns into ("a" = 1 OR "b" = 2). If
      // reading throws, this is skipped and the typed text stays for mending.
      this.draftText.set(this.textContent());
      this.textError.set(undefined);
    } catch (error) {
      this.textError.set(errorMessage(error));
    }
    return this.textError() === undefined;
  }

  private readDraft(): EditedQuery {
    const text = this.draftText();
    // A blank text clears the query, in both formats.
    if (text.trim() === '') return null;
    const query =
      this.panelMode() === 'JSON'
        ? parseQueryJson(text)
        : parseFilterText(
            text,
            this.availableColumns().map(({ name }) => name),
          );
    if (!query) throw new Error('The text is unfinished.');
    return query;
  }

  /**
   * Sets the own copy before emitting, so textContent already describes the new query when
   * applyDraft reads it next.
   */
  protected setQuery(query: EditedQuery): void {
    this.query.set(query);
    this.queryChange.emit(query);
  }
}
