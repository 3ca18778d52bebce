import { computed, effect, linkedSignal, resource, type Signal, signal, untracked } from '@angular/core';
import type { GenomicRange } from '#shared/genome-records';
import { GENES_MAX_LIMIT, spanOf } from './cnv-view';

const FETCH_DELAY_MS = 400;
const FETCH_MARGIN = 0.2;

function windowAround(view: GenomicRange): GenomicRange {
  const span = spanOf(view);
  return { chr: view.chr, start: Math.max(0, Math.floor(view.start - span)), end: Math.ceil(view.end + span) };
}

function covers(window: GenomicRange | undefined, view: GenomicRange): boolean {
  const margin = FETCH_MARGIN * spanOf(view);
  return (
    window?.chr === view.chr && Math.max(0, view.start - margin) >= window.start && view.end + margin <= window.end
  );
}

interface Loaded<Data> {
  chr: string;
  data: Data;
}

/**
 * Holds the data of a view and of one span on each side, and reads again once the view has come to rest near an edge.
 * The last data stay during a read and after a failed one, but never under the name of another chromosome.
 */
export function windowedData<Data>(
  view: Signal<GenomicRange>,
  read: (window: GenomicRange, held: Data | undefined) => Promise<Data>,
  isWanted: () => boolean = () => true,
) {
  // The window last asked for, not the last that came: a view that turns back must not be overtaken by an answer.
  const asked = signal<GenomicRange | undefined>(undefined);
  const reading = resource({
    params: asked,
    loader: async ({ params: window }): Promise<Loaded<Data>> => ({
      chr: window.chr,
      data: await read(window, data()),
    }),
  });
  const loaded = linkedSignal<Loaded<Data> | undefined, Loaded<Data> | undefined>({
    source: () => (reading.hasValue() ? reading.value() : undefined),
    computation: (answer, last) => answer ?? last?.value,
  });
  const data: Signal<Data | undefined> = computed(() => (loaded()?.chr === view().chr ? loaded()?.data : undefined));
  const canFetch = () => isWanted() && spanOf(view()) <= GENES_MAX_LIMIT;

  effect((onCleanup) => {
    const shown = view();
    if (!untracked(() => canFetch() && (reading.error() || !covers(asked(), shown)))) return;
    const timer = setTimeout(() => asked.set(windowAround(shown)), FETCH_DELAY_MS);
    onCleanup(() => clearTimeout(timer));
  });

  return {
    data,
    isLoading: reading.isLoading,
    error: reading.error,
    /** The data are those of the view as it is now. */
    isCurrent: computed(() => reading.hasValue() && covers(asked(), view())),
    /** At once; or, where the view is too wide, as soon as it is narrow enough. */
    refetch: () => asked.set(canFetch() ? windowAround(view()) : undefined),
  };
}
