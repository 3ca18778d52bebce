import type { VcfHeader, VcfRawBody } from '#shared/local-import';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import { countIn } from '../../tables/table-routes.ts';
import { IMPORT_PATHS } from '../imports/file-identity.ts';
import { regionRequest, spanOf } from '../imports/import-routes.ts';
import type { Imports } from '../imports/imports.ts';
import { VcfFile } from './vcf-file.ts';
import { vcfStats } from './vcf-stats.ts';

const MAX_HEADER_LINES = 10_000;
const MAX_BODY_LINES = 50_000;

export function vcfRoutes(imports: Imports): Route[] {
  async function vcfOf(importId: string) {
    const { opened, tally } = await imports.get(importId);
    if (!(opened instanceof VcfFile)) throw new HttpError(400, 'This import is not a VCF or BCF file.');
    return { vcf: opened, tally };
  }
  const limitIn = (query: URLSearchParams, fallback: number) =>
    Math.min(countIn(query, 'limit', fallback), MAX_BODY_LINES);

  return [
    route('GET', `${IMPORT_PATHS.vcf}/:id/stats`, async ({ params }) => {
      const { vcf, tally } = await vcfOf(params.id);
      return vcfStats(tally, vcf.sampleNames);
    }),
    route('GET', `${IMPORT_PATHS.vcf}/:id/header`, async ({ params }): Promise<VcfHeader> => {
      const { lines } = (await vcfOf(params.id)).vcf.header;
      const truncated = lines.length > MAX_HEADER_LINES;
      // The last line names the columns and the samples.
      return { lines: truncated ? [...lines.slice(0, MAX_HEADER_LINES - 1), ...lines.slice(-1)] : lines, truncated };
    }),
    route('GET', `${IMPORT_PATHS.vcf}/:id/body-preview`, async ({ params, query }): Promise<VcfRawBody> => {
      const { vcf } = await vcfOf(params.id);
      return { mode: 'HEAD', ...(await vcf.rows.lines(limitIn(query, 200))) };
    }),
    route('POST', `${IMPORT_PATHS.vcf}/:id/regions/raw`, async ({ params, query, body }): Promise<VcfRawBody> => {
      const { vcf } = await vcfOf(params.id);
      const request = regionRequest(body);
      const { chromosome, start, end } = request;
      return {
        mode: 'RANGE',
        chromosome,
        start,
        end,
        ...(await vcf.rows.lines(limitIn(query, 500), spanOf('vcf', request))),
      };
    }),
  ];
}
