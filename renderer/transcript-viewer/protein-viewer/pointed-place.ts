/*
 * Turns a pixel into the two lines of text that name what is drawn there. The pixel becomes an
 * offset in bases, which each view mode maps to a transcript position in its own way; partOfGene
 * and residue then put that position into words. Places where nothing is drawn give empty strings.
 */
import type { ProteinViewerData } from '#shared/transcript-structure';
import type { ProteinLayout } from '../protein-layout';

export interface PointedPlace {
  label: string;
  subLabel: string;
}

const NOWHERE: PointedPlace = { label: '', subLabel: '' };

/** Names the base and the residue at this pixel of the content. */
export function pointedPlace(layout: ProteinLayout, x: number): PointedPlace {
  const { data, viewMode, codingParts, exonsVisualMap } = layout;
  // At 2 pixels per base, pixels 14 and 15 both give offset 7.
  const offset = Math.floor(x / layout.pixelsPerBase);
  if (viewMode === 'transcript') {
    if (offset < 0 || offset > data.ntLength) return NOWHERE;
    return { label: `BP: ${offset}`, subLabel: partOfGene(layout, offset) };
  }
  if (viewMode === 'exons') {
    // Both ends belong to the segment, so an offset in the gap between two segments matches none.
    const segment = exonsVisualMap.segments.find(
      ({ visualStart, visualEnd }) => visualStart <= offset && offset <= visualEnd,
    );
    if (!segment) return NOWHERE;
    const position = segment.transcriptStart + offset - segment.visualStart;
    const { exonId, transcriptStart, transcriptEnd, leftFlank, rightFlank } = segment;
    const isLeft = position < transcriptStart + leftFlank;
    const isFlank = isLeft || position > transcriptEnd - rightFlank;
    const flank = `${isLeft ? 'Left' : 'Right'} flank | Exon ${exonId}`;
    return { label: `BP: ${position}`, subLabel: isFlank ? flank : partOfGene(layout, position) };
  }
  if (offset < 0 || offset >= data.aaLength * 3) return NOWHERE;
  // The last part that begins at or before the offset is the one that holds it, provided the parts
  // stand in order.
  const part = codingParts.findLast(({ visualStart }) => visualStart <= offset);
  const position = part ? part.transcriptStart + offset - part.visualStart : Infinity;
  return {
    label: `AA: ${residue(data, offset + 1)}`,
    subLabel: part && position <= part.transcriptEnd ? `Exon ${part.exonId} | BP: ${position}` : '',
  };
}

function partOfGene({ data, cdsVisualMap }: ProteinLayout, position: number): string {
  let before = 0;
  for (const { id, ntStart, ntEnd } of data.exons) {
    if (ntStart <= position && position <= ntEnd) {
      // Counts the exonic bases up to this one, less the 5' UTR. In a first exon that starts at 1,
      // with a UTR of 5, position 7 gives 0 + 7 - 1 + 1 - 5 = 2, the second coding base.
      const coding = before + position - ntStart + 1 - data.utr5Length;
      // The coding bases that remain after the last residue. Exactly three make a stop codon;
      // another number is a codon cut short.
      const unread = cdsVisualMap.totalLength - data.aaLength * 3;
      if (coding <= 0) return `Exon ${id} | 5' UTR`;
      if (coding <= data.aaLength * 3) return `Exon ${id} | AA: ${residue(data, coding)}`;
      if (position > data.cdsEndNt) return `Exon ${id} | 3' UTR`;
      return `Exon ${id} | ${unread === 3 ? 'Stop codon' : 'Incomplete codon'}`;
    }
    before += ntEnd - ntStart + 1;
  }
  return 'Non-coding / Intron';
}

/** The letter and the number of the one that this coding base belongs to. */
function residue({ aminoAcidSequence }: ProteinViewerData, codingPosition: number): string {
  // Coding bases 4 to 6 give 2, whose letter is at index 1.
  const number = Math.ceil(codingPosition / 3);
  return `${aminoAcidSequence[number - 1] ?? '?'} ${number}`;
}
