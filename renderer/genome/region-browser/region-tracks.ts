/*
 * Turns the settled window and the track settings into one source of data per track. For the
 * window-bound tracks, a small function derives a request from the signals, or undefined when the
 * track is off, too wide or without a file, and `heldTrack` gets that request together with the
 * loader that answers it. Loaders ask the region service or a BigWig or BigBed file, and bring the
 * answers into the shape `{ items, … }`. The simulated tracks need no load and are computed at
 * once from the same window.
 */
import { computed, inject, type Signal } from '@angular/core';
import { map } from 'rxjs';
import type { TranscriptRegion } from '#shared/region-data';
import { ApiService } from '../../frame/api/api-service';
import { BigwigService } from '../track-kit/bigwig-service';
import { EnsemblApiService } from '../track-kit/ensembl-api-service';
import { heldTrack } from './held-track';
import { simulatedConservation, simulatedFeatures, simulatedGcContent } from './simulated-tracks';
import { type TrackName, TRACKS } from './track-layout';
import { type Region, type Span, widthOf } from './view-window';

type FileTrack = 'bigBed' | 'phylop' | 'cadd' | 'alphagenome' | 'cbioportal';

/** In whole bases and pixels. */
export interface SettledWindow extends Region {
  /**
   * Sets how finely the score files are read; the other tracks do not get it.
   */
  pixels: number;
}

export interface TrackSettings {
  /** The chromosome on the screen, which the settled window follows a moment later. */
  chr: Signal<string>;
  /** Absent until the view has first come to rest. */
  settled: Signal<SettledWindow | undefined>;
  isOn: Record<TrackName, () => boolean>;
  urls: Record<FileTrack, Signal<string>>;
  cbioportalChrPrefix: Signal<string>;
  onlyMane: Signal<boolean>;
  /** Whose protein features are shown, and where it lies. */
  transcript: () => { chr: string; id: string } | undefined;
}

/**
 * Positions count from 1 and `end` is excluded, unlike the file's own, which count from 0.
 */
export interface BigBedFeature extends Span {
  name: string;
  score?: string;
}

/**
 * More than the 200 bases of `SEQUENCE_BELOW`, so a window of 230 bases has its sequence loaded
 * before zooming in draws it.
 */
const LONGEST_SEQUENCE = 256;
/**
 * Likewise above `RESIDUES_BELOW`, which is 300.
 */
const RESIDUES_ASKED_BELOW = 512;
const FULL_RESOLUTION_UP_TO = 2000;

