/*
 * Ties the sequence tools' API descriptions to the code that answers them, and gives the routes as
 * a list. An uploaded VCF is read from its path on disk, annotated as one string and sent back as
 * a download. Reading and writing both use latin1, so bytes that the annotation leaves alone
 * return unchanged.
 */
import { readFile } from 'node:fs/promises';
import { annotateUploadedVcf, describeApi, scoreSpliceSites, submitGermline } from '#shared/api/tools';
import type { BrowserData } from '../genes/browser-data/browser-data.ts';
import { attachment } from '../http/file-response.ts';
import { route, type Route } from '../http/route.ts';
import { annotateVcf } from './annotate-vcf.ts';
import type { ClinvarSubmissions } from './clinvar-submissions.ts';
import { spliceScores } from './splice-scores.ts';

/** Anyone may ask, as anyone may open the pages of these tools. */
export function sequenceToolRoutes(clinvarSubmissions: ClinvarSubmissions, browserData: BrowserData): Route[] {
  // spliceScores throws an HttpError for a bad sequence, while submit puts its refusals into a
  // normal answer.
  return [
    route(scoreSpliceSites, 'anyone', ({ body }) => spliceScores(body)),
    route(submitGermline, 'anyone', ({ body }) => clinvarSubmissions.submit(body)),
    route(annotateUploadedVcf, 'anyone', async ({ body, signal }) => {
      // One character for each byte, whatever the file's encoding.
      const text = await readFile(body.file.path, 'latin1');
      // Awaited in full before the response is built, so an error here cannot leave a download cut
      // short.
      const annotated = await annotateVcf(text, await browserData.sequenceIfUsable(), signal);
      const headers = { 'Content-Type': 'text/plain' };
      return attachment(new Response(Buffer.from(annotated, 'latin1'), { headers }), 'modified_file.vcf');
    }),
    // The portal's own pages describe it.
    route(
      describeApi,
      'anyone',
      () => new Response(null, { status: 302, headers: { Location: '/about/api-endpoints' } }),
    ),
  ];
}
