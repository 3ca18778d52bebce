/*
 * Reads and writes the list of optional tracks that are on, which is kept in the local
 * preferences. Until a list is stored, every optional track is on.
 */
import { computed, inject, Injectable } from '@angular/core';
import { LocalPreferences } from '../../frame/browser/local-preferences';

const OPTIONAL_TRACKS = ['altAA', 'altSeq', 'clinvar', 'frequency', 'uniprot', 'phylop', 'minimap'] as const;
export type OptionalTrack = (typeof OPTIONAL_TRACKS)[number];

/** The optional tracks that the user wants to see, in every viewer of this browser. */
@Injectable({ providedIn: 'root' })
export class TrackChoice {
  private readonly preferences = inject(LocalPreferences);
  private readonly shown = computed(() => this.preferences.transcriptViewerVisibleTracks() ?? OPTIONAL_TRACKS);

  isOn(track: OptionalTrack): boolean {
    return this.shown().includes(track);
  }

  toggle(track: OptionalTrack): void {
    // Exactly one of the two must hold for a track to stay: it is on, or it is the toggled one.
    // With altAA and minimap on, toggling minimap leaves altAA.
    this.preferences.setTranscriptViewerVisibleTracks(
      OPTIONAL_TRACKS.filter((one) => this.isOn(one) !== (one === track)),
    );
  }
}
