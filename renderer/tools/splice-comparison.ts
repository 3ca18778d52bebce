import type { MaxentscanScores } from '#shared/api/tools';

/** `NaN` before the first place that a window can score, and absent past the last. */
export type SiteScore = number | undefined;

export interface SpliceComparisonColumn {
  /** Counts from 1. */
  position: number;
  /** "-" in a gap, where the scores of the column to its left stand again. */
  wtNucleotide: string;
  wtDonor: SiteScore;
  wtAcceptor: SiteScore;
  mutNucleotide: string;
  mutDonor: SiteScore;
  mutAcceptor: SiteScore;
  isMutation: boolean;
  donorDiff: number;
  acceptorDiff: number;
}

const GAP = '-';
const [MATCH, MISMATCH, GAP_COST] = [2, -1, -2];
/** An alignment keeps a table of this many cells at most, about 100 MB. */
export const MOST_CELLS = 25_000_000;

/** Bases in the exon or intron before the one that carries a window's score. */
const [DONOR_OFFSET, ACCEPTOR_OFFSET] = [3, 20];

/** The best global alignment (Needleman and Wunsch). Read from the end, mismatches come before gaps. */
export function alignSequences(wt: string, mut: string): { wt: string; mut: string } {
  const width = mut.length + 1;
  const best = new Int32Array((wt.length + 1) * width);
  const at = (i: number, j: number) => best[i * width + j] ?? NaN;
  const diagonal = (i: number, j: number) => at(i - 1, j - 1) + (wt[i - 1] === mut[j - 1] ? MATCH : MISMATCH);

  for (let j = 1; j < width; j++) best[j] = j * GAP_COST;
  for (let i = 1; i <= wt.length; i++) {
    best[i * width] = i * GAP_COST;
    for (let j = 1; j < width; j++) {
      best[i * width + j] = Math.max(diagonal(i, j), at(i - 1, j) + GAP_COST, at(i, j - 1) + GAP_COST);
    }
  }

  const [wtLine, mutLine]: [string[], string[]] = [[], []];
  let [i, j] = [wt.length, mut.length];
  while (i > 0 || j > 0) {
    const isPair = i > 0 && j > 0 && at(i, j) === diagonal(i, j);
    const isDeletion = !isPair && i > 0 && at(i, j) === at(i - 1, j) + GAP_COST;
    wtLine.push(isPair || isDeletion ? (wt[--i] ?? '') : GAP);
    mutLine.push(isDeletion ? GAP : (mut[--j] ?? ''));
  }
  return { wt: wtLine.reverse().join(''), mut: mutLine.reverse().join('') };
}

export function compareSpliceSites(
  wt: string,
  mut: string,
  wtScores: MaxentscanScores,
  mutScores: MaxentscanScores,
): SpliceComparisonColumn[] {
  const aligned = alignSequences(wt, mut);
  const [wtSites, mutSites] = [sitesAlong(aligned.wt, wtScores), sitesAlong(aligned.mut, mutScores)];
  return wtSites.map((site, index) => {
    const { nucleotide = GAP, donor, acceptor } = mutSites[index] ?? {};
    return {
      position: index + 1,
      wtNucleotide: site.nucleotide,
      wtDonor: site.donor,
      wtAcceptor: site.acceptor,
      mutNucleotide: nucleotide,
      mutDonor: donor,
      mutAcceptor: acceptor,
      isMutation: site.nucleotide !== nucleotide,
      donorDiff: change(site.donor, donor),
      acceptorDiff: change(site.acceptor, acceptor),
    };
  });
}

function sitesAlong(line: string, { scores5, scores3 }: MaxentscanScores) {
  let base = -1;
  return Array.from(line, (nucleotide) => {
    if (nucleotide !== GAP) base++;
    return {
      nucleotide,
      donor: scoreAt(base, scores5, DONOR_OFFSET),
      acceptor: scoreAt(base, scores3, ACCEPTOR_OFFSET),
    };
  });
}

function scoreAt(base: number, scores: number[], offset: number): SiteScore {
  if (base < 0) return undefined;
  return base < offset ? NaN : scores[base - offset];
}

function change(wt: SiteScore, mut: SiteScore): number {
  return wt === undefined || mut === undefined ? 0 : mut - wt;
}
