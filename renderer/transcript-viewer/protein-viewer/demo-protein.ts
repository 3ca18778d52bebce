/*
 * Builds a random record whose parts agree with one another. The exons are laid out first, and the
 * rest follows from them: the transcript's length, its bases, the coding sequence joined from the
 * exons, the protein translated from that, and the marks placed along both. The steps therefore
 * depend on their order. The random numbers have no seed, so repeated calls give different
 * proteins.
 */
import { translate } from '#shared/genetic-code';
import type { ProteinViewerData, TranscriptPiece } from '#shared/transcript-structure';

/**
 * A multiple of three, so that the joined exons divide into 1000 whole codons.
 */
const EXONIC_BASES = 3000;
const FIRST_EXON_START = 101;
const BASES_AFTER_EXONS = 150;
const MARK_COUNT = 50;

const below = (count: number) => Math.floor(Math.random() * count);
const pick = <Item>(items: readonly [Item, ...Item[]]): Item => items[below(items.length)] ?? items[0];

/** What the viewer shows while it has no record: a protein made at random. */
export function demoProtein(): ProteinViewerData {
  const exons = demoExons();
  const cdsEndNt = exons.at(-1)?.ntEnd ?? 0;
  const ntLength = cdsEndNt + BASES_AFTER_EXONS;
  const transcriptSequence = Array.from({ length: ntLength }, () => pick(['A', 'T', 'C', 'G'])).join('');
  // Positions count from 1 and include both ends, while slice counts from 0 and leaves out its
  // end, so only the start shifts: bases 101 to 160 are slice(100, 160).
  const coding = exons.map(({ ntStart, ntEnd }) => transcriptSequence.slice(ntStart - 1, ntEnd)).join('');
  // Stops inside the random sequence stay as "_", so the residues after them keep their numbers.
  // One in the last codon is dropped, which leaves 999 residues instead of 1000.
  const aminoAcidSequence = translate(coding, 'standard').replaceAll('*', '_').replace(/_$/, '');
  const aaLength = aminoAcidSequence.length;
  const stretch = (from: number, to: number) => ({
    start: Math.floor(from * aaLength),
    end: Math.floor(to * aaLength),
  });
  const residues = Array.from({ length: aaLength }, (_, index) => index + 1);

  return {
    name: 'Titin (TTN) - Transcript View',
    aaLength,
    ntLength,
    aminoAcidSequence,
    transcriptSequence,
    exons,
    cdsStartNt: FIRST_EXON_START,
    cdsEndNt,
    // It codes from its first exonic base on.
    utr5Length: 0,
    utr3Length: BASES_AFTER_EXONS,
    domains: [
      { id: 'd1', name: 'Ig-like', color: '#3b82f6', description: 'Immunoglobulin-like domain', ...stretch(0.1, 0.2) },
      { id: 'd2', name: 'FN3', color: '#10b981', description: 'Fibronectin type-III domain', ...stretch(0.3, 0.4) },
      { id: 'd3', name: 'Kinase', color: '#f97316', description: 'Protein kinase domain', ...stretch(0.6, 0.7) },
    ],
    regionsOfInterest: [],
    conservation: residues.map((position) => ({ position, score: 0.2 + 0.8 * Math.random() })),
    graphData: residues
      .filter((position) => position % 10 === 1)
      .map((position) => ({ position, value: demoExpression(position - 1) })),
    pathogenicity: Array.from({ length: MARK_COUNT }, (_, index) => {
      const ntPos = 1 + below(ntLength);
      return {
        id: `p${index}`,
        ntPos,
        category: pick(['B', 'LB', 'VUS', 'LP', 'P']),
        description: `Var at bp ${ntPos}`,
      };
    }),
    frequencies: Array.from({ length: MARK_COUNT }, (_, index) => {
      const ntStart = 1 + below(ntLength);
      const ntEnd = Math.min(ntStart + 1 + below(50), ntLength);
      // Spreads the values evenly over five powers of ten, from 1 down to 0.00001.
      const frequency = 10 ** (-5 * Math.random());
      return { id: `f${index}`, ntStart, ntEnd, frequency, source: pick(['gnomAD', 'COSMIC']) };
    }),
  };
}

function demoExons(): TranscriptPiece[] {
  const exons: TranscriptPiece[] = [];
  let ntStart = FIRST_EXON_START;
  for (let budget = EXONIC_BASES; budget > 0;) {
    // The last exon takes what remains, even if that is less than 60 bases, so the lengths add up
    // to exactly EXONIC_BASES.
    const length = Math.min(60 + below(200), budget);
    exons.push({ id: `ex${exons.length + 1}`, ntStart, ntEnd: ntStart + length - 1 });
    budget -= length;
    // Leaves an intron of 100 to 399 bases before the next exon.
    ntStart += length + 100 + below(300);
  }
  return exons;
}

function demoExpression(index: number): number {
  return Math.max(0, 20 * Math.sin(index / 50) + 10 * Math.cos(index / 20) + 15 * Math.random() + 40);
}
