/*
 * Shows one query twice, as a graphical builder and as JSON or SQL text, and lets it be edited in
 * both. The query signal is what they share: the panel replaces it through edit, and typing
 * replaces it through handleTextChange once the text can be read. The textarea shows the typed
 * text as long as there is one, and otherwise a text made from the query. Leaving the field or
 * editing in the panel drops the typed text again.
 */
import { Component, computed, signal } from '@angular/core';
import { errorMessage } from '#shared/error-message';
import { QueryBuilderPanel } from '../../../query/builder/query-builder-panel';
import { parseQueryJson } from '../../../query/builder/query-json';
import type { EditedQuery } from '../../../query/builder/tree-edits';
import { fromSQL, toJsonText, toSQL } from './query-text';

type TextMode = 'JSON' | 'SQL';

/**
 * Reads as status equal to ACTIVE, and either an age of at least 18 or one of two roles, sorted by
 * falling age with nulls last.
 */
const DEFAULT_QUERY: EditedQuery = {
  op: 'AND',
  en: [
    { column: 'status', operator: 'EQUAL', value: 'ACTIVE' },
    {
      op: 'OR',
      en: [
        { column: 'age', operator: 'GREATER_THAN_OR_EQUAL', value: 18 },
        { column: 'role', operator: 'IN', value: ['ADMIN', 'MANAGER'] },
      ],
    },
  ],
  sort: [{ name: 'age', ascending: false, nullsLast: true }],
};

/** A query as boxes or chips, beside a text of it that can be typed in. */
@Component({
  selector: 'app-query-builder-graphical-mockup',
  imports: [QueryBuilderPanel],
  host: { class: 'panel flex h-[min(44rem,85dvh)] flex-col overflow-clip lg:flex-row' },
  template: `
    <section class="flex min-h-0 min-w-0 flex-1 flex-col" aria-labelledby="graphical-view">
      <header class="flex flex-wrap items-center gap-2 border-b px-3 py-2">
        <h2 id="graphical-view" class="mr-auto text-section">Graphical View</h2>
        <div class="segments">
          <button type="button" [attr.aria-pressed]="!isCompact()" (click)="isCompact.set(false)">Normal</button>
          <button type="button" [attr.aria-pressed]="isCompact()" (click)="isCompact.set(true)">Compact</button>
        </div>
        <div class="segments">
          @for (mode of textModes; track mode) {
            <button type="button" [attr.aria-pressed]="textMode() === mode" (click)="toggleText(mode)">
              {{ mode }}
            </button>
          }
        </div>
      </header>
      <app-query-builder-panel
        class="**:[[role=group]]:flex-row **:[[role=group]]:flex-wrap **:[[role=group]]:items-center **:[[role=group]>:first-child]:w-full **:[[role=group]>:last-child]:w-full"
        newColumn="new_column"
        [isCompact]="isCompact()"
        [query]="query()"
        (queryChange)="edit($event)"
      />
    </section>

    @if (textMode(); as mode) {
      <section
        class="flex h-[40dvh] shrink-0 flex-col border-t lg:h-auto lg:w-96 lg:border-t-0 lg:border-l"
        aria-labelledby="text-mode"
      >
        <header class="flex min-h-11 items-center border-b px-3 py-2">
          <h2 id="text-mode" class="text-section">Text Mode ({{ mode }})</h2>
        </header>
        <textarea
          #area
          class="min-h-0 flex-1 resize-none p-3 font-mono text-xs"
          spellcheck="false"
          aria-labelledby="text-mode"
          [placeholder]="mode === 'JSON' ? '{}' : 'WHERE ...'"
          [value]="typed() ?? textContent()"
          (input)="handleTextChange(area.value)"
          (blur)="onBlur()"
        ></textarea>
        @if (textError(); as message) {
          <div role="alert" class="m-3 mt-0 alert block max-h-1/2 overflow-y-auto alert-soft py-2 alert-error">
            <p class="font-semibold">Invalid Syntax</p>
            <p class="wrap-anywhere">{{ message }}</p>
          </div>
        }
      </section>
    }
  `,
})
export class QueryBuilderGraphicalMockupComponent {
  protected readonly textModes: readonly TextMode[] = ['JSON', 'SQL'];
  protected readonly isCompact = signal(true);
  protected readonly textMode = signal<TextMode | undefined>('JSON');
  protected readonly query = signal(DEFAULT_QUERY);
  /**
   * A null query is an empty text, which handleTextChange in JSON mode reads back as null.
   */
  protected readonly textContent = computed(() => {
    const query = this.query();
    if (!query) return '';
    return this.textMode() === 'SQL' ? toSQL(query) : toJsonText(query);
  });
  /** Stands over the query's own text while it is being written. */
  protected readonly typed = signal<string | undefined>(undefined);
  protected readonly textError = signal<string | undefined>(undefined);

  protected edit(query: EditedQuery): void {
    this.query.set(query);
    // Otherwise the textarea would go on showing what was typed before the change in the panel.
    this.typed.set(undefined);
  }

  protected toggleText(mode: TextMode): void {
    // Pressing the active mode again gives undefined, which closes the text section.
    this.textMode.update((current) => (current === mode ? undefined : mode));
    // What was typed belongs to the language of the mode that is left.
    this.typed.set(undefined);
  }

  protected handleTextChange(text: string): void {
    // Set before the text is read, so that it stays as written even where it can't be parsed.
    // Without it, each valid keystroke would replace the text with the formatted query under the
    // cursor. An empty string counts as typed too, because the template falls back just on
    // undefined.
    this.typed.set(text);
    try {
      // A reader that throws does so before the set, so the panel keeps the last query that could
      // be read while the message is shown.
      this.query.set(this.textMode() === 'SQL' ? fromSQL(text) : readJson(text));
      this.textError.set(undefined);
    } catch (error) {
      this.textError.set(errorMessage(error));
    }
  }

  /** A text with a mistake stays, to be mended. */
  protected onBlur(): void {
    // With typed gone, the field changes to the formatted text of the query that was just read.
    if (!this.textError()) this.typed.set(undefined);
  }
}

/**
 * An empty text and JSON values such as null, false or 0 mean no query. The check for an empty
 * text comes first because JSON.parse throws on it. Malformed JSON throws here as well and ends up
 * as the message under the textarea.
 */
function readJson(text: string): EditedQuery {
  const isNothing = text.trim() === '' || !JSON.parse(text);
  return isNothing ? null : parseQueryJson(text);
}
