/*
 * Keeps one list of tracks in a store and shows it in one of two places, depending on the user's
 * preference. For the embedded browser each stored track is resolved to a loadable configuration
 * whenever the list changes, and places are passed on by calling the browser directly. For a
 * desktop IGV, added files are sent on their own, while a removal sends the whole remaining list.
 * In both cases the store is changed first, and what is sent is read back from it.
 */
import { Component, computed, effect, inject, input, resource, signal, untracked, viewChild } from '@angular/core';
import { causeText } from '../../frame/api/failure-text';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { keepingLast } from '../../frame/loading/keeping-last';
import { LoadState } from '../../frame/loading/load-state';
import { Notice } from '../../frame/widgets/notice';
import { ASSUMED_ASSEMBLY } from '../../notebook/record/variant-origins';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { IgvStore } from '../../notebook/tracks/igv-store';
import { type IgvTrackRef, trackName } from '../../notebook/tracks/igv-track';
import { WorkspaceUserPreferencesStore } from '../../notebook/view/workspace-user-preferences-store';
import { ExternalIgvTracks } from './external-igv-tracks';
import { IgvComponent } from './igv';
import { IGV_TRACK_RESOLVER } from './igv-track-resolver';
import { badgeColor } from './track-badge';
import type { TrackFileEntry } from './track-files';

/** A list of tracks, shown in the embedded browser or sent to a desktop IGV. In a workspace the list is the workspace's. */
@Component({
  selector: 'app-igv-viewer',
  imports: [IgvComponent, InlineError, LoadState, Notice],
  host: { class: 'flex h-full min-h-0 min-w-0' },
  templateUrl: './igv-viewer.component.html',
})
export class IgvViewerComponent {
  private readonly resolver = inject(IGV_TRACK_RESOLVER);
  private readonly external = inject(ExternalIgvTracks);
  private readonly dialogs = inject(DialogService);
  private readonly workspace = inject(WorkspaceStore, { optional: true });
  /**
   * Where no store is provided, the viewer makes a private one, and the list then ends with the
   * viewer.
   */
  protected readonly store = inject(IgvStore, { optional: true }) ?? new IgvStore();
  protected readonly preferences = inject(WorkspaceUserPreferencesStore);

  /** Whose files the picker opens on. */
  readonly sampleId = input<string>();
  /** What an empty list starts with. */
  readonly seedTracks = input<readonly IgvTrackRef[]>([]);

  /**
   * Null outside a workspace. The desktop calls pass it along with the tracks.
   */
  private readonly notebook = computed(() => this.workspace?.workspaceId() ?? null);
  private readonly embedded = viewChild(IgvComponent);
  /**
   * A count and not a flag, because synchronizations may overlap: when the first of two ends, the
   * count goes from 2 to 1 and `isSyncing` stays true.
   */
  private readonly runningSyncs = signal(0);

  protected readonly badgeColor = badgeColor;
  protected readonly ASSUMED_ASSEMBLY = ASSUMED_ASSEMBLY;
  protected readonly trackName = trackName;
  protected readonly isExternalIgv = computed(() => !this.preferences.useEmbeddedIgv());
  /**
   * False on GRCh38, otherwise the store's own value, so the same signal serves as the condition
   * and as the name to show.
   */
  protected readonly otherAssembly = computed(
    () => this.store.locusAssembly() !== 'GRCh38' && this.store.locusAssembly(),
  );
  protected readonly isSyncing = computed(() => this.runningSyncs() > 0);
  protected readonly syncFailure = signal('');
  protected readonly resolvedTracks = keepingLast(
    resource({
      params: this.store.tracks,
      // The tracks are resolved together and keep the order of the list. One that cannot be
      // resolved fails the load of them all.
      loader: ({ params }) => Promise.all(params.map((track) => this.resolver.resolve(track))),
    }),
  );

  protected readonly addTracks = action(async (files: TrackFileEntry[]) => {
    // The store hands out the ids, and these pick the new tracks out of its list below, so that
    // tracks already there are not sent a second time.
    const ids = files.map(({ samplePublicId, fileLocation, fileType, displayName, path }) =>
      this.store.addTrack({ samplePublicId, fileLocation, fileType, displayName, path, fileCategory: 'result' }),
    );
    // The embedded browser needs no call, since it follows the store through `resolvedTracks`.
    if (!this.isExternalIgv()) return;
    await this.external.add(
      ids.flatMap((id) => this.store.tracks().filter((track) => track.id === id)),
      this.notebook(),
    );
  }, 'The files were not all sent to IGV.');

  constructor() {
    // Waits for the first list of seeds that is not empty, then ends itself, so that later changes
    // of the input add nothing.
    const seeding = effect(() => {
      const seeds = this.seedTracks();
      if (seeds.length === 0) return;
      seeding.destroy();
      // A list that already has tracks is left alone. The check is untracked, so the effect
      // depends on the seeds and not on the store.
      if (!untracked(this.store.hasTracks)) for (const seed of seeds) this.store.addTrack(seed);
    });
    // Not through the input, which would swallow a second request for the same place.
    effect(() => this.embedded()?.navigate(this.store.locus()));
  }

  protected async onAddTrackFile(): Promise<void> {
    const { TrackFilePickerComponent } = await import('./track-file-picker');
    // With `||` an empty id falls through as well: first the input, then the workspace's sample,
    // then no sample at all.
    const inputs = { initialSamplePublicId: this.sampleId() || this.workspace?.sampleId() || undefined };
    const files = await this.dialogs.open(TrackFilePickerComponent, undefined, inputs, { closeOnBackdrop: true });
    // A dialog closed without a choice gives no files, and nothing is run.
    if (files?.length) await this.addTracks.run(files);
  }

  protected async removeTrack(id: string): Promise<void> {
    // Must come before the synchronization, which reads the list from the store and would
    // otherwise send the removed track again.
    this.store.removeTrack(id);
    if (this.isExternalIgv()) await this.synchronizeExternal();
  }

  /** No `action`: that would drop the one that a removal starts while another is running. */
  protected async synchronizeExternal(): Promise<void> {
    this.runningSyncs.update((count) => count + 1);
    try {
      await this.external.synchronize(this.store.tracks(), this.store.locus() ?? undefined, this.notebook());
      // A failure stays on show until a later run succeeds. Starting a new run does not clear it.
      this.syncFailure.set('');
    } catch (cause) {
      this.syncFailure.set(`IGV was not synchronized. ${causeText(cause)}`);
    } finally {
      // Runs after a failure too. Without it one failed run would leave `isSyncing` true for good.
      this.runningSyncs.update((count) => count - 1);
    }
  }
}
