import type { RegionRequest } from '#shared/local-import';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import { filledText, integer, object, optional, text } from '../../http/shape.ts';
import type { Span } from '../compression/region-index.ts';
import type { ImportKind } from './file-format.ts';
import { IMPORT_PATHS } from './file-identity.ts';
import type { Imports } from './imports.ts';

export const regionRequest = object<RegionRequest>({
  chromosome: filledText,
  start: integer,
  end: integer,
  label: optional(text),
});

/** A VCF's regions count from 1 and include their end; a BED's are spans already. */
export function spanOf(kind: ImportKind, { chromosome, start, end }: RegionRequest): Span {
  if (start < 0 || end < start) throw new HttpError(400, 'A region must not start before 0 or end before it starts.');
  return { chromosome: chromosome.trim(), start: kind === 'vcf' ? start - 1 : start, end };
}

export function importRoutes(imports: Imports): Route[] {
  const startWork = async (id: string, work: 'materialize' | 'reindex') => {
    const file = await imports.get(id);
    file[work]();
    return file.status(id);
  };

  return [
    route('DELETE', '/api-x/v1/desktop/cache', () => imports.clearCache(), { plainErrors: true }),
    ...Object.values(IMPORT_PATHS).flatMap((base) => [
      route('GET', `${base}/:id/status`, async ({ params: { id } }) => (await imports.follow(id)).status(id)),
      route('DELETE', `${base}/:id`, ({ params }) => imports.release(params.id)),
    ]),
    ...[IMPORT_PATHS.vcf, IMPORT_PATHS.bed].flatMap((base) => [
      route('POST', `${base}/:id/materialize`, ({ params }) => startWork(params.id, 'materialize')),
      route('POST', `${base}/:id/reindex`, ({ params }) => startWork(params.id, 'reindex')),
      route('POST', `${base}/:id/regions`, async ({ params, body }) => {
        const file = await imports.get(params.id);
        const request = regionRequest(body);
        return file.loadRegion(request, spanOf(file.opened.kind, request));
      }),
    ]),
  ];
}
