import type { People } from '../account/people.fixture.ts';
import { tableFile } from './identify-file.ts';
import { Samples } from './samples.ts';

/** A sample of an account or an organisation. For its VCF to open, `sampleNames` must be those of the file's header. */
export function storeSample(
  { stores: { database } }: People,
  ownerId: number,
  name: string,
  { path = `/clinic/${name}.vcf`, sampleNames = [] }: { path?: string; sampleNames?: string[] } = {},
) {
  const file = tableFile({ path }, 'vcf', sampleNames);
  const sample = new Samples(database, '').registerFile(name, file);
  database.run`UPDATE samples SET ownerId = ${ownerId} WHERE position = ${sample.id}`;
  database.run`UPDATE sample_files SET ownerId = ${ownerId} WHERE id = ${file.id}`;
  return sample;
}
