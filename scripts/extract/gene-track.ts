import { STANDARD_BED_COLUMNS } from '#shared/bed-fields';
import { bigBedBytes, type BedLine } from '../../backend/files/bed/big-bed-writer.ts';
import { lengthOf } from '../../backend/genes/span-index.ts';
import type { SourceGene } from './genes.ts';
import type { SourceTranscript } from './transcripts.ts';

/** One more column than BED has. The genome browser shows it when a gene is clicked. */
const AUTO_SQL = `table genes
"The first transcript of each coding gene"
(
${[...STANDARD_BED_COLUMNS.map(({ name }) => name), 'transcript'].map((name) => `string ${name}; ""`).join('\n')}
)`;

/** The coding genes' first transcripts as a BigBed, named by their symbols. */
export function geneTrack(
  transcripts: ReadonlyMap<SourceGene, readonly SourceTranscript[]>,
  chromosomeLength: (name: string) => number,
): Buffer {
  const lines = [...transcripts].flatMap(([{ chr, symbol }, [first]]): BedLine[] => {
    if (!first?.coding) return [];
    const { id, start, end, strand, coding, exons } = first;
    const blocks = [exons.length, exons.map(lengthOf).join(), exons.map((exon) => exon.start - start).join()];
    return [[`chr${chr}`, start - 1, end, symbol, 0, strand, coding.start - 1, coding.end, 0, ...blocks, id]];
  });
  return bigBedBytes(
    lines.sort(([, a], [, b]) => a - b),
    chromosomeLength,
    AUTO_SQL,
  );
}
