import type { TranscriptRegion } from '#shared/region-data';
import type { Span } from './view-window';

export interface ResidueCell extends Span {
  acid: string;
  aapos: number;
  /** Counted from the 5' end; -1 for a coding part outside every exon. */
  exon: number;
  /** False for the rest of a codon that began in the exon before. */
  isStartSeparator: boolean;
}

export const partsOf = ({ subregions }: TranscriptRegion, type: 'exon' | 'CDS') =>
  subregions.filter((part) => part.type === type);

/** From the 5' end. A residue whose codon is split by an intron has a cell in both exons, with one number. */
export function residueCells(transcript: TranscriptRegion): ResidueCell[] {
  const exons = partsOf(transcript, 'exon');
  let lastNumber = 0;
  return partsOf(transcript, 'CDS').flatMap(({ start, end, frame, aminoacids }) => {
    if (!aminoacids || frame === undefined) return [];
    const exon = exons.findIndex((one) => one.start <= start && end <= one.end) + 1 || -1;
    const firstNumber = lastNumber;
    lastNumber += aminoacids.length - 1;
    return Array.from(aminoacids, (acid, index) => {
      const codon = transcript.strand ? start + frame + 3 * (index - 1) : end - frame - 3 * index;
      const span = { start: Math.max(codon, start), end: Math.min(codon + 3, end) };
      return { ...span, acid, aapos: firstNumber + index, exon, isStartSeparator: index > 0 };
    }).filter((cell) => cell.acid !== '-' && cell.end > cell.start);
  });
}
