import { STANDARD_BED_COLUMNS } from '#shared/bed-fields';
import { bigBedBytes, type BedLine } from '../../backend/files/bed/big-bed-writer.ts';
import { lengthOf } from '../../backend/genes/span-index.ts';
import type { SourceGene } from './genes.ts';
import type { SourceTranscript } from './transcripts.ts';

/** One more column than BED has. The genome browser shows it when a gene is clicked. */
const AUTO_SQL = `table genes
"The first transcript of each gene that codes for a protein, is on MANE's list or is mitochondrial"
(
${[...STANDARD_BED_COLUMNS.map(({ name }) => name), 'transcript'].map((name) => `string ${name}; ""`).join('\n')}
)`;

/** As a BigBed, named by the genes' symbols. Thousands of other noncoding genes would bury these. */
export function geneTrack(
  genes: readonly SourceGene[],
  transcripts: ReadonlyMap<SourceGene, readonly SourceTranscript[]>,
  isCoding: (gene: SourceGene) => boolean,
  chromosomeLength: (name: string) => number,
): Buffer {
  const lines = genes.flatMap((gene): BedLine[] => {
    const { chr, symbol } = gene;
    const [first] = transcripts.get(gene) ?? [];
    if (first ? !first.coding && !first.mane && !isCoding(gene) : chr !== 'M') return [];
    // The mitochondrial genes without a transcript are those of its tRNAs and rRNAs. None is spliced.
    const { id, start, end, strand, exons } = first ?? { id: '', strand: '.', exons: [gene], ...gene };
    const coding = first?.coding;
    const thick = coding ? [coding.start - 1, coding.end] : [start - 1, start - 1];
    const blocks = [exons.length, exons.map(lengthOf).join(), exons.map((exon) => exon.start - start).join()];
    return [[`chr${chr}`, start - 1, end, symbol, 0, strand, ...thick, 0, ...blocks, id]];
  });
  return bigBedBytes(
    lines.sort(([, a], [, b]) => a - b),
    chromosomeLength,
    AUTO_SQL,
  );
}
