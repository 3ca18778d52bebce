import type { ImportKind } from '#shared/api/imports';
import type { RegionRequest } from '#shared/local-import';
import { HttpError } from '../../http/http-error.ts';
import type { Span } from '../compression/region-index.ts';

/** A VCF's regions count from 1 and include their end; a BED's are spans already. */
export function spanOf(kind: ImportKind, { chromosome, start, end }: RegionRequest): Span {
  if (start < 0 || end < start) throw new HttpError(400, 'A region must not start before 0 or end before it starts.');
  return { chromosome: chromosome.trim(), start: kind === 'vcf' ? start - 1 : start, end };
}
