import type { TranscriptRegion } from '#shared/region-data';
import { packFeatures } from './pack-features';
import { partsOf, residueCells } from './residue-cells';
import { RESIDUES_BELOW } from './track-layout';
import { type Box, boxOf, overlaps, type Span, type View, widthOf, xOf } from './view-window';

const ARROW_SPACING = 60;
const ARROWS_ABOVE_SCALE = 0.05;
const LETTER_WIDTH = 7.5;

export const labelOf = ({ gene, id }: TranscriptRegion, showIds: boolean) => (showIds ? `${gene} (${id})` : gene);

/** Those in view, in rows. Each keeps room for its label, which begins at the left edge at the earliest. */
export function packTranscripts(transcripts: readonly TranscriptRegion[], view: View, showIds: boolean) {
  const room = (one: TranscriptRegion) => {
    const label = (LETTER_WIDTH * (labelOf(one, showIds).length + 1)) / view.scale;
    return Math.max(Math.ceil(widthOf(view)) / 20, Math.max(0, view.start - one.start) + label);
  };
  const shown = transcripts.filter((one) => overlaps(one, view));
  // Among the hundreds of some genes nobody would find the one that counts.
  return packFeatures(shown, view, room, 0, ({ isMain = false }) => isMain);
}

/** What one transcript draws in a view. */
export function transcriptShapes(transcript: TranscriptRegion, view: View) {
  const line = boxOf(view, transcript);
  const showsResidues = widthOf(view) < RESIDUES_BELOW;
  // A drag moves the drawing as it is, so what it brings into view must be there already.
  const reach = { start: view.start - 2 * widthOf(view), end: view.end + 2 * widthOf(view) };
  const placed = <Part extends Span>(parts: Part[]) =>
    parts.flatMap((part, index) => (overlaps(part, reach) ? { part, number: index + 1, ...boxOf(view, part) } : []));

  const exons = placed(partsOf(transcript, 'exon'));
  const residues = placed(showsResidues ? residueCells(transcript) : []);
  // A coding part whose residues are not known would look non-coding without its box.
  const codingParts = placed(partsOf(transcript, 'CDS').filter((part) => !showsResidues || !part.aminoacids));

  const arrowsAt =
    residues.length > 0
      ? residues.filter(({ part }) => part.isStartSeparator).map(({ x }) => x)
      : arrowPlaces(transcript, view);
  const slivers = new Set(exons.filter((exon) => !isWide(exon)).map(({ x }) => Math.floor(x) + 0.5));

  return {
    labelX: Math.max(0, line.x + 4),
    /** The line, and a stroke for the exons that are narrower than a pixel. */
    backbone: `M${line.x} 10h${line.width}${[...slivers].map((x) => `M${x} 0v20`).join('')}`,
    exons: exons.filter(isWide),
    codingParts: codingParts.filter(isWide),
    residues,
    arrows: arrowsAt.map((x) => arrow(x, transcript.strand)).join(''),
  };
}

const isWide = ({ width }: Box) => width >= 1;

function arrowPlaces({ start, end }: Span, view: View): number[] {
  if (view.scale <= ARROWS_ABOVE_SCALE) return [];
  const [from, until] = [xOf(view, Math.max(view.start, start)), xOf(view, Math.min(view.end, end))];
  const places = [];
  for (let x = from + ARROW_SPACING; x < until; x += ARROW_SPACING) places.push(x);
  return places;
}

function arrow(x: number, pointsRight: boolean): string {
  const length = pointsRight ? 5 : -5;
  return `M${x - length / 2} 6l${length} 4l${-length} 4z`;
}
