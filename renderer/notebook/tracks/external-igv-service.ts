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
  /** The notebook whose tracks IGV got last: null outside one, undefined when it has none of ours. */
  private loadedFor: string | null | undefined;

  /** Not through a frame: a policy that let frames go there would let a foreign report steer IGV too. */
  async send(command: string, parameters: IgvParameters = {}): Promise<void> {
    await fetch(igvCommandAddress(command, parameters), { mode: 'no-cors' }).catch(() => undefined);
  }

  async load({ url, indexURL, name, genome }: ExternalIgvTrack, notebook: string | null = null): Promise<void> {
    if (this.holdsOthers(notebook)) await this.new();
    this.loadedFor = notebook;
    await this.send('load', { file: url, index: indexURL, name, genome });
  }

  /** Unloads all tracks. IGV itself knows the second command alone, and answers the first with an error. */
  async new(): Promise<void> {
    this.loadedFor = undefined;
    await this.send('new');
    await this.send('execute', { command: 'new' });
  }

  async goto(locus: string, notebook: string | null = null): Promise<void> {
    if (this.holdsOthers(notebook)) await this.new();
    await this.send('goto', { locus });
  }

  async synchronize(
    tracks: readonly ExternalIgvTrack[],
    locus?: string,
    notebook: string | null = null,
  ): Promise<void> {
    await this.new();
    for (const track of tracks) await this.load(track, notebook);
    if (locus) await this.goto(locus, notebook);
  }

  /** Another notebook's reads would pass for this one's. What the user opened in IGV by hand stays. */
  private holdsOthers(notebook: string | null): boolean {
    return this.loadedFor !== undefined && this.loadedFor !== notebook;
  }
}
