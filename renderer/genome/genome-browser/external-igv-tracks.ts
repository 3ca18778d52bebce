/*
 * Signs the addresses of stored files and their indexes, and passes them to the service that talks
 * to a desktop IGV. Adding goes track by track, while synchronizing hands over the whole list at
 * once with a locus. Both share one queue, so their calls cannot interleave.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { inTurn } from '#shared/in-turn';
import { ApiService } from '../../frame/api/api-service';
import { ExternalIgvService, type ExternalIgvTrack } from '../../notebook/tracks/external-igv-service';
import { type IgvTrackRef, indexLocationOf, trackName } from '../../notebook/tracks/igv-track';

/** Hands stored files to a desktop IGV, by addresses that open only these. One job ends before the next begins. */
@Injectable({ providedIn: 'root' })
export class ExternalIgvTracks {
  private readonly api = inject(ApiService);
  private readonly igv = inject(ExternalIgvService);
  private readonly inTurn = inTurn();

  add(tracks: readonly IgvTrackRef[], notebook: string | null): Promise<void> {
    return this.inTurn(async () => {
      // One after the other keeps the tracks in order. A failure stops the rest but leaves the
      // earlier ones loaded.
      for (const track of tracks) await this.igv.load(await this.signed(track), notebook);
    });
  }

  synchronize(tracks: readonly IgvTrackRef[], locus: string | undefined, notebook: string | null): Promise<void> {
    return this.inTurn(async () => {
      // Signed in parallel, yet kept in the order of the list. If one file cannot be signed,
      // nothing is handed over.
      await this.igv.synchronize(await Promise.all(tracks.map((track) => this.signed(track))), locus, notebook);
    });
  }

  private async signed(track: IgvTrackRef): Promise<ExternalIgvTrack> {
    const sign = async (location: string) =>
      (await firstValueFrom(this.api.presignFile(track.samplePublicId, track.fileCategory ?? 'result', location))).url;
    const index = indexLocationOf(track);
    // Unlike the index, the file itself is required, so a failure here rejects the whole job.
    const url = await sign(track.fileLocation);
    // IGV says by itself when it cannot do without one.
    const indexURL = index && (await sign(index).catch(() => undefined));
    return { url, indexURL, name: trackName(track) };
  }
}
