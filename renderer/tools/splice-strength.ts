// What the strip of splice-site strengths shows, and how it words its numbers.

/** Of either kind of site. A score or a change that is absent or `NaN` draws nothing. */
export interface SpliceStrengthColumn {
  position: number;
  wtNucleotide: string;
  wtDonor?: number;
  mutNucleotide: string;
  mutDonor?: number;
  isMutation: boolean;
  donorDiff?: number;
}

export interface Chip {
  text: string;
  look: string;
  title?: string;
}

const STRENGTHS = [
  { above: 9, look: 'bg-splice-strongest text-white' },
  { above: 7, look: 'bg-splice-strong text-white' },
  { above: 5, look: 'bg-splice-middling text-black' },
  { above: 3, look: 'bg-splice-weak text-black' },
  { above: -Infinity, look: 'bg-splice-weakest text-white' },
];

const hasValue = (value: number | undefined): value is number => value !== undefined && !Number.isNaN(value);

export function scoreChip(score: number | undefined): Chip | undefined {
  if (!hasValue(score)) return undefined;
  const strength = STRENGTHS.find(({ above }) => score > above);
  return {
    // Not `toFixed`, which makes "-0" of -0.4.
    text: String(Math.round(score)),
    look: score === 0 ? 'bg-base-200 text-faint' : (strength?.look ?? ''),
    title: `Score: ${score.toFixed(2)}`,
  };
}

export function changeChip(change: number | undefined): Chip | undefined {
  if (!hasValue(change)) return undefined;
  const text = change === 0 ? '-' : `${change > 0 ? '+' : ''}${change.toFixed(1)}`;
  if (Math.abs(change) <= 0.5) return { text, look: 'border-transparent text-muted' };
  return { text, look: change > 0 ? 'bg-success/10 text-success' : 'bg-error/10 text-error' };
}

const DEMO_WT = 'CCTGGGAGGTGAGTTCCAGTACTGACGTAGCTAGCTGAC';
const DEMO_MUT = 'CCTGGGAGGGGAGTTCCAGTACTGACGCAGCTAGCTGAC';

/** A donor that a variant moves, with made-up scores. */
export const DEMO_COLUMNS: SpliceStrengthColumn[] = Array.from(DEMO_WT, (wtNucleotide, index) => {
  const position = index + 1;
  const mutNucleotide = DEMO_MUT.charAt(index);
  const wtDonor = position >= 6 && position <= 15 ? 10 - Math.abs(11 - position) : 0;
  const mutDonor = position === 8 ? 0 : position === 27 ? 8.5 : wtDonor;
  const isMutation = wtNucleotide !== mutNucleotide;
  return { position, wtNucleotide, wtDonor, mutNucleotide, mutDonor, isMutation, donorDiff: mutDonor - wtDonor };
});
