import { type Interval, touching } from './cnv-view';

/** One transcript. Every list is in genomic order; names and numbers follow the strand. */
export interface GeneModel extends Interval {
  name: string;
  utr5: Interval[];
  /** The coding parts, each with the number of its exon among all exons. */
  exons: (Interval & { number: number })[];
  introns: Interval[];
  /** Of a gene without a protein: all exons. */
  utr3: Interval[];
}

const integerOr = (text: string | undefined, absent: number) => (text ? Number.parseInt(text, 10) : absent);
const integersOf = (text = '') => text.split(',').filter(Boolean).map(Number);

/** From a BED12 row, whose `rest` holds the columns from the fourth on. */
export function parseGeneFeature({ start, end, rest = '' }: Interval & { rest?: string }): GeneModel | undefined {
  const [name, , strand, thickStart, thickEnd, , count, sizeList, offsetList] = rest.split('\t');
  const [codingStart, codingEnd] = [integerOr(thickStart, start), integerOr(thickEnd, end)];
  const blockCount = integerOr(count, 1);
  if (Number.isNaN(codingStart + codingEnd + blockCount)) return undefined;

  const sizes = integersOf(sizeList);
  const blocks = integersOf(offsetList)
    .slice(0, Math.min(blockCount, sizes.length))
    .map((offset, index, all) => ({
      start: start + offset,
      end: start + offset + (sizes[index] ?? 0),
      number: strand === '-' ? all.length - index : index + 1,
    }));
  const between = (from: number, to: number) =>
    blocks
      .map((block) => ({ ...block, start: Math.max(block.start, from), end: Math.min(block.end, to) }))
      .filter((part) => part.start < part.end);
  const [left, right] = [between(-Infinity, codingStart), between(codingEnd, Infinity)];
  return {
    name: name || 'unknown',
    start,
    end,
    utr5: strand === '-' ? right : left,
    exons: between(codingStart, codingEnd),
    introns: blocks.slice(1).map((block, before) => ({ start: blocks[before]?.end ?? start, end: block.start })),
    utr3: strand === '-' ? left : right,
  };
}

/** What a brushed region holds of a gene that it touches. */
export function coverageText(gene: GeneModel, brush: Interval): string {
  if (gene.start >= brush.start && gene.end <= brush.end) return 'Whole gene';
  if (gene.exons.length === 0) return 'Part of a noncoding gene';
  const numbers = touching(gene.exons, brush).map(({ number }) => number);
  return numbers.length > 0 ? `Exons: ${numbers.sort((a, b) => a - b).join(', ')}` : 'Introns / UTRs only';
}
