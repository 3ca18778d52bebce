import { bedRecordFormat, type BedRecipe } from '../bed/bed-records.ts';
import { vcfRecordFormat, type VcfRecipe } from '../vcf/vcf-records.ts';
import type { RecordFormat } from './record-format.ts';

/** Plain data from which a worker makes the same `RecordFormat` as the main thread. */
export type RecordRecipe = VcfRecipe | BedRecipe;

export function recordFormatOf(recipe: RecordRecipe): RecordFormat {
  switch (recipe.kind) {
    case 'vcf':
      return vcfRecordFormat(recipe);
    case 'bed':
      return bedRecordFormat(recipe);
  }
}
