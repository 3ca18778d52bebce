import { computed, Injectable, signal } from '@angular/core';
import { nameApart } from '#shared/name-apart';
import { type IgvTrackRef, trackName } from './igv-track';

/** The tracks and the locus that all genome browsers of one workspace show. */
@Injectable()
export class IgvStore {
  private readonly added = signal<readonly (IgvTrackRef & { id: string })[]>([]);
  /** The same place again is a change too: the user may have moved away from it. */
  private readonly wantedLocus = signal<string | null>(null, { equal: () => false });
  private readonly wantedAssembly = signal<string | undefined>(undefined);

  /** Two people's "reads.bam" must not stand under one label. */
  readonly tracks = computed(() => {
    const placed = this.added().map((track) => ({ track, name: trackName(track), path: track.path }));
    return placed.map((one) => ({ ...one.track, displayName: nameApart(one, placed) }));
  });
  readonly locus = this.wantedLocus.asReadonly();
  /** Of the file that the locus comes from, where it is known. */
  readonly locusAssembly = this.wantedAssembly.asReadonly();
  readonly hasTracks = computed(() => this.added().length > 0);

  /** Answers the track's id. A track that is already there stays as it is. */
  addTrack(ref: IgvTrackRef): string {
    const id = ref.id ?? `${ref.samplePublicId}:${ref.fileLocation}`;
    this.added.update((tracks) => (tracks.some((track) => track.id === id) ? tracks : [...tracks, { ...ref, id }]));
    return id;
  }

  removeTrack(id: string): void {
    this.added.update((tracks) => tracks.filter((track) => track.id !== id));
  }

  setLocus(locus: string, assembly?: string): void {
    this.wantedLocus.set(locus);
    this.wantedAssembly.set(assembly);
  }

  clear(): void {
    this.added.set([]);
    this.wantedLocus.set(null);
    this.wantedAssembly.set(undefined);
  }
}
