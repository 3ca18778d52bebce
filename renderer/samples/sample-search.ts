/*
 * Keeps the search text in one signal and lets a resource turn it into a page of at most 20
 * analyses, cut down to the fields of a selection. Each change passes a new object to that signal,
 * so even an equal text asks again. Typed texts wait for a pause, while the first load and a
 * clearing ask at once.
 */
import { computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map, switchMap, timer } from 'rxjs';
import type { AnalysisListItem } from '#shared/sample';
import { keepingLast } from '../frame/loading/keeping-last';
import { SamplesService } from './samples-service';

const TYPING_PAUSE_MS = 300;

export interface SampleSelection {
  publicId: string;
  projectName: string;
  sampleName: string;
  sequencingId: string;
  path?: string;
}

/**
 * The defaults stand in for undefined only, so a missing project becomes an empty string while a
 * missing path stays undefined.
 */
export function toSampleSelection(analysis: Omit<AnalysisListItem, 'id'>): SampleSelection {
  const { publicId, name, project = '', sequencingId = '', path } = analysis;
  return { publicId, projectName: project, sampleName: name, sequencingId, path };
}

/** The first samples that match a text which is being typed; at first, and once cleared, the newest ones. */
export function sampleSearch() {
  // `inject` and `rxResource` both need an injection context, so call this while a component or
  // service is being built.
  const samples = inject(SamplesService);
  const wanted = signal({ text: '', isTyped: false });
  const results = rxResource({
    params: wanted,
    stream: ({ params: { text, isTyped } }) => {
      const request = samples
        .listAnalyses({ q: text || undefined, page: 1, pageSize: 20, includeDeleted: false })
        .pipe(map(({ analysis }) => analysis.map(toSampleSelection)));
      // A newer text unsubscribes from this stream, so a key pressed within the 300 ms cancels the
      // timer before the request has begun.
      return isTyped ? timer(TYPING_PAUSE_MS).pipe(switchMap(() => request)) : request;
    },
  });

  return {
    text: computed(() => wanted().text),
    results: keepingLast(results),
    type: (text: string) => wanted.set({ text, isTyped: true }),
    clear: () => wanted.set({ text: '', isTyped: false }),
  };
}
