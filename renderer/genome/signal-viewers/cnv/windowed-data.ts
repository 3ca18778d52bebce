import { computed, effect, type Signal, signal, untracked } from '@angular/core';
import type { GenomicRange } from '#shared/genome-records';
import { type HeldTrack, heldTrack } from '../../region-browser/held-track';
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

/** Holds the items of a view and of one span on each side, and reads again once the view has come to rest near an edge. */
export function windowedData<Item>(
  view: Signal<GenomicRange>,
  read: (window: GenomicRange, held: readonly Item[]) => Promise<Item[]>,
  isWanted: () => boolean = () => true,
) {
  // The window last asked for, not the last that came: a view that turns back must not be overtaken by an answer.
  // Its number makes the same window a new request, after a failure or for more samples.
  const asked = signal<(GenomicRange & { number: number }) | undefined>(undefined);
  const track: HeldTrack<Item> = heldTrack(
    computed(() => view().chr),
    asked,
    async (window) => ({ items: await read(window, track.items()) }),
  );
  const hasFailed = computed(() => Boolean(track.state().failure ?? track.state().unavailable));
  const canFetch = () => isWanted() && spanOf(view()) <= GENES_MAX_LIMIT;
  const refetch = () =>
    asked.update((last) => (canFetch() ? { ...windowAround(view()), number: (last?.number ?? 0) + 1 } : undefined));

  effect((onCleanup) => {
    const shown = view();
    if (!untracked(() => canFetch() && (hasFailed() || !covers(asked(), shown)))) return;
    const timer = setTimeout(refetch, FETCH_DELAY_MS);
    onCleanup(() => clearTimeout(timer));
  });

  return {
    items: track.items,
    isLoading: track.isLoading,
    hasFailed,
    /** The items are those of the view as it is now. */
    isCurrent: computed(() => !track.isLoading() && !hasFailed() && covers(asked(), view())),
    /** At once; or, where the view is too wide, as soon as it is narrow enough. */
    refetch,
  };
}
