/*
 * Lets a request pass when it is on hg38 and otherwise refuses with a 501 that names the genome.
 */
import type { GenomeVersion } from '#shared/enumerations';
import { HttpError } from '../http/http-error.ts';

export function requireHg38(genome: GenomeVersion): void {
  if (genome !== 'hg38') throw new HttpError(501, `This is only known on hg38, not on ${genome}.`);
}
