/*
 * Turns what was clicked in a track into what its popup needs. The describing functions are pure:
 * each takes a drawn item and returns a `Described`, whose details are label and value pairs.
 * Marks that the service knows more about carry just a position, and a `Lollypop` carries both, so
 * that the drawn facts remain at hand. Tracks send the result with its mouse event as an
 * `ItemClick`.
 */
import type { ProteinDomain, TranscriptRegion } from '#shared/region-data';
import type { BigBedTrackFeature } from '../track-kit/bigbed-features';
import type { SignalPoint } from '../track-kit/signal-points';
import type { BigBedFeature } from './region-tracks';
import { partsOf, type ResidueCell } from './residue-cells';
import type { RegulatoryFeature } from './simulated-tracks';
import { grouped, rangeText, type Span, widthOf } from './view-window';

/** An item whose popup lists what the drawing already knows. */
export interface Described {
  type:
    | 'AA'
    | 'Transcript'
    | 'Exon'
    | 'Domain'
    | 'Feature Region'
    | 'BigBed Feature'
    | 'ClinVar CNV'
    | 'cBioPortal Count';
  /**
   * The keys serve as labels, and a value may be undefined, as the score of a BigBed feature
   * without one.
   */
  details: Record<string, string | number | undefined>;
}

/** A mark whose popup shows what the service knows of its position. */
export interface Position {
  type: 'Clinical Variant' | 'Known Variant' | 'Samples';
  pos: number;
}

/** The service may know less of it than the drawing does. */
interface Lollypop {
  type: 'cBioPortal';
  pos: number;
  drawn: Described;
}

export interface ItemClick {
  item: Described | Position | Lollypop;
  event: MouseEvent;
}

const lengthText = (span: Span) => `${grouped(widthOf(span))} bp`;

/**
 * Shared by the transcript and residue popups. Exons are counted from the parts of that type, so
 * coding parts do not add to the number.
 */
function transcriptFacts(transcript: TranscriptRegion) {
  const { id, gene, strand } = transcript;
  return { ID: id, Gene: gene, Strand: strand ? '+' : '-', Exons: partsOf(transcript, 'exon').length };
}

export function describeTranscript(transcript: TranscriptRegion): Described {
  return { type: 'Transcript', details: { ...transcriptFacts(transcript), Range: rangeText(transcript) } };
}

/**
 * Both cells of a residue split by an intron give the same 'AA position' and differ in 'Exon'.
 */
export function describeResidue(transcript: TranscriptRegion, { exon, aapos }: ResidueCell): Described {
  return { type: 'AA', details: { ...transcriptFacts(transcript), Exon: exon, 'AA position': aapos } };
}

/**
 * The number comes from the caller, since an exon's span does not hold its place in the
 * transcript.
 */
export function describeExon({ id, gene }: TranscriptRegion, exon: Span, number: number): Described {
  const place = { Range: rangeText(exon), 'Length (bp)': grouped(widthOf(exon)) };
  return { type: 'Exon', details: { 'Exon Number': number, 'Transcript ID': id, Gene: gene, ...place } };
}

/**
 * `piece` is the stretch that was clicked, so the range is that of the piece and not taken from
 * the domain.
 */
export function describeDomain({ name, type, description }: ProteinDomain, piece: Span): Described {
  const details = { Name: name, Type: type, Description: description || 'N/A', Range: rangeText(piece) };
  return { type: 'Domain', details };
}

export function describeRegulatoryFeature(feature: RegulatoryFeature): Described {
  const details = { Name: feature.name, Type: `${feature.type} (simulated)`, Range: rangeText(feature) };
  return { type: 'Feature Region', details };
}

export function describeBigBedFeature(feature: BigBedFeature): Described {
  const details = { Name: feature.name, Range: rangeText(feature), Length: lengthText(feature), Score: feature.score };
  return { type: 'BigBed Feature', details };
}

/** In a crowded window one head stands for the mean of several positions. */
export function describeLollypop({ pos, end, value, min }: SignalPoint): Described {
  // Without `end` the point is a single position.
  const place = end === undefined ? { Position: grouped(pos) } : { Range: rangeText({ start: pos, end }) };
  // `min` marks a mean, which gets one decimal: 2.46 shows as 2.5. A single count is shown whole.
  const count = min === undefined ? { Samples: grouped(value) } : { 'Samples (mean)': value.toFixed(1) };
  return { type: 'cBioPortal Count', details: { ...place, ...count } };
}

export function describeClinvarCnv({
  start,
  end,
  name,
  strand,
  score,
  extra,
  extraLabels,
}: BigBedTrackFeature): Described {
  // The track's features count from 0, so both ends move by one and the length stays the same.
  const span = { start: start + 1, end: end + 1 };
  // Labels and values are paired by index, so `extra` must keep the order of `extraLabels`. Any
  // spelling of 'link' becomes 'Link', which gives that column one fixed key.
  const columns = extraLabels.map((label, index) => [label.toLowerCase() === 'link' ? 'Link' : label, extra[index]]);
  const known = {
    Name: name || '—',
    Range: rangeText(span, '–'),
    Length: lengthText(span),
    Strand: strand,
    Score: score,
  };
  // The file's columns come last, so one labelled 'Score' replaces the known score, and of two
  // with the same label the later one stays.
  return { type: 'ClinVar CNV', details: { ...known, ...Object.fromEntries(columns) } };
}
