/*
 * Declares how annotation columns are added to an import: the catalog offers sources, a selection
 * starts a job, and the layers tell what was applied. Starting takes the import's id, but the
 * status is asked for with the `jobId` from the answer.
 */
import * as v from 'valibot';
import type { AnnotationCatalogEntry, AnnotationJob, AnnotationLayer } from '#shared/annotation';
import { answers, endpoint } from '#shared/api/endpoint';
import { listOf } from '#shared/api/fields';

const BASE = '/api-x/v1/desktop/annotations';

/**
 * An empty column list passes here; only the list of sources must have an entry.
 */
const selection = v.object({ sourceId: v.string(), columns: listOf(v.string()) });

export const getAnnotationCatalog = endpoint('GET', `${BASE}/catalog`, {
  answer: answers<AnnotationCatalogEntry[]>(),
});

export const annotateImport = endpoint('POST', `${BASE}/imports/:id/annotate`, {
  body: v.object({ sources: v.pipe(listOf(selection), v.minLength(1, 'Choose at least one annotation source.')) }),
  answer: answers<AnnotationJob>(),
});

export const getAnnotationJob = endpoint('GET', `${BASE}/jobs/:id/status`, {
  answer: answers<AnnotationJob>(),
});

export const getAnnotationLayers = endpoint('GET', `${BASE}/imports/:id/layers`, {
  answer: answers<AnnotationLayer[]>(),
});
