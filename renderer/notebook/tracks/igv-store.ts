import { computed, Injectable, signal } from '@angular/core';
import type { IgvTrackRef } from './igv-track';

/** The tracks and the locus that all genome browsers of one workspace show. */
@Injectable()
export class IgvStore {
  private readonly added = signal<readonly (IgvTrackRef & { id: string })[]>([]);
  /** The same place again is a change too: the user may have moved away from it. */
  private readonly wantedLocus = signal<string | null>(null, { equal: () => false });
  private readonly wantedAssembly = signal<string | undefined>(undefined);

  readonly tracks = this.added.asReadonly();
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