/** What the region browser holds for its settled window. Every track loads by itself, and only while it is filled. */
export function regionTracks({ chr, settled, isOn, urls, cbioportalChrPrefix, onlyMane, transcript }: TrackSettings) {
  // `inject` works only in an injection context, so `regionTracks` must be called in one, such as
  // a field initializer.
  const regionData = inject(EnsemblApiService);
  const files = inject(BigwigService);
  const api = inject(ApiService);

  // Undefined before the first rest, for a window that ends before base 1, and for one wider than
  // `bases`. The copy leaves out `pixels`, which `scores` adds again for itself.
  function windowUpTo(bases: number): Region | undefined {
    const at = settled();
    return at && at.end >= 1 && widthOf(at) <= bases ? { chr: at.chr, start: at.start, end: at.end } : undefined;
  }

  const windowOf = (name: TrackName) => (isOn[name]() ? windowUpTo(TRACKS[name].below) : undefined);

  function fileWindowOf(name: FileTrack) {
    // Both are read before either is tested, so a computation that calls this depends on the URL
    // even while the window is too wide.
    const [at, url] = [windowOf(name), urls[name]()];
    return at && url ? { ...at, url } : undefined;
  }

  async function fromFile<Item>(url: string, read: Promise<Item[]>) {
    // The order matters: `problemOf` is asked after the read has finished, so it can tell what
    // that read met. A read that rejects skips it and passes its error on.
    return { items: await read, unavailable: files.problemOf(url) };
  }

  const scores = (name: FileTrack) =>
    heldTrack(
      chr,
      () => {
        const at = fileWindowOf(name);
        // `at` exists only if `settled()` does, so the 0 merely satisfies the type.
        return at && { ...at, pixels: settled()?.pixels ?? 0 };
      },
      ({ url, chr, start, end, pixels }) => {
        // Up to 2000 bases the scale is 1. Beyond that it is pixels per base: 10,000 bases on 800
        // pixels give 0.08. The cap keeps it at 1 where there are more pixels than bases, as with
        // 2500 bases on 3000.
        const scale = end - start > FULL_RESOLUTION_UP_TO ? Math.min(1, pixels / (end - start)) : 1;
        return fromFile(url, files.getValues(url, `chr${chr}`, start, end, scale, pixels));
      },
    );

  const simulated = <Item>(name: TrackName, make: (window: Span) => Item[]) =>
    computed(() => {
      const at = windowOf(name);
      // While the settled window still lies on the previous chromosome the track is empty, so no
      // old positions are drawn on the new one.
      return at?.chr === chr() ? make(at) : [];
    });

  const loaded = {
    sequence: heldTrack(
      chr,
      () => windowUpTo(LONGEST_SEQUENCE),
      ({ chr, start, end }) => regionData.sequence(chr, start, end).pipe(map((items) => ({ items }))),
    ),
    transcripts: heldTrack(
      chr,
      () => {
        // No width is too great for transcripts, but the view must have come to rest.
        const at = windowUpTo(Infinity);
        return at && { ...at, onlyMane: onlyMane() };
      },
      ({ chr, start, end, onlyMane }) =>
        regionData
          .overlappingRegions(chr, start, end, onlyMane, true, end - start >= RESIDUES_ASKED_BELOW)
          .pipe(map(({ regions, note }) => ({ items: regions.map(withEndsExcluded), note }))),
    ),
    clinvar: heldTrack(
      chr,
      () => windowOf('clinvar'),
      ({ chr, start, end }) =>
        regionData.pathogenicRegions(chr, start, end).pipe(map(({ regions, note }) => ({ items: regions, note }))),
    ),
    frequency: heldTrack(
      chr,
      () => windowOf('frequency'),
      ({ chr, start, end }) =>
        regionData.knownRegions(chr, start, end).pipe(map(({ regions, note }) => ({ items: regions, note }))),
    ),
    samples: heldTrack(
      chr,
      () => windowOf('samples'),
      ({ chr, start, end }) =>
        regionData.seenRegions(chr, start, end).pipe(map(({ variants, note }) => ({ items: variants, note }))),
    ),
    domains: heldTrack(
      () => `${chr()} ${transcript()?.id}`,
      transcript,
      ({ id }) => api.transcriptDetalis(id, 'hg38').pipe(map(({ domains = [], note }) => ({ items: domains, note }))),
      ({ chr, id }) => `${chr} ${id}`,
    ),
    bigBed: heldTrack(
      chr,
      () => fileWindowOf('bigBed'),
      async ({ url, chr, start, end }) => {
        const read = await fromFile(url, files.getBigBedFeatures(url, `chr${chr}`, start, end));
        const items = read.items.map((feature): BigBedFeature => {
          // `rest` holds the columns after the end, parted by tabs: 'peak1', a tab and '870' give
          // that name and the score '870', still text. Without `rest` both are undefined.
          const [name, score] = feature.rest?.split('\t') ?? [];
          // Both ends move by one, so the length stays: 99–109 in the file becomes 100–110.
          return { start: feature.start + 1, end: feature.end + 1, name: name || 'Feature', score };
        });
        return { ...read, items };
      },
    ),
    phylop: scores('phylop'),
    cadd: scores('cadd'),
    alphagenome: scores('alphagenome'),
    cbioportal: heldTrack(
      chr,
      () => {
        const at = fileWindowOf('cbioportal');
        // This file's chromosome names take a prefix from the settings, where the other files get
        // a fixed `chr`.
        return at && { ...at, prefix: cbioportalChrPrefix() };
      },
      ({ url, prefix, chr, start, end }) => fromFile(url, files.getValues(url, prefix + chr, start, end)),
    ),
  };

  return {
    loaded,
    conservation: simulated('conservation', simulatedConservation),
    gcContent: simulated('gcContent', simulatedGcContent),
    features: simulated('features', simulatedFeatures),
  };
}

/**
 * Moves the ends one base on, so that 30 becomes 31 and widths are plain differences. Transcript
 * and parts must move together, as `residueCells` compares the ends of coding parts with those of
 * exons. It works on copies and leaves the service's answer as it was.
 */
function withEndsExcluded(transcript: TranscriptRegion): TranscriptRegion {
  const subregions = transcript.subregions.map((part) => ({ ...part, end: part.end + 1 }));
  return { ...transcript, end: transcript.end + 1, subregions };
}
