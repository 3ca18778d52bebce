/*
 * Gives the embedded browser the addresses of a track on the desktop. The file's location is
 * appended to the API's base address, the index address is derived from it, and both then get a
 * token through the bridge.
 */
import { inject, Injectable } from '@angular/core';
import { API_BASE_URL, DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { withDesktopToken } from '../../frame/runtime/desktop-token';
import { type IgvTrackConfig, igvTrackConfig, type IgvTrackRef } from '../../notebook/tracks/igv-track';
import type { IgvTrackResolver } from './igv-track-resolver';

@Injectable()
export class DesktopIgvTrackResolver implements IgvTrackResolver {
  private readonly bridge = inject(DESKTOP_BRIDGE);
  private readonly baseUrl = inject(API_BASE_URL);

  async resolve(track: IgvTrackRef): Promise<IgvTrackConfig> {
    const address = this.baseUrl + track.fileLocation;
    // Must come before the token is added, as the pattern needs the address to end in /content. An
    // unchanged address means that no index is known.
    const indexAddress = address.replace(/\/content$/, '/index');
    const indexURL = indexAddress === address ? undefined : await withDesktopToken(indexAddress, this.bridge);
    return igvTrackConfig(track, await withDesktopToken(address, this.bridge), indexURL);
  }
}
