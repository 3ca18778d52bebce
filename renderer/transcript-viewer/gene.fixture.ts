import { reverseComplement } from '#shared/genetic-code';
import type { RegionType, TranscriptMutationInput } from './mutation-effect-engine.ts';

const NAMES: Record<RegionType, string> = {
  upstream: 'Upstream',
  utr5: "5' UTR",
  exon: 'Exon',
  intron: 'Intron',
  utr3: "3' UTR",
  downstream: 'Downstream',
};

export type Piece = [RegionType, string];

/** Begins at chr7:1000. The pieces are written in transcript order, as the gene reads them. */
export function gene(pieces: readonly Piece[], forward = true): TranscriptMutationInput {
  const counts = { exon: 0, intron: 0 };
  const regions = pieces.map(([type, bases]) => ({
    type,
    label: type === 'exon' || type === 'intron' ? `${NAMES[type]} ${++counts[type]}` : NAMES[type],
    bases: forward ? bases : reverseComplement(bases),
  }));
  if (!forward) regions.reverse();
  let end = 1000;
  return {
    chr: 'chr7',
    offset: 1000,
    geneStrand: forward,
    featureName: '',
    featureSubname: '',
    rawWildSeq: regions.map(({ bases }) => bases).join(''),
    structureDef: regions.map(({ type, label, bases }) => {
      end += bases.length;
      return { type, start: end - bases.length, end, label };
    }),
    mutations: [],
  };
}

/** Reads M K P G F and a stop. A lost stop meets another one in the 3' UTR. */
export const SMALL_GENE: readonly Piece[] = [
  ['upstream', 'CC'],
  ['utr5', 'GG'],
  ['exon', 'ATGAAACC'],
  ['intron', 'GTTTAG'],
  ['exon', 'CGGGTTCTAA'],
  ['utr3', 'GCATGATT'],
  ['downstream', 'CC'],
];
