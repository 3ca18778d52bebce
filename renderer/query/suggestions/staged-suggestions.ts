import { inject, Injectable, type OnDestroy, signal } from '@angular/core';
import type { Subscription } from 'rxjs';
import { GENOME_BUILDS } from '#shared/genome-build';
import { keysOf, type TableColumn } from '../columns/table-column';
import { VBrowserService } from '../vbrowser-service';
import { looksLikeVariantNotation, RS_NUMBER } from './smart-entries';
import { SmartSuggest } from './smart-suggest';
import {
  columnEntries,
  columnsHolding,
  namedValue,
  operatorEntries,
  parseFilterInput,
  valueEntries,
  type ValueStage,
  withNamedColumnFirst,
  wordEntries,
} from './staged-entries';
import type { SuggestItem } from './suggest-item';

export interface SuggestedTable {
  columns: readonly TableColumn[];
  sampleId?: string | null;
  databaseId?: string | null;
  genomeBuild?: string | null;
}

const MAX_LISTED = 12;
const MAX_FETCHED_VALUES = 200;

/** The suggestion list of one filter bar. An answer is shown only while the text still waits for it. */
@Injectable()
export class StagedSuggestions implements OnDestroy {
  private readonly smartSuggest = inject(SmartSuggest);
  private readonly vBrowserService = inject(VBrowserService);

  private readonly items = signal<readonly SuggestItem[]>([]);
  private readonly loading = signal(false);
  private readonly note = signal('');
  /** By sample, database and column. */
  private readonly valuesCache = new Map<string, string[] | 'requested'>();
  /** Draws the list again with the values that have come. */
  private onValues?: () => void;
  private awaitedKey?: string;
  private lookup?: Subscription;

  readonly suggestItems = this.items.asReadonly();
  readonly suggestLoading = this.loading.asReadonly();
  /** What the converter says of the typed variant, such as that its transcript is not installed. */
  readonly suggestNote = this.note.asReadonly();
  /** -1 while the typed value is none of the list, so that Enter submits that value and not the first one that begins like it. */
  readonly suggestIndex = signal(-1);

  updateSuggestions(text: string, table: SuggestedTable): void {
    this.close();
    if (text.trim() === '') return;
    const input = parseFilterInput(text, table.columns);
    if (input.stage === 'column') this.lookUp(text, table);
    else if (input.stage === 'operator') this.show(operatorEntries(input.operatorPrefix, input.column));
    else if (input.operator !== 'EMPTY' && input.operator !== 'NOT_EMPTY') this.suggestValues(input, table);
  }

  close(): void {
    this.lookup?.unsubscribe();
    this.onValues = undefined;
    this.awaitedKey = undefined;
    this.loading.set(false);
    this.note.set('');
    this.show([], -1);
  }

  /** A database grows under its id, from a file's preview to the whole of it, so its values last for one visit. */
  leave(): void {
    this.close();
    this.valuesCache.clear();
  }

  ngOnDestroy(): void {
    this.close();
  }

  /** Lists what a text that begins with no column may mean. `then` hears whether it is a variant, found or not. */
  lookUp(text: string, table: SuggestedTable, then?: (isVariant: boolean) => void): void {
    this.close();
    const { columns, genomeBuild, databaseId } = table;
    const prefix = text.trimStart();
    // Positions of another build than the table's would report a present variant as absent.
    const genome = GENOME_BUILDS.find((build) => build === (genomeBuild ?? 'hg38'));
    const smart = this.smartSuggest.getSuggestions(text, columns, genome);
    const holders = columnsHolding(text, columns);
    const list = () => {
      const found = holders.flatMap((column) => {
        const values = this.valuesOf(column, table) ?? [];
        return wordEntries(text, values, column, keysOf(columns)).slice(0, MAX_LISTED / 2);
      });
      const listed = [...smart, ...found, ...columnEntries(prefix, columns)];
      this.show(withNamedColumnFirst(listed, prefix, columns));
    };
    list();
    if (holders.length > 0) this.onValues = list;
    if (!genome || !looksLikeVariantNotation(text)) return then?.(false);
    this.loading.set(true);
    const answer = this.smartSuggest.resolveVariantNotation(text, columns, genome, databaseId ?? undefined);
    this.lookup = answer.subscribe(({ entries, note }) => {
      this.loading.set(false);
      this.note.set(note ?? '');
      const items = this.items().map((item) =>
        item.queryPayload || RS_NUMBER.test(item.label) ? { ...item, readNote: note ?? item.readNote } : item,
      );
      const kept = items.filter(({ label, queryPayload }) => !queryPayload || RS_NUMBER.test(label));
      if (entries.length > 0) this.show([...entries, ...kept]);
      else this.show(items, this.suggestIndex());
      then?.(entries.length > 0 || note !== undefined);
    });
  }

  private suggestValues(input: ValueStage, table: SuggestedTable): void {
    if (!table.sampleId || !table.databaseId) return;
    const list = () => {
      const values = this.valuesOf(input.column, table);
      if (!values) return;
      this.onValues = undefined;
      this.showValueSuggestions(values, input, table.columns);
    };
    this.loading.set(true);
    this.awaitedKey = input.column.key;
    this.onValues = list;
    list();
  }

  /** Nothing until they have come. */
  private valuesOf({ key }: TableColumn, { sampleId, databaseId }: SuggestedTable): string[] | undefined {
    if (!sampleId || !databaseId) return undefined;
    const cacheKey = JSON.stringify([sampleId, databaseId, key]);
    const known = this.valuesCache.get(cacheKey);
    if (known) return known === 'requested' ? undefined : known;

    this.valuesCache.set(cacheKey, 'requested');
    this.vBrowserService.getDistinctValues(sampleId, databaseId, key, MAX_FETCHED_VALUES).subscribe({
      next: ({ values }) => {
        const texts = values
          .map(({ value }) => String(value))
          .filter((text) => !['', 'null', 'undefined'].includes(text));
        this.valuesCache.set(cacheKey, texts);
        this.onValues?.();
      },
      error: () => {
        this.valuesCache.delete(cacheKey);
        if (this.awaitedKey === key) this.close();
      },
    });
    return undefined;
  }

  private showValueSuggestions(values: readonly string[], input: ValueStage, columns: readonly TableColumn[]): void {
    this.loading.set(false);
    const entries = valueEntries(values, input, keysOf(columns));
    const named = namedValue(values, input.valuePrefix);
    this.show(entries, input.valuePrefix === '' ? 0 : entries.findIndex(({ label }) => label === named));
    console.debug(`[FilterBar] Suggesting ${this.items().length} values of ${input.column.key}`);
  }

  private show(items: readonly SuggestItem[], highlighted = 0): void {
    this.items.set(items.slice(0, MAX_LISTED));
    this.suggestIndex.set(highlighted);
  }
}
