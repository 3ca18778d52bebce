interface TrackRule {
  label: string;
  /** The band's height without its rows. */
  height: number;
  rowHeight?: number;
  /** It is filled in windows of fewer bases than this; in others it shows `prompt`. */
  below: number;
  prompt: string;
}

/** The tracks under the transcripts, from the top down. */
export const TRACKS = {
  clinvar: {
    label: 'Clinical Significance',
    height: 145,
    below: 1024,
    prompt: 'Zoom in to see known ClinVar variants',
  },
  frequency: {
    label: 'Frequency',
    height: 155,
    below: 512,
    prompt: 'Zoom in to see AF of known populational variants',
  },
  samples: { label: 'Samples', height: 145, below: 1024, prompt: 'Zoom in to see sample variants' },
  conservation: {
    label: 'Conservation (simulated)',
    height: 75,
    below: 256,
    prompt: 'Zoom in to see detailed conservation track',
  },
  gcContent: {
    label: 'GC Content (simulated)',
    height: 75,
    below: 100_000,
    prompt: 'Zoom in to see detailed GC content track',
  },
  domains: {
    label: 'Features of',
    height: 45,
    rowHeight: 25,
    below: Infinity,
    prompt: 'Select a transcript to view protein domains',
  },
  features: {
    label: 'Features (simulated)',
    height: 45,
    rowHeight: 25,
    below: 50_000_000,
    prompt: 'Zoom in to see detailed genomic features track',
  },
  bigBed: { label: 'BigBed', height: 45, rowHeight: 25, below: 50_000_000, prompt: 'Zoom in to see BigBed track' },
  phylop: {
    label: 'PhyloP 100-way',
    height: 105,
    below: 10_000_000,
    prompt: 'Zoom in to see PhyloP 100-way track (<10 Mbp)',
  },
  clinvarCnv: { label: 'ClinVar CNV', height: 45, rowHeight: 20, below: Infinity, prompt: '' },
  cadd: { label: 'CADD PHRED', height: 105, below: 10_000_000, prompt: 'Zoom in to see CADD PHRED track (<10 Mbp)' },
  alphagenome: {
    label: 'AlphaGenome PHRED',
    height: 105,
    below: 10_000_000,
    prompt: 'Zoom in to see AlphaGenome PHRED track (<10 Mbp)',
  },
  cbioportal: {
    label: 'cBioPortal samples',
    height: 110,
    below: 200_000,
    prompt: 'Zoom in to see cBioPortal samples (<200 kbp)',
  },
} satisfies Record<string, TrackRule>;

export type TrackName = keyof typeof TRACKS;

export const TRACK_NAMES = Object.keys(TRACKS).filter((name): name is TrackName => name in TRACKS);

/** In bases: the windows below which the sequence and the residues are drawn. */
export const SEQUENCE_BELOW = 200;
export const RESIDUES_BELOW = 300;

export const RULER_Y = 48;
export const SEQUENCE_Y = RULER_Y + 25;
export const TRANSCRIPT_ROW_HEIGHT = 50;

/** A band ends with room for the caption of the next. */
const CAPTION_ROOM = 17;

export const transcriptsY = (hasSequence: boolean) => (hasSequence ? SEQUENCE_Y : RULER_Y) + 55;

/** A track that is switched on keeps its band at any zoom, so that zooming moves nothing. One without data has none. */
export function stackBands<Track extends { name: TrackName; rows: number; unavailable?: string }>(
  top: number,
  tracks: readonly Track[],
) {
  let y = top;
  const bands = tracks.map((track) => {
    const { height, rowHeight = 0 }: TrackRule = TRACKS[track.name];
    const band = { ...track, y, height: track.unavailable ? 0 : height + track.rows * rowHeight };
    y += band.height;
    return band;
  });
  return { bands, height: y - CAPTION_ROOM };
}
