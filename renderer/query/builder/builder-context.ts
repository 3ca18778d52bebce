import type { Signal } from '@angular/core';
import type { BuilderColumn } from '../builder-columns';
import type { EditedQuery } from './tree-edits';

/** What the builder offers to the fields inside it, however deep they are nested. */
export abstract class BuilderContext {
  abstract readonly availableColumns: Signal<readonly BuilderColumn[]>;
  abstract readonly columnInputMode: Signal<'select' | 'datalist'>;
  abstract readonly columnsDatalistId: string;
  abstract readonly sampleId: Signal<string | null | undefined>;
  abstract readonly databaseId: Signal<string | null | undefined>;
  abstract readonly isCompact: Signal<boolean>;
  abstract readonly newColumn: Signal<string>;
  abstract edit(change: (query: EditedQuery) => EditedQuery): void;
}
