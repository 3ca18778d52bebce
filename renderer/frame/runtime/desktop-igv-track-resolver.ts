/*
 * Turns a track's stored location into loadable addresses for the file and its index, both
 * carrying the desktop token.
 */
import { inject, Injectable } from '@angular/core';
import { type IgvTrackConfig, igvTrackConfig, type IgvTrackRef } from '../../genome/igv-track';
import type { IgvTrackResolver } from '../../genome/igv-track-resolver';
import { API_BASE_URL, DESKTOP_BRIDGE } from '../boot/runtime-tokens';
import { withDesktopToken } from './desktop-token';

@Injectable()
export class DesktopIgvTrackResolver implements IgvTrackResolver {
  private readonly bridge = inject(DESKTOP_BRIDGE);
  private readonly baseUrl = inject(API_BASE_URL);

  async resolve(track: IgvTrackRef): Promise<IgvTrackConfig> {
    const address = this.baseUrl + track.fileLocation;
    // '/x/content' gives '/x/index'; any other ending leaves the address unchanged, which means no
    // index. This must precede the token, after which '/content' would no longer be last.
    const indexAddress = address.replace(/\/content$/, '/index');
    const indexURL = indexAddress === address ? undefined : await withDesktopToken(indexAddress, this.bridge);
    return igvTrackConfig(track, await withDesktopToken(address, this.bridge), indexURL);
  }
}
