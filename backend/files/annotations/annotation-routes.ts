/*
 * Serves the catalog of annotation sources, starts jobs that add layers to an imported file, and
 * reports on jobs and layers. A request is checked in full before a job exists, so a bad choice or
 * file is answered with an HTTP error, while whatever fails later ends up in the job's state and
 * message. `run` changes the same job object that the map holds and the status route returns, so a
 * poll sees its progress. The map lives in memory only, so a restart makes its jobs unknown.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import type { AnnotationCatalogEntry, AnnotationJob, AnnotationSourceSelection } from '#shared/annotation';
import { annotateImport, getAnnotationCatalog, getAnnotationJob, getAnnotationLayers } from '#shared/api/annotations';
import { found, HttpError } from '../../http/http-error.ts';
import { route, type Asked, type Route } from '../../http/route.ts';
import type { FileImport } from '../imports/file-import.ts';
import type { Imports } from '../imports/imports.ts';
import { addLayer, annotatableFile, annotationFailureText, type AnnotationTools, type Choice } from './annotate.ts';
import { ANNOTATION_SOURCES, type AnnotationSource } from './annotation-sources.ts';

/** A job that ends within this time spares the user the page's two seconds between polls. */
const QUICK_JOB_MS = 1000;

export function annotationRoutes(imports: Imports, tools: AnnotationTools): Route[] {
  const jobs = new Map<string, { job: AnnotationJob; fileId: string }>();

  async function startJob({ caller, params, body }: Asked<typeof annotateImport>): Promise<AnnotationJob> {
    const choices = body.sources.map(choiceOf);
    const vcf = await imports.get(caller, params.id);
    annotatableFile(vcf);
    if (vcf.tally.partial) throw new HttpError(409, 'The full file must be loaded before it can be annotated.');

    const job: AnnotationJob = { jobId: randomUUID(), state: 'RUNNING', sources: choices.map(() => ({})) };
    jobs.set(job.jobId, { job, fileId: vcf.fileId });
    // `run` catches its own errors, so a job that fails after the timer has won causes no
    // unhandled rejection. The timer is unreferenced and doesn't keep the process alive.
    await Promise.race([run(job, vcf, choices), setTimeout(QUICK_JOB_MS, undefined, { ref: false })]);
    return job;
  }

  async function run(job: AnnotationJob, vcf: FileImport, choices: Choice[]): Promise<void> {
    try {
      // Layers are added one after the other, and those before a failure are not taken back here.
      for (const [index, choice] of choices.entries()) {
        await addLayer(tools, vcf, choice);
        // All sources share one figure, the part of the choices that is done: with three of them
        // 33, 67 and 100.
        job.sources = choices.map(() => ({ percent: Math.round((100 * (index + 1)) / choices.length) }));
      }
      job.state = 'READY';
    } catch (error) {
      job.state = 'FAILED';
      // An aborted file may fail with some secondary error, so its own reason is preferred.
      job.message = `Annotation failed: ${annotationFailureText(vcf.signal.aborted ? vcf.signal.reason : error)}`;
    }
  }

  return [
    route(getAnnotationCatalog, 'signed-in', () => ANNOTATION_SOURCES.map(catalogEntry)),
    route(annotateImport, 'signed-in', startJob),
    route(getAnnotationJob, 'signed-in', ({ caller, params }): AnnotationJob => {
      // A job on a file that the caller may not read gets the same answer as one that doesn't
      // exist.
      const known = jobs.get(params.id);
      if (known && imports.isReadable(caller, known.fileId)) return known.job;
      // The page polls until it is told an end, so a refusal would be asked again for ever.
      return { jobId: params.id, state: 'FAILED', message: 'The job is unknown.', sources: [] };
    }),
    route(getAnnotationLayers, 'signed-in', async ({ caller, params }) => {
      const { layers } = await imports.get(caller, params.id);
      return layers.map(({ id }) => ({ sourceId: id }));
    }),
  ];
}

function catalogEntry({ sourceId, label, description, note, columns }: AnnotationSource): AnnotationCatalogEntry {
  const offered = columns.map(({ name, categoryOverride, vcfDescription }) => ({
    name,
    category: categoryOverride,
    description: vcfDescription,
    nested: false,
  }));
  return { sourceId, label, description, note, available: true, columns: offered };
}

/**
 * Keeps the source's own column objects in the source's order, so no name from the request goes
 * any further. A name given twice counts once, but an unknown one makes the counts differ:
 * `gene_symbol` with `1; DROP` finds one column for two distinct names and is refused.
 */
function choiceOf({ sourceId, columns: names }: AnnotationSourceSelection): Choice {
  const source = found(
    ANNOTATION_SOURCES.find((known) => known.sourceId === sourceId),
    `The annotation source "${sourceId}"`,
  );
  const columns = source.columns.filter(({ name }) => names.includes(name));
  if (columns.length === 0 || columns.length !== new Set(names).size) {
    throw new HttpError(400, `Choose one or more of the columns that "${source.label}" offers.`);
  }
  return { source, columns };
}
