import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import type { BigBed, BigWig, Feature } from '@gmod/bbi';
import { chromosomeKey } from '#shared/chromosome-key';
import { parseJson } from '#shared/json';
import { API_BASE_URL, DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { withDesktopToken } from '../../frame/runtime/desktop-token';

/**
 * Opens BigWig and BigBed files for range requests. A reader takes "17" and "chr17" alike, and keeps the file's
 * header. A refused read fails with an `HttpErrorResponse`, so `causeText` finds the service's own sentence in it.
 */
@Injectable({ providedIn: 'root' })
export class BigFileOpener {
  private readonly bridge = inject(DESKTOP_BRIDGE);
  private readonly baseUrl = inject(API_BASE_URL);

  async bigWig(url: string): Promise<BigWig> {
    const [{ BigWig }, filehandle] = await Promise.all([import('@gmod/bbi'), this.handleOf(url)]);
    return new BigWig({ filehandle, renameRefSeqs: chromosomeKey });
  }

  async bigBed(url: string): Promise<BigBed> {
    const [{ BigBed }, filehandle] = await Promise.all([import('@gmod/bbi'), this.handleOf(url)]);
    return new BigBed({ filehandle, renameRefSeqs: chromosomeKey });
  }

  private async handleOf(url: string) {
    const { RemoteFile } = await import('generic-filehandle2');
    const bridge = url.startsWith(`${this.baseUrl}/`) ? this.bridge : null;
    const address = await withDesktopToken(url, bridge);

    // The library quotes its address in every error, so only the request itself is given the one with the token.
    class ServedFile extends RemoteFile {
      override async fetch(_: RequestInfo, init?: RequestInit): Promise<Response> {
        const response = await fetch(address, init).catch(() => {
          throw new HttpErrorResponse({ status: 0 });
        });
        const { ok, status } = response;
        if (ok || status === Number(HttpStatusCode.RangeNotSatisfiable)) return response;
        throw new HttpErrorResponse({ status, error: parseJson(await response.text()) });
      }
    }
    // The file handle carries the headers: the reader passes its own on to only some of its requests.
    return new ServedFile(url, { headers: await bridge?.getBackendHeaders() });
  }
}

/** What overlaps a window (0-based, its end excluded), by start. `scale` is in pixels per base. */
export async function featuresIn(
  file: BigWig | BigBed,
  chr: string,
  start: number,
  end: number,
  scale = 1,
): Promise<Feature[]> {
  const found: Feature[] = await file.getFeatures(chr, start, end, { scale });
  // The library also answers what ends where the window starts, and its blocks in the order of their arrival.
  return found.filter((one) => one.end > start || one.start === start).sort((a, b) => a.start - b.start);
}
