import { vcfRecordFormat, type VcfRecipe } from '../vcf/vcf-records.ts';
import type { RecordFormat } from './record-format.ts';

/** Plain data from which a worker makes the same `RecordFormat` as the main thread. */
export type RecordRecipe = VcfRecipe;

export function recordFormatOf(recipe: RecordRecipe): RecordFormat {
  switch (recipe.kind) {
    case 'vcf':
      return vcfRecordFormat(recipe);
  }
}
