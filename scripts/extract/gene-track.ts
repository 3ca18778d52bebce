import { bigBedBytes, type BedLine } from '../../backend/files/bed/big-bed-writer.ts';
import { lengthOf } from '../../backend/genes/span-index.ts';
import type { SourceGene } from './genes.ts';
import type { SourceModel } from './transcripts.ts';

/** The first models as a BigBed of twelve columns, named by their symbols. */
export function geneTrack(placed: Map<SourceGene, SourceModel[]>, chromosomeLength: (name: string) => number): Buffer {
  const lines = [...placed].flatMap(([{ chr, symbol }, models]) =>
    models.slice(0, 1).map(({ start, end, strand, coding, exons }): BedLine => {
      const blocks = [exons.length, exons.map(lengthOf).join(), exons.map((exon) => exon.start - start).join()];
      return [`chr${chr}`, start - 1, end, symbol, 0, strand, coding.start - 1, coding.end, 0, ...blocks];
    }),
  );
  return bigBedBytes(
    lines.sort(([, a], [, b]) => a - b),
    chromosomeLength,
  );
}
