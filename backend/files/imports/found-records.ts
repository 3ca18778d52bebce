import { FileFault } from '../compression/source-file.ts';
import type { OpenedFile, Preview, RowSource } from './file-format.ts';
import type { RecordRecipe } from './record-recipe.ts';

/** What a reader finds at the start of a file of records. Plain data, and little of it. */
export interface FoundRecords extends Pick<OpenedFile, 'format' | 'sampleNames' | 'calls' | 'config' | 'details'> {
  recipe: RecordRecipe;
  spanSql: RowSource['spanSql'];
  longTexts?: string[];
  preview: Preview;
}

/** For everybody's service these are work at each opening, and for the table engine far more. */
const MOST = { columns: 5000, samples: 500_000, 'characters about its columns and samples': 16_000_000 };

/** With what the header says of them, few columns and samples may be as much. */
export function checkDescription(described: unknown): void {
  checkCount('characters about its columns and samples', JSON.stringify(described).length);
}

export function checkCount(what: keyof typeof MOST, count: number): void {
  if (count <= MOST[what]) return;
  const [found, most] = [count, MOST[what]].map((one) => one.toLocaleString('en'));
  throw new FileFault(`The file has ${found} ${what}, and at most ${most} can be read.`);
}
