// What we use of the library. Its own declarations lack most of these options, and its entry for browsers is no module.
declare module 'igv/dist/igv.esm.js' {
  export interface TrackOptions {
    url?: string | (() => string);
    indexURL?: string;
    [option: string]: unknown;
  }

  /** The coverage above an alignment's reads. */
  export interface CoverageTrack {
    getClickedObject(click: unknown): unknown;
    /** What a click shows, if anything. */
    popupData(click: unknown): Promise<unknown[] | undefined>;
  }

  export interface Track {
    config?: TrackOptions;
    coverageTrack?: CoverageTrack;
  }

  export interface Browser {
    root: HTMLElement;
    /** The dialog that stands over everything. The cause of a failed read names the address. */
    alert: { present(alert: unknown, callback?: unknown): void };
    keyUpHandler: (event: KeyboardEvent) => void;
    findTracks(wanted: (track: Track) => boolean): Track[];
    loadTrack(options: TrackOptions): Promise<Track | undefined>;
    removeTrack(track: Track): void;
    /** False for a place that it does not know. */
    search(locus: string): Promise<boolean>;
    layoutChange(): Promise<void>;
    updateLocusSearchWidget(): void;
    genome: {
      /** Of a chromosome, by any of its names. The first call reads the table of names, for which most others do not wait. */
      getAliasRecord(name: string): Promise<unknown>;
    };
  }

  const igv: {
    createBrowser(container: HTMLElement, options: Record<string, unknown>): Promise<Browser>;
    removeBrowser: (browser: Browser) => void;
  };
  export default igv;
}
