/*
 * Gathers the numeric QC figures of a sample's variant files into one flat record, using only
 * counts that are cached already. A file without such counts is passed over, and no figures at all
 * give undefined.
 */
import type { SampleDetails } from '#shared/sample';
import type { Imports } from '../../files/imports/imports.ts';
import type { Caller } from '../../http/caller.ts';
import { placeIn } from '../file-places.ts';
import type { LocalSample } from '../local-sample.ts';
import { variantFilesOf } from '../variant-files.ts';
import { variantFigures } from './variant-figures.ts';

/** The QC figures of those variant files that were read whole. It opens no file. */
export async function sampleStatistics(
  imports: Imports,
  caller: Caller,
  sample: LocalSample,
): Promise<SampleDetails['statistics']> {
  const files = variantFilesOf(sample);
  const statistics: Record<string, unknown> = {};
  for (const file of files) {
    const counts = await imports.cachedCounts(caller, file.id);
    // With several files the place keeps equal names such as SNVs from overwriting each other.
    const prefix = files.length > 1 ? `${placeIn(sample, file)}: ` : '';
    // No sample names are needed, because the genotype table has no numeric value and is dropped
    // below.
    for (const { name, value } of counts ? variantFigures(counts, []) : []) {
      // Rounds to three decimals without trailing zeros: 2.06667 becomes 2.067, and 2.5 stays 2.5.
      if (typeof value === 'number') statistics[prefix + name] = Number(value.toFixed(3));
    }
  }
  return Object.keys(statistics).length > 0 ? statistics : undefined;
}
