// MaxEntScan (Yeo and Burge, 2004): how well a stretch of DNA fits the pattern of a splice site, in bits.
import type { MaxentscanScores } from '#shared/api/tools';
import { spliceSiteTables } from '../genes/splice-site-tables.ts';
import { HttpError } from '../http/http-error.ts';

const DONOR_BASES = 9;
const ACCEPTOR_BASES = 23;

/** The share of A, C, G and T in the genome, and at the two bases next to the cut. */
const BACKGROUND = [0.27, 0.23, 0.23, 0.27];
const DONOR_PAIR = [
  [0.004, 0.0032, 0.9896, 0.0032],
  [0.0034, 0.0039, 0.0042, 0.9884],
];
const ACCEPTOR_PAIR = [
  [0.9903, 0.0032, 0.0034, 0.003],
  [0.0027, 0.0037, 0.9905, 0.003],
];

type Tables = Awaited<ReturnType<typeof spliceSiteTables>>;

/** Every window gets its score, also one without GT or AG. */
export async function spliceScores(text: string): Promise<MaxentscanScores> {
  const sequence = text.trim().toUpperCase();
  if (/[^ACGT]/.test(sequence))
    throw new HttpError(400, 'A sequence can be scored only if it holds nothing but A, C, G and T.');
  if (sequence.length < ACCEPTOR_BASES)
    throw new HttpError(
      400,
      `A sequence needs at least ${ACCEPTOR_BASES} bases to be scored. This one has ${sequence.length}.`,
    );
  const tables = await spliceSiteTables();
  const bases = Array.from(sequence, (base) => 'ACGT'.indexOf(base));
  const windows = (length: number, score: (window: number[], tables: Tables) => number) =>
    Array.from({ length: bases.length - length + 1 }, (_, start) => score(bases.slice(start, start + length), tables));
  return { scores5: windows(DONOR_BASES, donorScore), scores3: windows(ACCEPTOR_BASES, acceptorScore) };
}

function donorScore(window: number[], { donor }: Tables): number {
  const [pair, rest] = [window.slice(3, 5), window.toSpliced(3, 2)];
  return Math.log2(oddsOfPair(pair, DONOR_PAIR) * entryOf(donor, rest));
}

function acceptorScore(window: number[], tables: Tables): number {
  const [pair, rest] = [window.slice(18, 20), window.toSpliced(18, 2)];
  // Overlapping stretches, each count of an overlap taken out again.
  const stretches =
    entryOf(tables.acc1, rest.slice(0, 7)) *
    entryOf(tables.acc2, rest.slice(7, 14)) *
    entryOf(tables.acc3, rest.slice(14, 21)) *
    entryOf(tables.acc4, rest.slice(4, 11)) *
    entryOf(tables.acc5, rest.slice(11, 18));
  const overlaps =
    entryOf(tables.acc6, rest.slice(4, 7)) *
    entryOf(tables.acc7, rest.slice(7, 11)) *
    entryOf(tables.acc8, rest.slice(11, 14)) *
    entryOf(tables.acc9, rest.slice(14, 18));
  return Math.log2((oddsOfPair(pair, ACCEPTOR_PAIR) * stretches) / overlaps);
}

function oddsOfPair(pair: number[], shares: number[][]): number {
  return pair.reduce((odds, base, at) => (odds * (shares[at]?.[base] ?? NaN)) / (BACKGROUND[base] ?? NaN), 1);
}

/** A table's index reads its bases as digits, the first one highest. */
function entryOf(table: Float64Array, bases: number[]): number {
  return table[bases.reduce((index, base) => 4 * index + base, 0)] ?? NaN;
}
