/*
 * Answers five requests about an imported variant file: a choice of genome build, the statistics,
 * the header, the first lines and the lines of a region. Every handler first finds the import by
 * the caller and the id in the path. Four of them go through vcfOf, which also turns away an
 * import of another kind with a 400 before its file or rows are touched; the choice of a genome
 * goes without that check.
 */
import { chooseGenome, getVcfBodyPreview, getVcfHeader, getVcfStats, loadVcfRawRange } from '#shared/api/imports';
import type { Caller } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import type { Imports } from '../imports/imports.ts';
import { spanOf } from '../imports/region-span.ts';
import { OpenedVcf } from './opened-vcf.ts';
import { showHeader } from './vcf-file.ts';
import { vcfStats } from './vcf-stats.ts';

/**
 * A larger limit in the query is lowered to this without an error, so whoever asks for 80,000
 * lines gets 50,000 at most.
 */
const MAX_BODY_LINES = 50_000;

export function vcfRoutes(imports: Imports): Route[] {
  async function vcfOf(caller: Caller, importId: string) {
    const { opened, tally } = await imports.get(caller, importId);
    if (!(opened instanceof OpenedVcf)) throw new HttpError(400, 'This import is not a VCF or BCF file.');
    return { vcf: opened, tally };
  }

  return [
    route(chooseGenome, 'signed-in', async ({ caller, params, body }) => {
      const file = await imports.get(caller, params.id);
      // Awaited before the status is asked for, so that a choice that fails sends no status.
      await file.chooseGenome(caller, body.genomeBuild);
      return file.status(params.id);
    }),
    route(getVcfStats, 'signed-in', async ({ caller, params }) => {
      const { vcf, tally } = await vcfOf(caller, params.id);
      return vcfStats(tally, vcf.sampleNames);
    }),
    route(getVcfHeader, 'signed-in', async ({ caller, params }) => {
      const { vcf } = await vcfOf(caller, params.id);
      return imports.jobsOf(caller)(showHeader, vcf.file);
    }),
    route(getVcfBodyPreview, 'signed-in', async ({ caller, params, query }) => {
      const { vcf } = await vcfOf(caller, params.id);
      return { mode: 'HEAD', ...(await vcf.rows.lines(Math.min(query.limit, MAX_BODY_LINES))) };
    }),
    route(loadVcfRawRange, 'signed-in', async ({ caller, params, query, body }) => {
      const { vcf } = await vcfOf(caller, params.id);
      const lines = await vcf.rows.lines(Math.min(query.limit, MAX_BODY_LINES), spanOf('vcf', body));
      return { mode: 'RANGE', chromosome: body.chromosome, start: body.start, end: body.end, ...lines };
    }),
  ];
}
