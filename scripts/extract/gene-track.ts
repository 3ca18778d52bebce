import { bigBedBytes, type BedLine } from '../../backend/files/bed/big-bed-writer.ts';
import { lengthOf } from '../../backend/genes/span-index.ts';
import type { SourceGene } from './genes.ts';
import type { SourceTranscript } from './transcripts.ts';

/** The coding genes' first transcripts as a BigBed of twelve columns, named by their symbols. */
export function geneTrack(
  transcripts: ReadonlyMap<SourceGene, readonly SourceTranscript[]>,
  chromosomeLength: (name: string) => number,
): Buffer {
  const lines = [...transcripts].flatMap(([{ chr, symbol }, [first]]): BedLine[] => {
    if (!first?.coding) return [];
    const { start, end, strand, coding, exons } = first;
    const blocks = [exons.length, exons.map(lengthOf).join(), exons.map((exon) => exon.start - start).join()];
    return [[`chr${chr}`, start - 1, end, symbol, 0, strand, coding.start - 1, coding.end, 0, ...blocks]];
  });
  return bigBedBytes(
    lines.sort(([, a], [, b]) => a - b),
    chromosomeLength,
  );
}
