/*
 * Turns a track reference into a configuration that the genome browser can load. The file and its
 * index are both addressed below the folder of their sample and category on the backend.
 */
import { inject, Injectable, InjectionToken } from '@angular/core';
import { folderPath } from '#shared/api/outgoing';
import { path } from '../../frame/api/api-path';
import { API_BASE_URL } from '../../frame/boot/runtime-tokens';
import {
  type IgvTrackConfig,
  igvTrackConfig,
  type IgvTrackRef,
  indexLocationOf,
} from '../../notebook/tracks/igv-track';

export interface IgvTrackResolver {
  resolve(track: IgvTrackRef): Promise<IgvTrackConfig>;
}

export const IGV_TRACK_RESOLVER = new InjectionToken<IgvTrackResolver>('IGV_TRACK_RESOLVER');

@Injectable()
export class WebIgvTrackResolver implements IgvTrackResolver {
  private readonly baseUrl = inject(API_BASE_URL);

  async resolve(track: IgvTrackRef): Promise<IgvTrackConfig> {
    // A track without a category is looked for among the `result` files.
    const { samplePublicId, fileCategory = 'result', fileLocation } = track;
    const base = this.baseUrl + path`/api-x/v2/files/sample/${samplePublicId}/${fileCategory}/`;
    const index = indexLocationOf(track);
    // A track without an index passes the empty value on, so no index address is built from the
    // base alone.
    return igvTrackConfig(track, base + folderPath(fileLocation), index && base + folderPath(index));
  }
}
