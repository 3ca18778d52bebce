import type { OpenedFile, Preview, RowSource } from './file-format.ts';
import type { RecordRecipe } from './record-recipe.ts';

/** What a reader finds at the start of a file of records. Plain data, and little of it. */
export interface FoundRecords extends Pick<OpenedFile, 'format' | 'sampleNames' | 'config' | 'details'> {
  recipe: RecordRecipe;
  spanSql: RowSource['spanSql'];
  longTexts?: string[];
  preview: Preview;
}
