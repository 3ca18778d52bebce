import { Injectable } from '@angular/core';

const BATCH_PORT = 'http://127.0.0.1:60151';

/** Whatever listens on the port gets these addresses: they are presigned, and never carry the launch token. */
export interface ExternalIgvTrack {
  url: string;
  indexURL?: string;
  name?: string;
  genome?: string;
}

type IgvParameters = Record<string, string | undefined>;

export function igvCommandAddress(command: string, parameters: IgvParameters): string {
  const query = Object.entries(parameters)
    .flatMap(([name, value]) => (value === undefined ? [] : `${name}=${encodeURIComponent(value)}`))
    .join('&');
  return `${BATCH_PORT}/${command}${query && `?${query}`}`;
}

/** Steers an IGV that runs on this computer. Its answers cannot be read, and one that does not listen goes unnoticed. */
@Injectable({ providedIn: 'root' })
export class ExternalIgvService {
  /** Not through a frame: a policy that let frames go there would let a foreign report steer IGV too. */
  async send(command: string, parameters: IgvParameters = {}): Promise<void> {
    await fetch(igvCommandAddress(command, parameters), { mode: 'no-cors' }).catch(() => undefined);
  }

  load({ url, indexURL, name, genome }: ExternalIgvTrack): Promise<void> {
    return this.send('load', { file: url, index: indexURL, name, genome });
  }

  /** Unloads all tracks. */
  new(): Promise<void> {
    return this.send('new');
  }

  goto(locus: string): Promise<void> {
    return this.send('goto', { locus });
  }

  async synchronize(tracks: readonly ExternalIgvTrack[], locus?: string): Promise<void> {
    await this.new();
    for (const track of tracks) await this.load(track);
    if (locus) await this.goto(locus);
  }
}
